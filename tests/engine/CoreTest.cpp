/*
 * Tests basic pieces of the engine one by one: events, rounding, random numbers, text, JSON and
 * resources. The cases sit at the edges, such as handlers that change or destroy the event calling
 * them, numbers that do not fit an int, and characters of several bytes.
 */
#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using testing::ElementsAre;

TEST(Event, HandlersMayChangeTheListOrFailWhileItIsCalled) {
    test::TestBench bench;
    Event<> event;
    std::string calls;
    // Declared before the first handler, which captures it by reference and cancels it.
    Subscription second;
    const Subscription first = event.Subscribe([&] {
        calls += '1';
        second.Cancel();
        event.Add(bench, [&] { calls += 'n'; });
        throw InvalidOperationError();
    });
    second = event.Subscribe([&] { calls += '2'; });
    event.Add(bench, [&] { calls += '3'; });
    // The first call gives "13": 2 was just cancelled, and the new handler waits for the next
    // call. The second gives "13n", and the handler added during it is not heard any more. Both
    // failures are logged without stopping the others.
    event();
    event();
    EXPECT_EQ(calls, "1313n");
    EXPECT_EQ(bench.TakeErrors().size(), 2u);
}

TEST(Event, AHandlerMayDestroyTheEventAndASubscriptionOutliveIt) {
    auto event = std::make_unique<Event<>>();
    // Destroys the event in the middle of its own call. The later handler must then be skipped,
    // and Cancel must cope with an event that has gone.
    Subscription subscription = event->Subscribe([&] { event.reset(); });
    const Subscription later = event->Subscribe([] { ADD_FAILURE() << "The event has gone"; });
    (*event)();
    subscription.Cancel();
    EXPECT_EQ(event, nullptr);
}

TEST(Math, RoundsHalvesToEvenAndSurvivesAnyNumber) {
    // Halves go to the even neighbour, so 1.5 and 2.5 both give 2. Too large a number stops at
    // INT_MAX, and NAN gives 0.
    const std::pair<double, int> cases[] = {{0.5, 0}, {1.5, 2}, {2.5, 2}, {-2.5, -2}, {1e30, INT_MAX}, {NAN, 0}};
    for (const auto& [value, rounded] : cases) {
        EXPECT_EQ(RoundToInt(value), rounded) << value;
    }
}

TEST(Random, WholeNumbersLeaveOutTheUpperBound) {
    std::set<int> seen;
    for (int i = 0; i < 200; ++i) {
        seen.insert(Random::Range(-1, 2));
    }
    EXPECT_THAT(seen, ElementsAre(-1, 0, 1));
    // An empty range answers its lower bound.
    EXPECT_EQ(Random::Range(4, 4), 4);
}

TEST(Strings, CountCharactersNotBytes) {
    // The three characters take 2, 3 and 1 bytes.
    EXPECT_EQ(CountCharacters("é箱x"), 3);
    EXPECT_EQ(FirstCharacters("é箱x", 2), "é箱");
    EXPECT_EQ(FirstCharacters("é箱x", 0), "");
    EXPECT_EQ(FirstCharacters("é箱x", 9), "é箱x");
}

TEST(Json, ErrorsNeverQuoteTheText) {
    // The first text breaks off inside a string and the second nests too deeply, so both ways of
    // failing are covered.
    for (const std::string& text : {std::string("{\"token\": \"secret"), "[\"secret\"," + std::string(100000, '[')}) {
        EXPECT_THAT([&] { ParseJson(text); },
                    testing::ThrowsMessage<FormatError>(testing::Not(testing::HasSubstr("secret"))));
    }
}

TEST(Json, BracketsInsideATextAreNoNesting) {
    const std::string deep = std::string(200, '[') + std::string(200, ']');
    // The escaped quote does not end its text, so the 200 brackets that follow in the next one are
    // plain characters.
    EXPECT_NO_THROW(ParseJson(R"(["\"", ")" + deep + R"("])"));
    // Here the backslash is the escaped character and the quote does end the text. The closing
    // brackets inside the second text must not be set off against the real nesting after it, which
    // is too deep.
    EXPECT_THROW(ParseJson(R"(["\\", ")" + std::string(200, ']') + R"(", )" + deep + "]"), FormatError);
}

TEST(Resources, AreFoundInAnyLetterCaseAndNeverOutsideTheirFolder) {
    test::TestBench bench;
    // The file starts with a UTF-8 byte order mark, which the loaded text must not contain. Names
    // go without the extension, and List answers in the stored spelling.
    bench.AddResource("Notes/Hello.txt", "\xef\xbb\xbfhello");
    EXPECT_EQ(Resources::LoadText("notes/HELLO"), "hello");
    EXPECT_THAT(Resources::List("notes"), ElementsAre("Notes/Hello"));
    EXPECT_EQ(Resources::LoadText("../CMakeLists"), std::nullopt);
}

}  // namespace
