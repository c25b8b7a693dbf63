/*
 * Lays out two links, hidden at first, that raise the logout and delete events, and shows each
 * with a localized text built from the email address. InitializeButtons can be called again at any
 * time: it starts from hidden links without subscriptions and follows only the texts that are
 * enabled.
 */
#include "hub/screens/gameprofiles/TovariAccountManagementView.h"

#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

Node TovariAccountManagementView::Tree() {
    // Some addresses are long.
    const auto shrink = [](Label& label) { label.SetBestFit(12, 17); };
    const auto action = [&](std::string name) {
        return Link(std::move(name)).Grow().Or(Upright().Width(kAll)).Set<Label>(shrink, "Label").Hidden();
    };
    return Row("Account", {},
               {action("Logout").OnClick(OnLogoutClick).Into(logoutButton),
                action("Delete").OnClick(OnDeleteAccountClick).Into(deleteAccountButton)})
        .Or(Upright().AsColumn());
}

void TovariAccountManagementView::InitializeButtons(const std::string& email, int numberOfRegisteredProfiles,
                                                    bool logoutEnabled, bool deleteAccountEnabled) {
    // Show also activates the button, so a subscription left from an earlier call would bring a
    // hidden link back at the next change of language, and with the old address.
    m_LocaleChanged.Clear();
    logoutButton->SetActive(false);
    deleteAccountButton->SetActive(false);
    if (numberOfRegisteredProfiles == 0) return;
    if (logoutEnabled) Follow("logout_account", email, *logoutButton);
    if (deleteAccountEnabled) Follow("delete_account", email, *deleteAccountButton);
}

void TovariAccountManagementView::Follow(const std::string& key, const std::string& email, SceneObject& button) {
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    // The key and the address are captured as copies because the closure outlives this call. The
    // manager and the button are held by reference, so they must last as long as the subscription.
    const auto refresh = [=, &manager, &button] { Show(button, manager.LocalizeText(key, {email})); };
    m_LocaleChanged.Add(
        manager.OnLocaleChangedObservable().Subscribe(WhileAlive([refresh](const Unit&) { refresh(); })));
    refresh();
}

void TovariAccountManagementView::Show(SceneObject& button, const std::string& text) {
    Node::Get<Label>(button, "Label").SetText(text);
    button.SetActive(true);
}

}  // namespace hub
