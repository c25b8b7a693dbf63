#pragma once

#include <gmock/gmock.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Node.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"

namespace test {

inline constexpr engine::TextStyle kPlainText{.size = 20};

// A bench with one canvas on it. At 1024 x 768 a unit is a pixel.
class Stage : public TestBench {
public:
    explicit Stage(engine::ui::Nodes children, BenchSettings settings = {})
        : TestBench(settings), m_Canvas(Show("Canvas", engine::depth::kHostScreen, std::move(children))) {}

    // The path may not skip levels, but also finds what is hidden.
    template <class T = engine::CanvasRect>
    T& Get(std::string_view path = {}) const {
        return engine::ui::Node::Get<T>(m_Canvas, path);
    }
    // Device pixels, y down.
    engine::Rect Box(std::string_view path) const { return Get(path).Pen().Bounds(); }

    engine::SceneObject& Show(std::string name, int depth, engine::ui::Nodes children) {
        engine::SceneObject& canvas =
            Mount(engine::ui::Layer(std::move(name), depth, std::move(children)), engine::Scenes::Kept());
        RunFrames();
        return canvas;
    }

private:
    engine::SceneObject& m_Canvas;
};

// A plain area that stops the pointer.
inline engine::ui::Node Block(std::string name, engine::Length width = {}, engine::Length height = {}) {
    return engine::ui::Stack(std::move(name)).Plate({}).Size(width, height);
}

}  // namespace test
