#include "framework/core/TypeUtils.h"

#include <algorithm>

#include "engine/core/Errors.h"

namespace framework {
namespace {

bool Implements(const TypeInfo& type, const TypeInfo& required) {
    const auto leadsThere = [&](const TypeInfo* named) { return named == &required || Implements(*named, required); };
    return std::ranges::any_of(type.interfaces, leadsThere) || (type.base && Implements(*type.base, required));
}

const MemberInfo* FindMember(const TypeInfo& type, std::vector<MemberInfo> TypeInfo::*members, std::string_view name,
                             const TypeUtils::Search& search) {
    for (const MemberInfo& member : type.*members) {
        if (member.name == name && (member.flags & search.flags) == member.flags) return &member;
    }
    const bool goesOn = search.includeParents && type.base && &type != search.topParent;
    return goesOn ? FindMember(*type.base, members, name, search) : nullptr;
}

template <class Accept>
std::vector<const TypeInfo*> Select(ReflectionUtils::Registry domain, const ReflectionUtils::ModuleFilter& moduleFilter,
                                    Accept accept) {
    std::vector<const TypeInfo*> found;
    for (const TypeInfo* type : domain) {
        if ((!moduleFilter || moduleFilter(type->module)) && accept(*type)) found.push_back(type);
    }
    return found;
}

}  // namespace

bool TypeUtils::Extends(const TypeInfo& type, const TypeInfo& baseType) {
    return type.base && (type.base == &baseType || Extends(*type.base, baseType));
}

bool TypeUtils::ExtendsGeneric(const TypeInfo& type, const TypeInfo& baseGenericType) {
    return type.base && (type.base == &baseGenericType || type.base->genericDefinition == &baseGenericType ||
                         ExtendsGeneric(*type.base, baseGenericType));
}

const MemberInfo* TypeUtils::GetField(const TypeInfo& type, std::string_view name, const Search& search) {
    return FindMember(type, &TypeInfo::fields, name, search);
}

const MemberInfo* TypeUtils::GetProperty(const TypeInfo& type, std::string_view name, const Search& search) {
    return FindMember(type, &TypeInfo::properties, name, search);
}

std::vector<const TypeInfo*> ReflectionUtils::GetAllTypesImplementing(Registry domain,
                                                                      const TypeInfo& requiredInterface,
                                                                      const ModuleFilter& moduleFilter) {
    if (requiredInterface.kind != TypeInfo::Kind::Interface) {
        throw engine::ArgumentError("The given type '" + requiredInterface.name + "' is not an interface.");
    }
    return Select(domain, moduleFilter, [&](const TypeInfo& type) {
        return type.kind == TypeInfo::Kind::Class && Implements(type, requiredInterface);
    });
}

std::vector<const TypeInfo*> ReflectionUtils::GetAllTypesExtendingGeneric(Registry domain, const TypeInfo& genericType,
                                                                          const ModuleFilter& moduleFilter) {
    return Select(domain, moduleFilter,
                  [&](const TypeInfo& type) { return TypeUtils::ExtendsGeneric(type, genericType); });
}

}  // namespace framework
