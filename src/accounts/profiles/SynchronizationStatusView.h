#pragma once

#include "engine/canvas/Picture.h"
#include "framework/views/View.h"
#include "profiles/sync/SynchronizationState.h"

namespace accounts {

class ISynchronizationStatusView : public virtual framework::IView {
public:
    virtual profiles::SynchronizationState State() const = 0;
    virtual void SetState(profiles::SynchronizationState state) = 0;
};

// A cloud that says how far the progress of a child is online. Left alone it says that all of it is.
// It answers a tap only where its object is a button too, so that it can stand in a larger one.
class SynchronizationStatusView final : public framework::View, public ISynchronizationStatusView {
public:
    engine::ui::Node Tree() override;

    profiles::SynchronizationState State() const override { return m_State; }
    void SetState(profiles::SynchronizationState state) override;
    void Refresh();

    engine::Event<> onTouch;

protected:
    void Start() override;

private:
    engine::Ref<engine::Picture> m_Image;
    profiles::SynchronizationState m_State = profiles::SynchronizationState::Synchronized;
};

}  // namespace accounts
