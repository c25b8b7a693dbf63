#pragma once

// A service that a container owns takes part in the container's life by deriving from any of these.
namespace engine {

// Called when the container starts, in binding order.
class IInitializable {
public:
    virtual ~IInitializable() = default;
    virtual void Initialize() = 0;
};

// Called once a frame, in binding order.
class ITickable {
public:
    virtual ~ITickable() = default;
    virtual void Tick() = 0;
};

// Called when the container ends, last bound first.
class IDisposable {
public:
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

// Called after every Dispose of the container, last bound first: the place to write what the others left behind.
class ILateDisposable {
public:
    virtual ~ILateDisposable() = default;
    virtual void LateDispose() = 0;
};

}  // namespace engine
