#pragma once

#include <string>

#include "framework/localization/LocaleSelectionMenu.h"

namespace framework {

class LocaleManager;

class ILocaleSelectionMenuController : public ILocaleHandler {
public:
    // Both must be components. None is an ArgumentError; an earlier one is no longer listened to.
    virtual void SetLocaleChoiceMenu(ILocaleSelectionMenu* localeChoiceMenu) = 0;
    virtual void SetLocaleChoiceMenuLauncher(ILocaleSelectionMenuButton* localeChoiceMenuButton) = 0;
};

// Fills a menu with the available languages, and makes the one that is picked that of the interface.
// A launcher, if there is one, shows the present language, and opens and closes the menu.
class LocaleSelectionMenuControllerBase : public engine::Component, public ILocaleSelectionMenuController {
public:
    void SetLocaleChoiceMenu(ILocaleSelectionMenu* localeChoiceMenu) override;
    void SetLocaleChoiceMenuLauncher(ILocaleSelectionMenuButton* localeChoiceMenuButton) override;
    void OnLocaleSet(const Glocale& locale, const Glocale& localeUI) override;
    void Inject(engine::Container& container) override;

protected:
    // Those that it starts with.
    virtual ILocaleSelectionMenu* GetLocaleSelectionMenu() const = 0;
    virtual ILocaleSelectionMenuButton* GetLocaleSelectionMenuLauncher() const = 0;
    virtual void OnLocaleChoice(const std::string& cultureName);
    virtual void OnLocaleChoiceMenuButtonClick(const std::string& cultureName);

    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

private:
    void ShowOnLauncher();

    LocaleManager* m_LocaleManager = nullptr;
    const Glocale* m_LocaleUI = nullptr;
    engine::Ref<engine::Component> m_Menu;
    engine::Ref<engine::Component> m_Launcher;
    engine::Subscription m_Picks;
    engine::Subscription m_LauncherClicks;
};

// Its tree is all that a screen needs for choosing a language: Embed<LocaleSelectionMenuController>("Language")
class LocaleSelectionMenuController final : public LocaleSelectionMenuControllerBase {
public:
    engine::ui::Node Tree();

    engine::Ref<LocaleSelectionMenuButton> myLocaleChoiceMenuLauncher;
    engine::Ref<LocaleSelectionMenu> myLocaleChoiceMenu;

private:
    ILocaleSelectionMenu* GetLocaleSelectionMenu() const override { return myLocaleChoiceMenu.Get(); }
    ILocaleSelectionMenuButton* GetLocaleSelectionMenuLauncher() const override {
        return myLocaleChoiceMenuLauncher.Get();
    }
};

// Shows the launcher only where there is more than one language to choose from.
class LocaleSelectionMenuActivator final : public engine::Component {
public:
    void RefreshActivation();
    void Inject(engine::Container& container) override;

    engine::Ref<LocaleSelectionMenuButton> menuLauncher;

private:
    void Start() override { RefreshActivation(); }

    const LocaleManager* m_LocaleManager = nullptr;
};

}  // namespace framework
