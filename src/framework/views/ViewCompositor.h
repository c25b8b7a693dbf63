#pragma once

#include <optional>
#include <vector>

#include "framework/views/View.h"

namespace framework {

// Shows some views together with its own, and hides others meanwhile. Until it has started it touches none. For screens
// whose views replace each other; no view of ours has one.
class ViewCompositor final : public ViewHandler {
public:
    struct ViewComposite {
        enum class Mode {
            RespectState,  // Is put back as it was, when the compositor's view is hidden.
            ForceState,    // Always follows, or always opposes.
        };

        engine::Ref<View> view;
        Mode mode = Mode::RespectState;
        // What it is to be put back to.
        std::optional<bool> remembered{};
    };

    engine::Routine SetVisibleAnimation(bool visible) override;

    std::vector<ViewComposite> includes;
    std::vector<ViewComposite> excludes;

private:
    void Start() override { m_Initialized = true; }

    bool m_Initialized = false;
};

}  // namespace framework
