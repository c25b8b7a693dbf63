/*
 * Sizes an object to an orthographic camera's view by setting its local x and y scale. Fill
 * chooses the camera and the mode, and ScaleTo applies the factor and leaves z alone.
 */
#include "framework/scenes/FillScreen.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"

namespace framework {

using namespace engine;

void FillScreen::Fill() {
    if (m_UseMainCam) m_Cam = Camera::Main();
    if (!m_Cam) return;
    // The orthographic size is half the visible height: 5 gives 10.
    const float height = 2 * m_Cam->m_OrthographicSize;
    m_KeepRatio ? FillScreenKeepRatio_LL(height) : FillScreen_LL(height);
}

void FillScreen::LateUpdate() {
    if (m_FillAtRuntime) Fill();
}

void FillScreen::FillScreen_LL(float height) {
    const Vector2 size{height * m_Cam->Aspect(), height};
    const Vector3 outer = Object().Parent() ? Object().Parent()->WorldScale() : Vector3{1, 1, 1};
    // Dividing by the parent's scale cancels it out: a width of 20 under a parent scaled by 4
    // needs a local 5.
    ScaleTo(outer.x == 0 ? size : Vector2{size.x / outer.x, DivideOr(size.y, outer.y, size.y)});
}

void FillScreen::FillScreenKeepRatio_LL(float height) {
    const Renderer* const renderer = Object().GetComponent<Renderer>();
    // m_Mat wins over the renderer's material; without either, or without a texture, the scale
    // stays unchanged.
    const Material* const material = m_Mat || !renderer ? m_Mat : &renderer->m_Material;
    if (!material || !material->mainTexture) return;
    const Vector2 picture = material->mainTexture->Size();
    const float aspect = m_Cam->Aspect();
    ScaleTo(Vector2{height * picture.x / picture.y, height} * (aspect < 1 ? aspect * aspect : 1));
}

void FillScreen::ScaleTo(Vector2 size) {
    Object().m_LocalScale.x = size.x * m_Factor;
    Object().m_LocalScale.y = size.y * m_Factor;
}

}  // namespace framework
