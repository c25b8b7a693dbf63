/*
 * Shows students in a dialog and reports the chosen ones through onProfileImport. The import mode
 * decides how they are chosen: with Single, the button of a row sends its action up through the
 * list to OnProfileAction, which reports that one student; with Multiple, the rows hold toggles
 * and the button at the foot reports what is selected at the click. Inject has to come before
 * Start, which reads the settings to pick the kind of row and to build the link. After Start the
 * view is in the Waiting state until its owner sets another or fills the list and says so.
 */
#include "accounts/profiles/ProfileImportView.h"

#include "accounts/profiles/ViewHelpers.h"
#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/tasks/Debounced.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework;
using namespace framework::kit;

namespace {

// Both the name that the row's button sends and the one that OnProfileAction compares with. If the
// two differed, a press would do nothing.
constexpr std::string_view kImportAction = "import";

void ShowCheck(SceneObject& row, ControlState state) {
    Picture& check = Node::Get<Picture>(row, "Selection");
    check.SetPicture(state.on ? "Kit/CheckOn" : "Kit/CheckOff");
    check.color.a = state.interactable ? 1 : 0.45f;
}

// The row of a student who can be imported. One who is here already is greyed out.
class ImportRow : public ProfileListItemView {
protected:
    // Both kinds of row are built on this, because SetProfile uses m_CanvasGroup without a check.
    // No avatar is filled in, which SetProfile allows for.
    Node RowOf(Nodes children) {
        return Card("Row", std::move(children))
            .Height(60)
            .Or(Upright().Padding({0, 8}).Gap(12))
            .With<CanvasGroup>()
            .Into(m_CanvasGroup)
            .Into(m_Background);
    }

    Node Name() { return Text("Name", kLabel).Align(kLeft).Ellipsis().Grow().Into(m_ProfileName); }

    // Begins without badges; RefreshGroups mounts one for each class of the student.
    Node Classes() { return Row("Classes", {.gap = 6}).Or(Upright().Absent()).Into(m_GroupContainer); }
};

// With a button of its own.
class ImportOneRow final : public ImportRow {
public:
    // The row is a button only to look like one that is off.
    Node Tree() override {
        // The look that the action view wraps. A press on it comes back as an action with the name
        // given below.
        const Node button = PaperButton("Import", "Corvane.Profiles.ImportOne", "Icons/Import").Height(48);
        const std::string action(kImportAction);
        return RowOf({Name(), Classes(),
                      Row("Actions", {}, {Embed<ProfileListItemActionView>(action, action, button)})
                          .Into(m_ActionContainer)})
            .Clickable()
            .Surface()
            .With<Face>(kCardFace);
    }
};

// With a check box; all of it is the target.
class ImportManyRow final : public ImportRow {
public:
    Node Tree() override {
        // The action container has no children here but must exist, since Start walks through it
        // to connect the actions. The toggle goes into m_Selection, which is what makes Selected
        // and SetSelected work for this row.
        return RowOf({Icon("Selection", "Kit/CheckOff").Size(36, 36), Name(), Classes(),
                      Row("Actions").Into(m_ActionContainer)})
            .With<Toggle>()
            .Into(m_Selection)
            .With<Face>(kCardFace)
            .Look(ShowCheck);
    }
};

}  // namespace

ProfileImportViewSettings::ProfileImportViewSettings()
    : importSingleItemPrefab(Embed<ImportOneRow>("Row")), importMultipleItemPrefab(Embed<ImportManyRow>("Row")) {}

// clang-format off
Node ProfileImportView::Tree() {
    // Closing just hides the dialog: nothing is reported, and the list is not cleared.
    const auto close = [this] { SetVisible(false); };
    return DialogLayer("ImportView", {
        Backdrop("Overlay").OnClick(close),
        Sheet("Sheet", 860, {
            Text("Title", kTitle, "Corvane.Profiles.ImportButton").Align(kLeft).Height(48),
            Stack("Students", {
                Embed<ProfileMultiList>("Classes").Into(m_ProfileList),
                Wheel("Waiting").At(kCenter).With<View>(View::Starts::Hidden).Into(m_Waiting),
            }).Grow(),
            Row("Foot", {.gap = 16}, {
                Column("Link", {.padding = {0, 8}, .align = kLeft}, {
                    Text("Hint", kNote, "Corvane.Profiles.ImportLink").Align(kLeft).Tint(kQuiet),
                    Text("Address", kSmall).Align(kLeft).Tint(kCalm).Into(m_LinkDisplay),
                }).Plate({kPlainFace.normal, kPlainFace.border}).Clickable().With<Face>(kPlainFace).Into(m_Link)
                  .MinHeight(56).Grow(),
                PrimaryButton("Import", "Corvane.Profiles.ImportButton", "Icons/Import").Into(m_ImportMultiple),
            }).Or(Upright().AsColumn({.gap = 8})),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").OnClick(close),
        }).Height(kAll - 40),
    }).With<ViewAudioHandler>();
}
// clang-format on

std::vector<ProfileListItemView*> ProfileImportView::ProfileItems() const {
    return m_ProfileList->ProfileItems();
}

// Joins host and path with a slash, then puts https in front unless the result already starts with
// http or https. So a host given with its own scheme keeps it, and a bare host "school" with the
// path "classes" becomes "school/classes" behind the https scheme.
std::string ProfileImportView::Link() const {
    const std::string address = fmt::format("{}/{}", m_BackendSettings->host, m_Settings->importPath);
    const bool hasScheme = address.starts_with("https://") || address.starts_with("http://");
    return hasScheme ? address : "https://" + address;
}

void ProfileImportView::SetViewState(State state) {
    // The wheel is touched on a change of state alone, so setting the same state again costs
    // nothing.
    if (std::exchange(m_State, state) != state) m_Waiting->SetVisible(state == State::Waiting);
}

void ProfileImportView::Populate(const std::vector<ProfileViewData>& profiles) {
    m_ProfileList->Populate(profiles);
}

void ProfileImportView::Clear() {
    m_ProfileList->Clear();
}

void ProfileImportView::Inject(Container& container) {
    container.Fill(m_BackendSettings, m_Settings);
}

void ProfileImportView::Start() {
    View::Start();
    SetUpImportMode();
    SetUpLink();
    // Counts as a change because m_State begins as Ready; that is what shows the wheel, which the
    // tree builds hidden.
    SetViewState(State::Waiting);
}

void ProfileImportView::SetUpImportMode() {
    const bool importsMany = m_Settings->importMode == ProfileImportMode::Multiple;
    // Changes a copy and hands it back whole, so the list's other settings stay as they were.
    ProfileMultiList::Settings settings = m_ProfileList->Setting();
    settings.listSettings.profileListItemPrefab =
        importsMany ? m_ViewSettings.importMultipleItemPrefab : m_ViewSettings.importSingleItemPrefab;
    m_ProfileList->SetSetting(std::move(settings));
    // With toggles there is no action to hear of, so the list is listened to in Single mode alone.
    if (!importsMany) {
        m_ProfileList->onProfileAction.Add(
            *this, [this](const ProfileListItemView& row, const std::string& action) { OnProfileAction(row, action); });
    }
    // In Single mode the shared button is switched off as an object, so the listener added below
    // gets no clicks.
    m_ImportMultiple->Object().SetActive(importsMany);
    m_ImportMultiple->onClick.Add(*this, Debounced(*this, 0.2f, [this] { OnImportClick(); }));
}

void ProfileImportView::SetUpLink() {
    // The text is written once here, while a click builds the address anew from the settings.
    m_LinkDisplay->SetText(Link());
    m_Link->onClick.Add(*this, Debounced(*this, 0.1f, [this] { Application::OpenUrl(Link()); }));
}

void ProfileImportView::Update() {
    // The same test by which OnImportClick filters. Two students who are selected but greyed out
    // leave the button off, since a click would report nobody.
    const auto isToImport = [](const ProfileViewData& profile) { return profile.selected && profile.interactable; };
    m_ImportMultiple->SetInteractable(std::ranges::any_of(m_ProfileList->Profiles(), isToImport));
    // While the classes are awaited, an empty list does not mean that there are no students, so
    // the message is held back.
    m_ProfileList->SetEmptyMessageEnabled(m_State != State::Waiting);
}

void ProfileImportView::OnProfileAction(const ProfileListItemView& row, const std::string& action) {
    if (action == kImportAction) onProfileImport({row.Profile()});
}

void ProfileImportView::OnImportClick() {
    std::vector<ProfileViewData> chosen = m_ProfileList->Profiles();
    // Filters a copy, so the list keeps its own choice. Of three selected students, one of them
    // greyed out, two are reported.
    std::erase_if(chosen, [](const ProfileViewData& profile) { return !profile.selected || !profile.interactable; });
    onProfileImport(chosen);
}

}  // namespace accounts
