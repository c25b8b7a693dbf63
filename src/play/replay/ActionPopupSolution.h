#pragma once

#include <functional>
#include <optional>
#include <string>

#include "actions/ActionBase.h"
#include "engine/tasks/Owner.h"
#include "gui/screen/Veil.h"
#include "gui/widgets/ButtonManager.h"

namespace play {

// Asks a question in the middle of the screen, and keeps all gestures from the board until yes or no is pressed.
// The answer's callback runs in a fixed step, and may restart the level. Dropped unanswered, it takes its buttons
// along.
class ActionPopupSolution final : public actions::ActionBase, public engine::Owner {
public:
    using DelFunc = std::function<void()>;

    // The message is in the player's language already. Either callback may be empty.
    ActionPopupSolution(std::string message, DelFunc onYes, DelFunc onNo);
    ~ActionPopupSolution() override;

    // As the button does it.
    void SayNo() { m_Result = Answer::No; }

    void StartAction() override;
    bool DoAction() override;
    void EndAction() override;

private:
    enum class Answer { Yes, No };

    engine::Rect PopupRect() const;
    gui::ButtonPtr AddButton(std::string_view name, const engine::Rect& mark, Answer answer);
    void PressAt(engine::Vector2 place);
    void Draw() const;
    void RemoveButtons();

    std::string m_Message;
    DelFunc m_FuncValide;
    DelFunc m_FuncCancel;
    const engine::Texture* m_FondPopup;
    std::optional<gui::QuestionVeil> m_Veil;
    gui::ButtonPtr m_BtValidation;
    gui::ButtonPtr m_BtCancel;
    bool m_DoAction = false;
    std::optional<Answer> m_Result;
};

}  // namespace play
