#pragma once

#include <any>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Ref.h"
#include "framework/localization/LocalizableMembers.h"

namespace framework {

// Ties one member of an object, known by the name under which its class lists it, to a key.
// Until the name has been resolved, reading or writing the member is an InvalidOperationError.
class MemberBinding {
public:
    const std::string& Name() const { return m_Name; }
    const std::string& Key() const { return m_Key; }
    bool IsInitialized() const { return m_Member; }
    LocalizedFieldMemberType MemberType() const {
        return m_Member ? m_Member->memberType : LocalizedFieldMemberType::None;
    }
    // None while it is unresolved.
    ValueType FieldType() const { return m_Member ? m_Member->type : nullptr; }
    LocalizableType LocalizableMode() const { return m_Member ? m_Member->localizableMode : LocalizableType::BuiltIn; }
    bool IsEnumerable() const { return m_Member && m_Member->isEnumerable; }
    // The object in a custom member, or those in an enumerable one.
    std::vector<ILocalizable*> LocalizableValues() const;
    std::any GetValue() const { return ValueMember().get(m_Holder); }

    void SetValue(const std::any& value) const { ValueMember().set(m_Holder, value); }

protected:
    MemberBinding(std::string name, std::string key) : m_Name(std::move(name)), m_Key(std::move(key)) {}

    MemberHolder Holder() const { return m_Holder; }
    void Resolve(MemberHolder holder);
    // Resolves the fields of the objects in the member, to any depth.
    void InitializeNested() const;

private:
    const LocalizableMember& ValueMember() const;

    std::string m_Name;
    std::string m_Key;
    MemberHolder m_Holder;
    const LocalizableMember* m_Member = nullptr;
};

// A member of a component, as a Localizer lists it.
class LocalizedComponentField final : public MemberBinding {
public:
    LocalizedComponentField(engine::Component& component, std::string name, std::string key = {})
        : MemberBinding(std::move(name), std::move(key)), m_Container(component) {}

    // None once the component is destroyed, and then the member must be left alone.
    engine::Component* Container() const { return m_Container.Get(); }

    // A name that the class doesn't list stays unresolved.
    void Initialize();

private:
    engine::Ref<engine::Component> m_Container;
};

// A member of an ILocalizable, which owns this field.
class LocalizedField final : public MemberBinding {
public:
    explicit LocalizedField(std::string name, std::string key = {}) : MemberBinding(std::move(name), std::move(key)) {}
    LocalizedField(ILocalizable& container, std::string name, std::string key)
        : MemberBinding(std::move(name), std::move(key)) {
        InitializeSelf(container);
    }

    ILocalizable* Container() const;

    void InitializeSelf(ILocalizable& container) { Resolve(&container); }
    // A field that is resolved keeps its container. A name that the class doesn't list is an InvalidOperationError.
    void InitializeHierarchy(ILocalizable& container);
};

// A member of an object of one known class, resolved when that object is given.
template <GlocalizationUtils::IsLocalizableHodlerType T>
class LocalizedFieldBase : public MemberBinding {
public:
    explicit LocalizedFieldBase(std::string name, std::string key = {})
        : MemberBinding(std::move(name), std::move(key)) {}

    T* Container() const { return m_Container; }

    void SetContainer(T& container) {
        if (std::exchange(m_Container, &container) == &container) return;
        Resolve(static_cast<std::conditional_t<std::derived_from<T, ILocalizable>, ILocalizable, engine::Component>*>(
            &container));
        InitializeNested();
    }

private:
    T* m_Container = nullptr;
};

}  // namespace framework
