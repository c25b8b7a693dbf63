#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/Node.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/TextField.h"
#include "engine/tasks/Task.h"
#include "profiles/model/Profile.h"

namespace hub {

// Creates a child: a name, an age and a picture, one step after the other. Its scene lies on top of the one that asked
// for it, and whoever asked takes it away again.
class ProfileCreateSceneView : public engine::Component {
public:
    using ProfileEvent = engine::Event<const profiles::ProfilePtr&>;
    using Action = std::function<void(const profiles::ProfilePtr&)>;

    static constexpr char kScene[] = "CreateProfileScene";
    static constexpr char Play[] = "Play";

    // Says why, unless the name is empty or too long.
    static bool IsNameInvalid(const std::string& name);
    // Both run on when their scene has gone. They call back once, with none after a failure that the user has read.
    static engine::Task<> CreateProfile(std::string profileName, std::optional<int> age, std::string avatarId,
                                        Action onEndAction);
    // With a usual name and any picture; or, where there are children already, just the first of them.
    static engine::Task<> CreateDefaultProfile(Action onEndAction);

    engine::ui::Node Tree();

    // A button that leaves all of this to the hub.
    void EnableSkipOption(bool enableSkip);
    // To the step before; from the first one, away.
    void Back();
    void ValidateNameInput();
    void ValidateAgeInput();
    void SetName();
    void SetAge();
    void SetAvatar(const std::string& avatarId);
    void UseDefaultProfile();

    int minAge = 1;
    int maxAge = 115;

    // With the new child, or with none when it could not be created. It outlives this view, since a creation does.
    const std::shared_ptr<ProfileEvent> OnProfileCreated = std::make_shared<ProfileEvent>();

private:
    void Start() override;
    engine::ui::Node Footer();
    void GoToNextStep();
    void ShowStep();

    engine::Ref<engine::Animator> footerAnimation;
    engine::Ref<engine::TextField> ageField;
    engine::Ref<engine::TextField> nameField;
    engine::Ref<engine::Slider> progressBar;
    engine::Ref<engine::SceneObject> fill;
    engine::Ref<engine::SceneObject> skipButton;
    std::string avatarId;
    std::vector<engine::Ref<engine::SceneObject>> creationSteps;
    int currentStep = 0;
    // Or is about to. A failure makes it possible again.
    bool m_HasCreated = false;
};

}  // namespace hub
