/*
 * Shows a class code large on a board, and lists the classes whose rows lead there. A tap on a row
 * goes from DisplayClassCodeButton to the list, which puts up its waiting view and hands the group
 * to the controller. The controller asks the group service for the code, falls back to the group
 * it was given, and only then opens the board. The board remembers where it was opened from, so
 * that a tap on its overlay can lead back.
 */
#include "accounts/status/ClassCodeDialog.h"

#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Combine.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/views/ViewSwitches.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;
using Group = ProfileViewData::Group;

namespace {

// The row has to carry both the GroupView and the button component, because DisplayClassCodeButton
// looks up Button and GroupView on its own object.
class ClassRow final : public GroupView {
public:
    Node Tree() override {
        // clang-format off
        return RowButton("Class", {
            Text("Name", kLabel).Align(kLeft).Ellipsis().Grow().Into(m_ClassText),
            Sign("Code", "Icons/ClassCode", 36, kMoss),
            Sign("Onward", "Icons/Next", 20, kQuiet),
        }).With<DisplayClassCodeButton>();
        // clang-format on
    }
};

// So that the wheel is seen, and not only flashes.
constexpr float kPause = 0.25f;

}  // namespace

// clang-format off
Node ClassCodeDialogView::Tree() {
    return DialogLayer("ClassCode", {
        Backdrop("Overlay").Into(m_OverlayButton),
        Blackboard("Board", Text("Message", kHero).Tint(kPaper).Into(m_DialogMessage), {
            Embed<CodeDisplayerView>("Code").Into(m_CodeDisplayerView),
            RoundButton("Close", Tone::Paper, "Icons/Close").With<SpokenName>("Corvane.Spoken.Close")
                .At(kTopRight, {12, 12}).Or(Upright().Offset({4, 16})).Into(m_CloseButton),
        }).Padding({72, 40, 56}).Gap(24).At(kCenter).Size(820, 400)
          .Or(Upright().Padding({52, 24, 40}).Gap(12).Size(363, 236)),
    });
}

Node ClassesListDialogView::Tree() {
    return DialogLayer("ClassList", {
        Backdrop("Overlay"),
        Sheet("Sheet", 520, Seal("Icons/ClassList", kMoss), {
            Text("Title", kTitle, "Corvane.StatusMenu.ClassList"),
            List("Classes", Column("Rows", {.gap = 4}).Into(m_Content))
                .Into(m_Viewport, "Viewport").Into(m_Scrollbar, "Scrollbar").Height(256),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").OnClick([this] { SetVisible(false); }),
            Stack("Waiting", {Wheel("Wheel").At(kCenter)}).Plate(kPanel)
                .At(kCenter, {0, 4}).Size(kAll - 24, kAll - 32).With<View>(Starts::Hidden).Into(m_WaitingView),
        }),
    }).Then(framework::HideOnOverlay);
}
// clang-format on

void ClassCodeDialogView::Display(const Group& group) {
    SetVisible(true);
    Refresh(group);
}

void ClassCodeDialogView::Refresh(const Group& group) {
    // Trim serves the test only: a code of two blanks shows as NULL, while one with a blank at its
    // end is passed on as it is.
    m_CodeDisplayerView->Initialize(Trim(group.code).empty() ? "NULL" : group.code);
    m_DialogMessage->SetText(
        framework::LegacyLocalizationManager::Get("Corvane.StatusMenu.ClassCodeDisplayMessage", group.name));
}

void ClassCodeDialogView::Start() {
    View::Start();
    m_CloseButton->onClick.Add(*this, [this] {
        SetVisible(false);
        OnClose();
    });
    // Unlike the cross, this brings back the view set by SetLastView, if there is one. Both ways
    // raise OnClose.
    m_OverlayButton->onClick.Add(*this, [this] {
        SetVisible(false);
        if (m_LastView) m_LastView->SetVisible(true);
        OnClose();
    });
}

void ClassCodeDialogController::Inject(Container& container) {
    ScreenController::Inject(container);
    m_GroupService = &container.Resolve<backend::IGroupService>();
}

Task<> ClassCodeDialogController::DisplayClassCode(Group group, Ref<framework::View> lastView) {
    const Group shown = co_await Fetch(std::move(group));
    // Set before the board shows, so that a tap on the overlay does not lead to the view of an
    // earlier call.
    Screen()->SetLastView(lastView);
    Screen()->Display(shown);
}

Task<Group> ClassCodeDialogController::Fetch(Group known) {
    constexpr float kPatience = 3;
    CancellationSource timeout(Token());
    timeout.CancelAfter(kPatience);
    try {
        // The token goes to the service and to the wait around it, so the wait ends after 3
        // seconds even if the service does not heed it.
        co_return Group(
            co_await WithCancellation(m_GroupService->GetGroupInfo(known.id, timeout.Token()), timeout.Token()));
    } catch (const std::exception&) {
        Log::Info(timeout.IsCancelled() ? "Timeout -> using local groupViewData"
                                        : "Backend error -> using local groupViewData");
    }
    // C++ allows no co_await in a catch handler, so the fallback goes on here. Success has
    // returned above, without this pause.
    co_await Delay(kPause);
    co_return known;
}

ClassesListDialogView::ClassesListDialogView() {
    SetInvisibleOnStart(true);
    m_Prefab = Embed<ClassRow>("Class");
}

Task<> ClassesListDialogView::DisplayClassCode(Group group) {
    // The waiting view doubles as a lock: while it shows, another tap on a row is dropped. It has
    // to be hidden at the end, or the list would take no further tap.
    if (m_WaitingView->Visible()) co_return;
    m_WaitingView->SetVisible(true);
    co_await Delay(kPause);
    co_await classCodeDialogController->DisplayClassCode(std::move(group), *this);
    SetVisible(false);
    m_WaitingView->SetVisible(false);
}

void DisplayClassCodeButton::Start() {
    Node::Get<Button>(Object()).onClick.Add(*this, [this] {
        // Read at the tap and not in Start, so the row may get its group later. Without a group,
        // or outside a list dialog, a tap does nothing.
        const std::optional<Group>& group = Node::Get<GroupView>(Object()).GroupViewData();
        auto* const list = Object().GetComponentInParent<ClassesListDialogView>();
        if (list && group) list->DisplayClassCode(*group);
    });
}

}  // namespace accounts
