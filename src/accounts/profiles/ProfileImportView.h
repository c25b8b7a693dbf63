#pragma once

#include "accounts/profiles/ProfileImportSettings.h"
#include "accounts/profiles/ProfileMultiList.h"
#include "backend/login/BackendSettings.h"

namespace accounts {

// The row of one student in each way of importing.
struct ProfileImportViewSettings {
    ProfileImportViewSettings();

    engine::ui::Node importSingleItemPrefab;
    engine::ui::Node importMultipleItemPrefab;
};

// The dialog in which a teacher picks students, and the way to the website where classes are made.
// Left alone it is hidden, and waits for the classes.
class ProfileImportView : public framework::View {
public:
    using ProfileImportViewEvent = engine::Event<const std::vector<ProfileViewData>&>;
    enum class State { Ready = 0, Waiting = 1 };

    ProfileImportView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    State ViewState() const { return m_State; }
    std::vector<ProfileListItemView*> ProfileItems() const;
    // All that it was given, also of the other classes, with the teacher's choice.
    const std::vector<ProfileViewData>& Profiles() const { return m_ProfileList->Profiles(); }
    // The address of that website.
    std::string Link() const;

    void SetViewState(State state);
    void Populate(const std::vector<ProfileViewData>& profiles);
    void Clear();

    void Inject(engine::Container& container) override;

    ProfileImportViewEvent onProfileImport;

protected:
    void Start() override;
    void Update() override;

private:
    void SetUpImportMode();
    void SetUpLink();
    void OnProfileAction(const ProfileListItemView& row, const std::string& action);
    void OnImportClick();

    const backend::BackendSettings* m_BackendSettings = nullptr;
    const ProfileImportSettings* m_Settings = nullptr;
    ProfileImportViewSettings m_ViewSettings;
    engine::Ref<ProfileMultiList> m_ProfileList;
    engine::Ref<engine::Button> m_ImportMultiple;
    State m_State = State::Ready;
    engine::Ref<framework::View> m_Waiting;
    engine::Ref<engine::Button> m_Link;
    engine::Ref<engine::Label> m_LinkDisplay;
};

}  // namespace accounts
