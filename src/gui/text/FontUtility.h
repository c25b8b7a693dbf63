#pragma once

#include <initializer_list>

#include "engine/graphics/Font.h"
#include "engine/scene/Component.h"
#include "gui/text/Language.h"

namespace engine {
class Label;
}

namespace gui {

class AppStatusManager;
class TextMesh;

// Gives texts one of two faces, by the script of a language.
namespace FontUtility {

void SetSystemFont(Language language, engine::FontFace latinFont, engine::FontFace nonLatinFont,
                   std::initializer_list<engine::Label*> texts);
void SetSystemFont(Language language, engine::FontFace latinFont, engine::FontFace nonLatinFont,
                   std::initializer_list<TextMesh*> meshes);

}  // namespace FontUtility

// Does that for the label of its object and the player's language, and again whenever that changes.
class NonLatinFontTextUpdater : public engine::Component {
public:
    explicit NonLatinFontTextUpdater(engine::FontFace latin = engine::FontFace::Title) : latinFont(latin) {}

    void Inject(engine::Container& container) override;

    engine::FontFace latinFont;
    engine::FontFace nonLatinFont = engine::FontFace::NonLatin;

private:
    void OnEnable() override { LateUpdate(); }
    void LateUpdate() override;

    const AppStatusManager* m_Status = nullptr;
    Language m_Language = Language::Max;
};

}  // namespace gui
