#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace equation {

// Looks for one simple cause of a wrong step, and names the card responsible.
// It compares the terms of the two lines up to sign, and changes neither.
// Where two or more cards are suspect it names none: a wrong hint is worse than no hint.
class CommonErrorBase {
public:
    using Marks = std::vector<engine::Rect>;

    virtual ~CommonErrorBase() = default;

    // Whether this kind of error explains how the player's line differs from its source.
    virtual bool CheckError(const CardLine* source, const CardLine* player) = 0;
    // After a check that answered true: appends the card's place to the marks of the line that it belongs to.
    virtual void GetErrorResult(Marks& onBoard, Marks& inHistory) const = 0;

protected:
    const Card* m_Culprit = nullptr;
};

// One side has gained a term. A 0 doesn't count.
class ErrorElementAddition : public CommonErrorBase {
public:
    bool CheckError(const CardLine* source, const CardLine* player) override;
    void GetErrorResult(Marks& onBoard, Marks& inHistory) const override;
};

// One side has lost a term, which is marked in the line before. A 0 doesn't count.
class ErrorMissedElement : public CommonErrorBase {
public:
    bool CheckError(const CardLine* source, const CardLine* player) override;
    void GetErrorResult(Marks& onBoard, Marks& inHistory) const override;
};

// A term has changed its sign on its side, or crossed the equal sign without changing it.
class ErrorWrongSign : public CommonErrorBase {
public:
    bool CheckError(const CardLine* source, const CardLine* player) override;
    void GetErrorResult(Marks& onBoard, Marks& inHistory) const override;
};

}  // namespace equation
