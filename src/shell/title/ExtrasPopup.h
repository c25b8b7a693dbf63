#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/Node.h"

namespace shell {

// The gift in the corner of the title page. It only tells of a click; the title screen decides what follows.
class BT_OpenPopupExtras final : public engine::Component {
public:
    engine::ui::Node Tree();

    engine::Event<> m_OpenPopupClicked;
    // A badge that says "something new"; it starts hidden.
    engine::Ref<engine::SceneObject> m_NotifRenderer;
};

// One card of the popup.
struct BT_PopupExtras {
    enum class PopupAction { LoadScene, ChangeSide, None };

    std::string name;
    std::string icon;
    std::string titleKey;
    PopupAction m_SelectedAction = PopupAction::None;
    std::string m_ScName{};
    bool m_IsUnlocked = true;
};

// A panel over the title page with the ways to practice, the hall of fame and the about screen.
// It is open while its object is active, and then no press reaches what lies behind it.
class ExtrasPopup final : public engine::Component {
public:
    explicit ExtrasPopup(std::vector<BT_PopupExtras> buttons) : m_AButtons(std::move(buttons)) {}

    // Breaks a line after the first space that comes once it has `maxChar` characters.
    static std::string ReComputeText(std::string_view text, int maxChar);

    engine::ui::Node Tree();
    bool IsOpened() const { return Object().IsActiveSelf(); }

    void Show(bool open) { Object().SetActive(open); }

    engine::Event<> onPracticeChosen;
    engine::Event<const std::string&> onSceneChosen;
    engine::Event<> onCloseClicked;

private:
    engine::ui::Node Card(const BT_PopupExtras& button);
    void Choose(const BT_PopupExtras& button);

    const std::vector<BT_PopupExtras> m_AButtons;
};

}  // namespace shell
