/*
 * Turns lists of pictures, texts and arrows, and one sound, into a group of actions that run side
 * by side. StartAction has the virtual PrepareAction build the group and then starts it, so a
 * subclass can fill the lists there before it calls the base version. The lists outlive the start,
 * and a second start builds the same group anew. EndAction empties them together with the group.
 */
#include "tutorials/MthTutoTextArrow.h"

#include <utility>

#include "actions/Compose.h"
#include "engine/graphics/Texture.h"
#include "gui/screen/GUIUtility.h"

namespace tutorials {

using namespace actions;
using namespace engine;

namespace {

// Words stand straight on the ground, which has every lightness: dark on pale, as in a speech bubble.
class ActionShowOutlinedText final : public ActionShowText {
public:
    using ActionShowText::ActionShowText;

    // Draws the text eight times in kPaper, each time shifted by an entry of kOutline, and then
    // once on top in its own colour. Position and colour are changed in place for this, so both
    // must be put back, or the text would drift and lose its colour from frame to frame.
    bool OnGUI() override {
        const Vector2 place = m_Pos;
        const Color color = std::exchange(m_TextColor, kPaper);
        for (const Vector2 shift : kOutline) {
            m_Pos = place + shift * (0.8f * gui::GUIUtility::GetScreenRefRatio());
            ActionShowText::OnGUI();
        }
        m_Pos = place;
        m_TextColor = color == kNoTint ? kInk : color;
        const bool isRunning = ActionShowText::OnGUI();
        m_TextColor = color;
        return isRunning;
    }

private:
    static constexpr Color kInk = Color::FromHex(0x272a52);
    static constexpr Color kPaper = Color::FromHex(0xfff6e2);
    static constexpr Vector2 kOutline[] = {{-2, 0},        {2, 0},        {0, -2},    {0, 2.5f},
                                           {-1.5f, -1.5f}, {1.5f, -1.5f}, {-1.5f, 2}, {1.5f, 2}};
};

std::shared_ptr<ActionShowTexture> Animate(const MthTutoTextArrow::ShowTexture& entry) {
    const auto [rest, way, restAgain] = entry.m_Phases;
    auto action = Make<ActionShowTexture>(entry.m_StartPos, entry.m_EndPos, entry.m_Zoom, entry.m_Tex, way,
                                          entry.m_IsPingPong ? Travel::PingPong : Travel::OneWay);
    std::vector<PosTarget>& keyFrames = action->m_LPosTarget;
    keyFrames.resize(1);
    for (const auto& [seconds, place] :
         {std::pair{rest, entry.m_StartPos}, {way, entry.m_EndPos}, {restAgain, entry.m_EndPos}}) {
        // A phase of no length gets no key frame. The others add up: 0.333, 0.666 and 0.333 s give
        // frames at 0.333, 0.999 and 1.332 s after the first, and the last one sets the total
        // duration.
        if (seconds <= 0) continue;
        keyFrames.push_back({.m_P = place, .m_Zoom = entry.m_Zoom, .m_Time = keyFrames.back().m_Time + seconds});
    }
    action->m_TotalDuration = keyFrames.back().m_Time;
    action->SetAlphaValues(entry.m_StartAlpha, entry.m_EndAlpha);
    return action;
}

}  // namespace

MthTutoTextArrow::ShowTexture MthTutoTextArrow::ShowTexture::Filling(const Rect& where, const Texture* picture) {
    const Vector2 size = SizeOf(picture);
    // A rectangle 300 wide and a picture 100 wide give a horizontal zoom of 3. The end position
    // isn't set, so it equals the start and the picture stands still.
    return {.m_Tex = picture,
            .m_StartPos = where.Position(),
            .m_Zoom = {DivideOr(where.width, size.x, 0), DivideOr(where.height, size.y, 0)}};
}

void MthTutoTextArrow::Clear() {
    // m_SoundName is kept: the moving hand calls this from PrepareAction, when its sound is
    // already set.
    m_LText.clear();
    m_LArrow.clear();
    m_LTexture.clear();
    m_ActionParallel = Parallel();
}

void MthTutoTextArrow::StartAction() {
    MthTutoBase::StartAction();
    PrepareAction();
    m_ActionParallel->StartAction();
}

void MthTutoTextArrow::EndAction() {
    MthTutoBase::EndAction();
    Clear();
}

void MthTutoTextArrow::PrepareAction() {
    m_ActionParallel = Parallel();
    for (const ShowTexture& picture : m_LTexture) {
        // Each pass replaces the one before, so a subclass that follows a picture must add that
        // one last.
        m_CurrentActionShowTexture = Animate(picture);
        AddToGroup(m_CurrentActionShowTexture, picture.m_DelayBeforeAction);
    }
    for (const Text& text : m_LText) {
        auto action = Make<ActionShowOutlinedText>(text.m_TextePos, text.m_SkinType, text.m_SkinSize, text.m_Texte,
                                                   FOREVER, text.m_TextColor,
                                                   text.m_LetterByLetter ? Reveal::LetterByLetter : Reveal::AtOnce);
        action->m_TexteAlpha = text.m_TexteAlpha;
        AddToGroup(std::move(action), text.m_Delay);
    }
    for (const Arrow& arrow : m_LArrow) {
        const Texture* picture = Texture::Load(arrow.m_ArrowName);
        if (!picture) continue;
        AddToGroup(Make<ActionShowTexture>(arrow.m_ArrowPos, Vector2{1, 1}, picture, FOREVER, arrow.m_TextColor),
                   arrow.m_Delay);
    }
    if (!m_SoundName.empty()) m_ActionParallel->AddAction(actions::Sound(m_SoundName));
}

void MthTutoTextArrow::AddToGroup(ActionPtr action, float delay) {
    // With m_WaitBeforeText at 0.7, a delay of 0.5 waits 1.2 s, while 0 doesn't wait at all. This
    // holds for pictures too.
    m_ActionParallel->AddAction(Serie({delay > 0 ? Wait(delay + m_WaitBeforeText) : nullptr, std::move(action)}));
}

}  // namespace tutorials
