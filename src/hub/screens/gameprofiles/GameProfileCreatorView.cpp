/*
 * Asks for a nickname and hands it on as a ProfileViewData without an id. Showing the view starts
 * a routine that empties the field and later focuses it, while Update watches the text and
 * switches the Save button. Submit checks nothing itself and depends on that.
 */
#include "hub/screens/gameprofiles/GameProfileCreatorView.h"

#include <algorithm>

#include "engine/core/Unicode.h"
#include "engine/graphics/text/Utf8.h"
#include "engine/input/Input.h"
#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node GameProfileCreatorView::Tree() {
    return Column("Creator", {.padding = {0, 80}, .gap = 12}, {
        Text("Hint", kBody, "profile_name_title"),
        Field("Nickname").Height(72).Or(Upright().Height(56)).Into(input),
        ButtonRow("Buttons", {
            PaperButton("Cancel", "cancel").Grow().OnClick(OnGameProfileCancelled).Into(cancel),
            PrimaryButton("Save", "save").Grow().OnClick([this] { Submit(); }).Into(validate),
        }).Or(Upright().AsRow({.padding = {8, 0, 0}, .gap = 8})),
    }).Plate({{}, {}, kPaper}).Or(Upright().Padding({}));
}
// clang-format on

void GameProfileCreatorView::Start() {
    View::Start();
    // Shown before its first frame, it has not begun yet.
    if (Visible()) SetVisible(true);
}

Routine GameProfileCreatorView::SetVisibleAnimation(bool visible) {
    co_yield View::SetVisibleAnimation(visible);
    // Hiding ends here and leaves the text, which is emptied at the next showing.
    if (!visible) co_return;
    input->SetText("");
    co_yield WaitForSeconds{1.5f};
    input->Focus();
}

void GameProfileCreatorView::Update() {
    // lastInputText starts without a value, so even an empty field is judged once and Save is
    // locked by the first update.
    if (lastInputText == input->Text()) return;
    lastInputText = input->Text();
    const bool isValid = IsValid(*lastInputText);
    validate->SetInteractable(isValid);
    if (isValid && Input::KeyUp(Key::Return)) Submit();
}

// An empty name fails because any_of finds nothing in it. Twenty plain letters pass, but a
// character outside the basic plane takes two units, so eleven of those make 22 and are too long.
bool GameProfileCreatorView::IsValid(const std::string& nickname) const {
    return Unicode::Utf16Length(nickname) <= nicknameMaxLength &&
           std::ranges::any_of(DecodeUtf8(nickname), &Unicode::IsWriting);
}

void GameProfileCreatorView::Submit() {
    OnGameProfileValidated({.nickname = input->Text()});
}

}  // namespace hub
