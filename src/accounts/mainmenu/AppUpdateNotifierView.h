#pragma once

#include "engine/canvas/Animator.h"
#include "engine/canvas/Button.h"
#include "framework/views/View.h"

namespace accounts {

enum class AppUpdateNotifierViewState { UpToDate = 0, AvailableUpdate = 1, AvailableUpdateSeen = 2 };

class IAppUpdateNotifierView {
public:
    virtual ~IAppUpdateNotifierView() = default;

    virtual engine::Event<>& OnClick() = 0;
    virtual AppUpdateNotifierViewState State() const = 0;
    virtual void SetState(AppUpdateNotifierViewState state) = 0;
};

// The badge that says whether there is a newer version, and whether the user knows. It begins as up to date.
class AppUpdateNotifierView : public framework::View, public IAppUpdateNotifierView {
public:
    engine::ui::Node Tree() override;

    engine::Event<>& OnClick() override { return m_OnClick; }
    AppUpdateNotifierViewState State() const override { return m_State; }
    void SetState(AppUpdateNotifierViewState state) override;

protected:
    void Start() override;

private:
    engine::Event<> m_OnClick;
    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Animator> m_Animator;
    AppUpdateNotifierViewState m_State = AppUpdateNotifierViewState::UpToDate;
};

}  // namespace accounts
