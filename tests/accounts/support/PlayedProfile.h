#pragma once

#include <string>

#include "accounts/sessions/ProfileSessionCommandManager.h"
#include "engine/tasks/Waits.h"
#include "profiles/model/ProfileManager.h"

namespace test {

// Adds its name to a story, after a tenth of a second. With an error to raise, it then does that.
struct NotedCommand : framework::ICommand, engine::Owner {
    NotedCommand(std::string& story, std::string name) : story(story), name(std::move(name)) {}
    ~NotedCommand() override { End(); }

    engine::Task<> Execute(engine::CancellationToken, framework::Progress) override {
        co_await engine::Delay(0.1f);
        story += name + " ";
        if (failure) std::rethrow_exception(failure);
    }

    std::string& story;
    std::string name;
    std::exception_ptr failure;
};

struct NotedCover : framework::ITransitioner {
    explicit NotedCover(std::string& story) : story(story) {}
    engine::Task<> Intro(engine::CancellationToken) override { return Note("cover "); }
    engine::Task<> Outro(engine::CancellationToken) override { return Note("uncover "); }
    void Dispose() override {}

    engine::Task<> Note(const char* half) {
        story += half;
        return engine::CompletedTask();
    }

    std::string& story;
};

// A child who can play, where starting, reloading and quitting the game only adds to a story.
struct PlayedProfile {
    using Sessions = accounts::ProfileSessionCommandManager;

    PlayedProfile() { list.Add(ada); }

    std::string TakeStory() { return std::exchange(story, {}); }

    std::string story;
    const std::shared_ptr<NotedCommand> start = std::make_shared<NotedCommand>(story, "start");
    const std::shared_ptr<NotedCommand> reload = std::make_shared<NotedCommand>(story, "reload");
    const std::shared_ptr<NotedCommand> quit = std::make_shared<NotedCommand>(story, "quit");
    Sessions::Session::Settings settings{start, reload, quit, nullptr};
    framework::TransitionerManager transitions{[this] { return std::make_unique<NotedCover>(story); }};
    profiles::ProfileManager list{5};
    Sessions sessions{list, [this](profiles::ProfilePtr profile) {
                          return std::make_unique<Sessions::Session>(profile, settings, transitions);
                      }};
    const profiles::ProfilePtr ada = std::make_shared<profiles::Profile>("ada", "Ada");
};

}  // namespace test
