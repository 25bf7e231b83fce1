#include <morvo/layout/layout_loader.h>
#include <morvo/resources/sprite_sheets.h>
#include <morvo/scene/text_nodes.h>

int main() {
    morvo::SpriteSheets frameCache(MORVO_ROOT);
    const morvo::StringTable vekString1("VekString1");
    const morvo::StringTable vekString2("VekString2");
    const auto resultExtension = std::make_shared<morvo::ResultExtension>();
    morvo::LayoutLoader loader(MORVO_ROOT, {resultExtension, frameCache, vekString1, vekString2});

    const morvo::LayoutResult tip = loader.load("morvo_res/lyt/bag/specialTips").create();
    tip.root().at<morvo::LabelNode>("itemName").setText("霜月羽衣");
}
