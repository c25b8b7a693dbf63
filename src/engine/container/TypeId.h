#pragma once

#include <source_location>
#include <string_view>

namespace engine {

// Names a type and tells it from every other. Unlike typeid it also works for a type that is only declared.
using TypeId = const std::string_view*;

// The name of a type with its namespace, such as "gui::TextManager".
template <class T>
constexpr std::string_view TypeName() {
    const std::string_view signature = std::source_location::current().function_name();
    const std::string_view rest = signature.substr(signature.find("T = ") + 4);
    return rest.substr(0, rest.find_first_of(";]"));
}

template <class T>
inline constexpr std::string_view kTypeName = TypeName<T>();

template <class T>
constexpr TypeId TypeOf() {
    return &kTypeName<T>;
}

}  // namespace engine
