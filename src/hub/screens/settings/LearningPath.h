#pragma once

#include "engine/canvas/Node.h"
#include "hub/core/AppItem.h"
#include "profiles/model/Profile.h"

// The learning path leads a child from app to app. It lives in another app of the family, and the settings advertise
// it.
namespace hub {

// A page over the settings that says what the learning path is, and leads there for the child whose settings are open.
// It shows while its object is active.
class LearningPathValuePropositionView : public engine::Component {
public:
    engine::ui::Node Tree();

    void SetProfile(const profiles::ProfilePtr& profile);

private:
    void OnEnable() override;
    void HideValueProposition() { Object().SetActive(false); }
    void OnLetsGoClicked();

    std::string referrerProfile;
};

// Makes the button on its object open that page.
class LearningPathButton : public engine::Component {
public:
    engine::Ref<LearningPathValuePropositionView> learningPathValuePropositionView;

private:
    void Start() override;
};

}  // namespace hub
