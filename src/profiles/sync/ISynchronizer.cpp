#include "profiles/sync/ISynchronizer.h"

#include <fmt/core.h>

#include "engine/core/Strings.h"

namespace profiles {
namespace {

using namespace engine;

Task<> TellChanges(std::function<SynchronizationState()> read, Observer<SynchronizationState> observer,
                   CancellationToken gone) {
    try {
        gone.ThrowIfCancelled();
        for (SynchronizationState told = read();;) {
            co_await NextFrame(gone);
            if (const SynchronizationState now = read(); now != told) observer.Next(told = now);
        }
    } catch (const OperationCancelled&) {
        observer.Complete();
    }
}

std::string Hexadecimal(Color color) {
    const auto byte = [](float part) { return RoundToInt(Clamp01(part) * 255); };
    return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

}  // namespace

std::string ISynchronizer<>::ToString() const {
    const std::string name = Split(TypeName(typeid(*this)), '<').front();
    return Split(name, ':').back();
}

Stream<SynchronizationState> StateChanges(std::function<SynchronizationState()> read, CancellationToken gone) {
    return Stream<SynchronizationState>::Create([read, gone](Observer<SynchronizationState> observer) {
        return Subscription([watching = TellChanges(read, observer, gone).WhileWanted()] {});
    });
}

void DebugMessage(const ISynchronizer<>& synchronizer, std::string_view method, std::string_view message, Color color,
                  std::optional<int> requestToken) {
    const std::string request = requestToken ? fmt::format("[{}] ", *requestToken) : "";
    Log::Info(fmt::format("<color=#{}>{}{}.{}: {}</color>", Hexadecimal(color), request, synchronizer.ToString(),
                          method, message));
}

}  // namespace profiles
