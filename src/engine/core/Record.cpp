/*
 * Moves values between JSON and C++ without knowing their types. A FieldTarget or FieldSource
 * pairs a pointer with a function for its type; that function calls back into the reader or writer
 * here, which goes down into members and elements by the same route. A FieldReader carries the
 * path to its place for use in errors, and only refers to the document and options, so both must
 * outlive it. A FieldWriter fills a Json value owned by its caller.
 */
#include "engine/core/Record.h"

#include <fmt/core.h>

#include <cmath>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace engine {
namespace {

bool IsCapital(char letter) {
    return letter >= 'A' && letter <= 'Z';
}

// A run of capitals is one word: "avatarURL" is "avatar_url".
std::string ToSnakeCase(std::string_view name) {
    std::string words;
    for (std::size_t i = 0; i < name.size(); ++i) {
        // Only a capital after a non-capital starts a word: "userId" becomes "user_Id", then
        // "user_id".
        if (i > 0 && IsCapital(name[i]) && !IsCapital(name[i - 1])) words += '_';
        words += name[i];
    }
    return ToLower(words);
}

// Gives nothing for a value that is no number, has a fraction or does not fit Whole, and leaves
// the error to the caller.
template <class Whole>
std::optional<Whole> AsWhole(const Json& value) {
    const auto ifItFits = [](auto number) {
        return std::in_range<Whole>(number) ? std::optional(static_cast<Whole>(number)) : std::nullopt;
    };
    // Must come before the next test, which is true for unsigned numbers too: read as signed,
    // 18446744073709551615 would turn into -1.
    if (value.is_number_unsigned()) return ifItFits(value.get<std::uint64_t>());
    if (value.is_number_integer()) return ifItFits(value.get<std::int64_t>());
    if (!value.is_number_float()) return std::nullopt;

    // Some servers write 3600.0. From here on, such a number may have lost digits on its way.
    constexpr double kFirstInexact = 0x1p53;
    const double number = value.get<double>();
    // The size is tested before the cast below, which is undefined for a number beyond the range
    // of int64. So 3600.0 gives 3600, while 3600.5 gives nothing.
    const bool isWhole = std::abs(number) < kFirstInexact && number == std::trunc(number);
    return isWhole ? ifItFits(static_cast<std::int64_t>(number)) : std::nullopt;
}

}  // namespace

// Cuts the first name off `names`, so repeated calls walk the list: "userId, nickname" gives
// "userId" and leaves " nickname", whose space Trim removes next time. The last name has no comma
// and empties the view.
std::string FieldList::TakeName(std::string_view& names, Spelling spelling) {
    const std::size_t comma = names.find(',');
    const std::string_view name = Trim(names.substr(0, comma));
    names.remove_prefix(comma == names.npos ? names.size() : comma + 1);
    return spelling == Spelling::SnakeCase ? ToSnakeCase(name) : std::string(name);
}

// --- Reading

void FieldReader::Read(const Json& document, FieldTarget target, const ReadOptions& options) {
    // The empty path makes Fail speak of "The document". A document that is just null leaves the
    // target untouched.
    FieldReader(document, "", options).Fill(target);
}

void FieldReader::ReadText(std::string_view text, FieldTarget target, const ReadOptions& options) {
    Read(ParseJson(text), target, options);
}

bool FieldReader::Bool() const {
    if (!m_Value.is_boolean()) Fail("true or false");
    return m_Value.get<bool>();
}

std::int64_t FieldReader::Signed(std::int64_t least, std::int64_t most) const {
    const auto number = AsWhole<std::int64_t>(m_Value);
    // The limits are checked in 64 bits, so the cast to a narrower type in FieldKind loses
    // nothing: 300 for an 8-bit field fails here.
    if (!number || *number < least || *number > most) Fail(fmt::format("a whole number from {} to {}", least, most));
    return *number;
}

std::uint64_t FieldReader::Unsigned(std::uint64_t most) const {
    const auto number = AsWhole<std::uint64_t>(m_Value);
    if (!number || *number > most) Fail(fmt::format("a whole number from 0 to {}", most));
    return *number;
}

double FieldReader::Number(double largest) const {
    if (!m_Value.is_number()) Fail("a number");
    // Keeps 1e39 out of a float, where it would not fit. Whole numbers are welcome as well.
    if (std::abs(m_Value.get<double>()) > largest) Fail("a smaller number");
    return m_Value.get<double>();
}

// The reference points into the document and lives no longer than it.
const std::string& FieldReader::Text() const {
    if (!m_Value.is_string()) Fail("a text");
    return m_Value.get_ref<const std::string&>();
}

void FieldReader::CopyTo(Json& value) const {
    value = m_Value;
}

void FieldReader::ForEachElement(const std::function<void(const FieldReader&)>& visit) const {
    if (!m_Value.is_array()) Fail("a list");
    for (std::size_t i = 0; i < m_Value.size(); ++i) {
        // The path grows with the index, as in "groups[2]". The reader is a temporary, so `visit`
        // must not keep it.
        visit({m_Value[i], fmt::format("{}[{}]", m_Path, i), m_Options});
    }
}

void FieldReader::ForEachEntry(const std::function<void(const std::string&, const FieldReader&)>& visit) const {
    if (!m_Value.is_object()) Fail("an object");
    for (const auto& [key, value] : m_Value.get_ref<const Json::object_t&>()) {
        // A map's keys are data, a child's name perhaps, so they stay out of errors.
        visit(key, {value, m_Path + "[*]", m_Options});
    }
}

void FieldReader::Fill(const FieldList& fields) const {
    if (!m_Value.is_object()) Fail("an object");
    // Goes by the document's names, not the record's, so a field that is missing is never touched.
    for (const auto& [name, value] : m_Value.get_ref<const Json::object_t&>()) {
        const auto field = std::ranges::find(fields.All(), name, &FieldList::Field::name);
        if (field != fields.All().end()) {
            FieldReader(value, PathOf(name), m_Options).Fill(field->target);
        } else if (m_Options.onUnknown) {
            m_Options.onUnknown(PathOf(name));
        }
    }
}

void FieldReader::Fill(FieldTarget target) const {
    // The one place where null is passed over, for members, list elements and map entries alike. A
    // null in a list therefore still adds an element, with its default value.
    if (!m_Value.is_null()) target.read(*this, target.value);
}

void FieldReader::Fail(std::string_view wanted) const {
    throw FormatError(m_Path.empty() ? fmt::format("The document should be {}", wanted)
                                     : fmt::format("\"{}\" should be {}", m_Path, wanted));
}

std::string FieldReader::PathOf(const std::string& name) const {
    return m_Path.empty() ? name : m_Path + '.' + name;
}

// --- Writing

Json FieldWriter::Write(FieldSource source, WriteOptions options) {
    // Starts as null and stays so if the source writes nothing. LeaveOut has no effect at this
    // level, as the flag is not looked at.
    Json document;
    FieldWriter out(document, options);
    source.write(out, source.value);
    return document;
}

std::string FieldWriter::WriteText(FieldSource source, WriteOptions options) {
    constexpr int kCompact = -1;
    // With `replace`, bytes that are no UTF-8 become the replacement character; the library's
    // default would throw.
    return Write(source, options).dump(kCompact, ' ', false, Json::error_handler_t::replace);
}

void FieldWriter::Bool(bool value) {
    m_Value = value;
}

void FieldWriter::Signed(std::int64_t value) {
    m_Value = value;
}

void FieldWriter::Unsigned(std::uint64_t value) {
    m_Value = value;
}

void FieldWriter::Number(double value) {
    // Infinity and not-a-number have no form in JSON, and dump writes them as null.
    m_Value = value;
}

void FieldWriter::Text(std::string_view value) {
    m_Value = value;
}

void FieldWriter::Copy(const Json& value) {
    m_Value = value;
}

void FieldWriter::BeginList() {
    // Set even before the first element, so an empty list is written as [] and not as null.
    m_Value = Json::array();
}

void FieldWriter::Append(FieldSource element) {
    // Goes through Write, which ignores LeaveOut, so the element still takes its place as null.
    m_Value.push_back(Write(element, m_Options));
}

void FieldWriter::BeginObject() {
    // Likewise, a record whose members are all left out becomes {}.
    m_Value = Json::object();
}

void FieldWriter::Put(const std::string& name, FieldSource member) {
    // The member is written aside first, because only then is it known whether it asked to be left
    // out. An optional that writes nothing without asking is put in as null.
    Json value;
    FieldWriter out(value, m_Options);
    member.write(out, member.value);
    if (!out.m_IsLeftOut) m_Value[name] = std::move(value);
}

}  // namespace engine
