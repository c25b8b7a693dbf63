#pragma once

#include <string>
#include <string_view>

#include "engine/container/Container.h"
#include "engine/scene/Component.h"
#include "framework/localization/LocalizationTypeManager.h"

// A plug-in makes one kind of value localisable: a class of bundles, their manager, and the ways to install it.
namespace framework {

class ILocalizationPlugin {
public:
    virtual ~ILocalizationPlugin() = default;
    virtual void Install(engine::Container& container) const = 0;
};

template <class TypeManager>
struct LocalizationTypeInstaller {
    using Value = typename TypeManager::Value;

    void InstallBindings(engine::Container& container) const {
        container.Bind<TypeManager>()
            .template As<LocalizationTypeManager<Value>, ILocalizationTypeManager, ILocaleHandler>();
    }
};

// A plug-in for the list of a GlocalizationScriptableInstaller.
template <class Installer>
struct LocalizationPluginScriptableInstaller : ILocalizationPlugin {
    void Install(engine::Container& container) const override {
        using Value = typename Installer::Value;
        Installer{}.InstallBindings(container);
        if (!container.Has<LocalizationTypeManager<Value>>()) {
            throw engine::InvalidOperationError("The plug-in for " + std::string(kValueName<Value>) +
                                                " bound no manager");
        }
    }
};

// A plug-in for the object of a GlocalizationMonoInstaller.
template <class Installer>
struct LocalizationPluginMonoInstaller : engine::Component, LocalizationPluginScriptableInstaller<Installer> {};

using LocalizationText = Localization<std::string>;
struct LocalizationTextBundle : LocalizationBundle<std::string> {
    using LocalizationBundle::LocalizationBundle;
    bool ContainsKey(std::string_view key) const;
    void AddText(std::string key, std::string text);
};
struct LocalizationTextManager : LocalizationManagerOf<LocalizationTextBundle> {};
// Also binds the parser of text files.
struct LocalizationTextInstaller : LocalizationTypeInstaller<LocalizationTextManager> {
    void InstallBindings(engine::Container& container) const;
};
struct LocalizationTextPluginMonoInstaller : LocalizationPluginMonoInstaller<LocalizationTextInstaller> {};
using LocalizationTextPluginScriptableInstaller = LocalizationPluginScriptableInstaller<LocalizationTextInstaller>;

using LocalizationSprite = Localization<SpriteValue>;
struct LocalizationSpriteBundle : LocalizationBundle<SpriteValue> {
    using LocalizationBundle::LocalizationBundle;
};
struct LocalizationSpriteManager : LocalizationManagerOf<LocalizationSpriteBundle> {};
using LocalizationSpriteInstaller = LocalizationTypeInstaller<LocalizationSpriteManager>;
struct LocalizationSpritePluginMonoInstaller : LocalizationPluginMonoInstaller<LocalizationSpriteInstaller> {};
using LocalizationSpritePluginScriptableInstaller = LocalizationPluginScriptableInstaller<LocalizationSpriteInstaller>;

using LocalizationAudioClip = Localization<AudioClipValue>;
struct LocalizationAudioClipBundle : LocalizationBundle<AudioClipValue> {
    using LocalizationBundle::LocalizationBundle;
};
struct LocalizationAudioClipManager : LocalizationManagerOf<LocalizationAudioClipBundle> {};
using LocalizationAudioClipInstaller = LocalizationTypeInstaller<LocalizationAudioClipManager>;
struct LocalizationAudioPluginMonoInstaller : LocalizationPluginMonoInstaller<LocalizationAudioClipInstaller> {};
using LocalizationAudioPluginScriptableInstaller =
    LocalizationPluginScriptableInstaller<LocalizationAudioClipInstaller>;

using LocalizationFont = Localization<FontValue>;
struct LocalizationFontBundle : LocalizationBundle<FontValue> {
    using LocalizationBundle::LocalizationBundle;
};
struct LocalizationFontManager : LocalizationManagerOf<LocalizationFontBundle> {};
using LocalizationFontInstaller = LocalizationTypeInstaller<LocalizationFontManager>;
struct LocalizationFontPluginMonoInstaller : LocalizationPluginMonoInstaller<LocalizationFontInstaller> {};
using LocalizationFontPluginScriptableInstaller = LocalizationPluginScriptableInstaller<LocalizationFontInstaller>;

using LocalizationRichTextFont = Localization<RichTextFontValue>;
struct LocalizationRichTextFontBundle : LocalizationBundle<RichTextFontValue> {
    using LocalizationBundle::LocalizationBundle;
};
struct LocalizationRichTextFontManager : LocalizationManagerOf<LocalizationRichTextFontBundle> {};
using LocalizationRichTextFontInstaller = LocalizationTypeInstaller<LocalizationRichTextFontManager>;
struct LocalizationRichTextFontPluginMonoInstaller
    : LocalizationPluginMonoInstaller<LocalizationRichTextFontInstaller> {};
using LocalizationRichTextFontPluginScriptableInstaller =
    LocalizationPluginScriptableInstaller<LocalizationRichTextFontInstaller>;

}  // namespace framework
