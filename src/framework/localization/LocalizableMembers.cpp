/*
 * Gathers the member tables of classes in one registry, which each table joins when built and
 * leaves when destroyed, and searches it for those that fit an object.
 */
#include "framework/localization/LocalizableMembers.h"

#include <algorithm>

namespace framework {
namespace {

std::vector<const MemberTable*>& Tables() {
    // Built at first use, so tables declared at namespace scope can join it whatever the order of
    // their initialization.
    static std::vector<const MemberTable*> tables;
    return tables;
}

}  // namespace

MemberTable::MemberTable(const std::type_info& type, bool (*fits)(MemberHolder), std::vector<LocalizableMember> members)
    : m_Type(type), m_Fits(fits), m_Members(std::move(members)) {
    Tables().push_back(this);
}

MemberTable::~MemberTable() {
    std::erase(Tables(), this);
}

std::vector<const LocalizableMember*> MemberTable::Of(MemberHolder holder) {
    std::vector<const MemberTable*> tables = Tables();
    std::erase_if(tables, [holder](const MemberTable* table) { return !table->m_Fits(holder); });
    std::ranges::stable_partition(tables, [holder](const auto* table) { return table->m_Type == ClassOf(holder); });

    std::vector<const LocalizableMember*> members;
    for (const MemberTable* table : tables) {
        for (const LocalizableMember& member : table->m_Members) members.push_back(&member);
    }
    // Field comes before Property in the enum, and a stable sort keeps the class order within each
    // kind. A base's field thus precedes a property of the own class, and Find returns the first
    // match.
    std::ranges::stable_sort(members, {}, &LocalizableMember::memberType);
    return members;
}

const LocalizableMember* MemberTable::Find(MemberHolder holder, std::string_view name) {
    const std::vector<const LocalizableMember*> members = Of(holder);
    const auto found = std::ranges::find(members, name, &LocalizableMember::name);
    return found == members.end() ? nullptr : *found;
}

const std::type_info& MemberTable::ClassOf(MemberHolder holder) {
    return std::visit([](auto* object) -> const std::type_info& { return typeid(*object); }, holder);
}

}  // namespace framework
