#include <gmock/gmock.h>

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/ProfileGroupMetadata.h"
#include "accounts/profiles/ProfileManagerStorer.h"
#include "accounts/profiles/ProfileSettings.h"
#include "accounts/profiles/ProfileSettingsPatcher.h"
#include "accounts/support/SchoolStage.h"
#include "framework/localization/LocaleManager.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/ProfileSynchronizers.h"
#include "profiles/sync/SyncProfileManager.h"

namespace {

using namespace accounts;
using namespace engine;
using profiles::Profile;
using profiles::ProfilePtr;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

TEST(ProfileExtensions, AProfileIsOnlineUntilOneOfItsClassesIsLocal) {
    test::SchoolStage stage({});
    Profile ada("ada", "Ada");
    EXPECT_TRUE(IsOnline(ada));
    AddGroup(ada, {"a", "3A", "AAAAA"});
    EXPECT_TRUE(IsOnline(ada));
    AddLocalGroup(ada);
    EXPECT_FALSE(IsOnline(ada));
    EXPECT_EQ(GetGroups(ada).back().name, "This device");
    SetGroups(ada, {{"b", "3B", "BBBBB"}});
    const ProfileViewData data = ToViewData(ada, ProfileAvatarBundle());
    EXPECT_EQ(data.avatar, nullptr);
    EXPECT_THAT(data.groups, ElementsAre(ProfileViewData::Group("b", "3B", "BBBBB")));
}

TEST(ProfileExtensions, AnUnknownCultureIsAnError) {
    Profile ada("ada", "Ada");
    EXPECT_THROW(GetCulture(ada), ArgumentError);
    SetCulture(ada, {"nb-NO"});
    EXPECT_EQ(GetCulture(ada).name, "nb-NO");
    SetCultureName(ada, "xx-XX");
    EXPECT_THROW(GetCulture(ada), ArgumentError);
    EXPECT_THAT(ada.Metadata(), SizeIs(1));
}

TEST(ProfileExtensions, LanguagePictureAndClassesOutliveTheProgram) {
    test::TestBench bench;
    framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store(serializer, bench.UserFolder() / "app.json", "app");
    const auto ada = std::make_shared<Profile>("ada", "Ada");
    SetAvatar(*ada, "panda");
    AddGroup(*ada, {"a", "3A", "AAAAA", {backend::UserStudentInfo("ada", "Ada")}});
    {
        profiles::ProfileManager list(5);
        accounts::ProfileManagerStorer storer(list, store);
        storer.Initialize();
        list.Add(ada);
        store.Save();
    }
    store.Load();
    profiles::ProfileManager list(5);
    accounts::ProfileManagerStorer storer(list, store);
    storer.Initialize();
    const ProfilePtr restored = list.Get("ada");
    ASSERT_TRUE(restored);
    EXPECT_TRUE(restored->Get<ProfileSettings>()->Equals(*ada->Get<ProfileSettings>()));
    EXPECT_TRUE(restored->Get<ProfileGroupMetadata>()->Equals(*ada->Get<ProfileGroupMetadata>()));
    EXPECT_FALSE(restored->Get<ProfileSettings>()->Equals(*ada->Get<ProfileGroupMetadata>()));
}

// A list that notes whom it synchronises, and fails for one of them.
struct Patched : profiles::SyncProfileManager {
    using SyncProfileManager::SyncProfileManager;
    ProfileTask SynchronizedUpdate(ProfilePtr profile, CancellationToken token) override {
        updates.push_back(profile->Id());
        if (profile->Id() == "broken") throw IOError("no cloud");
        return SyncProfileManager::SynchronizedUpdate(profile, token);
    }

    std::vector<std::string> updates;
};

TEST(ProfileSettingsPatcher, FillsOnlyGapsAndOneFailureStopsNobody) {
    test::SchoolStage stage({});
    profiles::ProfileManager list(5);
    profiles::ProfileServiceStub service;
    profiles::ProfileSynchronizerManager synchronizers(std::make_shared<profiles::ProfileSynchronizerFactoryStub>());
    Patched manager(list, service, synchronizers);
    for (const char* id : {"whole", "broken", "bare"}) list.Add(std::make_shared<Profile>(id, id));
    SetAvatar(*list.Get("whole"), "panda");
    SetCultureName(*list.Get("whole"), "nb-NO");
    SetCultureName(*list.Get("broken"), "fr-FR");

    const ProfileAvatarBundle bundle;
    ProfileSettingsPatcher patcher(manager, bundle, stage.Get<framework::LocaleManager>());
    patcher.Initialize();
    stage.RunFrames(3);
    EXPECT_THAT(manager.updates, ElementsAre("broken", "bare"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(testing::HasSubstr("no cloud")));
    EXPECT_EQ(GetCultureName(*list.Get("broken")), "fr-FR");
    EXPECT_EQ(GetCultureName(*list.Get("bare")), "en-US");
    EXPECT_NE(bundle.GetAvatar(GetAvatar(*list.Get("bare"))), nullptr);
}

}  // namespace
