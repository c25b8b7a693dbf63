#pragma once

#include <memory>
#include <utility>

#include "actions/ActionBase.h"

namespace actions {

// Changes a shared number when a series reaches it, and ends in the same step.
// One at each end of a series tells the counter's owner that the series is playing.
class ActionCounter : public ActionBase {
public:
    struct Counter {
        int m_Value = 0;
    };
    enum class Change { Decrease = -1, Increase = 1 };

    ActionCounter(Change change, std::shared_ptr<Counter> counter)
        : m_Counter(std::move(counter)), m_Amount(static_cast<int>(change)), m_DoRelative(true) {}
    ActionCounter(int valueToSet, std::shared_ptr<Counter> counter)
        : m_Counter(std::move(counter)), m_Amount(valueToSet), m_DoRelative(false) {}

    bool DoAction() override {
        m_Counter->m_Value = m_DoRelative ? m_Counter->m_Value + m_Amount : m_Amount;
        return false;
    }

private:
    std::shared_ptr<Counter> m_Counter;
    int m_Amount;
    bool m_DoRelative;
};

}  // namespace actions
