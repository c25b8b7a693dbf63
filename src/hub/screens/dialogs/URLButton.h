#pragma once

#include <string>
#include <utility>

#include "engine/canvas/Button.h"

namespace hub {

// Opens a web page in the hub's language, once a parent has shown to be one. For products whose pages are full of
// links; no page of ours has one.
class URLButton : public engine::Button {
public:
    // The language stands between the two: "https://…/help" and "#prices" make "https://…/help?lang=en#prices".
    explicit URLButton(std::string url = {}, std::string location = {})
        : url(std::move(url)), location(std::move(location)) {}

    std::string url;
    std::string location;

protected:
    void OnActivated() override;
};

}  // namespace hub
