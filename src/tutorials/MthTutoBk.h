#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "tutorials/MthTutoBase.h"

namespace tutorials {

// Knows every tutorial by the name that level files give it, which is not always the name of its class.
// Steps enter it through a TutoRegistration in their own file.
class MthTutoBk {
public:
    using Factory = std::unique_ptr<MthTutoBase> (*)();

    static void Add(std::string_view name, Factory make);
    static std::vector<std::string_view> Names();

    // A new step for the running level. Any name but an exact one gives none and a log line.
    static std::unique_ptr<MthTutoBase> GetTuto(std::string_view name);
};

// The one line that makes a tutorial known:
//     const TutoRegistration<MthTuto2Kill1> kill1{"MthTutoKill1"};
template <class Step>
struct TutoRegistration {
    explicit TutoRegistration(std::string_view name) {
        MthTutoBk::Add(name, []() -> std::unique_ptr<MthTutoBase> { return std::make_unique<Step>(); });
    }
};

}  // namespace tutorials
