#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "gui/widgets/CVButton.h"

namespace gui {

using ButtonPtr = std::shared_ptr<CVButton>;

// Holds the buttons on the screen, each under its name; the running menu updates and draws them through it.
// Adding and removing take effect at the next `Update`.
// A handler may add and remove any button, even its own.
class ButtonManager {
public:
    static ButtonManager& Instance();

    // Both count buttons that wait to be added.
    bool IsButtonPresent(std::string_view name) const { return GetButton(name) != nullptr; }
    ButtonPtr GetButton(std::string_view name) const;
    // Without those that wait, in the order in which they were added.
    const std::vector<ButtonPtr>& Buttons() const { return m_Buttons; }

    // Refuses a second button of the same name.
    bool AddButton(const ButtonPtr& button);
    bool RemoveButton(std::string_view name);
    bool RemoveButton(const ButtonPtr& button);
    bool RemoveButtonNow(std::string_view name);
    // Asks for the removal of every button but those that wait to be added.
    void ClearAllButtons();
    // Carries out now the removals that were asked for.
    void ClearCache();
    // Removes every button now, waiting ones too: for when their menu is gone.
    void DiscardAllButtons();

    void Update();
    void OnGUI();

private:
    void Discard(const ButtonPtr& button);

    std::vector<ButtonPtr> m_Buttons;
    std::vector<ButtonPtr> m_ButtonsToAdd;
    std::vector<ButtonPtr> m_ButtonsToRemove;
};

}  // namespace gui
