#pragma once

#include "engine/core/Record.h"
#include "engine/web/HttpStatusCode.h"

namespace profiles {

// How the network in front of an in-memory service behaves.
class INetworkStub {
public:
    virtual ~INetworkStub() = default;

    // Seconds of frame time that a request takes.
    virtual float Delay() const = 0;
    virtual void SetDelay(float seconds) = 0;
    // Requests get no answer.
    virtual bool NetworkError() const = 0;
    virtual void SetNetworkError(bool fails) = 0;
    // Requests fail with it, unless it is a success.
    virtual engine::HttpStatusCode HttpStatusCode() const = 0;
    virtual void SetHttpStatusCode(engine::HttpStatusCode status) = 0;
    // A failure strikes one request, and is then over.
    virtual bool SingleError() const = 0;
    virtual void SetSingleError(bool once) = 0;
};

// Left alone it is quick and never fails. It is a record, so that a deployment can spoil it.
class NetworkStub : public INetworkStub {
public:
    NetworkStub() = default;
    explicit NetworkStub(float seconds) : delay(seconds) {}

    float Delay() const override { return delay; }
    void SetDelay(float seconds) override { delay = seconds; }
    bool NetworkError() const override { return networkError; }
    void SetNetworkError(bool fails) override { networkError = fails; }
    engine::HttpStatusCode HttpStatusCode() const override { return httpStatusCode; }
    void SetHttpStatusCode(engine::HttpStatusCode status) override { httpStatusCode = status; }
    bool SingleError() const override { return singleError; }
    void SetSingleError(bool once) override { singleError = once; }

    ENGINE_FIELDS(delay, networkError, httpStatusCode, singleError)

private:
    float delay = 0.05f;
    bool networkError = false;
    engine::HttpStatusCode httpStatusCode = engine::HttpStatusCode::OK;
    bool singleError = false;
};

}  // namespace profiles
