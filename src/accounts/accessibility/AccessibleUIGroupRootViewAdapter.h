#pragma once

#include <functional>

#include "framework/kit/FocusRing.h"
#include "framework/views/View.h"

namespace accounts {

class AccessibilityManager;

// A part of a screen that the screen reader enters only while its predicate agrees. It asks when it is told to.
// Without a predicate it is open.
class AccessibleUIGroupRoot : public framework::kit::FocusGroup {
public:
    using Predicate = std::function<bool()>;

    void SetPredicate(Predicate canBeActivated) { m_CanBeActivated = std::move(canBeActivated); }
    void RefreshNextUpdate() { m_NeedsRefresh = true; }
    void Deactivate() { SetOpen(false); }

protected:
    void Update() override;

private:
    Predicate m_CanBeActivated;
    bool m_NeedsRefresh = false;
};

// Opens such a part while its view is visible. Both are for screens that the reader may enter only in part; ours has
// none.
class AccessibleUIGroupRootViewAdapter : public engine::Component {
public:
    void Initialize(framework::View& view, AccessibleUIGroupRoot& groupRoot);
    void Inject(engine::Container& container) override;

protected:
    void OnCreate() override;
    void Start() override;
    void OnDestroy() override;

private:
    bool IsStub() const;
    void EnableGroup(bool enable);

    const AccessibilityManager* m_Manager = nullptr;
    engine::Ref<framework::View> m_View;
    engine::Ref<AccessibleUIGroupRoot> m_GroupRoot;
    bool m_EnableGroup = false;
};

}  // namespace accounts
