#pragma once

#include <optional>

#include "accounts/profiles/ProfileViewData.h"
#include "framework/views/View.h"

namespace accounts {

// Shows the name of one class: as a badge, unless a derived view has another Tree. Left alone it is empty.
class GroupView : public framework::View {
public:
    engine::ui::Node Tree() override;

    const std::optional<ProfileViewData::Group>& GroupViewData() const { return m_GroupViewData; }
    engine::CanvasRect& RectTransform() const { return engine::CanvasRect::Of(Object()); }

    // Writes the name only if the class differs from the one that it shows.
    void SetGroupViewData(const ProfileViewData::Group& group);
    void Refresh();
    void Refresh(const ProfileViewData::Group& group);

    bool refreshOnStart = false;

protected:
    void Start() override;

    engine::Ref<engine::Label> m_ClassText;

private:
    std::optional<ProfileViewData::Group> m_GroupViewData;
};

}  // namespace accounts
