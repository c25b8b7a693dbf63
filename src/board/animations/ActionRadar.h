#pragma once

#include <deque>
#include <span>
#include <vector>

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace board {

// The directions in which a rectangle lies as seen from a point, in degrees, and how far its nearest corner is.
struct AngleBlock {
    AngleBlock(engine::Vector2 from, const engine::Rect& rect);

    bool Holds(float degrees) const;

    float m_Alpha1;
    float m_Alpha2;
    float m_Dist = engine::kInfinity;
};

// The sweep of light that shows a won box to be alone: it turns once around the box in two seconds,
// within the box's board, and ends half a second later.
class ActionRadar : public actions::ActionBase {
public:
    // The sweep follows the card.
    void SetCardCenter(const equation::Card* card) { m_CardCenter = card; }
    // The light stops at these rectangles, as they lie from the card now, and turns red there with a click.
    void SetLBlock(std::span<const engine::Rect> blocks);

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;

private:
    const equation::Card* m_CardCenter = nullptr;
    std::vector<AngleBlock> m_LAngleBlock;
    bool m_ShowTexRadar = false;
    bool m_ColorIsWhite = true;
    float m_DistFact = 0;  // its length grows from nothing
    actions::Stopwatch m_Clock;
};

// The hint for a player who is lost: beams sweep once around a box and fade behind.
// They turn red, with a click, where another card lies on the box's side. Step it once a frame.
class ActionRadarDetector : public actions::ActionBase {
public:
    // In reference units. The blocks are the rectangles of the other cards.
    ActionRadarDetector(engine::Vector2 centre, std::span<const engine::Rect> blocks);

    void SetLBlock(std::span<const engine::Rect> blocks);

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;
    void EndAction() override { m_ShowTexRadar = false; }

    engine::Vector2 m_Center;

private:
    struct Beam {
        float m_Alpha;
        engine::Color m_Color;
    };

    Beam CreateBeam(float degrees);

    std::vector<AngleBlock> m_LAngleBlock;
    std::deque<Beam> m_LBeam;  // oldest first
    bool m_ShowTexRadar = false;
    bool m_ColorIsWhite = true;
    actions::Stopwatch m_Clock;
};

}  // namespace board
