#pragma once

#include "framework/views/View.h"

namespace accounts {

// The little light of a login: all is well, something is wrong, or wait. Left alone it shows nothing.
class LoginAccessStatusView final : public framework::View {
public:
    enum class ViewState { None = 0, Ok = 1, Error = 2, Progress = 3 };

    engine::ui::Node Tree() override;

    ViewState State() const { return m_State; }

    void SetState(ViewState state);
    void Refresh();

protected:
    void Start() override;

private:
    engine::Ref<engine::SceneObject> m_Ok;
    engine::Ref<engine::SceneObject> m_Error;
    engine::Ref<engine::SceneObject> m_Progress;
    ViewState m_State = ViewState::None;
};

}  // namespace accounts
