#pragma once

#include <optional>

#include "engine/canvas/TextField.h"
#include "framework/views/View.h"
#include "hub/screens/gameprofiles/GameProfileButton.h"

namespace hub {

// Asks for the name of a new child. It begins anew each time that it is shown.
class GameProfileCreatorView : public framework::View {
public:
    GameProfileCreatorView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    engine::Routine SetVisibleAnimation(bool visible) override;

    // With the new name.
    GameProfileViewEventHandler OnGameProfileValidated;
    engine::Event<> OnGameProfileCancelled;

    // In units of UTF-16.
    int nicknameMaxLength = 20;

private:
    void Start() override;
    void Update() override;
    bool IsValid(const std::string& nickname) const;
    void Submit();

    engine::Ref<engine::TextField> input;
    engine::Ref<engine::Button> validate;
    engine::Ref<engine::Button> cancel;
    std::optional<std::string> lastInputText;
};

}  // namespace hub
