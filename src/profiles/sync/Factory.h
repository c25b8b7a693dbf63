#pragma once

#include <functional>
#include <utility>

namespace profiles {

template <class Value, class... Parameters>
class IFactory {
public:
    virtual ~IFactory() = default;
    virtual Value Create(const Parameters&... parameters) = 0;
};

// Calls its function anew each time. Without one it makes default values: no triggers, the usual settings.
template <class Value, class... Parameters>
class FuncFactory : public IFactory<Value, Parameters...> {
public:
    FuncFactory() : m_Func([](const Parameters&...) { return Value(); }) {}
    template <std::invocable<const Parameters&...> Func>
    FuncFactory(Func func) : m_Func(std::move(func)) {}

    Value Create(const Parameters&... parameters) override { return m_Func(parameters...); }

private:
    std::function<Value(const Parameters&...)> m_Func;
};

}  // namespace profiles
