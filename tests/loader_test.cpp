/*
 * Checks how layout documents and tables of texts are found, read, kept and refused. The fixture
 * gives a test a folder in the temporary directory; the test writes small documents there, loads
 * them and compares the built tree or the words of the ResourceError. The loader keeps what it has
 * read, so the order of writing, deleting and loading within a test matters.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "morvo/layout/layout_loader.h"
#include "morvo/layout/string_table.h"
#include "morvo/resources/resource_error.h"
#include "support.h"

namespace morvo {
namespace {

class Loader : public testing::Test {
  protected:
    Loader() {
        std::filesystem::create_directories(root / "morvo_res/lyt/bag");
        std::filesystem::create_directories(root / "morvo_res/strings");
    }
    // Tests of one process share the folder's name, so the next one starts empty because this one
    // clears it.
    ~Loader() override { std::filesystem::remove_all(root); }

    // Replaces a file of that name. The stream closes at the end of the statement, so the text is
    // written before a loader reads it.
    void write(const std::string& file, const std::string& text) {
        std::ofstream(root / file) << text;
    }

    std::string faultOf(const std::string& path) { return faultOf(loader, path); }
    // Gives the message, or "none" when the document loads. An exception of another type goes
    // through and fails the test.
    static std::string faultOf(LayoutLoader& loader, const std::string& path) {
        try {
            loader.load(path);
            return "none";
        } catch (const ResourceError& fault) {
            return fault.what();
        }
    }

    // Stands before the loader, which is built from it. The process number keeps test programs
    // that run side by side apart.
    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("morvo-loader-" + std::to_string(getpid()));
    TestGame game;
    LayoutLoader loader{root, game.services()};
};

TEST_F(Loader, ReadsADocumentOnce) {
    write("morvo_res/lyt/bag/a.xml", "<Layer size='5 5'/>");
    const LayoutModule& module = loader.load("morvo_res/lyt/bag/a");
    // With the file gone, a second load can succeed only from what the loader kept.
    std::filesystem::remove(root / "morvo_res/lyt/bag/a.xml");
    EXPECT_EQ(&loader.load("morvo_res/lyt/bag/a"), &module);
    const LayoutResult result = module.create();
    EXPECT_EQ(result.root().size(), (Size{5, 5}));
}

TEST_F(Loader, KeepsNothingOfADocumentWithAFault) {
    write("morvo_res/lyt/bag/a.xml", "<Layer size='5 5'>\n<Panel/></Layer>");
    EXPECT_EQ(faultOf("morvo_res/lyt/bag/a").find("morvo_res/lyt/bag/a.xml:2: 'Panel' is no kind"),
              0u);
    write("morvo_res/lyt/bag/a.xml", "<Layer size='5 5'/>");
    EXPECT_EQ(faultOf("morvo_res/lyt/bag/a"), "none");
}

TEST_F(Loader, ReadsAsTheGameSays) {
    const std::map<std::string, std::string> package{
        {"morvo_res/lyt/bag/a.xml", "<Layer size='5 5'/>"},
        {"morvo_res/strings/VekString2.xml",
         "<VekString2><entry number='7' text='b'/></VekString2>"}};
    const auto readFile = [&](const std::string& path) {
        const auto file = package.find(path);
        return file == package.end() ? std::nullopt : std::optional(file->second);
    };
    LayoutLoader packed(readFile, game.services());
    EXPECT_EQ(packed.load("morvo_res/lyt/bag/a").create().takeRoot()->size(), (Size{5, 5}));
    EXPECT_EQ(loadStringTable(readFile, "VekString2").text(7), "b");
    EXPECT_EQ(faultOf(packed, "morvo_res/lyt/bag/b"), "there is no morvo_res/lyt/bag/b.xml");
    EXPECT_EQ(faultOf("morvo_res/lyt/bag/b"),
              "there is no morvo_res/lyt/bag/b.xml in '" + root.string() + "'");
}

TEST_F(Loader, FindsLayoutsOnlyBelowTheLayoutFolder) {
    // Both files exist, so the refusals below come from the names and not from a missing file.
    write("outside.xml", "<Layer size='5 5'/>");
    write("morvo_res/lyt/outside.xml", "<Layer size='5 5'/>");
    EXPECT_EQ(faultOf("morvo_res/lyt/bag/none").find("there is no morvo_res/lyt/bag/none.xml"), 0u);
    for (const std::string path :
         {"morvo_res/lyt/../../outside", "morvo_res/lyt/bag/../outside", "morvo_res/lyt/bag/",
          "morvo_res/lyt/outside", "outside", "/etc/passwd", ""}) {
        EXPECT_EQ(faultOf(path).find("'" + path + "' names no layout"), 0u) << faultOf(path);
    }
}

TEST_F(Loader, ReadsTheTablesOfTexts) {
    const auto faultOfTable = [&](const std::string& entries) -> std::string {
        write("morvo_res/strings/VekString2.xml", "<VekString2>\n" + entries + "</VekString2>");
        try {
            loadStringTable(root, "VekString2");
            return "none";
        } catch (const ResourceError& fault) {
            return fault.what();
        }
    };
    const std::string entry = "<entry number='7' text='仙宗'/>\n";
    EXPECT_EQ(faultOfTable(entry), "none");
    EXPECT_EQ(loadStringTable(root, "VekString2").text(7), "仙宗");
    EXPECT_EQ(faultOfTable(entry + entry).find("morvo_res/strings/VekString2.xml:3: entry: number"),
              0u);
    EXPECT_NE(faultOfTable("<entry number='x' text=''/>").find("a whole number from 0"),
              std::string::npos);
    EXPECT_NE(faultOfTable("<entry number='1' text='\xB0'/>").find("UTF-8"), std::string::npos);
    EXPECT_THROW(loadStringTable(root, "VekString1"), ResourceError);
}

TEST_F(Loader, ListsOnlyWhatItCanLoad) {
    const std::string folder = "morvo_res/lyt/bag/";
    // Written out of order, so the expected order doesn't follow the order of writing. The last
    // two names are ones that findLayouts leaves out.
    for (const std::string file :
         {"d.xml", "b.xml", "e.xml", "a.xml", "c.xml", "a.xml~", "a b.xml"}) {
        write(folder + file, "<Layer size='5 5'/>");
    }
    write("morvo_res/lyt/outside.xml", "<Layer size='5 5'/>");
    // Opening a pipe that nobody writes to would block, so the kind of file has to be looked at
    // before reading.
    ASSERT_EQ(mkfifo((root / "morvo_res/lyt/bag/pipe.xml").c_str(), 0600), 0);
    EXPECT_EQ(findLayouts(root), (std::vector<std::string>{folder + "a", folder + "b", folder + "c",
                                                           folder + "d", folder + "e"}));
    EXPECT_THROW(findLayouts(root / "none"), ResourceError);
    EXPECT_EQ(faultOf("morvo_res/lyt/bag/pipe"),
              "morvo_res/lyt/bag/pipe.xml can't be read: it is no regular file");
}

TEST_F(Loader, LoadsNothingWithoutTheResultExtension) {
    write("morvo_res/lyt/bag/a.xml", "<Layer size='5 5'/>");
    GameServices services = game.services();
    services.resultExtension = nullptr;
    // Building the loader goes well; the lack shows at the first load.
    LayoutLoader early(root, services);
    EXPECT_NE(faultOf(early, "morvo_res/lyt/bag/a").find("ResultExtension"), std::string::npos);
}

}  // namespace
}  // namespace morvo
