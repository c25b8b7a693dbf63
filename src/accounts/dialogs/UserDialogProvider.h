#pragma once

#include <utility>

#include "accounts/dialogs/LiveRequests.h"
#include "accounts/dialogs/UserDialog.h"
#include "engine/container/Container.h"
#include "engine/tasks/Waits.h"

namespace accounts {

// Makes a dialog for each request as a child of its own object, the later one in front, and removes it afterwards.
// It is with the manager for as long as it lives.
template <class T>
class UserDialogProvider : public engine::Component, public IUserDialogProvider<T> {
public:
    explicit UserDialogProvider(engine::ui::Node prefab) : m_UserDialogPrefab(std::move(prefab)) {}

    engine::Stream<T> Request(UserDialogRequest request) override {
        using namespace engine;
        return Stream<T>::Create([this, request = std::move(request)](Observer<T> observer) {
            const Ref<UserDialog<T>> dialog = Instantiate();
            dialog->SetVisible(true);
            const auto live = std::make_shared<Subscriptions>();
            live->Add(Subscription(WhileAlive([this, dialog] { Destroy(dialog); })));
            live->Add(dialog->DisplayRequest(request).Subscribe(observer));
            live->Add(m_Requests.Add([observer] { observer.Fail(OperationCancelled()); }));
            return Subscription([live] { live->Clear(); });
        });
    }

    void Inject(engine::Container& container) override { m_Manager = &container.Resolve<IUserDialogManager>(); }

protected:
    // As early as that, so that a service may ask from its first frame on.
    void OnCreate() override { m_Manager->AddProvider(*this); }
    void OnDestroy() override {
        m_Manager->RemoveProvider(*this);
        m_Requests.Close();
    }

private:
    using Component::Destroy;

    UserDialog<T>& Instantiate() {
        engine::SceneObject& object = Mount(m_UserDialogPrefab, Object());
        if (auto* const dialog = object.template GetComponent<UserDialog<T>>()) return *dialog;
        object.Destroy();
        throw engine::InvalidOperationError("The prefab " + m_UserDialogPrefab.Name() +
                                            " is not of the adequate type " + ShortTypeName(typeid(UserDialog<T>)));
    }

    engine::Task<> Destroy(engine::Ref<UserDialog<T>> dialog) {
        if (!dialog) co_return;
        dialog->SetVisible(false);
        constexpr float kFadeSeconds = 0.5f;
        co_await engine::Delay(kFadeSeconds);
        if (dialog) dialog->Object().Destroy();
    }

    engine::ui::Node m_UserDialogPrefab;
    IUserDialogManager* m_Manager = nullptr;
    LiveRequests m_Requests;
};

}  // namespace accounts
