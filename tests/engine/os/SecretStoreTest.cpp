#include "engine/os/SecretStore.h"

#include <gmock/gmock.h>

#include "engine/files/Files.h"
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

}  // namespace
