#pragma once

#include <string>

#include "engine/graphics/Texture.h"

// The icons of the family's apps. For products that keep them by the apps' names; ours names them in its
// `FamilyCatalogue`.
namespace hub::AppIconLibrary {

// None for an app that has none.
inline const engine::Texture* Get(const std::string& bundleId) {
    return engine::Texture::TryLoad("AppIcons/" + bundleId);
}

}  // namespace hub::AppIconLibrary
