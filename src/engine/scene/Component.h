#pragma once

#include "engine/scene/Ref.h"
#include "engine/tasks/Cancellation.h"

namespace engine {

class Container;
class SceneObject;

// A piece of behaviour on a scene object; the loop calls its hooks, older components first.
// It is created as soon as its object is active, which for a scene or a template is when all of it has been built.
// An error that leaves a hook is logged, and the frame goes on.
class Component : public Mortal {
public:
    virtual ~Component() = default;

    // Not yet in the constructor.
    SceneObject& Object() const { return *m_Object; }
    bool IsEnabled() const { return m_Enabled; }
    // Created, enabled, on an active object and not destroyed: its hooks run.
    bool IsRunning() const { return m_SwitchedOn && !IsDestroyed(); }
    // Cancelled when the component goes, just before OnDisable and OnDestroy.
    CancellationToken Token() const { return m_Cancellation.Token(); }

    void SetEnabled(bool enabled);
    // This component alone. References read as none at once; the last hooks run at the end of the frame.
    void Destroy();

    // Before OnCreate, with the container of the component's scene if there is one.
    virtual void Inject(Container&) {}

protected:
    Component() = default;

    virtual void OnCreate() {}
    virtual void OnEnable() {}
    // Once, before the first of the four hooks below.
    virtual void Start() {}
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnGUI() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

private:
    friend class SceneObject;
    friend class Scenes;

    using Hook = void (Component::*)();

    // Brings the component in line with its own switch and its object's.
    void Refresh();
    void Create();
    void RunHook(Hook hook);
    void Finish();
    void Call(Hook hook);

    SceneObject* m_Object = nullptr;
    // Knows the component's own class, for services that are given only to that class.
    void (*m_Injector)(Component&, Container&) = nullptr;
    CancellationSource m_Cancellation;
    bool m_Enabled = true;
    bool m_Created = false;
    bool m_SwitchedOn = false;
    bool m_Started = false;
    bool m_Finished = false;
};

}  // namespace engine
