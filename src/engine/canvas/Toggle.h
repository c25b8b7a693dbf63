#pragma once

#include <vector>

#include "engine/canvas/Button.h"

namespace engine {

class ToggleGroup;

// A switch that a tap turns over. Setting it from code raises its event as a tap does.
// It belongs to the nearest ToggleGroup above it, unless it is given another.
class Toggle : public Pressable {
public:
    explicit Toggle(bool on = false) : m_IsOn(on) {}

    bool IsOn() const { return m_IsOn; }
    ToggleGroup* Group() const;
    ControlState State() const override;

    void SetOn(bool on);
    void SetOnWithoutNotify(bool on);
    void SetGroup(ToggleGroup* group);

    // Only for a real change. Of a group, the one that goes off is heard first.
    Event<bool> onValueChanged;

protected:
    void OnCreate() override { SetGroup(Group()); }
    void OnActivated() override;

private:
    std::vector<Ref<Toggle>> Change(bool on);

    bool m_IsOn;
    Ref<ToggleGroup> m_Group;
};

// Of its toggles at most one is on.
class ToggleGroup : public Component {
public:
    // In the order in which they joined.
    std::vector<Toggle*> Toggles() const;
    Toggle* ActiveToggle() const;

    // Whether a tap on the one that is on switches it off.
    bool allowSwitchOff = false;

private:
    friend class Toggle;

    std::vector<Ref<Toggle>> m_Toggles;
};

}  // namespace engine
