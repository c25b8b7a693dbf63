#pragma once

#include <array>

#include "engine/core/Geometry.h"

namespace board {

// One straight piece of a crack pattern, thick at its start and thin at its end.
// Places are in reference units, angles in radians.
class FxOneCrack {
public:
    // A line that cracks may start from but never cross: a side of the seed square, or of the board.
    static FxOneCrack Edge(engine::Vector2 from, engine::Vector2 to);

    engine::Vector2 End() const;
    // Its corners, always in the same winding.
    std::array<engine::Vector2, 4> ComputePos() const;
    // Above 0 where the way from `p0` to `p1` lies clockwise of that to `p2`, as seen on the screen.
    static float ProduitVectoriel(engine::Vector2 p0, engine::Vector2 p1, engine::Vector2 p2);
    // 1 for the same direction, 0 for a right angle, -1 for the opposite.
    static float ProduitScalaire(float angle0, float angle1);
    static float ProduitScalaire(engine::Vector2 direction0, float angle1);
    // The direction halfway between two.
    static float BlendAngle(float angle0, float angle1);
    // Starting on the other one is no crossing.
    bool Intersect(const FxOneCrack& other) const;

    // A branch from a side of the seed square, away from the square's centre.
    FxOneCrack CreateRay(engine::Vector2 centre) const;
    // A branch across this piece. The second one leaves on the other side.
    FxOneCrack CreateChild();

    engine::Vector2 m_P0;
    float m_Length = 0;
    float m_Alpha = 0;   // its direction
    float m_Alpha0 = 0;  // that of its start edge
    float m_Alpha1 = 0;  // and of its end edge
    float m_Width0 = 1;  // half widths
    float m_Width1 = 1;
    float m_PrefDir = 0;  // handed down to all its branches
    int m_NbSon = 0;      // branches tried
    int m_NbSonMax = 1;

private:
    FxOneCrack Branch(engine::Vector2 start, float edgeAngle) const;
};

}  // namespace board
