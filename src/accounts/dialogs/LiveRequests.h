#pragma once

#include <functional>
#include <list>
#include <memory>

#include "engine/core/Subscription.h"

namespace accounts {

// The requests that wait for an answer. Their places may outlive it.
class LiveRequests {
public:
    int Count() const { return static_cast<int>(m_List->requests.size()); }
    // Whether there was one when this frame began.
    bool HeldFrame() const;

    // Counts it until the answer ends. Once closed, it withdraws the request at once.
    engine::Subscription Add(std::function<void()> withdraw);
    void WithdrawAll();
    void Close();

private:
    struct Request {
        std::function<void()> withdraw;
        int firstFrame;
    };
    struct List {
        std::list<Request> requests;
        int lastFrameHeld = -1;
        bool closed = false;
    };

    std::shared_ptr<List> m_List = std::make_shared<List>();
};

}  // namespace accounts
