/*
 * Checks which addresses Application::OpenUrl lets through, and how Browser::Open starts the
 * program named in BROWSER. A small script plays the browser and writes down the arguments it was
 * given.
 */
#include "engine/os/Browser.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <thread>

#include "engine/app/Application.h"
#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/files/Files.h"
#include "engine/support/TestBench.h"

namespace test {
namespace {

using namespace engine;
namespace fs = std::filesystem;

TEST(Browser, OnlyWebAddressesAreOpened) {
    TestBench bench;
    std::vector<std::string> opened;
    Application::UrlOpened().Add(bench, [&](const std::string& url) { opened.push_back(url); });

    // None of these begins as a web address does, and a refusal must return false and log exactly
    // one error.
    for (const char* refused : {"", "file:///etc/passwd", "javascript:alert(1)", "--help", "/bin/sh", "a.invalid"}) {
        EXPECT_FALSE(Application::OpenUrl(refused)) << refused;
        EXPECT_THAT(bench.TakeErrors(), testing::SizeIs(1));
    }
    EXPECT_TRUE(Application::OpenUrl("https://a.invalid/privacy"));
    EXPECT_THAT(opened, testing::ElementsAre("https://a.invalid/privacy"));
}

TEST(Browser, TheAddressIsOneArgumentThatNoShellHasRead) {
    const TestBench bench;
    const fs::path script = bench.UserFolder() / "browser";
    const fs::path heard = bench.UserFolder() / "browser.heard";
    // The script puts brackets around each argument. It writes to another name and then renames,
    // so the file that the test waits for appears complete.
    Files::WriteSafely(script, "#!/bin/sh\nprintf '[%s]' \"$@\" > \"$0.part\" && mv \"$0.part\" \"$0.heard\"\n");
    fs::permissions(script, fs::perms::owner_all);
    const ScopeExit forget([] { unsetenv("BROWSER"); });

    setenv("BROWSER", "/no/such/browser", 1);
    EXPECT_THROW(Browser::Open("https://a.invalid/"), IOError);

    // BROWSER is a list split at colons: the missing program is passed over, and the option of the
    // second comes before the address.
    setenv("BROWSER", ("/no/such/browser:" + script.string() + " --new-tab").c_str(), 1);
    Browser::Open("https://a.invalid/?a=$(id);b=`id`&c");
    // Open does not wait for the script, so the test looks for up to 30 seconds.
    for (int wait = 0; wait < 3000 && !fs::exists(heard); ++wait) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(Files::Read(heard), "[--new-tab][https://a.invalid/?a=$(id);b=`id`&c]");
}

}  // namespace
}  // namespace test
