#pragma once

#include <string>

#include "engine/canvas/TextField.h"
#include "framework/views/View.h"

namespace shell {

// Asks for a name. It starts hidden, and hides itself again when it is answered or closed.
// docs/adding-a-screen.md walks through it.
class NameDialog final : public framework::View {
public:
    NameDialog() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    void Open(const std::string& name);

    // Never empty, and without spaces at its ends.
    engine::Event<const std::string&> onNamed;

private:
    void OnCreate() override;
    void Accept();

    engine::Ref<engine::TextField> m_Name;
    engine::Ref<engine::Button> m_Ok;
};

}  // namespace shell
