/*
 * Lets a tap through only while the control runs and is interactable, and tells the look only of
 * states that differ from the last one shown; the first always counts as different.
 */
#include "engine/canvas/Button.h"

namespace engine {

void Pressable::Activate() {
    if (IsRunning() && IsInteractable()) OnActivated();
}

void Pressable::ShowState() {
    const ControlState state = State();
    if (std::exchange(m_Shown, state) != state) onStateShown(state);
}

}  // namespace engine
