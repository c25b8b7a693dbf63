#pragma once

#include <functional>
#include <string>

#include "actions/Stopwatch.h"

namespace leveltools {

// A few words on a dark plate in the middle of a tool's screen, which go by themselves. None at first.
class WarningSign {
public:
    // The longer the text, the longer it stays.
    void Show(std::string text);
    // Shows what goes wrong, and answers whether nothing did.
    bool Try(const std::function<void()>& work);
    // Last of all.
    void OnGUI() const;

private:
    std::string m_Text;
    actions::Stopwatch m_SinceShown;
};

}  // namespace leveltools
