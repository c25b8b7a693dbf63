#pragma once

#include "accounts/dialogs/SmallControls.h"
#include "framework/views/View.h"

namespace accounts {

class IResetProgressionCommand;

class ISettingsMenuView : public virtual framework::IView {};

// What can be set for the child who plays: for now, only to begin afresh. That takes a long press.
// Without a game that can be reset, nothing happens.
class SettingMenuView final : public framework::View, public ISettingsMenuView {
public:
    SettingMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    void Inject(engine::Container& container) override;

protected:
    void Start() override;

private:
    IResetProgressionCommand* m_ResetProgressionCommand = nullptr;
    engine::Ref<TimedButton> m_ResetProgression;
};

}  // namespace accounts
