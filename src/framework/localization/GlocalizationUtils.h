#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/container/TypeId.h"
#include "framework/localization/LocalizableMembers.h"

namespace engine {
class SceneObject;
}

namespace framework {
class ILocalizationBundleParser;
class ILocalizationTypeManager;
struct Glocale;
}  // namespace framework

// What the localisation can say about itself, for tools and checks. Lists of classes are sorted by name.
// What the compiler can answer stands in LocalizableMembers.h.
namespace framework::GlocalizationUtils {

std::vector<ValueType> LocalizableTypes();
std::vector<engine::TypeId> LocalizablePluginTypes();
std::vector<engine::TypeId> LocalizableManagerTypes();
std::vector<engine::TypeId> LocalizableBundleTypes();
std::vector<engine::TypeId> SupportedLocalizationBundleParserTypes();
std::vector<std::unique_ptr<ILocalizationTypeManager>> InstantiateLocalizationTypeManagers();
std::vector<std::unique_ptr<ILocalizationBundleParser>> InstantiateLocalizationBundleParsers();

// These four answer none for a kind of value without a plug-in.
ValueType GetLocalizationType(std::string_view name);
engine::TypeId GetLocalizationManagerType(ValueType valueType);
engine::TypeId GetLocalizationBundleType(ValueType valueType);
engine::TypeId GetLocalizationBundleType(std::string_view name);

std::vector<std::string> GetSupportedExternalBundleFormats(ValueType valueType);
// Throws MissingKeyError for a format that no parser reads.
ValueType GetSupportedExternalBundleType(std::string_view format);

template <class T>
bool IsLocalizable() {
    return Implements<T, ILocalizable> || GetLocalizationManagerType(ValueTypeOf<T>());
}
bool IsExcludedField(std::string_view name);
bool IsExcludedLocalizableComponentType(const std::type_info& type);
// The names of the members that are worth a key: fields, then properties.
std::vector<std::string> GetLocalizableFields(MemberHolder holder);
// Those that have such a member.
std::vector<engine::Component*> GetLocalizableComponents(const engine::SceneObject& object);

// Whether the chain of base locales would loop if `locale` were based on the other.
bool HasCircularDependencies(const Glocale& locale, const Glocale& potentialBaseLocale);

}  // namespace framework::GlocalizationUtils
