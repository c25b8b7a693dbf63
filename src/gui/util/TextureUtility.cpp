#include "gui/util/TextureUtility.h"

#include "engine/core/Errors.h"
#include "engine/core/Logger.h"
#include "engine/graphics/Texture.h"

namespace gui {

using engine::Texture;

void TextureUtility::LoadFromBytes(const Texture*& slot, std::string_view resourceName, DoUponMissing doUponMissing) {
    const bool isOptional = doUponMissing == DoUponMissing::IGNORE;
    if (const Texture* loaded = isOptional ? Texture::TryLoad(resourceName) : Texture::Load(resourceName)) {
        DestroyTex(slot);
        slot = loaded;
    } else if (doUponMissing == DoUponMissing::FAIL) {
        engine::Logger("TextureUtility").Error("Could not load texture {0}", resourceName);
        throw engine::InvalidOperationError(fmt::format("Failed to load texture {}", resourceName));
    }
}

void TextureUtility::DestroyTex(const Texture*& slot) {
    Texture::Destroy(slot);
    slot = nullptr;
}

}  // namespace gui
