#include "hub/screens/launchpad/LaunchpadAppItem.h"

#include "hub/core/TovariFamilyManager.h"

namespace hub {

std::string LaunchpadAppItem::GetDisplayName() const {
    std::string name = TovariFamilyManager::Instance()->LocalizeText("launchpad_menu_" + iOSBundleId + "_app_name");
    if (name.empty()) name = "Vantle!";
    return name.substr(0, name.find(" by"));
}

void LaunchpadAppItem::Fields(engine::FieldList& field) {
    AppItem::Fields(field);
    field("learnMoreButtonColor", learnMoreButtonColor);
    field("logo", logo);
    field("island", island);
    field("ageSpan", ageSpan);
    field("appIcon", appIcon);
    field("screenshotIds", screenshotIds);
}

}  // namespace hub
