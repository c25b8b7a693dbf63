#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/canvas/Button.h"
#include "framework/kit/Theme.h"

namespace framework::kit {

// The pictures of something that can be pressed.
struct FacePictures {
    std::string_view normal;
    std::string_view pressed;
    std::string_view off;
    // For a toggle.
    std::string_view on{};
    engine::Insets border{};
    // How far what stands on it goes down with a press.
    float depth = 4;
    std::optional<Color> wordsWhenOn{};
};

inline constexpr FacePictures kPaperFace{
    "Kit/ButtonPaper", "Kit/ButtonPaperPressed", "Kit/ButtonOff", {}, border::kButton};
inline constexpr FacePictures kPlainFace{
    "Kit/ButtonText", "Kit/ButtonTextPressed", "Kit/ButtonText", {}, border::kButton, 0};
inline constexpr FacePictures kRoundPaperFace{"Kit/RoundPaper", "Kit/RoundPaperPressed", "Kit/RoundOff"};
inline constexpr FacePictures kRowFace{"Kit/Row", "Kit/RowPressed", "Kit/RowOff", "Kit/RowSelected", border::kRow};
inline constexpr FacePictures kTileFace{"Kit/Tile", "Kit/TilePressed", "Kit/TileOff", kChosenTile.path, border::kTile};
inline constexpr FacePictures kCardFace{kCard.path, kCard.path, kOffCard.path, kChosenCard.path, border::kRow, 0};

// Shows the state of a button or toggle on its object's picture: its object's own, else the nearest that holds it.
// Pressed, it sinks at once.
// Off, it is flat and untinted, and its words and its child "Sign" are grey; they get their own colours back
// afterwards.
class Face : public engine::Component {
public:
    explicit Face(const FacePictures& pictures) : m_Pictures(pictures) {}

    void SetPictures(const FacePictures& pictures);

protected:
    void OnCreate() override;

private:
    void Show(engine::ControlState state);
    void RecolourWords(Color color);
    void Recolour(engine::Picture& picture, Color color);

    FacePictures m_Pictures;
    engine::ControlState m_State;
    std::vector<std::function<void()>> m_Undo;
};

}  // namespace framework::kit
