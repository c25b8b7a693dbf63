#pragma once

#include "accounts/profiles/GroupView.h"
#include "accounts/profiles/IProfileView.h"
#include "engine/canvas/ScrollView.h"

namespace accounts {

// The classes of a profile, one line each, as many as there are. Left alone it scrolls badges in one line's height.
// For another look, override Tree and fill the same references.
class ProfileClassesView : public framework::View, public IProfileView {
public:
    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_ProfileViewData; }
    // It shows nothing before it has started.
    void SetProfile(ProfileViewData profile) override;
    void Refresh();

protected:
    void Start() override;

    engine::Ref<engine::CanvasRect> m_Viewport;
    // A column, which holds the lines and nothing else.
    engine::Ref<engine::CanvasRect> m_Content;
    engine::Ref<engine::Scrollbar> m_Scrollbar;
    // With a GroupView.
    engine::ui::Node m_Prefab = engine::ui::Embed<GroupView>("Class");

private:
    void RefreshScrollbar();

    ProfileViewData m_ProfileViewData;
    bool m_IsAvailable = false;
};

}  // namespace accounts
