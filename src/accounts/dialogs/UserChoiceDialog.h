#pragma once

#include "accounts/dialogs/UserDialogProvider.h"

namespace accounts {

// A yes or no. Escape, the cross and a tap beside it say no; if there is no cancel text, only the ok button and
// Escape remain, and both say yes. A first argument of `true` shows a wheel, for work that is under way.
class UserChoiceDialog final : public UserDialog<bool> {
public:
    engine::ui::Node Tree() override;

private:
    void OnRequestSubscribed(engine::Observer<bool> observer, const UserDialogRequest& request) override;
    void OnRequestDisposed() override { m_Clicks.Clear(); }
    void OnRequestEscaped() override { Answer(!Cancellable()); }
    void Answer(bool answer);

    engine::Ref<engine::Button> m_OkButton;
    engine::Ref<engine::Button> m_CancelButton;
    engine::Ref<engine::Button> m_CloseButton;
    engine::Ref<engine::Button> m_OverlayButton;
    engine::Ref<framework::View> m_Progress;
    std::optional<engine::Observer<bool>> m_Observer;
    engine::Subscriptions m_Clicks;
};

class UserChoiceDialogProvider final : public UserDialogProvider<bool> {
public:
    UserChoiceDialogProvider();
};

enum class ChoiceProgress { Hidden, Shown };

// Answers true for the ok button:
//     if (co_await RequestChoice(dialogs, {.title = title, .ok = Ok(), .cancel = Cancel()}).First(token)) …
engine::Stream<bool> RequestChoice(IUserDialogManager& manager, UserDialogRequest texts);
engine::Stream<bool> RequestChoice(IUserDialogManager& manager, UserDialogRequest texts, ChoiceProgress progress);

}  // namespace accounts
