#include "accounts/flow/JoinClassMenuView.h"

#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// The board stays in the upper half, clear of a keyboard.
// clang-format off
Node JoinClassMenuView::Tree() {
    return ScreenLayer("JoinClass", {
        Stack("Posts").Plate({"School/Posts"}).At(kBottom, {0, 150}).Size(520, Percent(40))
            .Or(Upright().Offset({0, 176}).Size(300, Percent(36))),
        Safe({
            Icon("Mascot", "School/Mascot").At(kBottom, {0, 36}).Size(230, 230).Do(Blink)
                .Or(Upright().Size(170, 170)),
            Embed<CodeInputView>("Blackboard").At(kCenter, {0, 100}).Size(640, 300)
                .Or(Upright().Offset({0, 92}).Size(363, 236)).Into(m_CodeInputView),
        }),
        Stack("Overlay").Fill().Clickable().Surface().With<View>(Starts::Hidden).Into(m_Overlay),
    });
}
// clang-format on

void JoinClassMenuView::ReInitializeView() {
    if (Visible()) {
        m_CodeInputView->Reinitialize();
        m_CodeInputView->Focus();
    }
    m_Overlay->SetVisible(false);
}

void JoinClassMenuView::Start() {
    View::Start();
    OnVisibleChange().Add(*this, [this](IView&) { ReInitializeView(); });
    m_CodeInputView->OnValidateInputCode.Add(*this, [this](const std::string& code) {
        m_Overlay->SetVisible(true);
        OnJoin(code);
    });
}

}  // namespace accounts
