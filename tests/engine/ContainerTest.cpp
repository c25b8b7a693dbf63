/*
 * Tests the container that makes objects and fills their constructors. Small classes record what
 * they were given or when they were called: names show which binding was chosen, a flag shows
 * whether an object was ended, and a story string shows the order of a whole life from making to
 * destruction. Lookups go from a container to its ancestors and not the other way.
 */
#include <gmock/gmock.h>

#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct INamed {
    virtual ~INamed() = default;
    std::string name;
};

// INamed is not the first base, so a missing cast shows.
struct Padding {
    virtual ~Padding() = default;
    double padding = 0;
};

struct Named : Padding, INamed {
    explicit Named(std::string text) { name = std::move(text); }
};

struct Unbound {};

// Copies the name when it is made, so it shows later which INamed the container picked.
struct Reader {
    explicit Reader(const INamed& source) : name(source.name) {}
    std::string name;
};

struct Greedy {
    Greedy() = default;
    // Has a parameter of each kind: a value given with the binding, a reference that must be
    // found, a pointer that may stay null, and a list of all that fit.
    Greedy(int given, Reader& required, const Unbound* optional, std::vector<INamed*> all)
        : given(given), required(&required), optional(optional) {
        for (const INamed* named : all) names.push_back(named->name);
    }
    int given = 0;
    Reader* required = nullptr;
    const Unbound* optional = nullptr;
    std::vector<std::string> names;
};

struct AsksLater {
    // Called by the container once the object is made, for what the constructor did not ask for.
    void Inject(Container& container) { container.Fill(source); }
    const INamed* source = nullptr;
};

TEST(Container, FillsTheLongestConstructorFromItselfAndItsAncestors) {
    const auto root = std::make_shared<Container>();
    root->Bind<Named>("root").OnlyAs<INamed>();
    root->Bind<Reader>();
    Container child({root});
    child.Bind<Named>("first").OnlyAs<INamed>();
    child.Bind<Named>("second").OnlyAs<INamed>();
    child.Bind<Greedy>(7);

    const Greedy& greedy = child.Resolve<Greedy>();
    EXPECT_EQ(greedy.given, 7);
    // Reader is bound in the root and so is filled from there. It gets "root", although the child
    // that asks has two nearer names.
    EXPECT_EQ(greedy.required, &root->Resolve<Reader>());
    EXPECT_EQ(greedy.required->name, "root") << "a service must not get something that lives shorter than itself";
    EXPECT_EQ(greedy.optional, nullptr);
    // The child's own bindings come first, in binding order, then those of the ancestor.
    EXPECT_THAT(greedy.names, ElementsAre("first", "second", "root"));
    // OnlyAs hides the object's own class, so it can be found as INamed but not as Named.
    EXPECT_FALSE(child.Has<Named>());
    EXPECT_FALSE(root->Has<Greedy>());
}

TEST(Container, FillsPointersEvenThoseThatOnlyRead) {
    Container container;
    container.Bind<Named>("only").OnlyAs<INamed>();
    container.Bind<Reader>();
    const INamed* named = nullptr;
    Reader* reader = nullptr;
    container.Fill(named, reader);
    EXPECT_EQ(named->name + reader->name, "onlyonly");
}

TEST(Container, GivesARestrictedBindingOnlyToItsClasses) {
    Container container;
    container.Bind<Named>("for all").As<INamed>();
    // A binding restricted to the asking class goes before the open one, so Reader gets "special".
    // A plain Resolve has no asking class and sees just "for all", which also keeps the two from
    // being ambiguous.
    container.Bind<Named>("special").As<INamed>().OnlyFor<Reader, AsksLater>();
    EXPECT_EQ(container.Create<Reader>()->name, "special");
    EXPECT_EQ(container.Create<AsksLater>()->source->name, "special");
    EXPECT_EQ(container.Resolve<INamed>().name, "for all");
}

TEST(Container, TransientsAndFactoriesMakeANewObjectEachTime) {
    Container container;
    container.Bind<Unbound>().Transient();
    container.BindFactory<INamed, Named, std::string>();
    EXPECT_NE(&container.Resolve<Unbound>(), &container.Resolve<Unbound>());
    // A factory is itself resolved as a service, and its call passes the text on to the
    // constructor of Named.
    const auto& make = container.Resolve<Factory<INamed, std::string>>();
    EXPECT_EQ(make("a")->name + make("b")->name, "ab");
}

struct Lamp : IDisposable {
    // Keeps a reference to the caller's flag, so the flag must live longer than the lamp.
    explicit Lamp(bool* isLit) : isLit(*isLit) { this->isLit = true; }
    void Dispose() override { isLit = false; }
    bool& isLit;
};

TEST(Container, WhatItForgetsIsStillEndedWithIt) {
    const auto root = std::make_shared<Container>();
    root->Bind<Named>("root").OnlyAs<INamed>();
    Container child({root});
    child.Bind<Named>("child").As<INamed>();
    bool isLit = false;
    child.Bind<Lamp>(&isLit);
    // Nobody resolves the lamp, so it is this call that makes it and lights the flag.
    child.Initialize();

    // Takes away one role only: INamed now falls through to the root, while Named still leads to
    // the child's object.
    child.Unbind<INamed>();
    child.Unbind<Lamp>();
    EXPECT_EQ(child.Resolve<INamed>().name, "root");
    EXPECT_EQ(child.Resolve<Named>().name, "child");
    EXPECT_FALSE(child.Has<Lamp>());
    // Unbinding the lamp ended the lookup, not the object. It stays lit until Dispose.
    EXPECT_TRUE(isLit);
    child.Dispose();
    EXPECT_FALSE(isLit);
}

struct Egg;
// Hen needs an Egg and Egg needs a Hen, so neither can be made first.
struct Hen {
    explicit Hen(Egg&) {}
};
struct Egg {
    explicit Egg(Hen&) {}
};

TEST(Container, SaysWhatIsMissingAmbiguousOrCircular) {
    Container container;
    // Builds a matcher that wants all the given parts somewhere in the error's message.
    const auto fails = [](auto... parts) { return ThrowsMessage<InvalidOperationError>(AllOf(HasSubstr(parts)...)); };
    EXPECT_THAT([&] { container.Create<Reader>(); }, fails("Nothing", "INamed", "Reader"));
    container.Bind<Named>("a").As<INamed>();
    container.Bind<Named>("b").As<INamed>();
    EXPECT_THAT([&] { container.Resolve<INamed>(); }, fails("Several", "INamed"));
    container.Bind<Hen>();
    container.Bind<Egg>();
    EXPECT_THAT([&] { container.Resolve<Hen>(); }, fails("Hen", "depends on itself"));
}

template <char Name>
struct Service : IInitializable, ITickable, IDisposable, ILateDisposable {
    explicit Service(std::string* story) : story(*story) { Tell("new"); }
    ~Service() override { Tell("gone"); }
    void Initialize() override { Tell("init"); }
    void Tick() override { Tell("tick"); }
    void LateDispose() override { Tell("late"); }
    void Dispose() override {
        Tell("end");
        // The failure comes after the line in the story, so "endB" is seen, and A must still be
        // ended after it.
        if (Name == 'B') throw FormatError("boom");
    }
    void Tell(const std::string& what) { story += what + Name + " "; }
    std::string& story;
};

TEST(Container, StartsInBindingOrderAndEndsInReverseEvenPastAFailure) {
    test::TestBench bench;
    std::string story, borrowedStory;
    // Lives outside the block, and the container may use it but not run it: its story must stay at
    // "newX".
    Service<'X'> borrowed(&borrowedStory);
    {
        Container container;
        container.Bind<Service<'A'>>(&story);
        container.BindBorrowed(borrowed);
        container.Bind<Service<'B'>>(&story);
        // Makes B before A, to tell the order of making from the order of binding. Start and tick
        // still go A, B; the ending goes B, A.
        container.Resolve<Service<'B'>>();
        const auto onCancelled = container.Token().OnCancelled([&] { story += "cancel "; });
        container.Initialize();
        container.Tick();
        container.Dispose();
        // After Dispose a tick must reach nobody, so the story has one round of ticks.
        container.Tick();
    }
    // Cancelling comes before the first "end", so work in progress is told to stop while the
    // services still exist. Destruction reverses the making, which was B, A.
    EXPECT_EQ(story, "newB newA initA initB tickA tickB cancel endB endA lateB lateA goneA goneB ");
    EXPECT_EQ(borrowedStory, "newX ");
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("boom")));
}

}  // namespace
