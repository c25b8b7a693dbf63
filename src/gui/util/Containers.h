#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <initializer_list>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/core/Unicode.h"

// Containers for a handful of values, and questions about types. Every search is linear, and asking for what isn't
// there throws std::out_of_range. They are for tools to come; nothing in the program holds one.
namespace gui {

// What the queue and the sorted list share: values in a row.
template <class T>
class ValueRow {
public:
    static bool Equals(const T& a, const T& b) { return a == b; }

    int Count() const { return static_cast<int>(m_Values.size()); }
    const std::vector<T>& Values() const { return m_Values; }
    // -1 when it isn't there.
    int IndexOfValue(const T& value) const { return IndexIn(m_Values, value); }

protected:
    template <class Item>
    static int IndexIn(const std::vector<Item>& row, const Item& item) {
        const auto found = std::ranges::find(row, item);
        return found == row.end() ? -1 : static_cast<int>(found - row.begin());
    }

    std::vector<T> m_Values;
};

// First in, first out; unlike std::queue it can be searched. Index 0 is the oldest.
template <class T>
class SimpleQueue : public ValueRow<T> {
public:
    bool Contains(const T& value) const { return this->IndexOfValue(value) != -1; }
    const T& operator[](int index) const { return this->m_Values.at(static_cast<std::size_t>(index)); }
    std::vector<T> ToArray() const { return this->m_Values; }

    void Clear() { this->m_Values.clear(); }
    void Enqueue(T value) { this->m_Values.push_back(std::move(value)); }
    T Dequeue() {
        T oldest = std::move(this->m_Values.at(0));
        this->m_Values.erase(this->m_Values.begin());
        return oldest;
    }
};

struct AlphabeticalComparer {
    // Above 0 when the text of `a` comes first in a dictionary: the reverse of the usual sign.
    template <class T>
    static int Compare(const T& a, const T& b) {
        return -engine::Unicode::CompareText(fmt::to_string(a), fmt::to_string(b), "en");
    }
};

// Pairs in the alphabetical order of their keys' texts, so 10 comes before 9.
template <class Key, class T>
class UglySortedList : public ValueRow<T> {
public:
    int IndexOfKey(const Key& key) const { return this->IndexIn(m_Keys, key); }
    bool ContainsKey(const Key& key) const { return IndexOfKey(key) != -1; }
    const T& operator[](const Key& key) const { return this->m_Values.at(static_cast<std::size_t>(IndexOfKey(key))); }

    void Add(Key key, T value) {
        const auto place = std::ranges::find_if(
            m_Keys, [&](const Key& each) { return AlphabeticalComparer::Compare(key, each) >= 0; });
        if (place != m_Keys.end() && AlphabeticalComparer::Compare(key, *place) == 0) {
            throw engine::InvalidOperationError("Unsupported duplicate keys");
        }
        this->m_Values.insert(this->m_Values.begin() + (place - m_Keys.begin()), std::move(value));
        m_Keys.insert(place, std::move(key));
    }

private:
    std::vector<Key> m_Keys;
};

namespace CollectionsUtility {

template <class T>
std::vector<T> AddLists(std::initializer_list<std::vector<T>> lists) {
    std::vector<T> all;
    for (const std::vector<T>& list : lists) all.insert(all.end(), list.begin(), list.end());
    return all;
}

}  // namespace CollectionsUtility

namespace TypeEqualsUtility {

inline bool Equals(const std::type_info& a, const std::type_info& b) {
    return a == b;
}

}  // namespace TypeEqualsUtility

namespace IsSubclassUtility {

// A class is no subclass of itself.
template <class A, class B>
constexpr bool IsSubclassOf() {
    return std::is_base_of_v<B, A> && !std::is_same_v<A, B>;
}

}  // namespace IsSubclassUtility
}  // namespace gui
