/*
 * Loads flags from their resource paths when asked, and follows the links between locales. Nothing
 * is kept here between calls.
 */
#include "framework/localization/Glocale.h"

#include "engine/graphics/Texture.h"

namespace framework {

using namespace engine;

namespace {

const Texture* LoadFlag(const std::string& path) {
    return path.empty() ? nullptr : Texture::Load(path);
}

}  // namespace

const Texture* Glocale::FlagSmall() const {
    return LoadFlag(flagSmall);
}

const Texture* Glocale::FlagMedium() const {
    return LoadFlag(flagMedium);
}

const Texture* Glocale::FlagBig() const {
    return LoadFlag(flagBig);
}

std::vector<const Glocale*> Glocale::Chain() const {
    std::vector<const Glocale*> chain;
    // Starts with this locale, so the result is never empty. "fr-FR" based on "en-US" gives those
    // two in that order. A loop in the bases would never end.
    for (const Glocale* link = this; link; link = link->baseLocale) chain.push_back(link);
    return chain;
}

std::vector<const Glocale*> LocaleSettings::DownloadableLocales() const {
    std::vector<const Glocale*> downloadable;
    // A remote entry without a locale puts a null pointer into the result.
    for (const RemoteLocale& remote : remoteLocales) downloadable.push_back(remote.locale);
    return downloadable;
}

}  // namespace framework
