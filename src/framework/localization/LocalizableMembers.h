#pragma once

#include <any>
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/scene/Component.h"
#include "framework/localization/ValueType.h"

namespace framework {

class LocalizedField;

// An object that is no component, and says itself which of its members have which keys.
class ILocalizable {
public:
    virtual ~ILocalizable() = default;
    virtual std::vector<LocalizedField*> LocalizedFields() = 0;
};

enum class LocalizedFieldMemberType { None, Field, Property };
// A built-in member is given a value. A custom one holds an ILocalizable, whose own members are given theirs.
enum class LocalizableType { BuiltIn, Custom };

namespace GlocalizationUtils {

// No class derives from itself.
template <class T, class Base>
concept Derives = std::derived_from<T, Base> && !std::same_as<T, Base>;
template <class T, class Interface>
concept Implements = Derives<T, Interface>;
// A localizable object itself, or any kind of pointer to one.
template <class T>
concept HoldsLocalizable = Implements<T, ILocalizable> || requires(T held) {
    requires Implements<std::remove_cvref_t<decltype(*held)>, ILocalizable>;
};
template <class T>
concept IsEnumerableLocalizable = HoldsLocalizable<std::iter_value_t<decltype(std::begin(std::declval<T&>()))>>;
template <class T>
concept IsLocalizableHodlerType = Derives<T, engine::Component> || Implements<T, ILocalizable>;

}  // namespace GlocalizationUtils

// Whose member is meant.
using MemberHolder = std::variant<engine::Component*, ILocalizable*>;

// The way to one member of a class, for those who know only its name.
struct LocalizableMember {
    std::string name;
    LocalizedFieldMemberType memberType;
    ValueType type;
    LocalizableType localizableMode = LocalizableType::BuiltIn;
    bool isEnumerable = false;
    // Only where the member is given a value. No value sets the empty one, a wrong kind is an InvalidCastError.
    std::function<std::any(MemberHolder)> get{};
    std::function<void(MemberHolder, const std::any&)> set{};
    // Only where it is custom or enumerable: the objects in it.
    std::function<std::vector<ILocalizable*>(MemberHolder)> nested{};
};

// The part of LocalizableMembers that is the same for every class.
class MemberTable {
public:
    MemberTable(const MemberTable&) = delete;

    // Those that the object's own class lists, then those of its bases; fields before properties.
    static std::vector<const LocalizableMember*> Of(MemberHolder holder);
    static const LocalizableMember* Find(MemberHolder holder, std::string_view name);
    static const std::type_info& ClassOf(MemberHolder holder);

protected:
    MemberTable(const std::type_info& type, bool (*fits)(MemberHolder), std::vector<LocalizableMember> members);
    ~MemberTable();

private:
    const std::type_info& m_Type;
    bool (*m_Fits)(MemberHolder);
    std::vector<LocalizableMember> m_Members;
};

// Lists the members of a class that may be given a key, for that class and all that derive from it.
// Declare it once, outside any function; as a static member of the class it also reaches what is private.
//     const LocalizableMembers<Sign> members{{"caption", &Sign::m_Caption}, {"icon", &Sign::Icon, &Sign::SetIcon}};
template <GlocalizationUtils::IsLocalizableHodlerType Class>
class LocalizableMembers final : MemberTable {
public:
    struct Member : LocalizableMember {
        template <class T>
        Member(std::string name, T Class::*field)
            : LocalizableMember{std::move(name), LocalizedFieldMemberType::Field, ValueTypeOf<T>()} {
            Access<T>(field, [field](Class& object, auto value) { object.*field = std::move(value); });
        }

        template <std::invocable<Class&> Getter, class Setter>
        Member(std::string name, Getter getter, Setter setter)
            : LocalizableMember{std::move(name), LocalizedFieldMemberType::Property, ValueTypeOf<Gotten<Getter>>()} {
            Access<Gotten<Getter>>(getter, setter);
        }

    private:
        template <class Getter>
        using Gotten = std::remove_cvref_t<std::invoke_result_t<Getter, Class&>>;

        template <class T>
        void Access(auto getter, auto setter) {
            if constexpr (GlocalizationUtils::HoldsLocalizable<T>) {
                localizableMode = LocalizableType::Custom;
                nested = [getter](MemberHolder holder) { return std::vector{Held(std::invoke(getter, *As(holder)))}; };
            } else if constexpr (GlocalizationUtils::IsEnumerableLocalizable<T>) {
                isEnumerable = true;
                nested = [getter](MemberHolder holder) {
                    std::vector<ILocalizable*> elements;
                    for (auto& element : std::invoke(getter, *As(holder))) elements.push_back(Held(element));
                    return elements;
                };
            } else {
                get = [getter](MemberHolder holder) { return Untyped<T>(std::invoke(getter, *As(holder))); };
                set = [setter](MemberHolder holder, const std::any& value) {
                    const T* typed = std::any_cast<T>(&value);
                    if (!typed && value.has_value()) {
                        throw engine::InvalidCastError("The value is no " + std::string(kValueName<T>));
                    }
                    std::invoke(setter, *As(holder), typed ? *typed : T{});
                };
            }
        }
    };

    LocalizableMembers(std::initializer_list<Member> members)
        : MemberTable(typeid(Class), [](MemberHolder holder) { return As(holder) != nullptr; },
                      {members.begin(), members.end()}) {}

private:
    static Class* As(MemberHolder holder) {
        return std::visit([](auto* object) { return dynamic_cast<Class*>(object); }, holder);
    }

    static ILocalizable* Held(ILocalizable& object) { return &object; }
    // Version 14 can't lay out a requirement.
    // clang-format off
    static ILocalizable* Held(const auto& pointer)
        requires requires { *pointer; }
    {
        return pointer ? &*pointer : nullptr;
    }
    // clang-format on
};

}  // namespace framework
