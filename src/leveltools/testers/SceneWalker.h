#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace leveltools {

// A tool that goes through the game's scenes by itself, as a patient player would. It is kept across scene loads,
// and loads each scene in the place of the last. What it does where is for its derived class.
class SceneWalker : public engine::Component {
public:
    void Inject(engine::Container& container) override;

protected:
    // Long enough for any menu to have come in.
    static constexpr float kSecondsPerStep = 1.2f;

    void OnCreate() override;
    // Speaks English, and begins at the title screen. Derived classes call it first.
    void Start() override;

    // Of the player's profile, since the scene that this began in goes at once.
    engine::Container& Services() const { return *m_Services; }
    // An unknown scene is logged, and the one in front stays.
    void LoadScene(const std::string& scene) const;
    // Opens that chapter's levels, or the next one's that has any: a broken file is logged. Answers the chapter's
    // index, which is the count of chapters when there is none left.
    int StartChapter(int index) const;
    // By its place in the chapter.
    void LoadLevel(int index) const;

    void RestartClock();
    bool HasWaited(float seconds) const;

private:
    engine::Container* m_Services = nullptr;
    float m_StartTime = 0;
};

}  // namespace leveltools
