#pragma once

#include <string>
#include <utility>

#include "engine/canvas/Node.h"

namespace framework {
class IAnalytics;
class ITransitionerManager;
}  // namespace framework

namespace accounts {

class TeacherMode;
class TeacherModeViewController;

// The lock in the corner of every school screen. Opening it takes the code; closing it takes a tap.
class TeacherModeToggle final : public engine::Component {
public:
    engine::ui::Node Tree();
    void Inject(engine::Container& container) override;

    void OnToggleRequest();
    void SetTeacherMode(bool active);

private:
    void Start() override;

    engine::Task<> Request();
    void Refresh();

    TeacherModeViewController* m_TeacherAccess = nullptr;
    TeacherMode* m_TeacherMode = nullptr;
    framework::IAnalytics* m_Analytics = nullptr;
    engine::Ref<engine::Button> m_Toggle;
    engine::Ref<engine::Picture> m_Image;
};

// Makes the button of its object lead to a scene for teachers: behind the code, unless teacher mode is on.
class TeacherModeSceneLoader final : public engine::Component {
public:
    explicit TeacherModeSceneLoader(std::string sceneToLoad) : m_SceneToLoad(std::move(sceneToLoad)) {}

    void Inject(engine::Container& container) override;

private:
    void Start() override;

    engine::Task<> Request();

    TeacherModeViewController* m_TeacherAccess = nullptr;
    TeacherMode* m_TeacherMode = nullptr;
    framework::ITransitionerManager* m_TransitionerManager = nullptr;
    std::string m_SceneToLoad;
    bool m_IsRequestAccessInProgress = false;
};

}  // namespace accounts
