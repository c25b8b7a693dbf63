/*
 * Stores records by way of a Json document: FieldWriter fills it from the object, and it is then
 * saved as indented XML or as CBOR bytes. Only CBOR is read back, with FieldReader filling the
 * object from the parsed document. Reading fetches the raw bytes itself, because LoadFileInTxt
 * would cut off leading bytes that match a byte order mark.
 */
#include "gui/util/ObjectFiles.h"

#include <fmt/core.h>

#include <cctype>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "gui/util/FileUtility.h"

namespace gui {

using namespace engine;

namespace {

// The ampersand must go first. Replaced last, it would turn the "&lt;" made from "<" into
// "&amp;lt;".
std::string Escaped(std::string_view text) {
    return ReplaceAll(ReplaceAll(ReplaceAll(text, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
}

// A map's key may be any text, an element's name may not.
std::string ElementName(std::string name) {
    // The unsigned parameter matters, as isalnum is undefined for negative char values. "my key"
    // becomes "my_key".
    std::ranges::replace_if(
        name, [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    // A name may not start with a digit or be empty: "3d" becomes "_3d" and "" becomes "_".
    return name.empty() || std::isdigit(static_cast<unsigned char>(name.front())) ? '_' + name : name;
}

// Calls itself for each member, two spaces deeper. {"a": [1, 2]} gives an element "a" holding two
// "Item" elements, since array entries have no names of their own. Null gives an element without
// content, and strings are written without JSON quotes.
std::string Element(const std::string& name, const Json& value, const std::string& indent) {
    std::string content;
    if (value.is_structured()) {
        for (const auto& member : value.items()) {
            content += Element(value.is_array() ? "Item" : member.key(), member.value(), indent + "  ");
        }
        content = '\n' + content + indent;
    } else if (!value.is_null()) {
        content = Escaped(value.is_string() ? value.get<std::string>() : value.dump());
    }
    return fmt::format("{0}<{1}>{2}</{1}>\n", indent, ElementName(name), content);
}

}  // namespace

void ObjectFiles::WriteXml(FieldSource object, std::string_view typeName, const std::filesystem::path& path) {
    // Keeps what follows the last colon, so "gui::Foo" gives "Foo". Without a colon rfind returns
    // npos, and adding 1 wraps to 0, which keeps the whole name.
    const std::string root(typeName.substr(typeName.rfind(':') + 1));
    FileUtility::SaveTxtInFile(
        "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n" + Element(root, FieldWriter::Write(object, {}), ""), path);
}

void ObjectFiles::WriteBinary(FieldSource object, const std::filesystem::path& path) {
    std::string bytes;
    Json::to_cbor(FieldWriter::Write(object, {}), bytes);
    FileUtility::SaveTxtInFile(bytes, path);
}

bool ObjectFiles::ReadBinary(FieldTarget object, const std::filesystem::path& path) {
    const std::filesystem::path file = FileUtility::GetExternDataPath() / path;
    if (!std::filesystem::exists(file)) return false;
    // With exceptions off, malformed bytes give a discarded value, which the next line turns into
    // a FormatError. Strict parsing also rejects bytes left over after the document.
    const Json document = Json::from_cbor(Files::Read(file), /*strict=*/true, /*allow_exceptions=*/false);
    if (document.is_discarded()) throw FormatError(file.string() + " holds no object");
    FieldReader::Read(document, object, {});
    return true;
}

bool ObjectFiles::ReadBinaryResource(FieldTarget object, std::string_view path) {
    const auto file = Resources::Find(path, {".bytes"});
    // The path has to be absolute, or ReadBinary would look for it below the data folder.
    return file && ReadBinary(object, std::filesystem::absolute(*file));
}

}  // namespace gui
