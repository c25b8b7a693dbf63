#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/localization/LocaleSelectionMenuButton.h"

namespace framework {

class ILocaleSelectionMenu : public virtual IView {
public:
    // Raised by a pick.
    virtual LocaleEvent& LocaleSelected() = 0;
    virtual std::string Title() const = 0;
    virtual bool ContainsLocaleSelectionButton(std::string_view cultureName) const = 0;

    virtual void SetTitle(std::string title) = 0;
    // A culture has one button or none: these two throw ArgumentError otherwise.
    virtual void AddLocaleSelectionButton(std::string cultureName, std::string label, const engine::Texture* flag) = 0;
    virtual void RemoveLocaleSelectionButton(std::string_view cultureName) = 0;
    virtual void ClearLocaleSelectionButtons() = 0;
};

// The dialog that lists the languages, each in a row that is named for its culture.
// It starts hidden and empty, and closes at a pick, at its cross and at a tap beside it.
class LocaleSelectionMenu : public View, public ILocaleSelectionMenu {
public:
    LocaleSelectionMenu() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    LocaleEvent& LocaleSelected() override { return m_OnLocaleSelected; }
    std::string Title() const override { return TitleText().Text(); }
    bool ContainsLocaleSelectionButton(std::string_view cultureName) const override { return FindButton(cultureName); }
    std::vector<LocaleSelectionMenuButton*> LocaleSelectionMenuButtons() const;

    // From then on the title no longer follows the language.
    void SetTitle(std::string title) override { TitleText().SetText(std::move(title)); }
    void AddLocaleSelectionButton(std::string cultureName, std::string label, const engine::Texture* flag) override;
    void RemoveLocaleSelectionButton(std::string_view cultureName) override;
    void ClearLocaleSelectionButtons() override;
    void OnLocaleSelected(const std::string& cultureName);
    void OnClose() { SetVisible(false); }

    bool closeOnLocaleSelection = true;

protected:
    void OnCreate() override;
    void Start() override;

    std::optional<engine::ui::Node> m_LocaleSelectionButtonPrefab = engine::ui::Embed<LocaleSelectionMenuButton>("Row");
    engine::Ref<engine::Label> m_TitleText;
    engine::Ref<engine::SceneObject> m_Container;
    engine::Ref<engine::Button> m_CloseButton;

private:
    const engine::ui::Node& Prefab() const;
    engine::Label& TitleText() const;
    engine::SceneObject& ButtonContainer() const;
    LocaleSelectionMenuButton* FindButton(std::string_view cultureName) const;

    LocaleEvent m_OnLocaleSelected;
};

}  // namespace framework
