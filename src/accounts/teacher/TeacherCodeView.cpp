#include "accounts/teacher/TeacherCodeView.h"

#include <algorithm>

#include "accounts/teacher/TeacherMode.h"
#include "engine/container/Container.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/localization/LocalizableMembers.h"
#include "framework/localization/Localizer.h"
#include "framework/views/ViewSwitches.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

const framework::LocalizableMembers<TeacherCodeView> members{
    {"explanation", &TeacherCodeView::Explanation, &TeacherCodeView::SetExplanation}};

void FollowLanguage(SceneObject& object) {
    object.AddComponent<framework::Localizer>().AddField(Node::Get<TeacherCodeView>(object), "explanation",
                                                         "Corvane.TeacherAccess.Explanation");
}

Node Lock() {
    return Stack("Seal", {Icon("Lock", "Icons/TeacherModeOff").Size(68, 68)})
        .Plate({"Kit/Seal"})
        .At(kTop, {0, 36})
        .Size(96, 96);
}

}  // namespace

// clang-format off
Node TeacherCodeView::Tree() {
    return DialogLayer("TeacherCode", {
        Backdrop("Overlay"),
        Sheet("Sheet", 400, Lock(), {
            Text("Explanation", kTitle).Into(m_ExplanationText),
            Embed<teacher::CodeInputView>("Keypad").Into(m_InputView),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").OnClick([this] { SetVisible(false); }),
        }),
    }).Then(framework::HideOnOverlay).Then(FollowLanguage);
}
// clang-format on

void TeacherCodeView::Inject(Container& container) {
    m_TeacherMode = &container.Resolve<TeacherMode>();
}

void TeacherCodeView::SetExplanation(std::string explanation) {
    m_Explanation = std::move(explanation);
    Refresh();
}

void TeacherCodeView::Refresh() {
    m_ExplanationText->SetText(m_Explanation + m_TeacherMode->GetHumanizedCodeIndex());
}

void TeacherCodeView::Start() {
    View::Start();
    // A lock whose code doesn't fit the keypad would never open again.
    for (const int code : m_TeacherMode->Codes()) {
        m_InputView->characterLimit =
            std::max(m_InputView->characterLimit, static_cast<int>(std::to_string(code).size()));
    }
    m_TeacherMode->onTeacherCodeChanged.Add(*this, [this] { Refresh(); });
}

}  // namespace accounts
