/*
 * Holds the geometry of a single crack: a straight piece given by start, angle and length, with a
 * slanted edge at each end. CreateRay and CreateChild choose where and to which side a new piece
 * leaves an old one, and Branch adds the chance in length, angle and width. Nothing here checks
 * for room: the caller tests the new piece with Intersect before keeping it. Angles are in
 * radians.
 */
#include "board/scenery/FxOneCrack.h"

#include <cmath>
#include <utility>

#include "engine/core/Random.h"

namespace board {

using namespace engine;

namespace {

constexpr float kQuarterTurn = kPi / 2;
constexpr float kShortest = 24;
constexpr float kLongest = 72;
constexpr float kChanceOfTwoBranches = 0.15f;
// Lets a branch start on its parent.
constexpr float kTouchingDistance = 0.01f;

Vector2 Direction(float angle) {
    return {std::cos(angle), std::sin(angle)};
}

float AngleOf(Vector2 vector) {
    return std::atan2(vector.y, vector.x);
}

float Cross(Vector2 a, Vector2 b) {
    return a.x * b.y - a.y * b.x;
}

}  // namespace

FxOneCrack FxOneCrack::Edge(Vector2 from, Vector2 to) {
    const float direction = AngleOf(to - from);
    return {.m_P0 = from,
            .m_Length = Distance(from, to),
            .m_Alpha = direction,
            .m_Alpha0 = direction - kQuarterTurn,
            .m_Alpha1 = direction - kQuarterTurn,
            .m_PrefDir = direction + kQuarterTurn};
}

Vector2 FxOneCrack::End() const {
    return m_P0 + Direction(m_Alpha) * m_Length;
}

// The widths are halves, laid off to both sides of the centre line. If the outline runs the wrong
// way round, swapping the second and fourth corners reverses it and keeps the first in place.
std::array<Vector2, 4> FxOneCrack::ComputePos() const {
    const Vector2 atStart = Direction(m_Alpha0) * m_Width0;
    const Vector2 atEnd = Direction(m_Alpha1) * m_Width1;
    std::array corners{m_P0 + atStart, m_P0 - atStart, End() - atEnd, End() + atEnd};
    if (ProduitVectoriel(corners[0], corners[1], corners[2]) < 0) std::swap(corners[1], corners[3]);
    return corners;
}

float FxOneCrack::ProduitVectoriel(Vector2 p0, Vector2 p1, Vector2 p2) {
    return Cross(p2 - p0, p1 - p0);
}

float FxOneCrack::ProduitScalaire(float angle0, float angle1) {
    return ProduitScalaire(Direction(angle0), angle1);
}

float FxOneCrack::ProduitScalaire(Vector2 direction0, float angle1) {
    return Dot(direction0, Direction(angle1));
}

// Adds directions because a plain mean fails where angles wrap: 170 and -170 degrees blend to 180,
// not 0. Opposite angles cancel out and have no meaningful blend.
float FxOneCrack::BlendAngle(float angle0, float angle1) {
    return AngleOf(Direction(angle0) + Direction(angle1));
}

// Compares centre lines only, without their widths. Directions have length 1, so both results are
// distances from the starts. From (0, 0) to the right and from (30, -10) along positive y, the
// lines meet 30 along the first and 10 along the second.
bool FxOneCrack::Intersect(const FxOneCrack& other) const {
    const Vector2 mine = Direction(m_Alpha);
    const Vector2 theirs = Direction(other.m_Alpha);
    const float slant = Cross(mine, theirs);
    // Parallel pieces count as not crossing, which also keeps the divisions below from dividing by
    // zero.
    if (slant == 0) return false;
    const float alongMine = Cross(other.m_P0 - m_P0, theirs) / slant;
    const float alongTheirs = Cross(other.m_P0 - m_P0, mine) / slant;
    return alongMine >= kTouchingDistance && alongMine <= m_Length && alongTheirs >= kTouchingDistance &&
           alongTheirs <= other.m_Length;
}

FxOneCrack FxOneCrack::CreateRay(Vector2 centre) const {
    const Vector2 start = Lerp(m_P0, End(), Random::Range(0.2f, 0.8f));
    // Branch adds the quarter turn again, so the ray leads away from the centre, give or take 22.5
    // degrees.
    return Branch(start, AngleOf(start - centre) - kQuarterTurn);
}

FxOneCrack FxOneCrack::CreateChild() {
    const bool isSecond = ++m_NbSon == 2;
    // Children turn away from m_PrefDir. If that is 90 degrees and the piece runs at 0, the
    // product is -1, and the first child leaves at about -90. A second child takes the other side.
    const bool prefersFarSide = ProduitScalaire(m_PrefDir, m_Alpha - kQuarterTurn) < -0.2f;
    const Vector2 start = Lerp(m_P0, End(), Random::Range(0.6f, 0.9f));
    return Branch(start, prefersFarSide != isSecond ? m_Alpha + kPi : m_Alpha);
}

FxOneCrack FxOneCrack::Branch(Vector2 start, float edgeAngle) const {
    // Short branches are the more likely ones.
    return {.m_P0 = start,
            .m_Length = Lerp(kShortest, kLongest, std::pow(Random::Range(0.01f, 1.0f), 1.5f)),
            .m_Alpha = edgeAngle + kQuarterTurn + Random::Range(-kPi / 8, kPi / 8),
            .m_Alpha0 = edgeAngle,
            .m_Alpha1 = edgeAngle + Random::Range(-0.1f, 0.1f),
            .m_Width0 = Lerp(2.0f, Random::Range(kShortest, kLongest) / 20, Random::Value()),
            .m_PrefDir = m_PrefDir,
            .m_NbSonMax = Random::Value() > kChanceOfTwoBranches ? 1 : 2};
}

}  // namespace board
