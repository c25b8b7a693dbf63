#pragma once

#include "accounts/profiles/ProfileViewData.h"
#include "framework/views/IView.h"

namespace accounts {

// A view of one profile. It only shows what it is given, and reports what the user does with it.
class IProfileView : public virtual framework::IView {
public:
    virtual const ProfileViewData& Profile() const = 0;
    virtual void SetProfile(ProfileViewData profile) = 0;
};

using ProfileViewDelegate = engine::Event<IProfileView&>;

}  // namespace accounts
