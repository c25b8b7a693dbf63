#pragma once

#include <memory>

#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"

namespace framework {
class Localizer;
}

// Stand-ins on a canvas for what the screen reader couldn't find or use there by itself. As long as the reader is a
// stub, they are switched off. Our screens need none of them.
namespace accounts {

class AccessibilityManager;

class AccessibleBypassComponent : public engine::Component {
public:
    void Inject(engine::Container& container) override;

protected:
    // An override calls this first.
    void Start() override;

private:
    const AccessibilityManager* m_Manager = nullptr;
};

// One that stands beside a T.
template <class T>
class AccessibleBypassComponentOf : public AccessibleBypassComponent {
public:
    T& Component() const { return *Object().template GetComponent<T>(); }
};

// A text that a container label may read.
class AccessibleBypassLocalizedText : public AccessibleBypassComponentOf<engine::Label> {
public:
    // May be none.
    framework::Localizer* Localizer() const;
};

// Joins the texts below `parent` in one label. It reads them anew only when their number changes.
class AccessibleBypassLocalizedTextContainerLabel : public AccessibleBypassComponentOf<engine::Label> {
public:
    engine::Ref<engine::SceneObject> parent;

protected:
    void Update() override;

private:
    int m_LocalizedTextsCount = 0;
};

// A button that passes its clicks on to `target`, a control on another object. On its own, it is an ArgumentError.
class AccessibleBypassButton : public AccessibleBypassComponentOf<engine::Button> {
public:
    engine::Ref<engine::Control> target;

protected:
    void Start() override;
    virtual void Send(engine::Control& control, const engine::PointerData& pointer) = 0;

private:
    void OnClick();
};

class AccessibleBypassPointerClickHandlerButton : public AccessibleBypassButton {
protected:
    void Send(engine::Control& control, const engine::PointerData& pointer) override {
        control.OnPointerClick(pointer);
    }
};

class AccessibleByPassPointerDownUpHandlerButton : public AccessibleBypassButton {
protected:
    void Send(engine::Control& control, const engine::PointerData& pointer) override;
};

}  // namespace accounts
