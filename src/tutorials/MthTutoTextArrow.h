#pragma once

#include <memory>
#include <string>
#include <vector>

#include "actions/ActionShowText.h"
#include "actions/ActionShowTexture.h"
#include "tutorials/MthTutoBase.h"

namespace tutorials {

// A step that is made of lists: pictures, texts, arrows and a sound, all in reference units.
// Its start turns them into its group, in that order. Clear and the end empty them; the start doesn't.
// A step that only draws the group, and never steps it, still shows its texts and arrows on time.
class MthTutoTextArrow : public MthTutoBase {
public:
    static constexpr float FOREVER = 3000;

    struct Text {
        std::string m_Texte;                   // a key
        engine::Vector2 m_TextePos{600, 200};  // its top left corner
        float m_TexteAlpha = -3;               // the tilt about that corner, in degrees
        engine::Color m_TextColor = actions::kNoTint;
        gui::FontManager::Type m_SkinType = gui::FontManager::Type::Tuto;
        int m_SkinSize = 3;
        float m_Delay = 0;
        bool m_LetterByLetter = true;
    };

    struct Arrow {
        engine::Vector2 m_ArrowPos{600, 200};
        std::string m_ArrowName;
        engine::Color m_TextColor = actions::kNoTint;
        float m_Delay = 0;
    };

    // In seconds: at rest, on the way, at rest again.
    struct Phases {
        float m_Phase1IdleDuration = 0;
        float m_Phase2MvtDuration = FOREVER;
        float m_Phase3IdleDuration = 0;
    };

    // A picture that may move and fade. Between its first and its last moment it is opaque.
    struct ShowTexture {
        // Stretched over a rectangle.
        static ShowTexture Filling(const engine::Rect& where, const engine::Texture* picture);

        const engine::Texture* m_Tex = nullptr;  // none draws nothing
        engine::Vector2 m_StartPos{};
        engine::Vector2 m_EndPos = m_StartPos;
        Phases m_Phases{};
        float m_StartAlpha = 1;
        float m_EndAlpha = 1;
        engine::Vector2 m_Zoom{1, 1};
        float m_DelayBeforeAction = 0;
        bool m_IsPingPong = false;
    };

    MthTutoTextArrow() : MthTutoBase(Type::InGameInfo) {}

    void AddText(Text text) { m_LText.push_back(std::move(text)); }
    void AddArrow(Arrow arrow) { m_LArrow.push_back(std::move(arrow)); }
    void AddTexture(const ShowTexture& picture) { m_LTexture.push_back(picture); }
    // Nothing is drawn from now on.
    void Clear();

    void StartAction() override;
    void EndAction() override;

    std::string m_SoundName;
    float m_WaitBeforeText = 0.7f;  // comes on top of every delay but 0

protected:
    // Makes the group from the lists.
    virtual void PrepareAction();

    // That of the last picture in the list.
    std::shared_ptr<actions::ActionShowTexture> m_CurrentActionShowTexture;

private:
    void AddToGroup(actions::ActionPtr action, float delay);

    std::vector<Arrow> m_LArrow;
    std::vector<Text> m_LText;
    std::vector<ShowTexture> m_LTexture;
};

}  // namespace tutorials
