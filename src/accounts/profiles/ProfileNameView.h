#pragma once

#include "accounts/profiles/IProfileView.h"
#include "framework/views/View.h"

namespace accounts {

// The name of a profile: on a plate, or in the first text of whatever node it is given.
class ProfileNameView : public framework::View, public IProfileView {
public:
    ProfileNameView();
    explicit ProfileNameView(engine::ui::Node look) : m_Look(std::move(look)) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_ProfileViewData; }
    void SetProfile(ProfileViewData profile) override;
    void Refresh();

protected:
    void Start() override;

private:
    engine::ui::Node m_Look;
    engine::Ref<engine::Label> m_Text;
    ProfileViewData m_ProfileViewData;
};

}  // namespace accounts
