/*
 * Sets the face of labels and world texts by the script of a language, and keeps one label up to
 * date. The component compares the language in `LateUpdate` with the one it saw last, and sets the
 * face only when they differ. `Inject` has to run before that, since the status is read without a
 * check.
 */
#include "gui/text/FontUtility.h"

#include <utility>

#include "engine/canvas/Label.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/AppStatusManager.h"
#include "gui/text/TextManager.h"
#include "gui/text/TextMesh.h"

namespace gui {

using namespace engine;

void FontUtility::SetSystemFont(Language language, FontFace latinFont, FontFace nonLatinFont,
                                std::initializer_list<Label*> texts) {
    for (Label* text : texts) {
        // The whole style is read, changed in one field and set again, so the label keeps its
        // other properties.
        TextStyle style = text->Style();
        style.face = TextManager::IsLatinLanguage(language) ? latinFont : nonLatinFont;
        text->SetStyle(style);
    }
}

void FontUtility::SetSystemFont(Language language, FontFace latinFont, FontFace nonLatinFont,
                                std::initializer_list<TextMesh*> meshes) {
    for (TextMesh* mesh : meshes) mesh->face = TextManager::IsLatinLanguage(language) ? latinFont : nonLatinFont;
}

void NonLatinFontTextUpdater::Inject(Container& container) {
    m_Status = &container.Resolve<AppStatusManager>();
}

void NonLatinFontTextUpdater::LateUpdate() {
    const Language language = m_Status->GetCurrentLanguage();
    // Stores the new language and compares the old one in a single step. The member starts as
    // `Max`, so the first real language always counts as a change.
    if (std::exchange(m_Language, language) == language) return;
    FontUtility::SetSystemFont(language, latinFont, nonLatinFont, {Object().GetComponent<Label>()});
}

}  // namespace gui
