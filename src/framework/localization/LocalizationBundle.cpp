#include "framework/localization/LocalizationBundle.h"

#include "engine/core/Strings.h"

namespace framework {
namespace {

std::vector<const LocalizationBundleAsset*>& Assets() {
    static std::vector<const LocalizationBundleAsset*> assets;
    return assets;
}

}  // namespace

LocalizationBundleAsset::LocalizationBundleAsset(std::string resourcePath, Maker make)
    : m_ResourcePath(std::move(resourcePath)), m_Make(std::move(make)) {
    Assets().push_back(this);
}

LocalizationBundleAsset::~LocalizationBundleAsset() {
    std::erase(Assets(), this);
}

BundlePtr LocalizationBundleAsset::Load(std::string_view resourcePath) {
    for (const LocalizationBundleAsset* asset : Assets()) {
        if (engine::EqualsIgnoreCase(asset->m_ResourcePath, resourcePath)) return asset->m_Make();
    }
    return nullptr;
}

}  // namespace framework
