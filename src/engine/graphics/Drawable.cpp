#include "engine/graphics/Drawable.h"

#include <algorithm>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace engine {

void Drawable::DrawAll(DrawList& list) {
    const std::vector<Camera*> cameras = Camera::All();
    if (cameras.empty()) return;
    list.background = cameras.front()->m_BackgroundColor;
    DrawSeenBy({cameras.begin(), cameras.end()}, list);
}

void Drawable::DrawSeenBy(const std::vector<const Camera*>& cameras, DrawList& list) {
    std::vector<Drawable*> drawables = Scenes::FindComponents<Drawable>();
    std::ranges::stable_sort(drawables, {}, &Drawable::RenderQueue);
    for (const Drawable* drawable : drawables) {
        const int layer = dynamic_cast<const Component&>(*drawable).Object().m_Layer;
        const auto camera = std::ranges::find_if(cameras, [layer](const Camera* each) { return each->Sees(layer); });
        if (camera != cameras.end()) drawable->Draw(**camera, list);
    }
}

}  // namespace engine
