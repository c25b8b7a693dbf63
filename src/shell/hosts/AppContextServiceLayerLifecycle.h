#pragma once

#include "engine/container/Lifecycle.h"
#include "gui/app/IAppContextServiceLayer.h"

namespace shell {

// Publishes the host's layer to code that no container made, for as long as the app's container runs.
class AppContextServiceLayerLifecycle : public engine::IInitializable, public engine::IDisposable {
public:
    explicit AppContextServiceLayerLifecycle(gui::IAppContextServiceLayer& layer) : m_Layer(layer) {}

    void Initialize() override { gui::AppContextLayerHelper::implementation = &m_Layer; }
    void Dispose() override { gui::AppContextLayerHelper::implementation = nullptr; }

private:
    gui::IAppContextServiceLayer& m_Layer;
};

}  // namespace shell
