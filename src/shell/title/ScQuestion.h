#pragma once

#include <optional>
#include <string>

#include "gui/screen/Veil.h"

namespace shell {

// A question in the middle of the screen, with a cross and a tick. Escape says no, Return says yes.
// It fades in, and is deaf for its first moment, so that the press that opened it doesn't answer it too. So it is
// behind a host's dialog.
class ScQuestion {
public:
    enum class Answer { No, Yes };

    explicit ScQuestion(std::string textKey);

    // Once a frame. None while the player has not decided.
    std::optional<Answer> Update() const;

private:
    bool IsDeaf() const;
    void ReleaseAt(engine::Vector2 place);
    void Draw() const;

    std::string m_Text;
    float m_StartTime;
    std::optional<Answer> m_Answer;
    gui::QuestionVeil m_Veil;
};

}  // namespace shell
