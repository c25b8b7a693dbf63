#pragma once

#include <deque>
#include <span>
#include <vector>

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace engine {
class Texture;
}

namespace board {

// The directions in which a rectangle lies as seen from a point, in degrees, and how far its nearest corner is.
struct AngleBlock {
    AngleBlock() = default;
    AngleBlock(engine::Vector2 from, const engine::Rect& rect);

    // One direction after another, each with the distance of what lies there. They may lie on both sides of 180
    // degrees.
    void SetFirstAngle(float degrees, float distance);
    void AddAngle(float degrees, float distance);
    // Then the block begins between -180 and 180.
    void EndAngle();

    bool Contains(float degrees) const;

    float m_Alpha1 = 0;
    float m_Alpha2 = 0;
    float m_Dist = engine::kInfinity;

private:
    float Middle() const { return (m_Alpha1 + m_Alpha2) / 2; }
};

// What all sweeps know of the place that they turn around. Places are in reference units.
class Sweep : public actions::ActionBase {
public:
    // Forgets the blocks.
    void SetCenter(engine::Vector2 centre);
    // The light turns red, with a click, where it meets these rectangles, as they lie from the centre now.
    void SetLBlock(std::span<const engine::Rect> blocks);

    // Seen from the centre: radians, clockwise from the right, and how far.
    float GetAngle(float x, float y) const;
    float GetDist(float x, float y) const;

    // A beam as a picture, for whoever turns one: a wedge that is brightest along its lower edge.
    static const engine::Texture* CreateTextureByHand();
    static const engine::Texture* CreateTextureByHandAndSaveIt();

    void StartAction() override;

    engine::Vector2 m_Center;

protected:
    std::vector<AngleBlock> m_LAngleBlock;
    bool m_ShowTexRadar = false;
    bool m_ColorIsWhite = true;
    actions::Stopwatch m_Clock;
};

// The sweep of light that shows a won box to be alone: it turns once around the box in two seconds,
// within the box's board, and ends half a second later. A block also stops its light.
class ActionRadar : public Sweep {
public:
    // The sweep follows the card.
    void SetCardCenter(const equation::Card* card);

    // To the edge of the widest ellipse around the centre's board, in a direction of so many degrees.
    float GetDistFromBoardRect(float degrees) const;

    bool DoAction() override;
    bool OnGUI() override;

private:
    void UpdateCenter();

    const equation::Card* m_CardCenter = nullptr;
    float m_DistFact = 0;  // its length grows from nothing
};

// Stands among a card's actions for a sweep that somebody else draws: it goes on until it is removed.
class ActionRadarRdTxt : public ActionCardBase {};

// The hint for a player who is lost: beams sweep once around a box and fade behind.
// They turn red, with a click, where another card lies on the box's side. Step it once a frame.
class ActionRadarDetector : public Sweep {
public:
    // The blocks are the rectangles of the other cards.
    ActionRadarDetector(engine::Vector2 centre, std::span<const engine::Rect> blocks);

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;
    void EndAction() override { m_ShowTexRadar = false; }

private:
    struct Beam {
        float m_Alpha;
        engine::Color m_Color;
    };

    Beam CreateBeam(float degrees);

    std::deque<Beam> m_LBeam;  // oldest first
};

}  // namespace board
