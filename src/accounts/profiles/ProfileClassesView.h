#pragma once

#include "accounts/profiles/ClassBadges.h"
#include "accounts/profiles/GroupView.h"
#include "accounts/profiles/IProfileView.h"
#include "engine/canvas/ScrollView.h"

namespace accounts {

// The classes of a profile. Left alone it shows them as badges in a row.
// For another look, override Tree and fill the references that it has.
class ProfileClassesView : public framework::View, public IProfileView {
public:
    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_ProfileViewData; }
    // It shows nothing before it has started.
    void SetProfile(ProfileViewData profile) override;
    void Refresh();

protected:
    void Start() override;

    // Holds the classes and nothing else.
    engine::Ref<engine::CanvasRect> m_Content;
    // With a GroupView.
    engine::ui::Node m_Prefab = ClassBadge();
    // For a column that scrolls, in whole lines.
    engine::Ref<engine::CanvasRect> m_Viewport;
    engine::Ref<engine::Scrollbar> m_Scrollbar;

private:
    void RefreshScrollbar();

    ProfileViewData m_ProfileViewData;
    bool m_IsAvailable = false;
};

}  // namespace accounts
