/*
 * Builds a small family of type records by hand and asks the reflection helpers what inherits from
 * what and which members a search may see. Then it runs two commands and an asset reference read
 * from JSON, and puts the installed-app question to a fake Java side. The type records point at
 * each other by address, so they live together in one fixture; the remaining tests share no state
 * with it.
 */
#include <gmock/gmock.h>

#include "engine/graphics/Texture.h"
#include "engine/support/FakeJava.h"
#include "engine/support/TestBench.h"
#include "framework/core/AppInstalledChecker.h"
#include "framework/core/CommandAssets.h"
#include "framework/core/TypeUtils.h"
#include "framework/core/WeakObjectReference.h"
#include "framework/scenes/SceneContext.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;

class Types : public Test {
protected:
    using enum TypeInfo::Kind;

    TypeInfo iAnimal{.name = "IAnimal", .kind = Interface};
    TypeInfo iPet{.name = "IPet", .kind = Interface, .interfaces = {&iAnimal}};
    TypeInfo eater{.name = "Eater<>", .fields = {{"stomach"}}};
    // The closed generic only points at its definition and does not inherit from it. That is why
    // Extends(lion, eater) is false while the generic search still finds the lion.
    TypeInfo fishEater{.name = "Eater<Fish>", .genericDefinition = &eater, .fields = {{"stomach"}}};
    TypeInfo cat{.name = "Cat",
                 .module = "home",
                 .base = &fishEater,
                 .interfaces = {&iPet},
                 .fields = {{"lives", kInstanceMember | kNonPublicMember}},
                 .properties = {{"Name"}}};
    TypeInfo lion{.name = "Lion", .module = "wild", .base = &cat};
    TypeInfo toy{.name = "Toy", .kind = Value, .interfaces = {&iAnimal}};
    // The lion stands before the cat, and the expected lists below follow this order: results are
    // not sorted by ancestry.
    std::vector<const TypeInfo*> all{&iAnimal, &iPet, &eater, &fishEater, &lion, &cat, &toy};
};

TEST_F(Types, AreFoundByWhatTheyInherit) {
    using namespace ReflectionUtils;
    // The cat reaches IAnimal through IPet, and the lion through the cat. IPet and the value type
    // toy inherit it as well, but interfaces and values are left out.
    EXPECT_THAT(GetAllTypesImplementing(all, iAnimal), ElementsAre(&lion, &cat));
    EXPECT_THAT(GetAllTypesImplementing(all, iAnimal, [](auto& module) { return module == "home"; }),
                ElementsAre(&cat));
    EXPECT_THAT(GetAllTypesExtendingGeneric(all, eater), ElementsAre(&lion, &cat));
    EXPECT_THROW(GetAllTypesImplementing(all, cat), ArgumentError);
    EXPECT_TRUE(TypeUtils::Extends(lion, fishEater));
    EXPECT_FALSE(TypeUtils::Extends(lion, lion) || TypeUtils::Extends(lion, eater));
}

TEST_F(Types, ASearchForAMemberGoesNoHigherThanItIsAllowed) {
    // The third member of a search is the last type looked at. With the cat as limit, "lives" is
    // found in the cat itself, but "stomach" lies one base higher and is not.
    constexpr int kAny = kInstanceMember | kPublicMember | kNonPublicMember;
    const std::tuple<const char*, TypeUtils::Search, bool> cases[] = {
        {"lives", {kAny, true, &cat}, true},
        {"lives", {kAny, false}, false},
        {"lives", {.includeParents = true}, false},
        {"stomach", {kAny, true, &cat}, false},
        {"stomach", {kAny, true}, true},
        {"Name", {kAny, true}, false},
    };
    for (const auto& [name, search, found] : cases) {
        EXPECT_EQ(TypeUtils::GetField(lion, name, search) != nullptr, found) << name;
    }
    EXPECT_TRUE(TypeUtils::GetProperty(lion, "Name", {kAny, true}));
}

TEST(Assets, NameWhatTheyLoadAndSay) {
    const SceneEntry entry{"Named", [](Scene&) {}};
    test::TestBench bench;
    SceneContext::CreateRoot([](Container&) {});
    FromJsonText<LoadSceneCommandScriptableObject>(R"({"sceneName": "Named"})").Execute({}, {});
    FromJsonText<DebugLogCommandScriptableObject>(R"({"logType": 0, "message": "oh"})").Execute({}, {});
    bench.RunFrames(2);
    EXPECT_TRUE(Scenes::Find("Named"));
    // Log type 0 arrives among the bench's errors.
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("oh"));
    EXPECT_TRUE(FromJsonText<WeakObjectReference<Texture>>(R"({"resourcePath": "Images/Fx/black64"})").Resource());
}

TEST(AppInstalledChecker, TakesAFailedQuestionForANo) {
    using AppInstalledChecker::IsAppInstalled;
    test::FakeJava java;
    EXPECT_TRUE(IsAppInstalled(&java, "org.example"));
    EXPECT_THAT(java.calls,
                ElementsAre("activity.getPackageManager()", "getPackageManager.getPackageInfo(\"org.example\", 0)"));
    java.answers["getPackageInfo"] = [] { return JavaValue(); };
    EXPECT_FALSE(IsAppInstalled(&java, "org.example"));
    java.answers["getPackageInfo"] = []() -> JavaValue { throw JavaError(); };
    EXPECT_FALSE(IsAppInstalled(&java, "org.example"));
    // One call earlier the same error is no answer about the app, so it reaches the caller.
    java.answers["getPackageManager"] = java.answers["getPackageInfo"];
    EXPECT_THROW(IsAppInstalled(&java, "org.example"), JavaError);
    EXPECT_EQ(java.objectsHeld, 0);
    EXPECT_FALSE(IsAppInstalled(nullptr, "org.example"));
}

}  // namespace
