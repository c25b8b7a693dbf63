#pragma once

#include <vector>

#include "framework/views/View.h"

namespace framework {

// Says that the whole screen waits, for as long as at least one source asks for that. Meanwhile it takes every touch.
// It starts hidden, unless somebody has asked by then. The plain SetVisible pays no heed to the sources.
class SpinnerView : public View {
public:
    SpinnerView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    const std::vector<const void*>& Sources() const { return m_Sources; }

    using View::SetVisible;
    // The source is only compared. Asking twice counts once.
    void SetVisible(bool visible, const void* source);
    // Asks for it until the answer ends.
    engine::Subscription ShowFor(const void* source);

private:
    std::vector<const void*> m_Sources;
};

}  // namespace framework
