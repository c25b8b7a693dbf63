#pragma once

#include <functional>
#include <utility>

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/core/Interpolation.h"
#include "engine/core/Math.h"

namespace actions {

// Eases a value from one end to the other over a duration, and reports it in every step.
// The last report is exactly the end value; with no duration it is the only one.
template <class Value>
class Interpolating : public ActionBase, public engine::Owner {
public:
    Interpolating(engine::Easing easing, Value start, Value end, float duration,
                  std::function<void(Value)> onValue = {})
        : m_InterpolType(easing), m_StartValue(start), m_EndValue(end), m_Duration(duration) {
        if (onValue) m_UpdateValue.Add(*this, std::move(onValue));
    }

    Value GetValue() const { return m_Result; }

    void StartAction() override { m_Clock.Restart(); }

    bool DoAction() override {
        if (m_Clock.Reached(m_Duration)) {
            EndAction();
            return false;
        }
        const float share = engine::Interpolation::Interpol(m_InterpolType, m_Clock.Elapsed(), 0, 1, m_Duration);
        Report(engine::LerpUnclamped(m_StartValue, m_EndValue, share));
        return true;
    }

    void EndAction() override { Report(m_EndValue); }

    engine::Event<Value> m_UpdateValue;

private:
    void Report(Value value) {
        m_Result = value;
        m_UpdateValue(value);
    }

    engine::Easing m_InterpolType;
    Value m_StartValue;
    Value m_EndValue;
    float m_Duration;
    Value m_Result{};
    Stopwatch m_Clock;
};

using ActionInterpolate = Interpolating<float>;

// As two numbers side by side, after which the end value is reported once more, in a last step.
class ActionInterpolateVec : public Interpolating<engine::Vector2> {
public:
    using Interpolating::Interpolating;

    void StartAction() override {
        Interpolating::StartAction();
        m_DoAction = true;
    }

    bool DoAction() override {
        if (std::exchange(m_DoAction, m_DoAction && Interpolating::DoAction())) return true;
        EndAction();
        return false;
    }

private:
    bool m_DoAction = false;
};

}  // namespace actions
