#pragma once

#include <memory>

#include "engine/scene/Ref.h"
#include "engine/tasks/Routine.h"

namespace engine {

class Container;
class SceneObject;

// A piece of behaviour on a scene object; the loop calls its hooks, older components first.
// It is created as soon as its object is active, which for a scene or a template is when all of it has been built.
// An error that leaves a hook is logged, and the frame goes on.
// Its tasks and listeners fall silent the moment it is destroyed, and end just before OnDisable and OnDestroy.
class Component : public Mortal, public Owner {
public:
    // A class of which there are thousands, and which has no Start and no hook of the frame, names itself here.
    // The loop then passes it over, but not the classes that derive from it.
    using WithoutFrameHooks = void;

    virtual ~Component() = default;

    // Not yet in the constructor.
    SceneObject& Object() const { return *m_Object; }
    bool IsEnabled() const { return m_Enabled; }
    // Created, enabled, on an active object and not destroyed: its hooks run.
    bool IsRunning() const { return m_SwitchedOn && !IsDestroyed(); }

    void SetEnabled(bool enabled);
    // This component alone. References read as none at once; the last hooks run at the end of the frame.
    void Destroy();
    // Steps the routine now and then once a frame, until the object is switched off. The task then ends as cancelled.
    Task<> StartRoutine(Routine routine);
    void StopRoutines() { m_Routines.reset(); }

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
    Task<> RunWhileActive(const Owner& activity, Routine routine);
    void Create();
    void RunHook(Hook hook);
    void Finish();
    void Call(Hook hook);

    SceneObject* m_Object = nullptr;
    // Knows the component's own class, for services that are given only to that class.
    void (*m_Injector)(Component&, Container&) = nullptr;
    std::unique_ptr<Owner> m_Routines;
    bool m_HasFrameHooks = true;
    bool m_Enabled = true;
    bool m_Created = false;
    bool m_SwitchedOn = false;
    bool m_Started = false;
    bool m_Finished = false;
};

}  // namespace engine
