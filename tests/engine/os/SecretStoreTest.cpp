#include "engine/os/SecretStore.h"

#include <gmock/gmock.h>

#include "engine/core/ScopeExit.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/os/Keyring.h"
#include "engine/os/LocalListener.h"
#include "engine/support/TestBench.h"
#include "engine/support/TestKeyring.h"

namespace {

using namespace engine;
namespace fs = std::filesystem;

class SecretStoreTest : public testing::Test {
protected:
    SecretStore Start() { return {bench.UserFolder(), keyring}; }

    test::TestBench bench;
    const fs::path file = bench.UserFolder() / ".secrets";
    const std::shared_ptr<test::TestKeyring> keyring = std::make_shared<test::TestKeyring>();
};

TEST_F(SecretStoreTest, WithAKeyringNothingReachesTheDisk) {
    Start().Set("login", Secret("one"));

    EXPECT_EQ(Start().Get("login").Reveal(), "one");
    EXPECT_FALSE(fs::exists(file));
}

TEST_F(SecretStoreTest, ALockedKeyringIsAskedOnceAndThenAPrivateFileServes) {
    keyring->isLocked = true;
    SecretStore store = Start();

    EXPECT_THROW(store.Get("login"), IOError);
    store.Set("login", Secret("one"));

    EXPECT_EQ(store.Get("login").Reveal(), "one");
    EXPECT_EQ(keyring->questions, 1);
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(SecretStoreTest, WhatALockedKeyringHoldsIsNotGone) {
    Start().Set("login", Secret("one"));
    keyring->isLocked = true;
    SecretStore store = Start();
    for (int attempt = 0; attempt < 2; ++attempt) EXPECT_THROW(store.Get("login"), IOError);

    keyring->isLocked = false;
    EXPECT_EQ(Start().Get("login").Reveal(), "one");
    EXPECT_TRUE(Start().Get("other").IsEmpty());
}

TEST_F(SecretStoreTest, WhatHappenedWhileTheKeyringWasLockedHoldsUntilTheNextWrite) {
    for (const char* meanwhile : {"two", ""}) {
        Start().Set("login", Secret("one"));
        keyring->isLocked = true;
        Start().Set("login", Secret(meanwhile));
        keyring->isLocked = false;
        EXPECT_EQ(Start().Get("login").Reveal(), meanwhile);

        Start().Set("login", Secret("three"));
        EXPECT_EQ(Start().Get("login").Reveal(), "three");
        EXPECT_FALSE(fs::exists(file));
    }
}

TEST_F(SecretStoreTest, AFullDiskLeavesNoOlderSecretInFrontOfTheKeyrings) {
    keyring->isLocked = true;
    for (const char* name : {"login", "children"}) Start().Set(name, Secret("one"));
    keyring->isLocked = false;
    // Where it is, no new file can be written.
    fs::create_directory(file.string() + ".tmp");
    Start().Set("login", Secret("two"));
    EXPECT_EQ(Start().Get("login").Reveal(), "two");
    EXPECT_EQ(Start().Get("children").Reveal(), "one");
}

TEST_F(SecretStoreTest, AKeyringThatFailsWhileTheFileMovesIntoItLosesNothing) {
    struct : ISecretStore {
        Secret Get(const std::string& name) override { return entries[name]; }
        void Set(const std::string& name, const Secret& secret) override {
            entries[name] = writes-- > 0 ? secret : throw IOError("The keyring has gone");
        }
        std::map<std::string, Secret> entries;
        int writes = 0;
    } failing;
    const std::shared_ptr<ISecretStore> sameKeyring(std::shared_ptr<void>(), &failing);
    for (int writes = 0; writes < 4; ++writes) {
        SCOPED_TRACE(writes);
        for (const char* name : {"login", "children"})
            SecretStore(bench.UserFolder(), nullptr).Set(name, Secret("one"));
        failing.writes = writes;
        SecretStore(bench.UserFolder(), sameKeyring).Set("login", Secret("two"));
        SecretStore next(bench.UserFolder(), sameKeyring);
        EXPECT_EQ(next.Get("login").Reveal(), "two");
        EXPECT_EQ(next.Get("children").Reveal(), "one");
    }
}

TEST_F(SecretStoreTest, ABrokenFileCountsAsEmpty) {
    Files::WriteSafely(file, R"({"login":"on)");
    EXPECT_TRUE(SecretStore().Get("login").IsEmpty());

    SecretStore().Set("login", Secret("two"));
    EXPECT_EQ(SecretStore().Get("login").Reveal(), "two");
}

// The desktop's own library, which here keeps a file in the place of a desktop's service.
// In a process of its own, because the library keeps its connection to the desktop for good.
TEST_F(SecretStoreTest, TheRealKeyringGivesBackWhatItWasGivenUntilThatIsCleared) {
    const auto useTheKeyring = [&] {
        setenv("SECRET_BACKEND", "file", 1);
        setenv("SECRET_FILE_TEST_PATH", (bench.UserFolder() / "desktop.keyring").c_str(), 1);
        setenv("SECRET_FILE_TEST_PASSWORD", "only here", 1);
        Keyring keyring;
        const auto has = [&](const char* name, const char* secret) { return keyring.Get(name).Reveal() == secret; };
        keyring.Set("login", Secret("one"));
        keyring.Set("login", Secret("two"));
        keyring.Set("children", Secret("three"));
        const bool isKept = has("login", "two") && has("children", "three") && has("other", "");
        keyring.Set("login", {});
        std::_Exit(isKept && has("login", "") && has("children", "three") ? 0 : 1);
    };

    EXPECT_EXIT(useTheKeyring(), testing::ExitedWithCode(0), "");
}

// The service that most desktops have, on a bus of its own. Whoever logs in without a password finds it locked.
TEST_F(SecretStoreTest, ALockedDesktopTellsWhatItHoldsFromWhatItDoesNot) {
    const auto run = [](const std::string& command) {
        std::string answer;
        FILE* const output = popen(command.c_str(), "r");
        for (int letter = fgetc(output); letter != EOF; letter = fgetc(output)) answer += static_cast<char>(letter);
        return pclose(output) == 0 ? answer : throw IOError(command);
    };
    const auto isOutOfReach = [](const char* name) {
        try {
            return Keyring().Get(name).Reveal() == "never";
        } catch (const IOError&) {
            return true;
        }
    };
    const auto answersRightly = [&] {
        // Nobody is there to be asked for the password.
        for (const char* screen : {"DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(screen);
        for (const char* folder : {"XDG_RUNTIME_DIR", "XDG_DATA_HOME"}) setenv(folder, bench.UserFolder().c_str(), 1);
        const std::vector<std::string> bus =
            Split(run("dbus-daemon --session --fork --print-address=1 --print-pid=1"), '\n');
        const ScopeExit leaving([&] { run("kill " + bus.at(1)); });
        setenv("DBUS_SESSION_BUS_ADDRESS", bus.at(0).c_str(), 1);
        run("printf password | gnome-keyring-daemon --daemonize --unlock --components=secrets");
        Keyring().Set("login", Secret("one"));
        const bool isKept = Keyring().Get("login").Reveal() == "one";

        run("dbus-send --session --print-reply --dest=org.freedesktop.secrets /org/freedesktop/secrets "
            "org.freedesktop.Secret.Service.Lock array:objpath:/org/freedesktop/secrets/collection/login");
        return isKept && isOutOfReach("login") && !isOutOfReach("other");
    };

    EXPECT_EXIT(std::_Exit(answersRightly() ? 0 : 1), testing::ExitedWithCode(0), "");
}

// In a process of its own, too.
TEST_F(SecretStoreTest, ADesktopThatNeverAnswersDoesNotHoldTheGame) {
    const fs::path bus = bench.UserFolder() / "bus";
    const LocalListener silent = LocalListener::OnSocketFile(bus, {});
    const auto keepASecret = [&] {
        setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + bus.string()).c_str(), 1);
        SecretStore(bench.UserFolder(), std::make_unique<Keyring>()).Set("login", Secret("one"));
        std::_Exit(bench.Logs().back().message.starts_with("The keyring doesn't answer") ? 0 : 1);
    };

    EXPECT_EXIT(keepASecret(), testing::ExitedWithCode(0), "");
    EXPECT_EQ(SecretStore().Get("login").Reveal(), "one");
}

}  // namespace
