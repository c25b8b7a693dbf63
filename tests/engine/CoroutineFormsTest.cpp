#include <gmock/gmock.h>

#include "engine/support/TestBench.h"
#include "engine/tasks/Waits.h"

// Everyday ways to write a co_await that some compilers get wrong: they copy a temporary bit by bit, destroy it twice,
// or lose the coroutine's frame. A compiler that fails here must not build the game.
namespace {

using namespace engine;

// A text that knows where it was made, and how many of its kind there are.
struct Text {
    static inline int alive = 0;

    Text(const char* text) : value(text) { ++alive; }
    Text(const Text& other) : value(other.value) { ++alive; }
    ~Text() {
        EXPECT_EQ(home, this) << "moved without being asked";
        --alive;
    }

    std::string value;
    const Text* home = this;
};

struct Request {
    Text url;
};

Task<int> Send(Request request) {
    co_await NextFrame();
    co_return static_cast<int>(request.url.value.size());
}

Task<int> Measure(Text text) {
    return Send(Request{text});
}

Task<int> Call(std::function<int()> function) {
    co_await NextFrame();
    co_return function();
}

Task<bool> Ask() {
    co_await NextFrame();
    co_return true;
}

Task<int> DesignatedArgument(Text url) {
    const int length = co_await Send({.url = url});
    co_return length;
}

Task<int> BracedArgument(Text url) {
    co_return co_await Send({url});
}

Task<int> CapturingLambda(Text url) {
    co_return co_await Call([url] { return static_cast<int>(url.value.size()); });
}

Task<int> ChoiceOfTexts(Text url) {
    co_return co_await Measure(url.value.empty() ? Text("") : Text("seven.."));
}

Task<int> ChoiceOfWaits(Text url) {
    co_return url.value.empty() ? co_await Measure("") : co_await Measure(url);
}

Task<int> If(Text) {
    if (co_await Ask()) co_return 7;
    co_return 0;
}

Task<int> Switch(Text url) {
    switch (co_await Measure(url)) {
    case 7: co_return 7;
    default: co_return 0;
    }
}

Task<int> While(Text) {
    int rounds = 0;
    while (co_await Ask() && rounds < 7) ++rounds;
    co_return rounds;
}

Task<int> InAList(Text url) {
    const std::vector<int> lengths{co_await Measure(url), co_await Measure("")};
    co_return lengths[0] + lengths[1];
}

TEST(Compiler, GetsEverydayCoroutinesRight) {
    const std::pair<const char*, Task<int> (*)(Text)> forms[] = {
        {"designated argument", DesignatedArgument},
        {"braced argument", BracedArgument},
        {"capturing lambda", CapturingLambda},
        {"choice of texts", ChoiceOfTexts},
        {"choice of waits", ChoiceOfWaits},
        {"if", If},
        {"switch", Switch},
        {"while", While},
        {"in a list", InAList},
    };
    test::TestBench bench;
    for (const auto& [name, form] : forms) {
        SCOPED_TRACE(name);
        const Task<int> task = form("seven..");
        bench.RunUntil([&] { return task.IsDone(); });
        EXPECT_EQ(task.Result(), 7);
        EXPECT_EQ(std::exchange(Text::alive, 0), 0);
    }
}

}  // namespace
