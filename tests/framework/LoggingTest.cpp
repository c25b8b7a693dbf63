/*
 * Checks a file logger on its own and inside containers, with the bench supplying a user folder
 * and the clock. Messages reach the file either through FileLogger::Log or through the global Log
 * once an installer has connected the two. The tests then read the file back, so they also fix its
 * exact format.
 */
#include <gmock/gmock.h>

#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/support/TestBench.h"
#include "framework/logging/LoggerInstallers.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;
using namespace std::chrono;

TEST(FileLogger, WritesTimeTypeAndForSomeTypesTheOrigin) {
    test::TestBench bench;
    FileLogger logger({bench.UserFolder() / "logs" / "debugger.log"});
    const auto noon = sys_days(2031y / May / 4) + 12h;
    Time::SetUtcNow(noon);
    // This origin is not written, since a warning gets none, while the Log entry below does.
    // Fractions of a second lose their trailing zeros: 100 ms becomes .1 and 5 ms becomes .005.
    logger.Log({LogType::Warning, "careful", "A.cpp:1"});
    Time::SetUtcNow(noon + 100ms);
    logger.Log({LogType::Log, "hello", "A.cpp:2"});
    Time::SetUtcNow(noon + 10s + 5ms);
    logger.Log({LogType::Exception, "boom", ""});
    EXPECT_EQ(Files::Read(logger.FilePath()),
              "[2031-05-04T12:00:00Z] Warning: careful\n\n"
              "[2031-05-04T12:00:00.1Z] Log: hello\nStackTrace: A.cpp:2\n\n"
              "[2031-05-04T12:00:10.005Z] Exception: boom\n\n");
    EXPECT_THROW(FileLogger({"debugger"}), ArgumentError);
}

TEST(FileLogger, TakesTheContainersSettingsAndCanBeStartedBeforeIt) {
    test::TestBench bench;
    FileLogger::Settings given{bench.UserFolder() / "given.log"};
    Container container;
    container.BindBorrowed(given);
    // Settings already bound in the container win over the installer's own, so given.log is
    // written. The initializer starts the logging without a call to container.Initialize.
    FileLoggerScriptableInstaller{{bench.UserFolder() / "own.log"}}.InstallBindings(container);
    ApplicationLoggerInitializer{}.InstallBindings(container);
    Log::Info("early");
    EXPECT_THAT(Files::Read(given.filePath), HasSubstr("early"));
}

TEST(FileLogger, MovesAFileAsideOnlyAboveItsSize) {
    test::TestBench bench;
    const auto previous = bench.UserFolder() / "debugger-prev.log";
    FileLogger logger({bench.UserFolder() / "debugger.log", 100});
    Files::WriteSafely(previous, "older");
    // Exactly 100 bytes are not above the limit, so the first message is still appended. That
    // takes the file over 100, and the second message moves it aside, replacing the older one, and
    // begins a new file.
    Files::WriteSafely(logger.FilePath(), std::string(100, 'x'));
    logger.Log({LogType::Log, "first", ""});
    logger.Log({LogType::Log, "second", ""});
    EXPECT_THAT(Files::Read(previous), AllOf(StartsWith("xxx"), EndsWith("first\n\n")));
    EXPECT_THAT(Files::Read(logger.FilePath()), AllOf(StartsWith("["), EndsWith("second\n\n")));
}

TEST(ApplicationLogger, HoldsEarlyMessagesBackAndIsSharedWithInnerContainers) {
    test::TestBench bench;
    const auto file = bench.UserFolder() / "data" / "debugger.log";
    const auto outer = std::make_shared<Container>();
    FileLoggerInstaller().InstallBindings(*outer);
    Log::Warning("early");
    outer->Initialize();
    // The early message is still held back after Initialize; it is in the file once the two frames
    // below have run.
    EXPECT_FALSE(std::filesystem::exists(file));

    Container inner({outer});
    FileLoggerInstaller().InstallBindings(inner);
    EXPECT_FALSE(inner.HasOwn<FileLogger>());
    bench.RunFrames(2);
    // Disposing of the outer container ends the logging, so the late message must not reach the
    // file.
    outer->Dispose();
    Log::Warning("late");
    EXPECT_THAT(Files::Read(file),
                AllOf(HasSubstr("Using outer fileLogger"), HasSubstr("early"), Not(HasSubstr("late"))));
}

}  // namespace
