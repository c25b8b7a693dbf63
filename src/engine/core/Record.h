#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/JsonFwd.h"
#include "engine/core/Secret.h"

// A record is a struct that lists its fields once, for settings, stores and the wire alike.
//
//     struct Pupil {
//         std::int64_t userId = 0;
//         std::optional<std::string> nickname;
//         std::vector<Group> groups;
//         ENGINE_FIELDS(userId, nickname, groups)
//     };
//     const auto pupils = FromJsonText<std::vector<Pupil>>(answer.body);
//     const std::string body = ToJsonText(pupil, {.unset = Unset::LeftOut});
//
// Fields are numbers, bools, texts, secrets, enums, optionals, lists, maps by text, records, and `Json` for a part of
// no fixed shape. One that is missing or null keeps its default, and an unknown name is passed over. A value of the
// wrong kind is a FormatError that names the field, never the value.
#define ENGINE_FIELDS(...) ENGINE_FIELDS_SPELLED(AsMembers, __VA_ARGS__)

// The same for a peer that calls `userId` "user_id". For any other names, write the function by hand:
//
//     void Fields(engine::FieldList& field) {
//         Person::Fields(field);
//         field("class", group);
//     }
#define ENGINE_SNAKE_CASE_FIELDS(...) ENGINE_FIELDS_SPELLED(SnakeCase, __VA_ARGS__)

#define ENGINE_FIELDS_SPELLED(spelling, ...)                                                     \
    void Fields(::engine::FieldList& listOfFields) {                                             \
        listOfFields.AddAll(::engine::FieldList::Spelling::spelling, #__VA_ARGS__, __VA_ARGS__); \
    }

namespace engine {

// An enum is its number, unless a function beside it gives names. Then any other name is a FormatError.
//     inline engine::EnumNames<Role> NamesOf(Role) { return {{Role::Pupil, "pupil"}, {Role::Teacher, "teacher"}}; }
template <class Enum>
using EnumNames = std::vector<std::pair<Enum, std::string_view>>;

// What is written for an optional without a value. Empty is a new value of its type: "", 0, [].
enum class Unset { Null, Empty, LeftOut };
enum class Secrets { LeftOut, Revealed };

struct WriteOptions {
    Unset unset = Unset::Null;
    Secrets secrets = Secrets::LeftOut;
};

struct ReadOptions {
    // Hears the path of each name that no field bears, such as "oauth.scopse".
    std::function<void(const std::string& path)> onUnknown;
};

class FieldList;
class FieldReader;
class FieldWriter;

// How a type is read and written. Specialise it, with the two functions that those below have, to add a kind.
template <class T>
struct FieldKind;

// A value to fill and a value to write, with their types put away so that the JSON library stays in Record.cpp.
struct FieldTarget {
    template <class T>
    static FieldTarget Of(T& value) {
        return {&value, [](const FieldReader& in, void* target) { FieldKind<T>::Read(in, *static_cast<T*>(target)); }};
    }

    void* value;
    void (*read)(const FieldReader& in, void* value);
};

struct FieldSource {
    template <class T>
    static FieldSource Of(const T& value) {
        return {&value,
                [](FieldWriter& out, const void* source) { FieldKind<T>::Write(out, *static_cast<const T*>(source)); }};
    }

    const void* value;
    void (*write)(FieldWriter& out, const void* value);
};

// The fields of one record, in the order in which they are written. It points into the record.
class FieldList {
public:
    enum class Spelling { AsMembers, SnakeCase };

    struct Field {
        std::string name;
        FieldTarget target;
        FieldSource source;
    };

    const std::vector<Field>& All() const { return m_Fields; }

    template <class T>
    void operator()(std::string name, T& member) {
        m_Fields.push_back({std::move(name), FieldTarget::Of(member), FieldSource::Of(member)});
    }

    // `names` has commas between them.
    template <class... T>
    void AddAll(Spelling spelling, std::string_view names, T&... members) {
        ((*this)(TakeName(names, spelling), members), ...);
    }

private:
    static std::string TakeName(std::string_view& names, Spelling spelling);

    std::vector<Field> m_Fields;
};

// One place in a document that is being read. Asking it for a kind that it doesn't hold is a FormatError.
class FieldReader {
public:
    static void Read(const Json& document, FieldTarget target, const ReadOptions& options);
    static void ReadText(std::string_view text, FieldTarget target, const ReadOptions& options);

    const Json& Value() const { return m_Value; }
    bool Bool() const;
    std::int64_t Signed(std::int64_t least, std::int64_t most) const;
    std::uint64_t Unsigned(std::uint64_t most) const;
    double Number(double largest) const;
    const std::string& Text() const;
    void CopyTo(Json& value) const;
    void ForEachElement(const std::function<void(const FieldReader& element)>& visit) const;
    void ForEachEntry(const std::function<void(const std::string& key, const FieldReader& entry)>& visit) const;
    void Fill(const FieldList& fields) const;
    // A null leaves the target as it is.
    void Fill(FieldTarget target) const;

    // `wanted` goes on from "should be".
    [[noreturn]] void Fail(std::string_view wanted) const;

private:
    FieldReader(const Json& value, std::string path, const ReadOptions& options)
        : m_Value(value), m_Path(std::move(path)), m_Options(options) {}

    std::string PathOf(const std::string& name) const;

    const Json& m_Value;
    std::string m_Path;
    const ReadOptions& m_Options;
};

// One place in a document that is being written. Left alone it holds null.
class FieldWriter {
public:
    static Json Write(FieldSource source, WriteOptions options);
    static std::string WriteText(FieldSource source, WriteOptions options);

    WriteOptions Options() const { return m_Options; }

    void Bool(bool value);
    void Signed(std::int64_t value);
    void Unsigned(std::uint64_t value);
    void Number(double value);
    void Text(std::string_view value);
    void Copy(const Json& value);
    void BeginList();
    void Append(FieldSource element);
    void BeginObject();
    void Put(const std::string& name, FieldSource member);
    // Its object gets no such name. In a list it stays a null, so that the others keep their places.
    void LeaveOut() { m_IsLeftOut = true; }

private:
    FieldWriter(Json& value, WriteOptions options) : m_Value(value), m_Options(options) {}

    Json& m_Value;
    WriteOptions m_Options;
    bool m_IsLeftOut = false;
};

// --- In and out. T is a record or any other kind of field, such as a list of records.

template <class T>
T FromJsonText(std::string_view text, const ReadOptions& options = {}) {
    T value{};
    FieldReader::ReadText(text, FieldTarget::Of(value), options);
    return value;
}

// Compact, and valid even if a text is no UTF-8.
template <class T>
std::string ToJsonText(const T& value, WriteOptions options = {}) {
    return FieldWriter::WriteText(FieldSource::Of(value), options);
}

// Reads over what `value` holds: records field by field, lists and maps whole. An error leaves it half read.
template <class T>
void ReadJson(const Json& document, T& value, const ReadOptions& options = {}) {
    FieldReader::Read(document, FieldTarget::Of(value), options);
}

// Only for a file that includes Json.h.
template <class T, class Document = Json>
Document WriteJson(const T& value, WriteOptions options = {}) {
    return static_cast<Document (*)(FieldSource, WriteOptions)>(FieldWriter::Write)(FieldSource::Of(value), options);
}

// --- The kinds

// Version 14 can't lay out a requirement.
// clang-format off
template <class T>
concept Record = requires(T& record, FieldList& fields) { record.Fields(fields); };

template <class T>
concept FieldSequence = !Record<T> && requires(T& list, typename T::value_type element) { list.push_back(element); };

template <class T>
concept FieldMap =
    !Record<T> && std::same_as<typename T::key_type, std::string> && requires { typename T::mapped_type; };
// clang-format on

template <>
struct FieldKind<bool> {
    static void Read(const FieldReader& in, bool& value) { value = in.Bool(); }
    static void Write(FieldWriter& out, bool value) { out.Bool(value); }
};

template <std::signed_integral T>
struct FieldKind<T> {
    using Limits = std::numeric_limits<T>;
    static void Read(const FieldReader& in, T& value) {
        value = static_cast<T>(in.Signed(Limits::min(), Limits::max()));
    }
    static void Write(FieldWriter& out, T value) { out.Signed(value); }
};

template <std::unsigned_integral T>
struct FieldKind<T> {
    static void Read(const FieldReader& in, T& value) {
        value = static_cast<T>(in.Unsigned(std::numeric_limits<T>::max()));
    }
    static void Write(FieldWriter& out, T value) { out.Unsigned(value); }
};

template <std::floating_point T>
struct FieldKind<T> {
    static void Read(const FieldReader& in, T& value) {
        value = static_cast<T>(in.Number(std::numeric_limits<T>::max()));
    }
    static void Write(FieldWriter& out, T value) { out.Number(value); }
};

template <>
struct FieldKind<std::string> {
    static void Read(const FieldReader& in, std::string& value) { value = in.Text(); }
    static void Write(FieldWriter& out, const std::string& value) { out.Text(value); }
};

template <>
struct FieldKind<Secret> {
    static void Read(const FieldReader& in, Secret& value) { value = Secret(in.Text()); }
    static void Write(FieldWriter& out, const Secret& value) {
        out.Options().secrets == Secrets::Revealed ? out.Text(value.Reveal()) : out.LeaveOut();
    }
};

template <>
struct FieldKind<Json> {
    static void Read(const FieldReader& in, Json& value) { in.CopyTo(value); }
    static void Write(FieldWriter& out, const Json& value) { out.Copy(value); }
};

template <class T>
requires std::is_enum_v<T>
struct FieldKind<T> {
    using Number = std::underlying_type_t<T>;
    using Named = std::pair<T, std::string_view>;

    static void Read(const FieldReader& in, T& value) {
        if constexpr (requires { NamesOf(value); }) {
            const EnumNames<T> names = NamesOf(value);
            const auto found = std::ranges::find(names, in.Text(), &Named::second);
            if (found == names.end()) in.Fail("a known name");
            value = found->first;
        } else {
            Number number{};
            FieldKind<Number>::Read(in, number);
            value = static_cast<T>(number);
        }
    }

    // A value that was given no name is null.
    static void Write(FieldWriter& out, T value) {
        if constexpr (requires { NamesOf(value); }) {
            const EnumNames<T> names = NamesOf(value);
            const auto found = std::ranges::find(names, value, &Named::first);
            if (found != names.end()) out.Text(found->second);
        } else {
            FieldKind<Number>::Write(out, static_cast<Number>(value));
        }
    }
};

template <class T>
struct FieldKind<std::optional<T>> {
    static void Read(const FieldReader& in, std::optional<T>& value) {
        if (!value) value = T{};
        FieldKind<T>::Read(in, *value);
    }

    static void Write(FieldWriter& out, const std::optional<T>& value) {
        if (value) {
            FieldKind<T>::Write(out, *value);
        } else if (out.Options().unset == Unset::Empty) {
            FieldKind<T>::Write(out, T{});
        } else if (out.Options().unset == Unset::LeftOut) {
            out.LeaveOut();
        }
    }
};

template <FieldSequence T>
struct FieldKind<T> {
    using Element = typename T::value_type;

    static void Read(const FieldReader& in, T& list) {
        list.clear();
        in.ForEachElement([&](const FieldReader& element) {
            Element value{};
            element.Fill(FieldTarget::Of(value));
            list.push_back(std::move(value));
        });
    }

    static void Write(FieldWriter& out, const T& list) {
        out.BeginList();
        for (const Element& element : list) out.Append(FieldSource::Of(element));
    }
};

template <FieldMap T>
struct FieldKind<T> {
    static void Read(const FieldReader& in, T& map) {
        map.clear();
        in.ForEachEntry(
            [&](const std::string& key, const FieldReader& entry) { entry.Fill(FieldTarget::Of(map[key])); });
    }

    static void Write(FieldWriter& out, const T& map) {
        out.BeginObject();
        for (const auto& [key, value] : map) out.Put(key, FieldSource::Of(value));
    }
};

template <Record T>
struct FieldKind<T> {
    static void Read(const FieldReader& in, T& record) {
        FieldList fields;
        record.Fields(fields);
        in.Fill(fields);
    }

    static void Write(FieldWriter& out, const T& record) {
        FieldList fields;
        // One function serves both directions, and listing changes nothing.
        const_cast<T&>(record).Fields(fields);
        out.BeginObject();
        for (const FieldList::Field& field : fields.All()) out.Put(field.name, field.source);
    }
};

}  // namespace engine
