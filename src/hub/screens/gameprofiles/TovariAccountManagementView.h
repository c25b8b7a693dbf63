#pragma once

#include <string>

#include "framework/views/View.h"

namespace hub {

// The two things that a parent can do with the account. Left alone it offers neither.
class TovariAccountManagementView : public framework::View {
public:
    engine::ui::Node Tree() override;

    // Each button names the account, in the language of the hub. Without children there are none.
    void InitializeButtons(const std::string& email, int numberOfRegisteredProfiles, bool logoutEnabled,
                           bool deleteAccountEnabled);
    void RefreshLogoutButton(const std::string& text) { Show(*logoutButton, text); }
    void RefreshDeleteAccountButton(const std::string& text) { Show(*deleteAccountButton, text); }

    engine::Event<> OnLogoutClick;
    engine::Event<> OnDeleteAccountClick;

private:
    static void Show(engine::SceneObject& button, const std::string& text);
    // From now on, also in other languages.
    void Follow(const std::string& key, const std::string& email, engine::SceneObject& button);

    engine::Ref<engine::SceneObject> logoutButton;
    engine::Ref<engine::SceneObject> deleteAccountButton;
    engine::Subscriptions m_LocaleChanged;
};

}  // namespace hub
