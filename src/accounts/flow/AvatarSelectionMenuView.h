#pragma once

#include "accounts/profiles/ProfileEditorView.h"
#include "framework/localization/ILocaleHandler.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

// Lets a new student choose a picture, which stands on the stage in full size.
class AvatarSelectionMenuView final : public framework::View, public IProfileView, public framework::ILocaleHandler {
public:
    AvatarSelectionMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    accounts::ProfileEditorView& ProfileEditorView() const { return *m_ProfileEditor; }

    // The editor has a profile of its own.
    void SetProfile(ProfileViewData profile) override;
    void Refresh() { m_ProfileEditor->Refresh(); }
    void OnLocaleSet(const framework::Glocale&, const framework::Glocale&) override { TranslateUI(); }
    void Inject(engine::Container& container) override;

protected:
    void Start() override;

private:
    void TranslateUI();

    engine::Ref<engine::Label> m_WelcomeMessage;
    engine::Ref<engine::Label> m_Name;
    engine::Ref<accounts::ProfileEditorView> m_ProfileEditor;
    ProfileViewData m_Profile;
    framework::LocaleManager* m_LocaleManager = nullptr;
};

}  // namespace accounts
