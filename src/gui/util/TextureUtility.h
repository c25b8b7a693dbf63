#pragma once

#include <string_view>

namespace engine {
class Texture;
}

namespace gui {

// Fills and empties the picture slots of screens that swap large pictures.
// A picture that is missing or unreadable leaves the slot as it was.
class TextureUtility {
public:
    enum class DoUponMissing { FAIL, JUST_WARN, IGNORE };

    // Throws for a missing picture when told to `FAIL`.
    static void LoadFromBytes(const engine::Texture*& slot, std::string_view resourceName, DoUponMissing doUponMissing);
    static void DestroyTex(const engine::Texture*& slot);

    // Middle grey in `overlay` changes nothing; lighter lightens and darker darkens.
    static constexpr float AddColWithAlpha(float base, float overlay, float alpha) {
        return base + (overlay - 0.5f) * alpha;
    }
    // A new picture: the first, shaded by the second. None when one is missing or their sizes differ.
    static const engine::Texture* CombineTexture(const engine::Texture* base, const engine::Texture* overlay);
    static const engine::Texture* CombineTexture(std::string_view basePath, std::string_view overlayPath);
};

}  // namespace gui
