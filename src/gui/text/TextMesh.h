#pragma once

#include <optional>
#include <string>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"
#include "gui/text/FontManager.h"
#include "gui/text/Language.h"

namespace gui {

// A text that stands in the world, centred on its object, and grows with that object's scale.
// It takes the font that suits the player's language, and stays sharp at any size.
// It is drawn in the GUI pass, so over every picture of the scene, when a camera sees its layer. It and its two helpers
// are for scenes with signs in their world; none of ours has any.
class TextMesh : public engine::Component {
public:
    // In world units.
    float Width() const;

    std::string text;
    FontManager::Type fontType = FontManager::Type::Tuto;
    std::optional<engine::FontFace> face;  // In the place of the one that suits the language.
    float characterSize = 0.5f;            // The height of the letters in world units, before scaling.
    engine::Color color{1, 1, 1, 1};

private:
    void OnGUI() override;

    float LetterHeight() const;
    engine::GUIStyle StyleOfSize(int pixels) const;
};

// Keeps the `TextMesh` of its object in the player's language, broken into lines.
class TextMeshLocalizer : public engine::Component {
public:
    void SetText(std::string_view text);

    std::string Key;
    int NbrMaxCharPerLine = 40;
    bool m_UseTextMgr = true;  // False leaves the text to `SetText`.

private:
    void Start() override { Translate(); }
    void Update() override;

    void Translate();

    Language m_LastTextMgrLanguage = Language::Max;
};

// Shrinks the `TextMesh` of its object, when it starts, until the text is no wider than its place.
class TextMeshConstraints : public engine::Component {
public:
    // In world units.
    explicit TextMeshConstraints(float targetWidth) : m_TargetWidth(targetWidth) {}

private:
    void Start() override;

    float m_TargetWidth;
};

}  // namespace gui
