/*
 * Reads a numbered table of texts through pugixml: one `Attributes` object is started anew on the
 * top element and on each entry, gives its values and is then finished.
 */
#include "morvo/layout/string_tables.h"

#include "morvo/layout/document/attributes.h"
#include "morvo/layout/document/document_file.h"
#include "morvo/layout/document/document_text.h"

namespace morvo {

StringTable loadStringTable(const std::filesystem::path& root, const std::string& name) {
    const std::string fileName = "morvo_res/strings/" + name + ".xml";
    const std::string text = readDocumentFile(root, fileName);
    const DocumentText document(text, fileName);
    Attributes attributes(document);
    if (document.top().name() != name) {
        document.fail(document.top(), "the top element must be '" + name + "'");
    }
    attributes.start(document.top());
    attributes.finish();

    StringTable table(name);
    for (const pugi::xml_node entry : document.top()) {
        // pugixml gives a nameless node, such as plain text, an empty name, so that is refused
        // here too. The view compares characters, where bare pointers would compare addresses.
        if (std::string_view(entry.name()) != "entry") {
            document.fail(entry, "a table of texts holds only 'entry' elements");
        }
        int number = 0;
        std::string words;
        attributes.start(entry);
        attributes.require("number", number);
        attributes.require("text", words);
        attributes.finishLeaf();
        // `set` would overwrite the first text of a repeated number.
        if (table.contains(number)) attributes.fail("number", "one that no other entry has");
        table.set(number, std::move(words));
    }
    return table;
}

}  // namespace morvo
