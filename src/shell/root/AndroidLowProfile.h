#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace engine {
class JavaBridge;
}

namespace shell {

// Keeps Android's system bars hidden: when it starts, and whenever the app comes back to the front.
// A Java call that fails ends that attempt, and the next return tries again. Without a `JavaBridge` it does nothing.
class AndroidLowProfile final : public engine::Component {
public:
    static std::string GetRuntimeName(engine::JavaBridge& java);

    void Inject(engine::Container& container) override;

private:
    void Start() override;

    void Dim();

    engine::JavaBridge* m_Java = nullptr;
};

}  // namespace shell
