#include "gui/text/FontUtility.h"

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

void NonLatinFontTextUpdater::Start() {
    Label* text = Object().GetComponent<Label>();
    if (text && m_Status) FontUtility::SetSystemFont(m_Status->GetCurrentLanguage(), latinFont, nonLatinFont, {text});
}

}  // namespace gui
