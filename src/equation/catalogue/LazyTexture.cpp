/*
 * Looks a picture up by its path and stamps the result with the current epoch; raising the epoch
 * makes all stamps stale.
 */
#include "equation/catalogue/LazyTexture.h"

#include "engine/core/StaticReset.h"
#include "engine/graphics/Texture.h"

namespace equation {
namespace {

const engine::StaticReset reset{[] { LazyTexture::ForgetAll(); }};

}  // namespace

const engine::Texture* LazyTexture::Load() const {
    m_Texture = engine::Texture::Load(m_Path);
    // Stamped even when the result is null, so a missing picture is not looked up on each use.
    m_LoadedIn = s_Epoch;
    return m_Texture;
}

}  // namespace equation
