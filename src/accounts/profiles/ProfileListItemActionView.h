#pragma once

#include "framework/views/View.h"

namespace accounts {

// One thing that can be done with a row of a list, known by a name such as "import". Its look is any node with a
// Button. Switched off, the component also switches off that button.
class ProfileListItemActionView : public framework::View {
public:
    using ProfileListItemActionViewEvent = engine::Event<ProfileListItemActionView&>;

    ProfileListItemActionView(std::string action, engine::ui::Node look)
        : m_Action(std::move(action)), m_Look(std::move(look)) {}

    engine::ui::Node Tree() override;

    const std::string& Action() const { return m_Action; }
    const engine::Texture* Icon() const;

    void SetIcon(const engine::Texture* icon);

    ProfileListItemActionViewEvent onProfileListItemAction;

protected:
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::string m_Action;
    engine::ui::Node m_Look;
    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Picture> m_Icon;
};

}  // namespace accounts
