/*
 * Checks which parts of a screen are shown, given the user, the platform, the login mode,
 * accessibility and the child. A table pairs nodes with the state they should have; the nodes are
 * put on one screen, whose container supplies the services that the mode components ask. After
 * loading, the own active flag of each node is compared with the table, and then teacher mode is
 * switched to see its two nodes change over.
 */
#include <gtest/gtest.h>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/base/LoginAccessMode.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/sessions/ResetProgressionCommand.h"
#include "accounts/status/ModeComponents.h"
#include "accounts/support/FakeUser.h"
#include "accounts/support/SchoolStage.h"
#include "accounts/teacher/TeacherMode.h"
#include "accounts/teacher/TeacherModeComponents.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace {

using namespace accounts;
using namespace engine;
using ui::Stack;
using enum RuntimePlatform;

// Does nothing when run; it is bound so that the node called Reset finds a command.
struct Reset : IResetProgressionCommand {
    Task<> Execute(CancellationToken, framework::Progress) override { return CompletedTask(); }
};

// Switches every mode component on the object from needing all conditions to needing one, so that
// no component keeps the stricter rule.
void AnyIsEnough(SceneObject& object) {
    for (ModeComponent* mode : object.GetComponents<ModeComponent>()) mode->shouldFulfillAllConditions = false;
}

TEST(ModeComponents, EachKnowsItsModeAndTheTeachersFollowsIt) {
    using Platforms = std::vector<RuntimePlatform>;
    const std::vector adults{UserType::Teacher, UserType::Parent};
    const std::vector students{UserType::Student};
    // The expected values hold for an adult user, the login mode Offline, a child in the local
    // group and teacher mode switched off. Where a component takes a single true, that turns its
    // answer round: TeacherMode starts hidden, ChildMode starts shown.
    const std::pair<ui::Node, bool> cases[] = {
        {Stack("ForAdults").With<UserTypeModeComponent>(adults), true},
        {Stack("ForStudents").With<UserTypeModeComponent>(students), false},
        {Stack("Anywhere").With<RuntimePlatformModeComponent>(), true},
        {Stack("NotHere").With<RuntimePlatformModeComponent>(Platforms{LinuxPlayer}, Platforms{LinuxPlayer}), false},
        {Stack("Elsewhere").With<RuntimePlatformModeComponent>(Platforms{Android}), false},
        {Stack("OnAPhone").With<MobileModeComponent>(), false},
        {Stack("NotInABrowser").With<NotForWebGL>(), true},
        {Stack("Offline").With<LoginAccessModeComponent>(std::vector<std::string>{"Offline"}), true},
        {Stack("Online").With<LoginAccessModeComponent>(std::vector<std::string>{"Teacher"}), false},
        {Stack("ForTheReader").With<AccessibilityModeComponent>(), true},
        {Stack("NeverForTheReader").With<AccessibilityModeComponent>(true), false},
        {Stack("OnlineChild").With<OnlineProfileModeComponent>(), false},
        {Stack("LocalChild").With<OnlineProfileModeComponent>(true), true},
        {Stack("Reset").With<ResetProgressionModeComponent>(), true},
        {Stack("Guide").With<TeacherGuideModeComponent>(), true},
        {Stack("TeacherMode").With<TeacherModeComponent>(), false},
        {Stack("ChildMode").With<TeacherModeComponent>(true), true},
        {Stack("Both").With<UserTypeModeComponent>(students).With<RuntimePlatformModeComponent>(), false},
        {Stack("Either").With<UserTypeModeComponent>(students).With<RuntimePlatformModeComponent>().Do(AnyIsEnough),
         true},
    };
    ui::Nodes screen;
    // Copies the nodes, so the table stays whole and still supplies the names and expected states
    // for the checks below.
    for (const auto& [node, isActive] : cases) screen.push_back(node);

    framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store(serializer, "app.json", "app");
    test::SchoolStage stage({ui::Layer("Screen", depth::kHostScreen, screen)}, [&](Container& container) {
        container.BindInstance(std::make_shared<test::FakeUserType>()).As<IUserTypeManager>();
        // Matches the list of the node called Offline but not that of Online, which names Teacher.
        container.BindInstance(std::make_shared<LoginAccessMode>(LoginAccessMode{"Offline"}));
        AccessibilityInstaller().InstallBindings(container);
        container.BindInstance(std::make_shared<Reset>()).As<IResetProgressionCommand>();
        container.BindBorrowed<framework::IFullDataStorage>(store);
        container.BindInstance(std::make_shared<TeacherMode::Settings>());
        container.Bind<TeacherMode>();
        const auto child = std::make_shared<profiles::Profile>("ada", "Ada");
        // Membership in the local group makes the child a local one, so OnlineChild is hidden and
        // LocalChild is shown.
        AddGroup(*child, {.id = std::string(kLocalGroupId)});
        container.BindInstance<profiles::IProfile>(child);
    });
    const auto isActive = [](const std::string& name) {
        // Looks at the node's own flag, which the components switch, and not at whether its
        // parents are active.
        return SceneObject::Find("Screen")->FindChild(name)->IsActiveSelf();
    };
    // For example, Both and Either carry the same two components, one unmet for students and one
    // met for the platform. Needing all hides the first, needing one shows the second.
    for (const auto& [node, expected] : cases) EXPECT_EQ(isActive(node.Name()), expected) << node.Name();

    // The scene is not loaded again and no frame runs in between, so the two nodes must react to
    // the change itself.
    stage.Get<TeacherMode>().SetActive(true);
    EXPECT_TRUE(isActive("TeacherMode"));
    EXPECT_FALSE(isActive("ChildMode"));
}

}  // namespace
