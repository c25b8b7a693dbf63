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
};

}  // namespace gui
