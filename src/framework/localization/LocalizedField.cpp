#include "framework/localization/LocalizedField.h"

#include "engine/core/Strings.h"

namespace framework {

using namespace engine;

std::vector<ILocalizable*> MemberBinding::LocalizableValues() const {
    if (!m_Member || !m_Member->nested) return {};
    std::vector<ILocalizable*> values = m_Member->nested(m_Holder);
    std::erase(values, nullptr);
    return values;
}

void MemberBinding::Resolve(MemberHolder holder) {
    m_Holder = holder;
    m_Member = MemberTable::Find(holder, m_Name);
}

void MemberBinding::InitializeNested() const {
    for (ILocalizable* value : LocalizableValues()) {
        for (LocalizedField* field : value->LocalizedFields()) field->InitializeHierarchy(*value);
    }
}

const LocalizableMember& MemberBinding::ValueMember() const {
    if (!m_Member) throw InvalidOperationError("Impossible to set a value: the field was not properly initialized");
    if (m_Member->nested) throw InvalidCastError("The field " + m_Name + " holds localizable objects, not a value");
    return *m_Member;
}

void LocalizedComponentField::Initialize() {
    if (!m_Container) return;
    Resolve(m_Container.Get());
    InitializeNested();
}

ILocalizable* LocalizedField::Container() const {
    const MemberHolder holder = Holder();
    return std::holds_alternative<ILocalizable*>(holder) ? std::get<ILocalizable*>(holder) : nullptr;
}

void LocalizedField::InitializeHierarchy(ILocalizable& container) {
    if (!IsInitialized()) InitializeSelf(container);
    if (!IsInitialized()) {
        throw InvalidOperationError("The field with name " + Name() + " cannot be found in Localizable object " +
                                    TypeName(typeid(container)));
    }
    InitializeNested();
}

}  // namespace framework
