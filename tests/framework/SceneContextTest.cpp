/*
 * Loads scenes through the loader of an existing scene and checks where the new scene lands in the
 * tree of contexts and which scenes it pushes out. The fixture builds a chain of three scenes.
 * Most tests then ask one scene's loader for a load or an unload, let the bench run until the
 * returned task is done, and compare the whole tree as one string. The other cases try failed and
 * cancelled loads, the search for an ancestor by contract, a loader component that uses the cover,
 * and a command that loads without any asking scene.
 */
#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Waits.h"
#include "framework/core/Commands.h"
#include "framework/scenes/ITransitioner.h"
#include "framework/scenes/SceneContextMonoLoader.h"
#include "framework/scenes/SceneContextSettingsInstaller.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;
using enum LoadSceneRelationship;
using enum LoadSceneMode;

// Notes each half in story, so a test can check both the order and the number of covers and
// uncovers. The intro needs 0.1 s of bench time, while the outro is done as soon as it is called.
struct Cover : ITransitioner {
    Task<> Intro(CancellationToken token) override {
        story += "intro ";
        return Delay(0.1f, token);
    }
    Task<> Outro(CancellationToken) override {
        story += "outro ";
        return CompletedTask();
    }
    // Nothing to release: the fixture owns the cover and only lends it to the root container.
    void Dispose() override {}

    std::string story;
};

// Starts with the scene Profile below the root, Menu below that, and Popup below that.
class SceneContexts : public Test {
protected:
    // The members declared below are initialised before this body runs, so the scene entries, the
    // cover and the bench already exist when the first scene is loaded. The root comes first
    // because the scenes' containers hang below it.
    SceneContexts() {
        SceneContext::CreateRoot([this](Container& root) {
            SceneContextSettingsInstaller installer;
            // Pairs the scene ByContract with the contract Player, which Profile offers and
            // ByContract asks of its parent.
            installer.scenes = {{{"ByContract", "Player"}}};
            installer.InstallBindings(root);
            root.BindBorrowed(cover).As<ITransitioner>();
        });
        SceneContext::LoadScene("Profile", Single, {});
        // Single together with Child keeps the asking scene, so Profile stays and becomes the
        // parent of Menu.
        Finish(LoaderOf("Profile").LoadSceneAsync("Menu", Single, Child));
        Finish(LoaderOf("Menu").LoadSceneAsync("Popup", Additive, Child));
    }

    static ISceneContextLoader& LoaderOf(const char* scene) {
        return Scenes::Find(scene)->GetContainer()->Resolve<ISceneContextLoader>();
    }

    template <class T>
    T Finish(const Task<T>& task) {
        // Result comes after the wait and rethrows what the task failed with, which is why tests
        // can wrap Finish in EXPECT_THROW.
        bench.RunUntil([&] { return task.IsDone(); });
        return task.Result();
    }

    // "Profile Menu<Profile": each scene with its parent, oldest first.
    static std::string Tree() {
        std::string tree;
        for (const SceneContext* context : SceneContext::Registry()) {
            const SceneContext* parent = context->GetParentContext();
            // A context without a parent context is written as its bare name. After the
            // constructor the result is "Profile Menu<Profile Popup<Menu".
            tree += (tree.empty() ? "" : " ") + context->SceneName() + (parent ? "<" + parent->SceneName() : "");
        }
        return tree;
    }

    SceneContextMonoLoader& AddMonoLoader(const char* scene, SceneContextMonoLoader::Settings loaderSettings) {
        return Scenes::Find(scene)->CreateObject("Loader").AddComponent<SceneContextMonoLoader>(loaderSettings);
    }

    const SceneEntry profile{"Profile",
                             [](Scene& scene) { SceneContext::Create(scene, {.contractNames = {"Player"}}); }};
    const SceneEntry byContract{"ByContract",
                                [](Scene& scene) { SceneContext::Create(scene, {.parentContractNames = {"Player"}}); }};
    // Throws while the scene is being built, so the load fails after it has begun, unlike a load
    // of an unknown name.
    const SceneEntry broken{"Broken", [](Scene&) { throw FormatError("boom"); }};
    const SceneEntry menu{"Menu", [](Scene&) {}};
    const SceneEntry popup{"Popup", [](Scene&) {}};
    const SceneEntry next{"Next", [](Scene&) {}};
    Cover cover;
    // Declared last, so it is destroyed first, while the cover and the entries still exist.
    test::TestBench bench;
};

// The loader of the scene "from" is asked for "scene"; "tree" is what Tree should return
// afterwards.
struct LoadCase {
    const char* from;
    const char* scene;
    LoadSceneMode mode;
    LoadSceneRelationship relationship;
    const char* tree;
};

class SceneLoads : public SceneContexts, public WithParamInterface<LoadCase> {};

TEST_P(SceneLoads, PlaceTheNewSceneAndReplaceTheRightOnes) {
    const auto& [from, scene, mode, relationship, tree] = GetParam();
    const ISceneContextLoader* loader = Finish(LoaderOf(from).LoadSceneAsync(scene, mode, relationship));
    EXPECT_EQ(Tree(), tree);
    // The task yields the loader of the new scene, not the one that was asked. This matters when
    // Menu replaces itself, since both have the same name.
    EXPECT_EQ(loader, &LoaderOf(scene));
    EXPECT_TRUE(loader->Context()->GetContainer()->Has<Cover>()) << "the root is every scene's ancestor";
}

// Single with Sibling removes the asking scene and what lies below it: from Menu, both Menu and
// Popup go. Single with Child removes only the children the asker had. None starts a new tree,
// beside the old one if Additive. In the last case the contract outweighs the relationship:
// ByContract is requested as a child of Menu but hangs below Profile.
INSTANTIATE_TEST_SUITE_P(All, SceneLoads,
                         ValuesIn<std::vector<LoadCase>>({
                             {"Menu", "Next", Single, Sibling, "Profile Next<Profile"},
                             {"Menu", "Menu", Single, Sibling, "Profile Menu<Profile"},
                             {"Menu", "Next", Single, Child, "Profile Menu<Profile Next<Menu"},
                             {"Menu", "Next", Additive, Child, "Profile Menu<Profile Popup<Menu Next<Menu"},
                             {"Profile", "Next", Single, Sibling, "Next"},
                             {"Popup", "Next", Single, None, "Next"},
                             {"Popup", "Next", Additive, None, "Profile Menu<Profile Popup<Menu Next"},
                             {"Menu", "ByContract", Single, Child, "Profile Menu<Profile ByContract<Profile"},
                         }));

TEST_F(SceneContexts, AFailedLoadSpoilsNothingForTheNext) {
    // An unknown name is refused before anything is unloaded, so the tree stays as the constructor
    // left it.
    EXPECT_THROW(Finish(LoaderOf("Menu").LoadSceneAsync("Nowhere", Single, Sibling)), ArgumentError);
    EXPECT_EQ(Tree(), "Profile Menu<Profile Popup<Menu");

    EXPECT_THROW(Finish(LoaderOf("Menu").LoadSceneAsync("Broken", Single, Child)), FormatError);
    Scenes::Load("Profile");
    // The failed load had Menu as the intended parent. That must not leak into the next plain
    // load: Profile's only parent is the root container, held by the kept scene.
    EXPECT_THAT(Scenes::Active().GetContainer()->ParentContainers(), ElementsAre(Scenes::Kept().GetContainer()));
}

TEST_F(SceneContexts, AScreenThatLiesOverAnotherIsTakenAway) {
    auto& menuLoader = LoaderOf("Menu");
    bench.Await(menuLoader.UnloadSceneAsync("Popup"));
    EXPECT_EQ(Tree(), "Profile Menu<Profile");
    // The same loader object is still there, so Menu was uncovered and not loaded anew.
    EXPECT_EQ(&LoaderOf("Menu"), &menuLoader);
}

TEST_F(SceneContexts, ALoadIsCalledOffWhenItsParentGoes) {
    // Not awaited here: the load must still be pending when the next line replaces the scene that
    // asked for it.
    const auto load = LoaderOf("Menu").LoadSceneAsync("Next", Single, Sibling);
    Scenes::Load("Popup");
    EXPECT_THROW(Finish(load), OperationCancelled);
    EXPECT_FALSE(ISceneContextLoader::IsLoaded("Next"));
}

TEST_F(SceneContexts, AnAncestorIsFoundByItsContract) {
    // Popup is a scene below Menu, not a contract held by one of its ancestors, so the search
    // upwards ends without a match.
    EXPECT_THAT([&] { Finish(LoaderOf("Menu").LoadSceneInAncestorContext("Popup", {"Next"})); },
                ThrowsMessage<InvalidOperationError>("Scene Menu has no ancestor with contract Popup"));
    // The search goes from Popup past Menu to Profile, which offers Player. Next then becomes a
    // Single child of Profile, so Menu goes and takes Popup with it.
    Finish(LoaderOf("Popup").LoadSceneInAncestorContext("Player", {"Next", Single, Child}));
    EXPECT_EQ(Tree(), "Profile Next<Profile");
}

TEST_F(SceneContexts, AMonoLoaderUncoversTheScreenWhetherItFailsOrIsReplaced) {
    auto& failing = AddMonoLoader("Menu", {.load = {"Broken", Additive, Child}, .transitionEnabled = true});
    // The failure does not come out of the task; it is logged, and IsLoaded tells that nothing was
    // loaded.
    Finish(failing.LoadAsync());
    EXPECT_FALSE(failing.IsLoaded());
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("boom")));

    // As a sibling load this removes Menu, the very scene that holds the loader component, so the
    // outro has to play although its starter is gone.
    AddMonoLoader("Menu", {{"Next", Single, Sibling}, SceneContextMonoLoader::LoadEvent::Escape, true});
    bench.PressKey(Key::Escape);
    bench.RunFor(1);
    EXPECT_EQ(Tree(), "Profile Next<Profile");
    EXPECT_EQ(cover.story, "intro outro intro outro ");
}

TEST_F(SceneContexts, ACancelledCommandLoadsNothing) {
    LoadSceneCommand command("Next", Single);
    CancellationSource source;
    command.Execute(source.Token(), {});
    // The cancellation comes before any frame has run, and the three frames after it give a load
    // that was still going the chance to show up.
    source.Cancel();
    bench.RunFrames(3);
    EXPECT_FALSE(ISceneContextLoader::IsLoaded("Next"));

    float progress = 0;
    // The same command can be executed again. With no asking scene, Next replaces the whole tree,
    // and the last progress reported is 1.
    Finish(command.Execute({}, [&](float fraction) { progress = fraction; }));
    EXPECT_EQ(Tree(), "Next");
    EXPECT_EQ(progress, 1);
}

}  // namespace
