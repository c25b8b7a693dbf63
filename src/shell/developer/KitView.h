#pragma once

#include <string>

#include "framework/views/View.h"

namespace shell {

// Every piece of the kit on one page that scrolls, under a child's name.
class KitView final : public framework::View {
public:
    engine::ui::Node Tree() override;
    void ShowName(const std::string& name) { m_Name->SetText(name); }

    engine::Event<> onEditName;

private:
    engine::Ref<engine::Label> m_Name;
};

}  // namespace shell
