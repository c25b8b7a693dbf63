#pragma once

#include <utility>

#include "framework/views/View.h"
#include "hub/dialogs/IUserDialogManager.h"

namespace hub {

template <class T = void>
class IUserDialog;

template <>
class IUserDialog<> : public virtual framework::IView, public engine::IDisposable {
public:
    virtual bool IsWaitingForUser() const = 0;
    // Whether the user may leave without an answer.
    virtual bool Cancellable() const = 0;
};

template <class T>
class IUserDialog {
public:
    virtual ~IUserDialog() = default;
    virtual engine::Stream<T> DisplayRequest(UserDialogParameters parameters) = 0;
};

template <class T = void>
class UserDialog;

// What all dialogs of the hub share: the two texts, and that the Escape key reaches them all.
template <>
class UserDialog<> : public framework::View, public IUserDialog<> {
public:
    bool IsWaitingForUser() const override { return m_IsWaitingForUser; }
    bool Cancellable() const override { return m_Cancellable; }

    // Withdraws the request and hides the dialog.
    void Dispose() override;

protected:
    // From here on the dialog may be asked again, so all listeners go.
    virtual void OnRequestDisposed() = 0;
    virtual void OnRequestEscaped() = 0;

    void Open(const UserDialogParameters& parameters);
    void Close();

    // An override calls these first.
    void Update() override;
    void OnDestroy() override { Close(); }

    // The title may be none in a dialog that never gets one.
    engine::Ref<engine::Label> m_Title;
    engine::Ref<engine::Label> m_Message;

private:
    bool m_IsWaitingForUser = false;
    bool m_Cancellable = false;
    int m_FirstFrame = 0;
};

// One question with one answer: a derived dialog keeps the observer, and tells it one value and the end.
// Left alone it waits for ever.
template <class T>
class UserDialog : public UserDialog<>, public IUserDialog<T> {
public:
    engine::Stream<T> DisplayRequest(UserDialogParameters parameters) override {
        using namespace engine;
        return Stream<T>::Create([this, parameters = std::move(parameters)](Observer<T> observer) {
            Open(parameters);
            OnRequestSubscribed(observer, parameters);
            return Subscription(WhileAlive([this] { Close(); }));
        });
    }

protected:
    virtual void OnRequestSubscribed(engine::Observer<T> observer, const UserDialogParameters& parameters) = 0;
};

}  // namespace hub
