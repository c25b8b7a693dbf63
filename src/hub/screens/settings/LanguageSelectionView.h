#pragma once

#include <string>

#include "engine/canvas/Node.h"

namespace hub {

class LanguageSelectionView;
class TovariFamilyManager;

// A language to choose, by its own name. One of them stands for whatever the device speaks.
// Left alone it has no language, and a tap is an error in the log.
class LanguageOption : public engine::Component {
public:
    explicit LanguageOption(bool isDefault = false) : isDefaultLocale(isDefault) {}

    engine::ui::Node Tree();

    void Initialize(LanguageSelectionView& view, std::string newLocale, bool isSelected);

    const std::string& Locale() const { return locale; }
    bool IsDefault() const { return isDefaultLocale; }
    void SetLocale(std::string newLocale);
    void SetSelected(bool isSelected) { checkmarkImage->SetActive(isSelected); }

    void OnClick();

private:
    void OnEnable() override;
    void OnDisable() override { m_LocaleChanged.Cancel(); }
    void UpdateString();

    bool isDefaultLocale;
    engine::Ref<engine::Label> text;
    engine::Ref<engine::SceneObject> checkmarkImage;
    engine::Ref<LanguageSelectionView> languageSelectionView;
    std::string locale;
    engine::Subscription m_LocaleChanged;
};

// The languages of the hub, the device's one first. A tap changes the language at once, and it stays.
class LanguageSelectionView : public engine::Component {
public:
    engine::ui::Node Tree();

    void OnLanguageOptionClick(LanguageOption* option);

private:
    void Start() override;

    engine::Ref<engine::SceneObject> languageOptionHolder;
    engine::Ref<LanguageOption> defaultLanguageOption;
    engine::Ref<LanguageOption> selectedLanguageOption;
    engine::Ref<TovariFamilyManager> tovariFamilyManager;
};

}  // namespace hub
