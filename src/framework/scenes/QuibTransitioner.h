#pragma once

#include <string>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/canvas/Node.h"
#include "engine/core/Interpolation.h"
#include "framework/scenes/MonoTransitioner.h"

namespace framework {

// The wall of numbers: column by column, one character rises and one comes down, and together they make ten.
// It is a canvas ten units high, in front of the hosts' screens. Each intro builds another wall; no token stops it. A
// school covers its changes of scene with it if its deployment says so.
class QuibTransitioner final : public MonoTransitioner {
public:
    // Of the object template, for SceneTransitioner::Settings.
    static constexpr const char* kTemplate = "Transitions/QuibWall";

    // A bar as high as its value, with its origin at its foot.
    struct Quib {
        engine::Ref<engine::CanvasRect> rect;
        int value;
    };
    enum class Side { Down, Up };

    engine::ui::Node Tree();

    // From left to right.
    const std::vector<Quib>& NumsDown() const { return m_NumsDown; }
    const std::vector<Quib>& NumsUp() const { return m_NumsUp; }
    static float GetHideY(int value, Side side);
    static float GetShowY(int value, Side side);

    engine::Task<> Intro(engine::CancellationToken) override { return StartRoutine(StartFadeIn()); }
    engine::Task<> Outro(engine::CancellationToken) override { return StartRoutine(StartFadeOut()); }

    // The wall itself is silent.
    void PlaySound() const;
    // One of the voices of the character with that value.
    void PlaySound(int value) const;
    static void PlaySound(const std::string& path, float volume);

    const engine::AudioClip* quibTogetherSound = nullptr;
    float quibTogetherSoundVolume = 0.1f;
    float quibReacSoundVolume = 0.05f;
    engine::Easing introEase = engine::Easing::QuadEaseOut;
    engine::Easing outroEase = engine::Easing::QuadEaseIn;

private:
    enum class Move { Close, Open };

    void CreateList();
    void ClearRoot();
    Quib CreateNums(int value);
    void ComputeStartPos();
    engine::Routine StartFadeIn();
    engine::Routine StartFadeOut() { return MoveColumns(Move::Open); }
    engine::Routine MoveColumns(Move move);
    engine::Routine ColumnAnimation(std::size_t column, Move move);
    engine::Routine QuibAnimation(Quib quib, Side side, Move move);
    // From 0, its place in the wall, to 1, out of sight.
    static void Slide(const Quib& quib, Side side, float away);

    engine::Ref<engine::CanvasRect> m_Root;
    std::vector<Quib> m_NumsDown;
    std::vector<Quib> m_NumsUp;
};

}  // namespace framework
