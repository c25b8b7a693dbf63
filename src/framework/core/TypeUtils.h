#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Questions about types at run time. C++ keeps no such facts, so whoever asks lists its types by hand. It is for tools
// to come; nothing in the program asks.
namespace framework {

// What a member is, and in a search, what it may be: one of each pair must be shared.
enum MemberFlags { kInstanceMember = 1, kStaticMember = 2, kPublicMember = 4, kNonPublicMember = 8 };

struct MemberInfo {
    std::string name;
    int flags = kInstanceMember | kPublicMember;
};

// One entry of a registry. It is known by its address, and so must outlive the entries that point at it.
struct TypeInfo {
    enum class Kind { Class, Interface, Value };

    std::string name;
    Kind kind = Kind::Class;
    std::string module{};
    const TypeInfo* base = nullptr;
    // Those that it names itself.
    std::vector<const TypeInfo*> interfaces{};
    // The template that it was made from.
    const TypeInfo* genericDefinition = nullptr;
    std::vector<MemberInfo> fields{};
    std::vector<MemberInfo> properties{};
};

namespace TypeUtils {

// A type doesn't extend itself.
bool Extends(const TypeInfo& type, const TypeInfo& baseType);
// The same, and also when a base was made from that template.
bool ExtendsGeneric(const TypeInfo& type, const TypeInfo& baseGenericType);

struct Search {
    int flags = kInstanceMember | kPublicMember;
    bool includeParents = false;
    // The last one that is searched.
    const TypeInfo* topParent = nullptr;
};

// The nearest member of that name, or none.
const MemberInfo* GetField(const TypeInfo& type, std::string_view name, const Search& search);
const MemberInfo* GetProperty(const TypeInfo& type, std::string_view name, const Search& search);

}  // namespace TypeUtils

// Both answer in the registry's order. Without a filter, all modules count.
namespace ReflectionUtils {

using Registry = std::span<const TypeInfo* const>;
using ModuleFilter = std::function<bool(const std::string& module)>;

// Classes only. Throws ArgumentError when `requiredInterface` is no interface.
std::vector<const TypeInfo*> GetAllTypesImplementing(Registry domain, const TypeInfo& requiredInterface,
                                                     const ModuleFilter& moduleFilter = {});
std::vector<const TypeInfo*> GetAllTypesExtendingGeneric(Registry domain, const TypeInfo& genericType,
                                                         const ModuleFilter& moduleFilter = {});

}  // namespace ReflectionUtils
}  // namespace framework
