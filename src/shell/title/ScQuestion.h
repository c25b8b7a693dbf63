#pragma once

#include <optional>
#include <string>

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
    void OnGUI() const;

private:
    std::string m_Text;
    float m_StartTime;
};

}  // namespace shell
