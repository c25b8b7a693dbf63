/*
 * Covers the screen with pairs of bars that slide in from below and above, and slides them out
 * again. An intro draws new values, builds the bars, sets them out of sight and then starts one
 * routine per column. The outro moves the bars which the last intro left in m_NumsDown and
 * m_NumsUp. Those two lists are filled and cleared together, so one index finds both halves of a
 * column.
 */
#include "framework/scenes/QuibTransitioner.h"

#include <fmt/core.h>

#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/canvas/Canvas.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/ObjectTemplate.h"

namespace framework {

using namespace engine;
using namespace engine::ui;

namespace {

constexpr int kSum = 10;
constexpr float kHalfHeight = kSum / 2.0f;
// Where an edge falls on half a pixel, two neighbours might else be rounded apart.
constexpr Vector2 kOverlap{0.0001f, 0.0001f};
constexpr float kMoveSeconds = 0.15f;
// A column starts 0.0375 seconds after its left neighbour, a quarter of its own move, so about
// four move at once in mid wall.
constexpr float kSecondsBetweenColumns = kMoveSeconds / 4;
// How many voices each value has, from 1 on.
constexpr int kQuibReactionSounds[kSum] = {9, 4, 4, 5, 3, 5, 6, 4, 8, 6};

const ObjectTemplate entry{QuibTransitioner::kTemplate,
                           [](SceneObject& object) { MountOn(Embed<QuibTransitioner>("QuibWall"), object); }};

// Enough for the screen turned on its side too.
int ColumnCount(Vector2 canvas) {
    const float aspect = DivideOr(canvas.x, canvas.y, 0);
    // Half the longer side in units, the shorter being ten. At 16 by 9 that is 5 * 1.78 = 8.9,
    // rounded up to 9, which makes 2 * 9 + 2 = 20 columns. An aspect of 0 leaves two.
    const float reach = aspect > 0 ? kHalfHeight * std::max(aspect, 1 / aspect) : 0;
    return 2 * static_cast<int>(std::ceil(reach)) + 2;
}

}  // namespace

Node QuibTransitioner::Tree() {
    // So narrow that the height alone decides the scale.
    constexpr Vector2 kReference{0.1f, kSum};
    return Layer("QuibWall", depth::kHostTransition, {Stack("Root").At(kCenter).Into(m_Root)})
        .Set<Canvas>([=](Canvas& canvas) { canvas.SetReferenceSize(kReference, kReference); });
}

// Heights are those of a bar's foot, measured from the middle of the wall. A lower bar of 3 hides
// at -8, with its top on the edge at -5, and stands at -5. Its partner of 7 hides at 5 and stands
// at 5 - 7 = -2, just where the lower one ends.
float QuibTransitioner::GetHideY(int value, Side side) {
    return side == Side::Down ? -(kHalfHeight + static_cast<float>(value)) : kHalfHeight;
}

float QuibTransitioner::GetShowY(int value, Side side) {
    return side == Side::Down ? -kHalfHeight : kHalfHeight - static_cast<float>(value);
}

void QuibTransitioner::PlaySound() const {
    if (!quibTogetherSound) return Log::Warning("m_QuibTogetherSound not defined");
    Audio::PlayEffect(quibTogetherSound, quibTogetherSoundVolume);
}

void QuibTransitioner::PlaySound(int value) const {
    // The value picks an entry of the table, so one outside 1 to 10 is replaced before it is used.
    if (value < 1 || value > kSum) {
        Log::Error(fmt::format("{} doesn't exist. Using 1", value));
        value = 1;
    }
    const int voice = 1 + Random::Range(0, kQuibReactionSounds[value - 1]);
    // Value 3 with voice 2 gives "Sounds/QUIB 03_REAC 02".
    PlaySound(fmt::format("Sounds/QUIB {:02}_REAC {:02}", value, voice), quibReacSoundVolume);
}

void QuibTransitioner::PlaySound(const std::string& path, float volume) {
    const AudioClip* const clip = AudioClip::Load(path);
    if (!clip) return Log::Error(path + " : does not exist");
    Audio::PlayEffect(clip, volume);
}

// The lower values climb and fall like stairs.
void QuibTransitioner::CreateList() {
    ClearRoot();
    int step = Random::Value() >= 0.5f ? 1 : -1;
    int value = Random::Range(1, kSum);
    for (int left = ColumnCount(m_Root->CanvasArea().Size()); left > 0; --left) {
        // Turning before the step keeps the value from 1 to 9, and so its complement too: neither
        // bar of a pair is ever empty. From 7 upwards the lower bars go 8, 9, 8, 7 and the upper
        // ones 1 less than a turn behind: 2, 1, 2, 3.
        if (value >= kSum - 1) step = -1;
        if (value <= 1) step = 1;
        value += step;
        m_NumsDown.push_back(CreateNums(value));
        m_NumsUp.push_back(CreateNums(kSum - value));
    }
}

// An outro only moves its bars out of sight, so they stay until the next intro removes them here.
void QuibTransitioner::ClearRoot() {
    for (SceneObject* child : m_Root->Object().Children()) child->Destroy();
    m_NumsDown.clear();
    m_NumsUp.clear();
}

QuibTransitioner::Quib QuibTransitioner::CreateNums(int value) {
    Quib quib{.rect = {}, .value = value};
    const std::string picture = fmt::format("Scenes/Wall/Column{}", value);
    const Vector2 size = Vector2{1, static_cast<float>(value)} + kOverlap;
    Mount(Stack("Quib").Plate({picture}).Size(size.x, size.y).Pivot(kBottom).Into(quib.rect), m_Root->Object());
    return quib;
}

// Each is laid out where it stands in the closed wall, so that neighbours meet to the pixel, and slides from there.
void QuibTransitioner::ComputeStartPos() {
    const auto columns = static_cast<float>(m_NumsDown.size());
    m_Root->SetSize(columns, kSum);
    for (const Side side : {Side::Down, Side::Up}) {
        float column = 0;
        for (const Quib& quib : side == Side::Down ? m_NumsDown : m_NumsUp) {
            // The anchor is a fraction of the wall. Among 20 columns the third stands at 2 / 20 =
            // 0.1; an upper bar of 7 has its foot at 0.5 - 2 / 10 = 0.3, the top of a lower bar of
            // 3.
            const Vector2 foot{column++ / columns, 0.5f + GetShowY(quib.value, side) / kSum};
            quib.rect->Place([foot](Placement& placement) { placement.anchor = foot; });
            Slide(quib, side, 1);
        }
    }
}

// This is no coroutine: the wall is built during the call, and only the movement is left to the
// routine it returns.
Routine QuibTransitioner::StartFadeIn() {
    CreateList();
    ComputeStartPos();
    return MoveColumns(Move::Close);
}

Routine QuibTransitioner::MoveColumns(Move move) {
    // An outro without an earlier intro ends here; size() - 1 would wrap round on an empty list.
    if (m_NumsDown.empty()) co_return;
    const std::size_t last = m_NumsDown.size() - 1;
    for (std::size_t column = 0; column < last; ++column) StartRoutine(ColumnAnimation(column, move));
    // The last column starts latest and all take equally long, so its end is the end of the whole
    // move. With 20 columns that is 19 * 0.0375 + 0.15, about 0.86 seconds.
    co_yield ColumnAnimation(last, move);
}

Routine QuibTransitioner::ColumnAnimation(std::size_t column, Move move) {
    // Taken before the wait, in which another intro may build another wall.
    const Quib down = m_NumsDown[column];
    const Quib up = m_NumsUp[column];
    co_yield WaitForSeconds{kSecondsBetweenColumns * static_cast<float>(column)};
    StartRoutine(QuibAnimation(down, Side::Down, move));
    co_yield QuibAnimation(up, Side::Up, move);
}

// The bar is taken by value, because this routine may run on after the one that started it has
// ended.
Routine QuibTransitioner::QuibAnimation(Quib quib, Side side, Move move) {
    const bool closes = move == Move::Close;
    for (float elapsed = 0; elapsed < kMoveSeconds; elapsed += Time::DeltaTime()) {
        const float way = Clamp01(Interpolation::Interpol(closes ? introEase : outroEase, elapsed, 0, 1, kMoveSeconds));
        Slide(quib, side, closes ? 1 - way : way);
        co_yield NextStep{};
    }
    // The loop stops once the time is up, without having drawn the end position, so that is set
    // here exactly.
    Slide(quib, side, closes ? 0 : 1);
}

// A lower bar of 3 has the distance -8 - (-5) = -3, so half way out it lies 1.5 units down, plus
// half the extra pixel. The sign of the distance sends that pixel outwards on both sides. The bar
// may be gone already if another intro cleared the wall during the move.
void QuibTransitioner::Slide(const Quib& quib, Side side, float away) {
    const float distance = GetHideY(quib.value, side) - GetShowY(quib.value, side);
    // A pixel further than the edge, which rounding might leave in sight.
    if (quib.rect)
        quib.rect->SetOffset({0, away * (distance + std::copysign(1 / quib.rect->PixelsPerUnit(), distance))});
}

}  // namespace framework
