/*
 * Paints beams of light that turn around a point and go red, with a click, where a blocked range
 * of angles begins. Blocking rectangles are first reduced to ranges of degrees around the centre,
 * so the centre must be set before the blocks. Both sweeps derive the beam's direction from the
 * clock, test it against those ranges and hand coloured slices to a Fan, which turns them into
 * triangles. The win sweep works out its whole picture while drawing; the hint adds a beam with
 * each step and only paints what has piled up.
 */
#include "board/animations/ActionRadar.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "board/Board.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/Card.h"
#include "gui/app/AudioManager.h"
#include "gui/menu/Menu.h"
#include "gui/screen/GUIUtility.h"
#include "gui/util/FileUtility.h"

namespace board {

using namespace engine;

namespace {

constexpr float kDegreesPerSecond = 180;
constexpr float kWinSeconds = 2.5f;
constexpr float kHintSeconds = 2.1f;
constexpr float kFadeOutSeconds = 0.25f;
constexpr float kWinLength = 225;
constexpr float kHintLength = 600;
constexpr Color kClearBeam{1, 1, 1, 0.5f};
constexpr Color kBlockedBeam{1, 0.2f, 0.2f, 0.5f};
constexpr const char* kSweepSound = "Sons/SndEff_ParticleWizz";

// Without a board the whole reference screen takes its place, so callers get a rectangle to
// measure in either way.
Rect BoardAround(Vector2 point) {
    const Board* board = Board::m_Instance;
    if (!board) return Rect::At({}, gui::GUIUtility::IpadScreen());
    return board->IsInBoardRight(point) ? board->m_RectBoard2 : board->m_RectBoard1;
}

// Of a rectangle with round corners. With a squareness of 2 it is an ellipse.
float DistanceToEdge(const Rect& edge, Vector2 centre, Vector2 direction, float squareness) {
    const float roomX = direction.x > 0 ? edge.XMax() - centre.x : centre.x - edge.x;
    const float roomY = direction.y > 0 ? edge.YMax() - centre.y : centre.y - edge.y;
    // At distance d along the ray, the edge is where d^n * (x + y) = 1, hence the root below. With
    // 300 of room on every side, a diagonal ray gets 300 at a squareness of 2 and about 378 at 6.
    // The least room of 1 keeps a centre on or beyond the edge from dividing by zero or by a
    // negative number.
    const double x = std::pow(std::abs(direction.x) / std::max(roomX, 1.0f), double{squareness});
    const double y = std::pow(std::abs(direction.y) / std::max(roomY, 1.0f), double{squareness});
    return static_cast<float>(std::pow(x + y, -1 / squareness));
}

Vector2 DirectionAt(float degrees) {
    return {std::cos(degrees * kDegToRad), std::sin(degrees * kDegToRad)};
}

// Slices of light around a point, which fade out towards their tips and towards the edge of the point's board.
// Slices that lie side by side paint each pixel once, where overlapping turned pictures would cost a whole frame.
class Fan {
public:
    Fan(Vector2 centre, float length, float softness)
        : m_Centre(centre), m_Length(length), m_Softness(softness), m_Board(BoardAround(centre).Grown(20)) {}

    // Between two directions in degrees, clockwise from the right.
    void Add(float from, Color fromColor, float to, Color toColor) {
        const auto [fromMiddle, fromBend, fromTip] = RayAt(from, fromColor);
        const auto [toMiddle, toBend, toTip] = RayAt(to, toColor);
        // One triangle for the core and two for the outer strip between bend and tip.
        m_Triangles.insert(m_Triangles.end(),
                           {fromMiddle, fromBend, toBend, fromBend, fromTip, toTip, fromBend, toTip, toBend});
    }

    // The light comes to a soft end ahead of this direction.
    void AddFront(float degrees, Color color) { Add(degrees, color, degrees + 1, color.WithAlpha(0)); }

    void Draw(float secondsLeft) {
        const GUIScope scope{Color::White().WithAlpha(Clamp01(secondsLeft / kFadeOutSeconds))};
        // The triangles are moved out, so a fan is good for one drawing.
        GUI::DrawTriangles(std::move(m_Triangles));
    }

private:
    std::array<ScreenVertex, 3> RayAt(float degrees, Color color) const {
        const Vector2 direction = DirectionAt(degrees);
        // As the backgrounds paint the boards' corners.
        constexpr float kSquareness = 6;
        const float reach = std::min(m_Length, DistanceToEdge(m_Board, m_Centre, direction, kSquareness));
        const auto at = [&](float distance) { return gui::GUIUtility::AdaptToScreen(m_Centre + direction * distance); };
        // Full colour lasts until the softness before the tip, but at least for a third of the
        // reach: with a softness of 40, a reach of 600 bends at 560, and a reach of 45 at 15
        // instead of 5.
        return {{{at(0), {}, color},
                 {at(std::max(reach - m_Softness, reach / 3)), {}, color},
                 {at(reach), {}, color.WithAlpha(0)}}};
    }

    Vector2 m_Centre;
    float m_Length;
    float m_Softness;
    Rect m_Board;
    std::vector<ScreenVertex> m_Triangles;
};

float DegreesOf(Vector2 vector) {
    return std::atan2(vector.y, vector.x) * kRadToDeg;
}

// From -180 to 180.
float Turn(float from, float to) {
    // From 170 to -170 this gives 20, not -340.
    return std::remainder(to - from, 360.0f);
}

}  // namespace

AngleBlock::AngleBlock(Vector2 from, const Rect& rect) {
    // The middle comes first so that the corners spread to both sides of it. Its infinite distance
    // leaves it to the corners to set m_Dist.
    SetFirstAngle(DegreesOf(rect.Center() - from), kInfinity);
    for (const float x : {rect.x, rect.XMax()}) {
        for (const float y : {rect.y, rect.YMax()}) AddAngle(DegreesOf(Vector2{x, y} - from), Distance({x, y}, from));
    }
    EndAngle();
}

void AngleBlock::SetFirstAngle(float degrees, float distance) {
    m_Alpha1 = m_Alpha2 = degrees;
    m_Dist = distance;
}

// Measured from the middle, so that it does not matter where the angles wrap around.
void AngleBlock::AddAngle(float degrees, float distance) {
    const float angle = Middle() + Turn(Middle(), degrees);
    m_Alpha1 = std::min(m_Alpha1, angle);
    m_Alpha2 = std::max(m_Alpha2, angle);
    m_Dist = std::min(m_Dist, distance);
}

void AngleBlock::EndAngle() {
    const float width = m_Alpha2 - m_Alpha1;
    // Only the start is wrapped, and the end may lie beyond 180: a block from -190 to -170 becomes
    // 170 to 190, so m_Alpha1 stays the smaller one.
    m_Alpha1 = Turn(0, m_Alpha1);
    m_Alpha2 = m_Alpha1 + width;
}

bool AngleBlock::Contains(float degrees) const {
    // Whole turns in the argument drop out, so a sweep may pass 450 for 90. The comparison is
    // strict: a block without width contains nothing.
    return std::abs(Turn(Middle(), degrees)) < (m_Alpha2 - m_Alpha1) / 2;
}

// --- What all sweeps share

void Sweep::SetCenter(Vector2 centre) {
    m_Center = centre;
    // Their angles were measured from the old centre and would be wrong for the new one.
    m_LAngleBlock.clear();
}

void Sweep::SetLBlock(std::span<const Rect> blocks) {
    // These join the blocks that are already there; SetCenter is what empties the list.
    for (const Rect& rect : blocks) m_LAngleBlock.emplace_back(m_Center, rect);
}

float Sweep::GetAngle(float x, float y) const {
    return std::atan2(y - m_Center.y, x - m_Center.x);
}

float Sweep::GetDist(float x, float y) const {
    return Distance({x, y}, m_Center);
}

const Texture* Sweep::CreateTextureByHand() {
    constexpr int kWidth = 150;
    constexpr int kHeight = 75;
    Image wedge(kWidth, kHeight);
    for (int x = 0; x < kWidth; ++x) {
        const int top = kHeight * x / kWidth;
        for (int row = 0; row < kHeight; ++row) {
            // Rows count from the lower edge. In column 75 the wedge is 37 rows high: row 0 has
            // alpha 1, row 18 about 0.51, row 37 none. Where top is 0 no row lies below it, so
            // nothing is divided by zero.
            const float alpha = row < top ? static_cast<float>(top - row) / static_cast<float>(top) : 0;
            wedge.SetPixel(x, kHeight - 1 - row, Color::White().WithAlpha(alpha));
        }
    }
    return Texture::FromPixels(std::move(wedge), "Radar");
}

const Texture* Sweep::CreateTextureByHandAndSaveIt() {
    const Texture* radar = CreateTextureByHand();
    // Nothing is written, so nothing needs to be encoded.
    gui::FileUtility::SaveBytes("Radar.png", {});
    return radar;
}

void Sweep::StartAction() {
    // Starting as white lets a sweep that begins on a block click too.
    m_ShowTexRadar = m_ColorIsWhite = true;
    m_Clock.Restart();
    gui::AudioManager::PlayClip2D(kSweepSound);
}

// --- The sweep of a win

void ActionRadar::SetCardCenter(const equation::Card* card) {
    m_CardCenter = card;
    UpdateCenter();
}

void ActionRadar::UpdateCenter() {
    // Read again at each drawing, so the card must stay alive as long as it is set here. The
    // blocks keep the angles they got in SetLBlock. Without a card the centre stays as it is.
    if (m_CardCenter) m_Center = m_CardCenter->m_WG2.Center();
}

float ActionRadar::GetDistFromBoardRect(float degrees) const {
    constexpr float kRound = 2;
    return DistanceToEdge(BoardAround(m_Center), m_Center, DirectionAt(degrees), kRound);
}

bool ActionRadar::DoAction() {
    return !m_Clock.Passed(kWinSeconds);
}

bool ActionRadar::OnGUI() {
    constexpr int kSlices = 9;
    constexpr float kSliceDegrees = 3;
    constexpr float kBrightest = 0.85f;
    if (!m_ShowTexRadar) return false;
    UpdateCenter();

    // The angle runs on past the full turn and reaches 450 degrees after 2.5 seconds.
    const float front = m_Clock.Elapsed() * kDegreesPerSecond;
    float reach = kWinLength;
    bool isHit = false;
    for (const AngleBlock& block : m_LAngleBlock) {
        if (!block.Contains(front)) continue;
        isHit = true;
        reach = std::min(reach, block.m_Dist);
    }
    // m_ColorIsWhite still holds the last drawing's state here, so the click comes once on
    // entering a block and not on every frame inside it.
    if (isHit && m_ColorIsWhite) gui::Menu::PlayClickButtonSound();
    m_ColorIsWhite = !isHit;
    // The length eases towards its goal: a block at 90 gives a goal of 90 / 225 = 0.4. At 60
    // frames a second half of the gap closes per frame; the cap keeps slower frames from jumping
    // further.
    m_DistFact = Lerp(m_DistFact, reach / kWinLength, std::min(Time::DeltaTime() * 30, 0.5f));
    const auto angleOf = [front](int slice) { return front - kSliceDegrees * static_cast<float>(slice); };
    const auto colorOf = [isHit](int slice) {
        const Color color = isHit ? kBlockedBeam : kClearBeam;
        return color.WithAlpha(kBrightest * (1 - static_cast<float>(slice) / kSlices));
    };

    Fan fan{m_Center, kWinLength * m_DistFact, kWinLength / 2};
    for (int slice = 0; slice < kSlices; ++slice) {
        fan.Add(angleOf(slice + 1), colorOf(slice + 1), angleOf(slice), colorOf(slice));
    }
    fan.AddFront(front, colorOf(0));
    fan.Draw(kWinSeconds - m_Clock.Elapsed());
    return true;
}

// --- The hint

ActionRadarDetector::ActionRadarDetector(Vector2 centre, std::span<const Rect> blocks) {
    SetCenter(centre);
    SetLBlock(blocks);
}

void ActionRadarDetector::StartAction() {
    m_LBeam.clear();
    Sweep::StartAction();
}

bool ActionRadarDetector::DoAction() {
    // Beams start at alpha 0.5, so one is gone after 1 / kFixedStep fadings, about a second if the
    // steps come at the fixed rate.
    constexpr float kFadingPerStep = Time::kFixedStep / 2;
    constexpr std::size_t kUnfaded = 2;
    if (m_Clock.Passed(kHintSeconds)) EndAction();
    if (!m_ShowTexRadar) return false;

    m_LBeam.push_back(CreateBeam(m_Clock.Elapsed() * kDegreesPerSecond));
    // Adding on the left avoids size() - 2, which would wrap around while there are fewer than two
    // beams.
    for (std::size_t index = 0; index + kUnfaded < m_LBeam.size(); ++index) m_LBeam[index].m_Color.a -= kFadingPerStep;
    // The oldest beam has faded the most, so looking at the front is enough.
    if (m_LBeam.front().m_Color.a <= 0) m_LBeam.pop_front();
    return true;
}

ActionRadarDetector::Beam ActionRadarDetector::CreateBeam(float degrees) {
    const bool isHit =
        std::ranges::any_of(m_LAngleBlock, [degrees](const AngleBlock& block) { return block.Contains(degrees); });
    if (isHit && m_ColorIsWhite) gui::Menu::PlayClickButtonSound();
    m_ColorIsWhite = !isHit;
    return {degrees, isHit ? kBlockedBeam : kClearBeam};
}

bool ActionRadarDetector::OnGUI() {
    constexpr float kSoftness = 40;
    if (!m_ShowTexRadar) return false;
    if (m_LBeam.empty()) return true;

    Fan fan{m_Center, kHintLength, kSoftness};
    const Beam& oldest = m_LBeam.front();
    // An invisible beam one degree behind the oldest gives the tail a soft end.
    Beam last{oldest.m_Alpha - 1, oldest.m_Color.WithAlpha(0)};
    for (const Beam& beam : m_LBeam) {
        // Within one colour the steps are too small to see, and a plain slice is the quickest to paint.
        const bool isLike = last.m_Color.a > 0 && last.m_Color.WithAlpha(beam.m_Color.a) == beam.m_Color;
        fan.Add(last.m_Alpha, isLike ? beam.m_Color : last.m_Color, beam.m_Alpha, beam.m_Color);
        last = beam;
    }
    fan.AddFront(last.m_Alpha, last.m_Color);
    fan.Draw(kHintSeconds - m_Clock.Elapsed());
    return true;
}

}  // namespace board
