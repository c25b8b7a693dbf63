#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/tasks/Waits.h"

namespace engine {

// Runs `work` after that many seconds of frame time, unless the owner has ended or the token is cancelled by then.
inline Task<> After(const Owner&, float seconds, std::function<void()> work, CancellationToken token = {}) {
    co_await Delay(seconds, std::move(token));
    work();
}

// A handler that acts once a burst of calls has been over for that many seconds, with the last call's arguments.
//     view.OnBack.Add(*this, Debounced(*this, 0.1f, [this] { Leave(); }));
template <class Handler>
auto Debounced(const Owner& owner, float seconds, Handler handler) {
    return owner.WhileAlive([&owner, seconds, handler = std::move(handler),
                             pending = std::make_shared<CancellationSource>()](auto... arguments) {
        *pending = CancellationSource();
        // The source rides along, or dropping this handler would withdraw the call that is on its way.
        After(
            owner, seconds, [handler, pending, arguments...] { handler(arguments...); }, pending->Token());
    });
}

}  // namespace engine
