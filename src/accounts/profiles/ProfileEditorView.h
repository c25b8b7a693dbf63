#pragma once

#include "accounts/profiles/ProfileAvatarEditorView.h"
#include "engine/canvas/TextField.h"

namespace accounts {

// The name and the avatar of a profile, to be changed. It changes only its own copy, and hands that to onValidate.
// It stays open then: the listener decides what follows. Left alone it is a hidden dialog for an existing profile.
// For another look, override Tree and fill the same references. As a part of a screen it starts visible.
class ProfileEditorView : public framework::View, public IProfileView {
public:
    explicit ProfileEditorView(std::string titleKey = "Corvane.Profiles.Edit.Title", Starts starts = Starts::Hidden)
        : View(starts), m_TitleKey(std::move(titleKey)) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    bool NameInputEnabled() const;
    // Whether its spinner turns.
    bool Waiting() const;

    void SetProfile(ProfileViewData profile) override;
    void Refresh();
    void SetNameInputEnabled(bool enabled);
    void SetWaiting(bool waiting);
    void SetVisible(bool visible) override;
    void OnValidate();
    void OnClose();
    void OnHide();

    void Inject(engine::Container& container) override;

    // With a name that is not blank.
    ProfileViewDelegate onValidate;
    // After it has been hidden by its cross or by a tap beside it.
    ProfileViewDelegate onClose;

    // Whether its cross also validates, if there is a name.
    bool validateOnClose = false;
    bool randomizeAvatarOnOpen = false;

protected:
    void Start() override;
    void Update() override;

    engine::Ref<engine::TextField> m_ProfileName;
    engine::Ref<engine::Button> m_Overlay;
    engine::Ref<engine::Button> m_Validate;
    engine::Ref<engine::Button> m_Close;
    engine::Ref<ProfileAvatarEditorView> m_AvatarEditor;
    engine::Ref<framework::View> m_Spinner;
    // Kept behind its siblings, if there is one.
    engine::Ref<engine::SceneObject> m_Inline;

private:
    bool IsReturnMeant() const;
    void OnProfileNameChanged(const std::string& text);
    void OnAvatarChange(const IProfileView& view);

    std::string m_TitleKey;
    const ProfileAvatarBundle* m_AvatarBundle = nullptr;
    ProfileViewData m_Profile;
};

}  // namespace accounts
