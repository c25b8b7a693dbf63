#pragma once

#include "accounts/teacher/TeacherMode.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"

namespace accounts {

class TeacherAccessContext;
class TeacherCodeView;

// The gate to what only adults may do: it asks for a code on the keypad of the scene, and says whether that was right.
// What follows is up to whoever asked. Of several requests, the last has the keypad, and the others are refused.
class TeacherModeViewController : public engine::Owner,
                                  public engine::IInitializable,
                                  public engine::ITickable,
                                  public engine::IDisposable {
public:
    explicit TeacherModeViewController(TeacherMode& teacherMode) : m_TeacherMode(teacherMode) {}

    // Ends when access is granted, which in teacher mode is at once. A refusal is an OperationCancelled.
    // So is a scene without a keypad.
    engine::Task<> RequestAccess(engine::CancellationToken token);

    // The scene's keypad, for as long as that scene is there.
    void StartContext(TeacherAccessContext& context);
    void StopContext(TeacherAccessContext& context);

    void Initialize() override {}
    // The space bar puts the keypad away.
    void Tick() override;
    void Dispose() override { End(); }

private:
    TeacherCodeView* CodeView() const;

    TeacherMode& m_TeacherMode;
    engine::Ref<TeacherAccessContext> m_Context;
    engine::CancellationSource m_Request;
};

// Whether it was granted, for a caller who has nothing to do otherwise.
engine::Task<bool> IsAccessGranted(TeacherModeViewController& teacherAccess, engine::CancellationToken token);

// Lends the keypad of its scene to the gate.
class TeacherAccessContext final : public engine::Component {
public:
    void Inject(engine::Container& container) override;

    engine::Ref<TeacherCodeView> teacherCodeView;

private:
    void Start() override;
    void OnDestroy() override;

    TeacherModeViewController* m_TeacherAccess = nullptr;
};

}  // namespace accounts
