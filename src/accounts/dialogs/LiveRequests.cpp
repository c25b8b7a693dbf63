/*
 * Holds what is needed to withdraw each open request, and tells whether one was open as the frame
 * began. Each subscription shares ownership of the list, so it can still take its entry out after
 * this object is gone.
 */
#include "accounts/dialogs/LiveRequests.h"

#include "engine/core/Time.h"

namespace accounts {

using namespace engine;

bool LiveRequests::HeldFrame() const {
    const int now = Time::FrameCount();
    // A request added in frame 7 counts from frame 8 on; if it goes in frame 9, lastFrameHeld
    // keeps frame 9 held.
    return m_List->lastFrameHeld == now ||
           std::ranges::any_of(m_List->requests, [now](const Request& request) { return request.firstFrame < now; });
}

Subscription LiveRequests::Add(std::function<void()> withdraw) {
    if (m_List->closed) {
        withdraw();
        return {};
    }
    const auto place = m_List->requests.insert(m_List->requests.end(), {std::move(withdraw), Time::FrameCount()});
    return Subscription([list = m_List, place] {
        if (place->firstFrame < Time::FrameCount()) list->lastFrameHeld = Time::FrameCount();
        list->requests.erase(place);
    });
}

void LiveRequests::WithdrawAll() {
    // A copy, since each leaves the list, and those who hear of it may ask again.
    for (const Request& request : std::list(m_List->requests)) request.withdraw();
}

void LiveRequests::Close() {
    // Set first, so that a request made during the withdrawals is turned away.
    m_List->closed = true;
    WithdrawAll();
}

}  // namespace accounts
