#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Ref.h"

namespace engine {
class GUITexture;
class SceneObject;
}  // namespace engine

namespace play {

// The pictures of a win popup: a copy of a template whose children are screen pictures laid out for 1024 x 768.
// They start hidden, and go with this object or with their scene, whichever ends first.
// Ask for a picture only while they exist.
class PopupPictures {
public:
    // The beat of a popup, in seconds: a star flies for one beat, and the next one follows.
    static constexpr float kTempo = 0.2f;

    explicit PopupPictures(std::string_view templatePath);
    PopupPictures(const PopupPictures&) = delete;
    PopupPictures& operator=(const PopupPictures&) = delete;
    ~PopupPictures();

    bool Exists() const { return static_cast<bool>(m_Root); }
    // Throws when the template has no such picture.
    engine::GUITexture& operator[](std::string_view name) const;
    // Where the picture is, in device pixels with y down.
    engine::Rect PlaceOf(std::string_view name) const;

    void HideAll();
    // Puts every picture in its place, whole in a window of any shape. Called in every pass, it follows a resize.
    void FitToWindow();
    // After FitToWindow: shows the stars that are won and due by `elapsed` seconds, and moves those still in flight.
    void FlyStarsIn(std::span<const std::string_view> stars, int starsWon, float elapsed);

private:
    struct Picture {
        engine::Ref<engine::GUITexture> element;
        engine::Rect designInset;
    };

    engine::Ref<engine::SceneObject> m_Root;
    std::vector<Picture> m_Pictures;
};

}  // namespace play
