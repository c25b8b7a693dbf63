#pragma once

#include <utility>
#include <vector>

#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"
#include "hub/core/HubTexts.h"
#include "hub/dialogs/UserDialog.h"
#include "hub/dialogs/UserDialogManager.h"

namespace hub {

struct UserDialogSettings {
    // The parent of the dialogs. Without one, that is the provider's own object.
    engine::Ref<engine::SceneObject> userDialogContainer;
};

// Makes a dialog for each request, the later one in front, and removes it afterwards.
// It is with the first manager among the loaded scenes for as long as it lives.
template <class T>
class UserDialogProvider : public engine::Component, public IUserDialogProvider<T> {
public:
    explicit UserDialogProvider(engine::ui::Node prefab) : m_UserDialogPrefab(std::move(prefab)) {}

    engine::Stream<T> Request(UserDialogParameters parameters) override {
        using namespace engine;
        return Stream<T>::Create([this, parameters = std::move(parameters)](Observer<T> observer) {
            const Ref<UserDialog<T>> dialog = Instantiate();
            std::erase(m_Dialogs, nullptr);
            m_Dialogs.push_back(dialog);
            dialog->SetVisible(true);
            const auto live = std::make_shared<Subscriptions>();
            live->Add(Subscription(WhileAlive([this, dialog] { Remove(dialog); })));
            live->Add(dialog->DisplayRequest(parameters).Subscribe(observer));
            return Subscription([live] { live->Clear(); });
        });
    }

    UserDialogSettings settings;

protected:
    // As early as that, so that a service may ask from its first frame on.
    void OnCreate() override {
        m_Manager = engine::Scenes::FindComponent<UserDialogManager>();
        if (!m_Manager) throw engine::MissingObjectError("There is no manager for the hub's dialogs");
        m_Manager->AddProvider(*this);
    }
    void OnDestroy() override {
        if (m_Manager) m_Manager->RemoveProvider(*this);
        // They may lie in a container of somebody else, where nobody would hide them any more.
        for (const auto& dialog : m_Dialogs) {
            if (dialog) dialog->Object().Destroy();
        }
    }

private:
    UserDialog<T>& Instantiate() {
        const auto& container = settings.userDialogContainer;
        engine::SceneObject& object = Mount(m_UserDialogPrefab, container ? *container : Object());
        if (auto* const dialog = object.template GetComponent<UserDialog<T>>()) {
            UseHubTexts(object);
            return *dialog;
        }
        object.Destroy();
        throw engine::InvalidOperationError("The prefab " + m_UserDialogPrefab.Name() + " is no " +
                                            engine::TypeName(typeid(UserDialog<T>)));
    }

    engine::Task<> Remove(engine::Ref<UserDialog<T>> dialog) {
        if (!dialog) co_return;
        dialog->SetVisible(false);
        constexpr float kFadeSeconds = 0.5f;
        co_await engine::Delay(kFadeSeconds);
        if (dialog) dialog->Object().Destroy();
    }

    engine::ui::Node m_UserDialogPrefab;
    engine::Ref<UserDialogManager> m_Manager;
    std::vector<engine::Ref<UserDialog<T>>> m_Dialogs;
};

}  // namespace hub
