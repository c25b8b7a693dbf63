#pragma once

#include <vector>

#include "board/brackets/Bracket.h"

namespace engine {
class Texture;
}

namespace board {

// Which brackets a search passes over.
struct BracketSearch {
    bool mustHoldCards = false;
    bool ignoreArmored = false;
    bool mustBeAbsorbed = false;  // find nothing unless a bubble has taken the dragged card in
};

// Knows the brackets on the screen, and which bubble is taking the dragged card in. The "cursor" is that card's
// centre: near a bubble's middle it is absorbed, further out released again, each with a sound.
// There is one for the process. A bracket that was not drawn in a frame is forgotten.
class CardFuncBracket {
public:
    using Bracket = board::Bracket;

    enum class CursorState { StartAbsorbed, Absorbed, StartReleased, Released };
    enum class Filter { All, Bubbles, Armored };

    static CardFuncBracket& GetInstance();
    ~CardFuncBracket() { ClearBracketList(); }

    std::vector<Bracket*> GetListBracket(Filter filter) const;
    static std::vector<engine::Rect> GetLKilZone(const std::vector<Bracket*>& brackets);
    // The first registered bracket within `reach` that fits and is no farther than those passed over before it.
    Bracket* FindNearestBracketAtPos(engine::Vector2 point, float reach, BracketSearch search = {}) const;

    CursorState GetCursorState() const { return m_cursorState; }
    bool IsCursorAbsorbed() const;
    bool IsCursorInteracting() const { return m_isCursorActive && m_IsCursorInteracting; }
    Bracket* GetClosestBracket() const { return m_ActiveBrkt; }
    Bracket* GetAbsorbingBracket() const { return IsCursorAbsorbed() ? m_ActiveBrkt : nullptr; }

    // See-through cards get one thin outline for both looks.
    static const engine::Texture* GetBracketTexture();
    static const engine::Texture* GetArmoredBracketTexture();

    // At the start of a level, and of any other screen that shows equations.
    void Start();
    // Once a frame: follows the dragged card.
    void Update();
    // Once a frame, after the cards are drawn.
    void OnGUI();

    void CheckAddBracket(Bracket* bracket);
    void RemoveBracket(Bracket* bracket);
    void ClearBracketList();

    void ActivateCursor(bool isActive);
    void SetDoComputeBrackets(bool doCompute);
    void ForceCursorReleasedMode();

    // So many draws of brackets, whichever they are, are still to be skipped.
    static inline int m_TemporaryStopDrawBracket = 0;

private:
    friend void OnGUIDisplayDebug(const CardFuncBracket& brackets);

    CardFuncBracket() = default;

    void ComputeBracketState(equation::Card* dragged);
    Bracket* ChooseActiveBracket(equation::Card* dragged);
    void StepCursor(float sqrDistance);

    std::vector<Bracket*> m_BracketList;
    Bracket* m_ActiveBrkt = nullptr;
    engine::Vector2 m_cursorPos;
    CursorState m_cursorState = CursorState::Released;
    float m_cursorCurrentFact = -1;  // from -1, released, to 1, absorbed
    bool m_isCursorActive = false;
    bool m_IsCursorInteracting = false;
    bool m_DoComputeBracket = true;
};

}  // namespace board
