/*
 * Grows a net of cracks outwards from an undrawn seed square and draws it as one mesh. StartCrack
 * lays down the square, Update then adds bursts whenever the clock has passed the current delay,
 * and StopCrack turns growth into a retreat that ends by itself. Pieces lie in m_LCrack in the
 * order of their birth, the four seed sides first, and m_LCanHaveChild holds indices into that
 * list. Whatever shortens m_LCrack must therefore clear those indices as well. The mesh is rebuilt
 * after each change and when the window changes its size.
 */
#include "board/scenery/FxCrack.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "board/RunningLevel.h"
#include "engine/core/Random.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/EffectSpace.h"
#include "gui/screen/GUIUtility.h"
#include "levels/LevelPrototype.h"

namespace board {

using namespace engine;
using gui::GUIUtility;

namespace {

constexpr int kSeedSides = 4;
constexpr Vector2 kSeedSize{72, 72};
constexpr Vector2 kSeedOffset{-5, -5};
constexpr float kDelayMin = 0.2f;
constexpr float kDelayShrinking = 0.05f;
constexpr int kMostPerBurst = 4;
constexpr int kInExplosion = 50;
// After this many rays from the seed, only a third of the growth goes into new ones.
constexpr float kHalfLifeStartVsBranch = 6;
constexpr float kRetractSeconds = 0.05f;
constexpr std::size_t kRetractCount = 5;
constexpr int kSounds = 4;
constexpr float kGrowthVolume = 0.3f;
constexpr float kRetractVolume = 0.09f;

// Takes the flag as a pointer to member, so that one check serves them all. Without a running
// level or its prototype the answer is no.
bool LevelHas(bool levels::LevelPrototype::*flag) {
    const RunningLevel* level = RunningLevel::instance;
    return level && level->levelPrototype && *level->levelPrototype.*flag;
}

std::array<FxOneCrack, 4> EdgesOf(const Rect& rect) {
    const Vector2 topRight{rect.XMax(), rect.y};
    const Vector2 bottomRight{rect.XMax(), rect.YMax()};
    const Vector2 bottomLeft{rect.x, rect.YMax()};
    return {FxOneCrack::Edge(rect.Position(), topRight), FxOneCrack::Edge(topRight, bottomRight),
            FxOneCrack::Edge(bottomRight, bottomLeft), FxOneCrack::Edge(bottomLeft, rect.Position())};
}

// The picture's coordinates are those of the screen, so a crack shows the very background that it lies on.
void AddVertex(Mesh& mesh, Vector2 point, float opacity) {
    const Vector2 screen = GUIUtility::IpadScreen();
    mesh.vertices.push_back(gui::ParticuleV2ToV3(point));
    mesh.uv.push_back({point.x / screen.x, 1 - point.y / screen.y});
    mesh.colors.push_back(Color::White().WithAlpha(opacity));
}

// The corners must follow each other round the outline, since both triangles share the diagonal
// from a to c.
void AddQuad(Mesh& mesh, int a, int b, int c, int d) {
    mesh.triangles.insert(mesh.triangles.end(), {a, b, c, a, c, d});
}

// Mesh edges are not smoothed, so each piece gets a rim, a pixel wide, in which it fades out.
void AddCrack(Mesh& mesh, const FxOneCrack& crack) {
    // One pixel of the window in reference units: at a scale of 2 it is 0.5.
    const float pixel = 1 / GUIUtility::AdaptScreenWidthFactor();
    const Vector2 along = (crack.End() - crack.m_P0).Normalized();
    const Vector2 across{-along.y, along.x};
    const Vector2 middle = (crack.m_P0 + crack.End()) / 2;

    const int first = static_cast<int>(mesh.vertices.size());
    // Each corner gives two vertices, an opaque one drawn in and a transparent one pushed out. The
    // signs come from the side of the middle on which the corner lies, so the order of the corners
    // does not matter here.
    for (const Vector2 corner : crack.ComputePos()) {
        const Vector2 sideways = across * std::copysign(0.7f * pixel, Dot(corner - middle, across));
        const Vector2 lengthways = along * std::copysign(pixel, Dot(corner - middle, along));
        AddVertex(mesh, corner - sideways, 1);
        AddVertex(mesh, corner + sideways + lengthways, 0);
    }
    // Inner vertices have the even places and outer ones the odd. The inner four make the body,
    // then each side gets a quad of rim, and the modulo joins the last corner to the first.
    AddQuad(mesh, first, first + 2, first + 4, first + 6);
    for (int side = 0; side < 4; ++side) {
        const int from = first + 2 * side;
        const int to = first + 2 * ((side + 1) % 4);
        AddQuad(mesh, from, from + 1, to + 1, to);
    }
}

}  // namespace

void FxCrack::StartCrack(Vector2 centre, const Rect& boardLimit, float delay) {
    if (!LevelHas(&levels::LevelPrototype::m_FxCrack)) return;
    Clear();
    m_Center = centre + kSeedOffset;
    m_RBoardLimit = boardLimit;
    for (const FxOneCrack& side : EdgesOf(Rect::Around(m_Center, kSeedSize))) m_LCrack.push_back(side);
    m_Clock.Restart();
    m_Delay = delay;
    m_State = State::Creation;
}

void FxCrack::StopCrack() {
    // Only growth can be stopped, so a second call, or one after the end, changes nothing.
    if (m_State == State::Creation) m_State = State::Stopping;
}

void FxCrack::Clear() {
    m_State = State::Ended;
    m_LCrack.clear();
    m_LCanHaveChild.clear();
    m_NbBranch = 0;
    CreateMesh();
}

void FxCrack::Update() {
    if (m_State == State::Creation && m_Clock.Passed(m_Delay)) {
        Grow();
    } else if (m_State == State::Stopping && m_Clock.Passed(kRetractSeconds)) {
        Retract();
    } else if (m_MeshedWindow == GUIUtility::DeviceSize()) {
        // The rim is a pixel wide, so a new window size needs a new mesh even when no crack has
        // changed.
        return;
    }
    CreateMesh();
}

void FxCrack::Grow() {
    m_Clock.Restart();
    m_Delay = Random::Range(kDelayMin, m_DelayMax);
    // The longest pause falls from 0.6 to 0.2 seconds within eight bursts and then stays there.
    m_DelayMax = std::max(m_DelayMax - kDelayShrinking, kDelayMin);
    const std::size_t before = m_LCrack.size();
    const int usual = Random::Range(1, kMostPerBurst + 1);
    for (int left = std::exchange(m_DoExplosion, false) ? kInExplosion : usual; left > 0; --left) AddOneCrack();
    // A child may think for minutes: once the board is full, it is quiet.
    if (m_LCrack.size() > before) CrackSound(kGrowthVolume);
}

void FxCrack::Retract() {
    m_Clock.Restart();
    // The indices would point past the end once the list is cut.
    m_LCanHaveChild.clear();
    // Five pieces go at a time, and the minimum keeps the unsigned size from wrapping below zero.
    // A list of 52, seed included, is gone after eleven steps.
    m_LCrack.resize(m_LCrack.size() - std::min(kRetractCount, m_LCrack.size()));
    if (m_SoundCounter++ % 2 == 0) CrackSound(kRetractVolume);
    if (m_LCrack.empty()) m_State = State::Ended;
}

void FxCrack::AddOneCrack() {
    // Also guards the list access in CreateNewBranch: the four seed sides are sure to be there
    // only during Creation.
    if (m_State != State::Creation) return;
    // The first piece is practically always a ray from the seed. After 6 rays the chance is about
    // 37 percent, after 12 about 14.
    if (std::exp(-static_cast<float>(m_NbBranch) / kHalfLifeStartVsBranch) > Random::Value()) {
        CreateNewBranch();
    } else {
        AddOneCrackOnBranch();
    }
}

void FxCrack::CreateNewBranch() {
    // Counts attempts and not successes, so a crowded seed also shifts growth to the branches.
    ++m_NbBranch;
    TryAdd(m_LCrack[static_cast<std::size_t>(Random::Range(0, kSeedSides))].CreateRay(m_Center));
}

void FxCrack::AddOneCrackOnBranch() {
    if (m_LCanHaveChild.empty()) return;
    const int choice = Random::Range(0, static_cast<int>(m_LCanHaveChild.size()));
    const std::size_t place = m_LCanHaveChild[static_cast<std::size_t>(choice)];
    // TryAdd may append to both lists. The position in `choice` stays valid, but a reference into
    // m_LCrack might not, so the parent is fetched only afterwards.
    const bool hadRoom = TryAdd(m_LCrack[place].CreateChild());

    // A piece that found no room is not tried again, so growth dies down by itself when the board is full.
    const FxOneCrack& parent = m_LCrack[place];
    if (!hadRoom || parent.m_NbSon >= parent.m_NbSonMax) m_LCanHaveChild.erase(m_LCanHaveChild.begin() + choice);
}

bool FxCrack::TryAdd(const FxOneCrack& crack) {
    const auto crosses = [&crack](const FxOneCrack& other) { return crack.Intersect(other); };
    if (std::ranges::any_of(m_LCrack, crosses) || std::ranges::any_of(EdgesOf(m_RBoardLimit), crosses)) return false;
    // Must come before the piece itself is added, because the size is then the very place that it
    // will take.
    m_LCanHaveChild.push_back(m_LCrack.size());
    m_LCrack.push_back(crack);
    return true;
}

void FxCrack::CreateMesh() {
    // Noted even if there is no renderer, or Update would try again every frame.
    m_MeshedWindow = GUIUtility::DeviceSize();
    auto* renderer = Object().GetComponent<MeshRenderer>();
    if (!renderer) return;
    renderer->m_Mesh.Clear();
    for (std::size_t index = kSeedSides; index < m_LCrack.size(); ++index) AddCrack(renderer->m_Mesh, m_LCrack[index]);
}

// With 2 as the last sound, a step of 1 to 3 leads to 3, 0 or 1, and the file names count from 1.
void FxCrack::CrackSound(float volume) {
    if (!LevelHas(&levels::LevelPrototype::m_SoundCrack)) return;
    // Any but the last one.
    m_LastSound = (m_LastSound + Random::Range(1, kSounds)) % kSounds;
    gui::AudioManager::PlayClip2D(fmt::format("Sons/SndEff_Cracks_{}", m_LastSound + 1), volume);
}

}  // namespace board
