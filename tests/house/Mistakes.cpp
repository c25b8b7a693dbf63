// Each line that is marked must be refused by the compiler, and no other. See MistakesTest.py.
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"

using namespace engine;

// clang-format off
struct Service : Owner {
    Task<> Member(std::string, const int*) const { co_return; }
    Task<> MemberWithReference(const long&) { co_return; }  // refused
};
struct NoOwner {
    Task<> Member() { co_return; }  // refused
    static Task<> ForAnOwner(Service&) { co_return; }
};

Task<> Reference(const std::string&) { co_return; }  // refused
Task<> Temporary(std::string&&) { co_return; }  // refused
Task<> View(std::string_view) { co_return; }  // refused
Task<> Span(std::span<const int>) { co_return; }  // refused
const auto lambda = [text = std::string()]() -> Task<> { co_return; };  // refused

void Listen(Event<>& event, Service& service) {
    event.Add(service, [] {});
    event.Add([] {});  // refused
    event.Subscribe([] {});  // refused
}
// clang-format on
