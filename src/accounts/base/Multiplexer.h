#pragma once

namespace accounts {

// A service that hands each call to one of several others. It asks again every time, and keeps none.
template <class T>
class Multiplexer {
public:
    virtual ~Multiplexer() = default;
    virtual T& Select() const = 0;

protected:
    T& Delegate() const { return Select(); }
};

}  // namespace accounts
