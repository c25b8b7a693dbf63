#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"

namespace framework {

// Scales a square of one unit until it fills what a camera sees: a backdrop. Left alone it does so once, when it is
// created, for the main camera. Without a camera it does nothing. No scene of today has one.
class FillScreen final : public engine::Component {
public:
    void Fill();

    engine::Ref<engine::Camera> m_Cam;
    bool m_UseMainCam = true;
    bool m_FillAtRuntime = false;
    // That of the material's picture; left alone, of the object's renderer.
    bool m_KeepRatio = false;
    const engine::Material* m_Mat = nullptr;
    float m_Factor = 1;

private:
    void OnCreate() override { Fill(); }
    void LateUpdate() override;

    void FillScreen_LL(float height);
    void FillScreenKeepRatio_LL(float height);
    void ScaleTo(engine::Vector2 size);
};

}  // namespace framework
