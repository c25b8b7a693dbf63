/*
 * Lists profiles without keeping a record of the rows: they are the children of the scroll view's
 * content, known by their object names, and their order is the sibling order. CreateProfileItem
 * mounts a row from the prefab in the settings and leaves the rest to AddProfileItem, which fills
 * it and passes its events on as the list's own. LateUpdate notices when the last child goes or
 * the first one comes, and fades between rows and message. OrderBy needs the locale manager, so
 * Inject has to come before it.
 */
#include "accounts/profiles/ProfileListView.h"

#include "accounts/profiles/SortByText.h"
#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// For the id "7" and the rest "already exists" this gives "Profile item with id 7 already exists".
std::string ItemMessage(std::string_view id, std::string_view rest) {
    return fmt::format("Profile item with id {} {}", id, rest);
}

}  // namespace

// clang-format off
Node ProfileListView::Tree() {
    // The message starts at alpha 0, which agrees with m_SaysEmpty being false; a list that is
    // empty at first fades it in from LateUpdate.
    return Stack("ProfileList", {
        List("Content", Column("Rows", {.gap = 4})).With<CanvasGroup>().Into(m_ScrollRect).Into(m_FadeContent),
        Column("Empty", {.gap = 8}, {
            Icon("Mascot", "School/MascotBlink").Size(176, 176),
            Text("Words", kLabel, m_EmptyMessageKey).Tint(kQuiet),
        }).Alpha(0).PassThrough().Into(m_FadeEmptyMessage),
    });
}
// clang-format on

SceneObject& ProfileListView::ItemContainer() const {
    return m_ScrollRect->Content().Object();
}

std::vector<ProfileListItemView*> ProfileListView::ProfileItems() const {
    std::vector<ProfileListItemView*> items;
    for (const SceneObject* child : ItemContainer().Children()) {
        if (auto* const item = child->GetComponent<ProfileListItemView>()) items.push_back(item);
    }
    return items;
}

// Each row's object bears the id of its profile.
ProfileListItemView* ProfileListView::FindProfileItem(std::string_view id) const {
    for (const SceneObject* child : ItemContainer().Children()) {
        // The name is compared before the component is looked up, and an object of that name
        // without a row is passed over.
        auto* const item = child->Name() == id ? child->GetComponent<ProfileListItemView>() : nullptr;
        if (item) return item;
    }
    return nullptr;
}

ProfileListItemView& ProfileListView::GetProfileItem(std::string_view id) const {
    if (ProfileListItemView* const item = FindProfileItem(id)) return *item;
    throw ArgumentError(ItemMessage(id, "does not exist"));
}

ProfileListItemView& ProfileListView::CreateProfileItem(const ProfileViewData& data) {
    // Checked before mounting, so that a refused id leaves no unfilled row in the list.
    if (ContainsProfileItem(data.id)) throw ArgumentError(ItemMessage(data.id, "already exists"));
    auto& row = Node::Get<ProfileListItemView>(Mount(m_Settings.profileListItemPrefab, ItemContainer()));
    AddProfileItem(data, row);
    return row;
}

void ProfileListView::AddProfileItem(const ProfileViewData& data, ProfileListItemView& row) {
    // The row itself may already be listed under this id; a different row with the same id is
    // refused, before anything is changed.
    const ProfileListItemView* const listed = FindProfileItem(data.id);
    if (listed && listed != &row) throw ArgumentError(ItemMessage(data.id, "already exists"));
    row.SetProfile(data);
    row.onProfileAction.Add(
        *this, [this](ProfileListItemView& from, const std::string& action) { onProfileAction(from, action); });
    row.onProfileSelectionChanged.Add(*this,
                                      [this](ProfileListItemView& from, bool) { onProfileSelectionChanged(from); });
    // A row from CreateProfileItem was mounted in the container and stays where it is.
    if (row.Object().Parent() != &ItemContainer()) row.Object().SetParent(&ItemContainer());
}

void ProfileListView::RemoveProfileItem(std::string_view id) {
    GetProfileItem(id).Object().Destroy();
}

void ProfileListView::OrderBy(const std::function<std::string(const ProfileViewData&)>& keySelector) {
    std::vector<ProfileListItemView*> items = ProfileItems();
    // The key comes from the profile stored in each row, so a row must have been filled before it
    // can be sorted.
    SortByText(items, *m_LocaleManager, [&](const ProfileListItemView* item) { return keySelector(item->Profile()); });
    for (int index = 0; ProfileListItemView * item : items) item->Object().SetSiblingIndex(index++);
}

void ProfileListView::Clear() {
    // Goes through a vector gathered beforehand, not through the children while they are being
    // destroyed. Children that are not rows are left.
    for (ProfileListItemView* item : ProfileItems()) item->Object().Destroy();
}

void ProfileListView::Inject(Container& container) {
    m_LocaleManager = &container.Resolve<framework::LocaleManager>();
}

void ProfileListView::OnCreate() {
    if (!cleanOnAwake) return;
    // Unlike Clear, this destroys whatever stands in the container, rows or not.
    for (SceneObject* child : ItemContainer().Children()) child->Destroy();
}

void ProfileListView::Start() {
    View::Start();
    if (!populateOnStart) return;
    // An id that occurs twice here ends in an ArgumentError at its second row.
    for (const ProfileViewData& data : profilesOnStart) CreateProfileItem(data);
}

void ProfileListView::LateUpdate() {
    const bool saysEmpty = EmptyMessageEnabled() && ItemContainer().Children().empty();
    // Goes on just when the answer has changed; otherwise a new fade would begin in each frame.
    if (std::exchange(m_SaysEmpty, saysEmpty) == saysEmpty) return;
    // The fade starts from what is shown now. If a row arrives while the message has come up to
    // 0.4, it goes from 0.4 back to 0 without a jump.
    const float message = m_FadeEmptyMessage->alpha;
    const float content = m_FadeContent->alpha;
    // Set at once and not at the end of the fade, so rows that are fading out take no more clicks.
    m_FadeContent->blocksRaycasts = !saysEmpty;
    m_Fade = Tween(*this, 0.25f, Easing::Linear, [=, this](float t) {
        m_FadeEmptyMessage->alpha = Lerp(message, saysEmpty ? 1 : 0, t);
        m_FadeContent->alpha = Lerp(content, saysEmpty ? 0 : 1, t);
    });
}

}  // namespace accounts
