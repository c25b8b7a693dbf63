/*
 * Holds a copy of a popup template and lays its pictures out for the current window. The
 * constructor records every inset as designed, and FitToWindow computes from that record, so
 * calling it again and again doesn't add up. FlyStarsIn shifts the stars from their fitted places,
 * which is why FitToWindow has to run before it in every pass.
 */
#include "play/win/PopupPictures.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/graphics/GUITexture.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/GUIUtility.h"

namespace play {

using namespace engine;

namespace {

// From a star's place to where it sets off, in device pixels with y up.
constexpr Vector2 kStarFlight{200, -600};
constexpr const char* kStarSound = "Sons/SndEff_A_SnapDetected_star_sound";
constexpr const char* kThirdStarSound = "Sons/SndEff_A_3rd_star_sound";

}  // namespace

PopupPictures::PopupPictures(std::string_view templatePath) : m_Root(ObjectTemplate::Instantiate(templatePath)) {
    if (!m_Root) return;
    // Only direct children that carry a picture are recorded. The veil in the first edition's
    // template hangs one level deeper, so HideAll and FitToWindow leave it to its own component.
    for (const SceneObject* child : m_Root->Children()) {
        if (auto* element = child->GetComponent<GUITexture>()) m_Pictures.push_back({element, element->pixelInset});
    }
    HideAll();
    FitToWindow();
}

PopupPictures::~PopupPictures() {
    if (m_Root) m_Root->Destroy();
}

GUITexture& PopupPictures::operator[](std::string_view name) const {
    for (const Picture& picture : m_Pictures) {
        if (picture.element && picture.element->Object().Name() == name) return *picture.element;
    }
    throw MissingObjectError(fmt::format("The win popup has no picture \"{}\"", name));
}

Rect PopupPictures::PlaceOf(std::string_view name) const {
    const Rect place = (*this)[name].GetScreenRect();
    return Rect::Around(gui::GUIUtility::FlipY(place.Center()), place.Size());
}

void PopupPictures::HideAll() {
    // The pictures may have gone with their scene by the time a menu closes.
    if (!Exists()) return;
    for (const Picture& picture : m_Pictures) picture.element->SetEnabled(false);
}

void PopupPictures::FitToWindow() {
    for (const Picture& picture : m_Pictures) {
        picture.element->pixelInset = gui::GUIUtility::AdaptToScreenRectKeepRatio(picture.designInset);
    }
}

void PopupPictures::FlyStarsIn(std::span<const std::string_view> stars, int starsWon, float elapsed) {
    int rank = 0;
    for (const std::string_view name : stars) {
        // Star n sets off after n beats. At 0.5 s the second has progress 0.5 / 0.2 - 2 = 0.5 and
        // is still half the flight away, {100, -300}; it lands at 0.6 s.
        const float progress = elapsed / kTempo - static_cast<float>(++rank);
        if (rank > starsWon || progress <= 0) return;

        GUITexture& star = (*this)[name];
        // Being enabled also marks the sound as played, so it is heard once until HideAll resets
        // the star.
        if (!star.IsEnabled()) {
            star.SetEnabled(true);
            gui::AudioManager::PlayClip2D(rank == 3 ? kThirdStarSound : kStarSound, 1);
        }
        star.pixelInset = star.pixelInset.Moved(kStarFlight * std::max(0.0f, 1 - progress));
    }
}

}  // namespace play
