// A small game around the screens: fills a list, answers a touch and plays a timeline.

#include <morvo/layout/layout_loader.h>
#include <morvo/layout/string_table.h>
#include <morvo/resources/sprite_sheets.h>
#include <morvo/scene/container_nodes.h>
#include <morvo/scene/touch.h>

#include <iostream>

int main() {
    // CMakeLists.txt beside this file tells where the documents were installed.
    const std::filesystem::path root = MORVO_ROOT;
    morvo::SpriteSheets frameCache(root);
    const morvo::StringTable vekString1 = morvo::loadStringTable(root, "VekString1");
    const morvo::StringTable vekString2 = morvo::loadStringTable(root, "VekString2");
    morvo::LayoutLoader loader(
        root, {std::make_shared<morvo::ResultExtension>(), frameCache, vekString1, vekString2});

    // The window brings a hidden row, of which each row of its list is a copy.
    const morvo::LayoutResult window =
        loader.load("morvo_res/lyt/fabao/SkillBookStudyWin").create();
    auto& list = window.root().at<morvo::ListNode>("listView");
    const morvo::Node& model = window.root().at("skillBookModel");
    for (const char* book : {"土系抗性", "水系抗性", "火系抗性", "金系抗性", "木系抗性"}) {
        morvo::Node& row = list.add(model.copy());
        row.visible = true;
        row.at<morvo::LabelNode>("bookName").setText(book);
    }

    // A finger drags the list up and leaves; the next one taps the row that is there now. In a game
    // with a scaled stage, they touch the stage.
    const morvo::Vec2 start{170, 100};
    morvo::Finger(window.root(), start).moveTo({170, 300});
    const morvo::Finger finger(window.root(), start);
    if (const morvo::Node* row = finger.tapped()) {
        std::cout << "The player chose " << row->at<morvo::LabelNode>("bookName").text() << '\n';
    }

    // The arrows of a socket rise and fall as long as time passes.
    const morvo::LayoutResult socket = loader.load("morvo_res/lyt/equip/gemstone_slot").create();
    morvo::Playback playback(socket.animation(), morvo::Repeat::forever);
    for (int frame = 0; frame < 50; ++frame) playback.advance(1.0 / 60);
    std::cout << "The arrow stands at " << socket.root().at("Image_up_arrow").position.y << '\n';
}
