/*
 * Swaps textures in slots that belong to the caller, and shades one picture with another.
 * LoadFromBytes loads first and only then releases the old texture through DestroyTex, so a failed
 * load costs the slot nothing. CombineTexture works on pixel copies and makes a new texture from
 * them.
 */
#include "gui/util/TextureUtility.h"

#include "engine/core/Errors.h"
#include "engine/core/Logger.h"
#include "engine/graphics/Texture.h"

namespace gui {

using engine::Texture;

namespace {

const engine::Logger logger{"TextureUtility"};

}  // namespace

void TextureUtility::LoadFromBytes(const Texture*& slot, std::string_view resourceName, DoUponMissing doUponMissing) {
    logger.Debug("Loading {0} into {1}", resourceName, slot ? slot->Name() : "");
    const bool isOptional = doUponMissing == DoUponMissing::IGNORE;
    // IGNORE goes through TryLoad, the other two modes through Load. When null comes back, only
    // FAIL logs and throws here; the others return with the slot unchanged.
    if (const Texture* loaded = isOptional ? Texture::TryLoad(resourceName) : Texture::Load(resourceName)) {
        DestroyTex(slot);
        slot = loaded;
    } else if (doUponMissing == DoUponMissing::FAIL) {
        logger.Error("Could not load texture {0}", resourceName);
        throw engine::InvalidOperationError(fmt::format("Failed to load texture {}", resourceName));
    }
}

void TextureUtility::DestroyTex(const Texture*& slot) {
    // The name has to be read before the texture is destroyed.
    if (slot) logger.Debug("Destroying {0}", slot->Name());
    Texture::Destroy(slot);
    // Clearing the slot keeps its owner from drawing a texture that is gone.
    slot = nullptr;
}

const Texture* TextureUtility::CombineTexture(const Texture* base, const Texture* overlay) {
    // Equal sizes let one pair of loops index both images.
    if (!base || !overlay || base->Size() != overlay->Size()) return nullptr;
    engine::Image pixels = base->Pixels();
    const engine::Image shades = overlay->Pixels();
    for (int y = 0; y < pixels.Height(); ++y) {
        for (int x = 0; x < pixels.Width(); ++x) {
            const engine::Color under = pixels.GetPixel(x, y), over = shades.GetPixel(x, y);
            // The overlay's alpha sets the strength: base 0.4 under 0.75 gives 0.65 at alpha 1,
            // 0.525 at alpha 0.5 and stays 0.4 at alpha 0. The result keeps the alpha of the base,
            // so the outline of the picture does not change.
            pixels.SetPixel(x, y,
                            {AddColWithAlpha(under.r, over.r, over.a), AddColWithAlpha(under.g, over.g, over.a),
                             AddColWithAlpha(under.b, over.b, over.a), under.a});
        }
    }
    return Texture::FromPixels(std::move(pixels));
}

const Texture* TextureUtility::CombineTexture(std::string_view basePath, std::string_view overlayPath) {
    return CombineTexture(Texture::Load(basePath), Texture::Load(overlayPath));
}

}  // namespace gui
