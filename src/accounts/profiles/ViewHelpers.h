#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/canvas/Button.h"
#include "framework/views/View.h"

// Small helpers for any view. Their references are filled before they start.
namespace accounts {

// Gives the coming and the going of its object's view a sound each.
class ViewAudioHandler final : public framework::ViewHandler {
public:
    engine::Routine SetVisibleAnimation(bool visible) override;

    const engine::AudioClip* visibleAudio = engine::AudioClip::Load("Sons/visibleAudio");
    const engine::AudioClip* invisibleAudio = engine::AudioClip::Load("Sons/invisibleAudio");
};

// The button of its object shows and hides a view.
class ViewLauncher final : public engine::Component {
public:
    engine::Ref<framework::View> view;

private:
    void Start() override;
};

// A button shows and hides the view of this object, but not at the end of a drag.
class ViewSwitcher final : public engine::Component {
public:
    void OnBeginDrag() { m_Cancel = cancelOnDrag; }
    void OnEndDrag() { m_Cancel = false; }
    void OnClick();

    engine::Ref<engine::Button> button;
    bool cancelOnDrag = true;

private:
    void Start() override;

    bool m_Cancel = false;
};

}  // namespace accounts
