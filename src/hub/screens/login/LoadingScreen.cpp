#include "hub/screens/login/LoadingScreen.h"

#include "framework/kit/Kit.h"
#include "framework/views/Spinner.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node LoadingScreenView::Tree() {
    return ScreenLayer("LoadingScreen", {
        Embed<framework::Spinner>("Spinner").At(kCenter, {244, 0}).Size(96, 96).Or(Upright().Offset({0, -150}))
            .Into(spinner),
    });
}
// clang-format on

void LoadingScreenView::Update() {
    spinner->SetActive(std::ranges::none_of(others, [](const auto& other) { return other->Visible(); }));
}

}  // namespace hub
