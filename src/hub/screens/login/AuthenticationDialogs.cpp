/*
 * Lays out the two dialogs that let a parent log in, sign up or skip, each for a wide and an
 * upright screen. The trees place the parts and fill the button references of
 * AuthenticationDialog, which connects the answers when a request comes. It uses all four without
 * a check, so each tree has to fill every one, the overlay's included.
 */
#include "hub/screens/login/AuthenticationDialogs.h"

#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// Below its picture, and on an upright screen beside it.
void AlignWords(SceneObject& words, Shape shape) {
    // Works on a copy of the label's style, so that everything but the alignment stays as it was.
    Label& label = *words.GetComponent<Label>();
    TextStyle style = label.Style();
    style.align = shape == Shape::Wide ? kTop : kLeft;
    label.SetStyle(style);
}

// The picture's name serves twice: "Safe" names the node and leads to "Hub/Benefits/Safe". On an
// upright screen the column turns into a row 88 high, in which the words take the width that is
// left.
Node Benefit(std::string picture, std::string key) {
    // clang-format off
    return Column(picture, {.gap = 8, .align = kTop}, {
        Icon("Picture", "Hub/Benefits/" + picture).Size(160, 160).Or(Upright().Size(76, 76)),
        Text("Words", kProse, std::move(key)).Height(112).Or(Upright().Height(84).Grow()).OnShape(AlignWords),
    }).Grow().Or(Upright().AsRow({.gap = 12}).Height(88));
    // clang-format on
}

}  // namespace

// clang-format off
Node AuthenticationChoicesDialog::Tree() {
    // Login has the first focus here, for parents who already have an account. The panel stands
    // right of the centre, or at the bottom of an upright screen.
    return DialogLayer("AuthenticationChoicesDialog", {
        // Unseen: the boat is behind it.
        Stack("Overlay").Fill().Clickable().Surface().Into(overlayButton),
        Sheet("Panel", 472, {
            Text("Title", kTitle, "login_choices_title"),
            Text("Message", kProse, "login_choices_message"),
            PrimaryButton("Login", "login").Width(kAll).Height(72).Or(Upright().Height(56)).With<FirstFocus>()
                .Into(loginButton),
            PaperButton("SignUp", "create_account").Width(kAll).Into(signUpButton),
            Link("Skip", "skip").Into(skipButton),
        }).Padding({48, 48, 36}).Gap(12).At(kCenter, {244, -16})
          .Or(Upright().Padding({32, 32, 28}).Gap(8).At(kBottom, {0, 4})),
    });
}

// Here the first focus is on signing up. The buttons run from skip to sign-up in a row; the
// upright column is reversed, so that sign-up comes out on top and skip at the bottom.
Node AuthenticationBenefitsDialog::Tree() {
    return DialogLayer("AuthenticationBenefitsDialog", {
        Backdrop("Overlay").Into(overlayButton),
        Sheet("Panel", 880, {
            Text("Title", kHero, "login_benefits_title"),
            Row("Reasons", {.gap = 24, .align = kTop}, {
                Benefit("Safe", "login_benefit_safe"),
                Benefit("Devices", "login_benefit_devices"),
                Benefit("Apps", "login_benefit_apps"),
            }).Or(Upright().AsColumn()),
            Row("Buttons", {.gap = 16}, {
                Link("Skip", "skip").Grow().Into(skipButton),
                PaperButton("Login", "login").Grow().Into(loginButton),
                PrimaryButton("SignUp", "create_account").Grow().With<FirstFocus>().Into(signUpButton),
            }).Or(Upright().AsColumn({.gap = 8, .reversed = true})),
        }).Padding({48, 48, 56}).Gap(12).Or(Upright().Padding({36, 32, 32}).Gap(8)),
    });
}
// clang-format on

}  // namespace hub
