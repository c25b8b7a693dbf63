/*
 * Starts a user type manager several times over one storage, as successive runs of a program
 * would, and compares what its observer hears. The storage outlives each manager and so carries
 * the choice to the next start.
 */
#include <gmock/gmock.h>

#include "accounts/base/UserTypeManager.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace {

using namespace accounts;
using namespace testing;
using enum UserType;

struct Listener : IUserTypeObserver {
    void OnUserType(UserType userType) override { heard.push_back(userType); }
    std::vector<UserType> heard;
};

struct UserTypes : Test {
    // As at a start of the program.
    UserTypeManager& Start() {
        // Cleared before the new manager is built, so that the list holds just what this start
        // announces.
        listener.heard.clear();
        manager = std::make_unique<UserTypeManager>(store, std::vector<IUserTypeObserver*>{&listener});
        manager->Initialize();
        return *manager;
    }

    test::TestBench bench;
    framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store{serializer, bench.UserFolder() / "app.json", "app"};
    Listener listener;
    std::unique_ptr<UserTypeManager> manager;
};

TEST_F(UserTypes, TheChoiceIsAnnouncedOnceAndComesBackAtTheNextStart) {
    int writes = 0;
    store.OnDataChanged.Add(bench, [&](framework::IFullDataStorage&) { ++writes; });
    Start().SetUserType(Parent);
    manager->SetUserType(Parent);
    // A start announces Teacher and then the stored type, which is again Teacher while nothing is
    // stored. Choosing Parent adds one announcement; choosing it again adds neither an
    // announcement nor a write.
    EXPECT_THAT(listener.heard, ElementsAre(Teacher, Teacher, Parent));
    EXPECT_EQ(writes, 1);

    Start();
    EXPECT_THAT(listener.heard, ElementsAre(Teacher, Parent));
}

TEST_F(UserTypes, AStoredTypeThatIsNoneLeavesATeacher) {
    const auto unknown = std::make_shared<UserTypeManager::State>();
    unknown->userType = static_cast<UserType>(7);
    // A null object and the value 7 are each reported as one error and fall back to Teacher.
    for (const framework::StoredObjectPtr& stored :
         {framework::StoredObjectPtr(), framework::StoredObjectPtr(unknown)}) {
        store.Set(UserTypeManager::kStorageKey, stored);
        EXPECT_EQ(Start().UserType(), Teacher);
        EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
    }
}

}  // namespace
