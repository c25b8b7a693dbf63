/*
 * Follows one row of the profile list from its factory to the drawn picture, with a stub in place
 * of the real synchronizer. The row takes the child's name from the profile and the list, while a
 * context added to the row ties its status sign to the synchronizer. Changes are made on the model
 * side, frames are run, and then the text and pictures on the stage are compared.
 */
#include <gmock/gmock.h>

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/support/SchoolStage.h"
#include "accounts/sync/ProfileListItemInstallers.h"
#include "framework/kit/Kit.h"
#include "profiles/model/ProfileManager.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace profiles;

TEST(StatusSign, ARowOfItsOwnFollowsItsChildAndTheCloud) {
    ProfileManager list(5);
    const ProfilePtr ada = std::make_shared<Profile>("ada", "Ada");
    list.Add(ada);
    const auto synchronizer = std::make_shared<ProfileSynchronizerStub>(ada);
    test::SchoolStage stage({ui::Layer("Screen", depth::kHostScreen)}, [&](Container& container) {
        // The container only borrows the list, which therefore has to outlive the stage; it does,
        // being declared before it.
        container.BindBorrowed<IProfileManager>(list);
        container.BindInstance(std::make_shared<ProfileAvatarBundle>());
        ProfileListItemViewFactoryInstaller().InstallBindings(container);
    });
    Ref<ProfileListItemView> row = stage.Get<ProfileListItemView::Factory>().Create(ada);
    row->Object().SetParent(SceneObject::Find("Screen"));
    // Looks the sign up in the row on each call, so no reference to it is kept across the frames.
    const auto sign = [&] { return row->Object().GetComponentInChildren<SynchronizationStatusView>(); };
    row->Object().AddComponent<ProfileViewContext>(ProfileListItemSynchonizationStatusInstaller{sign(), synchronizer});
    stage.RunFrames(2);
    EXPECT_EQ(stage.TextOf("Name"), "Ada");
    EXPECT_EQ(sign()->State(), SynchronizationState::Synchronized);

    ada->SetNickname("Ada L");
    // The new nickname is announced through the list, and the row shows it after the next frames.
    list.Update(ada);
    // Sets a wrong state by hand, so that the picture expected below can only come from the
    // synchronizer's report.
    sign()->SetState(SynchronizationState::Faulted);
    synchronizer->Synchronize();
    stage.RunFrames(2);
    EXPECT_EQ(stage.TextOf("Name"), "Ada L");
    EXPECT_TRUE(stage.Drawn().HasPicture("SyncSynchronized"));

    // The same installer without a synchronizer takes the picture away again.
    row->Object().AddComponent<ProfileViewContext>(ProfileListItemSynchonizationStatusInstaller{sign()});
    stage.RunFrames(2);
    EXPECT_FALSE(stage.Drawn().HasPicture("SyncSynchronized"))
        << "A child of this device alone has nothing in the cloud";

    // All at once, for a row that was made elsewhere.
    row->Object().Destroy();
    // This row isn't made by the factory and is given no profile, so the name it shows has to come
    // by way of the synchronizer.
    SceneObject& other = Mount(ui::Embed<ProfileListItemView>("Other"), *SceneObject::Find("Screen"));
    other.AddComponent<ProfileViewContext>(ProfileListItemViewWithSynchronizationInstaller{
        other.GetComponentInChildren<SynchronizationStatusView>(), synchronizer});
    stage.RunFrames(2);
    EXPECT_EQ(stage.TextOf("Name"), "Ada L");
    EXPECT_TRUE(stage.Drawn().HasPicture("SyncSynchronized"));
}

}  // namespace
