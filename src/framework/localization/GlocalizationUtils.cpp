/*
 * Answers questions about the localisation from one compile-time table, whose rows tie a kind of
 * value to its bundle, manager and installer. Lists come from a column of that table and single
 * answers from a cell. Questions about file formats go to freshly made parsers instead. For
 * components, the registered members are filtered down to those worth a key. A new plug-in needs a
 * row in the table.
 */
#include "framework/localization/GlocalizationUtils.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/canvas/CanvasRect.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "framework/localization/LocalizationPlugins.h"
#include "framework/localization/LocalizationTextBundleDotPropertiesParser.h"
#include "framework/localization/Localizer.h"

namespace framework::GlocalizationUtils {

using namespace engine;

namespace {

// One row of the table. The last entry is a plain function pointer, which lets the row be a
// constant; each call makes a new manager that the caller owns.
struct Plugin {
    ValueType value;
    TypeId bundle;
    TypeId manager;
    TypeId installer;
    std::unique_ptr<ILocalizationTypeManager> (*makeManager)();
};

// The kind of value is taken from the bundle's own Value type, so the two cannot disagree. The
// lambda captures nothing and therefore converts to a function pointer.
template <class Bundle, class Manager, class Installer>
constexpr Plugin PluginOf() {
    return {ValueTypeOf<typename Bundle::Value>(), TypeOf<Bundle>(), TypeOf<Manager>(), TypeOf<Installer>(),
            []() -> std::unique_ptr<ILocalizationTypeManager> { return std::make_unique<Manager>(); }};
}

// In the order of their names.
constexpr Plugin kPlugins[] = {
    PluginOf<LocalizationAudioClipBundle, LocalizationAudioClipManager, LocalizationAudioPluginMonoInstaller>(),
    PluginOf<LocalizationFontBundle, LocalizationFontManager, LocalizationFontPluginMonoInstaller>(),
    PluginOf<LocalizationRichTextFontBundle, LocalizationRichTextFontManager,
             LocalizationRichTextFontPluginMonoInstaller>(),
    PluginOf<LocalizationSpriteBundle, LocalizationSpriteManager, LocalizationSpritePluginMonoInstaller>(),
    PluginOf<LocalizationTextBundle, LocalizationTextManager, LocalizationTextPluginMonoInstaller>(),
};

// The pointer to member picks the column. It serves for the value column too, because ValueType
// and TypeId are the same type.
std::vector<TypeId> Column(TypeId Plugin::*column) {
    std::vector<TypeId> types;
    for (const Plugin& plugin : kPlugins) types.push_back(plugin.*column);
    return types;
}

// Gives null for a kind without a row. Null itself has no row either, so the result of a failed
// lookup can be passed in.
TypeId Cell(ValueType value, TypeId Plugin::*column) {
    const Plugin* found = std::ranges::find(kPlugins, value, &Plugin::value);
    return found == std::end(kPlugins) ? nullptr : found->*column;
}

// A member is worth a key if it is marked Custom or a plug-in handles its type, unless its name
// rules it out. The test for "m_" concerns fields only: a property with such a name passes.
bool IsWorthAKey(const LocalizableMember& member) {
    const bool isInternal = member.memberType == LocalizedFieldMemberType::Field && Contains(member.name, "m_");
    const bool isLocalizable =
        member.localizableMode == LocalizableType::Custom || GetLocalizationManagerType(member.type);
    return isLocalizable && !isInternal && !IsExcludedField(member.name);
}

}  // namespace

std::vector<ValueType> LocalizableTypes() {
    return Column(&Plugin::value);
}

std::vector<TypeId> LocalizablePluginTypes() {
    return Column(&Plugin::installer);
}

std::vector<TypeId> LocalizableManagerTypes() {
    return Column(&Plugin::manager);
}

std::vector<TypeId> LocalizableBundleTypes() {
    return Column(&Plugin::bundle);
}

std::vector<TypeId> SupportedLocalizationBundleParserTypes() {
    return {TypeOf<LocalizationTextBundleDotPropertiesParser>()};
}

// The managers come in the order of the table, none of them bound to a container.
std::vector<std::unique_ptr<ILocalizationTypeManager>> InstantiateLocalizationTypeManagers() {
    std::vector<std::unique_ptr<ILocalizationTypeManager>> managers;
    for (const Plugin& plugin : kPlugins) managers.push_back(plugin.makeManager());
    return managers;
}

// A new parser must be added here and in SupportedLocalizationBundleParserTypes, since the two
// lists are written separately. The lookups by format below use this one.
std::vector<std::unique_ptr<ILocalizationBundleParser>> InstantiateLocalizationBundleParsers() {
    std::vector<std::unique_ptr<ILocalizationBundleParser>> parsers;
    parsers.push_back(std::make_unique<LocalizationTextBundleDotPropertiesParser>());
    return parsers;
}

ValueType GetLocalizationType(std::string_view name) {
    for (const Plugin& plugin : kPlugins) {
        // The value points to its name, so this compares text, and the match must be exact.
        if (*plugin.value == name) return plugin.value;
    }
    return nullptr;
}

TypeId GetLocalizationManagerType(ValueType valueType) {
    return Cell(valueType, &Plugin::manager);
}

TypeId GetLocalizationBundleType(ValueType valueType) {
    return Cell(valueType, &Plugin::bundle);
}

TypeId GetLocalizationBundleType(std::string_view name) {
    // An unknown name becomes null in the first step and stays null in the second.
    return GetLocalizationBundleType(GetLocalizationType(name));
}

std::vector<std::string> GetSupportedExternalBundleFormats(ValueType valueType) {
    std::vector<std::string> formats;
    for (const auto& parser : InstantiateLocalizationBundleParsers()) {
        // Each format gets a string of its own, because the parsers are destroyed when the loop
        // ends. A kind that no parser reads gives an empty list.
        if (parser->LocalizationType() == valueType) formats.emplace_back(parser->ExternalBundleFormat());
    }
    return formats;
}

ValueType GetSupportedExternalBundleType(std::string_view format) {
    for (const auto& parser : InstantiateLocalizationBundleParsers()) {
        if (parser->ExternalBundleFormat() == format) return parser->ExternalBundleType();
    }
    // The same message is logged and thrown, so it reaches the log even if the caller catches the
    // error.
    const std::string message = fmt::format("External bundle format '{}' is not supported", format);
    Log::Info(message);
    throw MissingKeyError(message);
}

// Names are compared whole and by case: "name" is excluded, "Name" or "tagline" is not.
bool IsExcludedField(std::string_view name) {
    return name == "name" || name == "tag" || name == "sortingLayerName";
}

// Only these exact types match; a class derived from one of them does not.
bool IsExcludedLocalizableComponentType(const std::type_info& type) {
    return type == typeid(Localizer) || type == typeid(CanvasRect);
}

std::vector<std::string> GetLocalizableFields(MemberHolder holder) {
    std::vector<std::string> names;
    for (const LocalizableMember* member : MemberTable::Of(holder)) {
        // A name that occurs more than once is listed once, at the place of its first member worth
        // a key.
        if (IsWorthAKey(*member) && std::ranges::count(names, member->name) == 0) names.push_back(member->name);
    }
    return names;
}

std::vector<Component*> GetLocalizableComponents(const SceneObject& object) {
    std::vector<Component*> components = object.GetComponents<Component>();
    // A component stays if at least one of its members is worth a key; the order of the object's
    // components is kept.
    std::erase_if(components, [](Component* component) { return GetLocalizableFields(component).empty(); });
    return components;
}

bool HasCircularDependencies(const Glocale& locale, const Glocale& potentialBaseLocale) {
    // If "fr-FR" is based on "en-US", basing "en-US" on "fr-FR" is refused: the chain of "fr-FR"
    // already holds "en-US". A locale is also circular with itself. The chain of the proposed base
    // must not loop already, or the walk would not end.
    return std::ranges::count(potentialBaseLocale.Chain(), &locale) > 0;
}

}  // namespace framework::GlocalizationUtils
