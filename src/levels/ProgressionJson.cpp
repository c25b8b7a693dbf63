// The stored form of a progression. A member that a save lacks keeps the value that a new record has.

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "levels/Progression.h"

namespace levels {
namespace {

using engine::Json;
using Level = Progression::Level;
using Chapter = Progression::Chapter;
using Bundle = Progression::Bundle;

// Registered under both names as a constant of the file, so it is built during static
// initialisation.
const framework::StoredType<Progression> storedType{"Progression", "Corvane.Duzavur"};

// Each record's members, named once for writing and for reading.
template <class Record, class Visit>
void ForEachMember(Record& record, Visit visit) {
    using Plain = std::remove_const_t<Record>;
    // Writing passes a const record and reading a mutable one, so const is stripped before the
    // types are compared. Otherwise a const Level would match none of the tests and fall through
    // to the last branch.
    if constexpr (std::is_same_v<Plain, Level>) {
        visit("name", record.name);
        visit("stars", record.stars);
        visit("lockState", record.lockState);
    } else if constexpr (std::is_same_v<Plain, Chapter>) {
        visit("index", record.index);
        visit("lastLevelWon", record.lastLevelWon);
        visit("levels", record.levels);
        visit("lockState", record.lockState);
    } else if constexpr (std::is_same_v<Plain, Bundle>) {
        visit("lockState", record.lockState);
        visit("name", record.name);
        visit("chapters", record.chapters);
    } else {
        visit("generation", record.generation);
        visit("currentBundle", record.currentBundle);
        visit("bundles", record.bundles);
        visit("practiceUnlocked", record.practiceUnlocked);
    }
}

// The string is named here because it is also a range, and would otherwise be stored as a list of
// characters. Write and Read therefore test for Plain before they test for a range.
template <class T>
concept Plain = std::is_scalar_v<T> || std::is_same_v<T, std::string>;

template <class T>
Json Write(const T& value) {
    if constexpr (Plain<T>) {
        return Json(value);
    } else if constexpr (std::ranges::range<T>) {
        Json list = Json::array();
        for (const auto& record : value) {
            list.push_back(Write(record));
        }
        return list;
    } else {
        Json object = Json::object();
        ForEachMember(value, [&](const char* key, const auto& member) { object[key] = Write(member); });
        return object;
    }
}

template <class T>
void Read(const Json& data, T& value) {
    // An absent key arrives here as null too, because the member visit below asks for it with a
    // null default.
    if (data.is_null()) {
        return;
    }
    if constexpr (Plain<T>) {
        // For an integer, get would cut 2.5 down to 2 without a word, so a number in floating form
        // is refused, even 2.0.
        value = data.is_number_float() ? throw engine::FormatError("A progression holds no fractions") : data.get<T>();
    } else if constexpr (std::ranges::range<T>) {
        // Elements are appended, so the list is expected to start empty. A null entry still adds a
        // record, with a new record's values.
        for (const Json& record : data.get_ref<const Json::array_t&>()) {
            Read(record, value.emplace_back());
        }
    } else {
        ForEachMember(value, [&](const char* key, auto& member) { Read(data.value(key, Json()), member); });
    }
}

}  // namespace

Progression Progression::FromJson(const Json& data) {
    Progression progression;
    Read(data, progression);
    return progression;
}

Json Progression::ToJson() const {
    return Write(*this);
}

}  // namespace levels
