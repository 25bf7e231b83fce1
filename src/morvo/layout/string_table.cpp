/*
 * Reads a numbered table of texts from an XML file and refuses one that doesn't keep to its form.
 * The folder overload only wraps the folder in a reader, so both go the same way: read, parse,
 * check the top element, then take the entries in order.
 */
#include "morvo/layout/string_table.h"

#include "morvo/layout/document/attributes.h"
#include "morvo/resources/files/resource_file.h"

namespace morvo {

StringTable loadStringTable(const std::filesystem::path& root, const std::string& name) {
    return loadStringTable(readerOf(root), name);
}

StringTable loadStringTable(const FileReader& readFile, const std::string& name) {
    const std::string fileName = "morvo_res/strings/" + name + ".xml";
    const XmlDocument document(readResource(readFile, fileName), fileName);
    const XmlElement& top = document.top();
    if (top.name != name) document.fail(top.offset, "the top element must be '" + name + "'");
    Attributes(document, top).finish();

    StringTable table(name);
    for (const XmlElement& entry : top.children) {
        if (entry.name != "entry") {
            document.fail(entry.offset, "a table of texts holds only 'entry' elements");
        }
        int number = 0;
        std::string words;
        Attributes attributes(document, entry);
        attributes.require("number", number);
        attributes.require("text", words);
        attributes.finishLeaf();
        // Checked before `set`, which would replace the earlier text without a word.
        if (table.contains(number)) attributes.fail("number", "one that no other entry has");
        table.set(number, std::move(words));
    }
    return table;
}

}  // namespace morvo
