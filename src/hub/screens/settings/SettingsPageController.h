#pragma once

#include <string>

#include "engine/canvas/Node.h"
#include "hub/core/LocalizeText.h"
#include "hub/screens/widgets/PageViewController.h"
#include "profiles/model/Profile.h"

namespace hub {

class LearningPathValuePropositionView;
class ProfileEditView;
class ShowAllGamesViewController;

// The parents' settings: a page about the account and one about the children, and in front of them what these open.
// Back leads to where the settings were opened from, which the hub's manager knows.
class SettingsPageController : public PageViewController {
public:
    engine::ui::Node Tree();

    // That of the account.
    std::string InitialPageTitle() const override;

    // Closes the panel about a child if that is open, and else leaves the settings.
    void OnBackButtonPressed();
    void OpenProfileSettings(const profiles::ProfilePtr& profile);
    void openShowGamesView();

    // In the browser. Of several taps in a row only the first one opens it.
    void OpenUrl(const std::string& url);
    // The address is a text of the hub.
    void OpenUrlLocalized(const std::string& urlKey);
    // And ends the program, whose account may be gone afterwards.
    void OpenDeleteAccount();

protected:
    void Start() override;
    void OnCurrentPageChanged() override;

private:
    engine::ui::Node Tabs();
    engine::ui::Node Boats();
    bool Browse(const std::string& url);

    engine::Ref<LocalizeText> titleText;
    engine::Ref<ProfileEditView> profileEditView;
    engine::Ref<LearningPathValuePropositionView> learningPathValuePropositionView;
    engine::Ref<ShowAllGamesViewController> showAllGamesCanvas;
    bool m_IsLeaving = false;
    float m_BrowsedAt = -1;
};

}  // namespace hub
