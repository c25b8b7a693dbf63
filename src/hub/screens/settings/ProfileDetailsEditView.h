#pragma once

#include <string>
#include <string_view>

#include "engine/canvas/Node.h"
#include "engine/canvas/TextField.h"
#include "engine/tasks/Task.h"
#include "profiles/model/Profile.h"

namespace hub {

// A child's nickname and age. It saves them for all devices of the family, and closes when that is done.
class ProfileDetailsEditView : public engine::Component {
public:
    static constexpr std::string_view specialChar = "\\|!#$%&/()=?»«@£§€{}.-;'<>_,";

    engine::ui::Node Tree();

    // At most 20 units of UTF-16, and none of the special characters.
    static bool IsValidName(const std::string& name);
    bool IsValidAge(int age) const { return minAge <= age && age <= maxAge; }

    void SetProfile(profiles::ProfilePtr newProfile);
    void ValidateAgeInput(const std::string& input);
    void ValidateNameInput();
    void OnCancelClick();
    // Before both fields are valid, it only leads to the one that isn't.
    void OnSaveClick() { Save(); }

    int maxAge = 115;
    int minAge = 1;

private:
    engine::Task<> Save();

    engine::Ref<engine::TextField> nameField;
    engine::Ref<engine::TextField> ageField;
    engine::Ref<engine::Picture> nameFieldBackground;
    engine::Ref<engine::Picture> ageFieldBackground;
    profiles::ProfilePtr profile;
    // As the field showed it first: a year counts 365 days, so that setting it anew would move the birthday.
    std::string m_FirstAge;
};

}  // namespace hub
