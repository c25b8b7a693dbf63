/*
 * Stands in for the store of saves, keeping them as texts in a plain map that a test can fill and
 * read directly. The factory built in the constructor makes a State for a profile; it reads and
 * writes the shared map under that profile's id and counts itself in openStates until it is
 * disposed.
 */
#include "hub/support/Saves.h"

namespace test {
namespace {

using namespace engine;
using namespace profiles;

constexpr char kLength[] = "length";

struct TextCommit : Commit {
    explicit TextCommit(const std::string& text) : Commit(text, {{kLength, std::to_string(text.size())}}) {}

    // "abc" against "abcde" compares 3 with 5, so the remote save wins.
    Comparison CompareTo(const ICommit& remote) const override {
        return HigherWins(GetInteger(*this, kLength), GetInteger(remote, kLength));
    }
};

struct State : IProfileStateManager {
    State(Saves& home, std::string profile) : owner(home), id(std::move(profile)) { ++owner.openStates; }

    CommitPtr GetState() override {
        // Null means that the child has no save yet, while an empty text is a save of length 0.
        return owner.saves.contains(id) ? std::make_shared<TextCommit>(owner.saves.at(id)) : nullptr;
    }
    Stream<CommitPtr> Commits() override {
        return Stream<CommitPtr>::Create([](const auto&) { return Subscription(); });
    }
    void SetState(CommitPtr commit) override {
        commit ? void(owner.saves[id] = commit->Data()) : void(owner.saves.erase(id));
    }
    // Each call counts down, so a second one on the same state would make openStates too low.
    void Dispose() override { --owner.openStates; }

    Saves& owner;
    std::string id;
};

}  // namespace

Saves::Saves()
    : states(std::make_shared<FuncFactory<ProfileStateManagerPtr, ProfilePtr>>(
          [this](const ProfilePtr& profile) { return std::make_shared<State>(*this, profile->Id()); })) {}

}  // namespace test
