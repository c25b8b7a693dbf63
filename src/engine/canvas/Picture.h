#pragma once

#include <string_view>

#include "engine/canvas/Widget.h"
#include "engine/core/Color.h"

namespace engine {

class Texture;

// A picture by name, with the borders that keep their size when it is stretched. Without a name it is a plain area.
// The name is only looked at, so keep a style as a constant.
struct PictureStyle {
    std::string_view path{};
    Insets border{};
    Color tint{};
};

// How a picture meets a rectangle of another shape.
enum class PictureFit {
    Stretch,  // Fills it and asks for no room: a plate, a background.
    Contain,  // Keeps its shape inside it, and asks for its own size: an icon.
    Cover,    // Keeps its shape and fills it; what sticks out is cut off.
};

// Where a picture that is only partly filled begins. The last goes round from the top, and knows no borders.
enum class FillFrom { Left, Right, Bottom, Top, Clockwise };

// Draws a texture over its rectangle, and stops the pointer there. Without a texture it draws nothing.
class Picture : public Widget {
public:
    using WithoutFrameHooks = Picture;

    explicit Picture(const PictureStyle& style = {}, PictureFit fit = PictureFit::Stretch);

    const Texture* GetTexture() const { return m_Texture; }

    // These two keep the border and the tint.
    void SetTexture(const Texture* texture);
    void SetPicture(std::string_view path);
    // This one keeps the tint, so that a tinted button stays so while it is pressed.
    void SetSlices(const PictureStyle& style);
    void SetStyle(const PictureStyle& style);
    void SetFit(PictureFit fit);

    Wish WantedWidth() override;
    Wish WantedHeight(float width) override;
    void Draw(const CanvasPen& pen) override;
    bool StopsPointer() const override { return !passThrough; }

    Color color;
    float fillAmount = 1;
    FillFrom fillFrom = FillFrom::Left;
    bool passThrough = false;

private:
    void DrawSlices(const CanvasPen& pen, const Rect& box, const Rect& shown) const;

    const Texture* m_Texture = nullptr;
    Insets m_Border;
    PictureFit m_Fit;
};

}  // namespace engine
