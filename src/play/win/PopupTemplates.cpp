// Where the pictures of the two win popups stand. The hollows of the medals are drawn at the stars' places:
// change them together with tools/art/rewards.py.

#include <fmt/format.h>

#include <string>
#include <vector>

#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/ProfileContext.h"

namespace play {
namespace {

using namespace engine;

// Back to front, all above the scenery.
enum class Depth { Veil = 10, Halo, Medal, Star, Button };

constexpr const char* kStarPicture = "Images/MenuWin2/etoile";
constexpr const char* kButtonPicture = "Images/MenuWin2/BtnSuivant";

// `centre` counts from the middle of a 1024 x 768 screen, y down.
GUITexture& AddPicture(SceneObject& parent, std::string name, const Texture* texture, Depth depth, Vector2 centre,
                       float zoom = 1) {
    SceneObject& object = parent.CreateChild(std::move(name));
    object.SetPosition({0.5f, 0.5f, 0});
    object.m_LocalPosition.z = static_cast<float>(depth);
    const Vector2 size = texture ? texture->Size() * zoom : Vector2{};
    return GUITexture::AddTo(object, texture, Rect::Around({centre.x, -centre.y}, size));
}

// Lays dusk over the whole scenery, as strongly as the halo shines, so that the reward stands out on any island.
// Cards are drawn later and stay bright.
class Veil : public Component {
public:
    Veil(GUITexture& halo, GUITexture& veil) : m_Halo(halo), m_Veil(veil) {}

private:
    void LateUpdate() override {
        constexpr Color kDusk = Color::FromHex(0x2c2280).WithAlpha(0.7f);
        const Color& light = m_Halo->color;
        m_Veil->SetEnabled(m_Halo->IsEnabled());
        m_Veil->color = {kDusk.r * light.r, kDusk.g * light.g, kDusk.b * light.b, kDusk.a * light.a};
        m_Veil->pixelInset = Rect::Around({}, Screen::Size());
    }

    Ref<GUITexture> m_Halo;
    Ref<GUITexture> m_Veil;
};

// The equations of the practice side are written in dark ink, and keep their daylight.
void AddHalo(SceneObject& popup) {
    const bool isPractice = !gui::ProfileContext::m_IsSideA;
    const Texture* picture = Texture::Load(isPractice ? "Scenes/WinMenu/HaloPractice" : "Scenes/WinMenu/Halo");
    GUITexture& halo = AddPicture(popup, "VictoryHaloOpen", picture, Depth::Halo, {0, -110});
    if (isPractice) return;

    SceneObject& backdrop = popup.CreateChild("Backdrop");
    GUITexture& veil = AddPicture(backdrop, "Veil", Texture::White(), Depth::Veil, {});
    veil.SetEnabled(false);
    backdrop.AddComponent<Veil>(halo, veil);
}

// `starPlaces` are right of the middle.
void AddMedal(SceneObject& popup, const std::vector<float>& starPlaces) {
    const std::string name = fmt::format("Medal{}", starPlaces.size());
    AddPicture(popup, name, Texture::Load("Scenes/WinMenu/" + name), Depth::Medal, {0, 216});
    int rank = 0;
    for (const float x : starPlaces) {
        AddPicture(popup, fmt::format("EtoileM{}_{}", starPlaces.size(), ++rank), Texture::Load(kStarPicture),
                   Depth::Star, {x, 204}, 1.45f);
    }
}

void BuildFirstEdition(SceneObject& popup) {
    AddHalo(popup);
    AddMedal(popup, {0});
    AddMedal(popup, {-55, 55});
    AddMedal(popup, {-120, 0, 120});
    AddPicture(popup, "ButPlay", Texture::Load(kButtonPicture), Depth::Button, {320, 176}, 1.2f);
    AddPicture(popup, "BetterThanBest", Texture::Load("Scenes/WinMenu/Stamp"), Depth::Button, {-336, 172});
}

void BuildSecondEdition(SceneObject& popup) {
    AddPicture(popup, "VictoryRays", Texture::Load("Scenes/ScVictory/Halo"), Depth::Halo, {}, 1.8f);
    AddPicture(popup, "VictoryPic", Texture::Load("Images/Cartes/happySquirrel"), Depth::Medal, {0, -100}, 2.2f);
    for (const int rank : {1, 2, 3}) {
        AddPicture(popup, fmt::format("Etoile{}", rank), Texture::Load(kStarPicture), Depth::Star,
                   {static_cast<float>(rank - 2) * 130, 70}, 1.45f);
    }
    AddPicture(popup, "ButPlay", Texture::Load(kButtonPicture), Depth::Button, {0, 210});
}

const ObjectTemplate firstEdition{"Prefab/MenuWin", BuildFirstEdition};
const ObjectTemplate secondEdition{"Prefab/MenuWinOrvel", BuildSecondEdition};

}  // namespace
}  // namespace play
