/*
 * Shows the chapters as a row of islands and scrolls it by one shared value, m_T, where 0 centres
 * the first island and 1 the last. Update turns the finger into m_T and then lays out sea, islands
 * and creatures from it, while FixedUpdate lets the scroll slide on, stirs the bobbing and adds
 * the next creature. OnGUI draws the captions over that layout. A tap goes through OnRelease to
 * Choose, which starts the chapter before it loads the level menu. Inject has to come first, since
 * InternalAwake already reads the progress.
 */
#include <fmt/core.h>

#include <array>

#include "engine/core/Errors.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/PrefMgr.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/ProgressionManager.h"
#include "profiles/model/Profile.h"
#include "shell/hosts/AvatarOfPlayer.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/MenuPlates.h"
#include "shell/menus/ScMenuChapBase.h"
#include "shell/title/IntroMenu.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

constexpr int NB_ISLANDS = ChapterManager::NB_ISLANDS;
constexpr float kIslandsPerScreen = 2;
// The way from the first island to the last, in window widths. Ten islands, two to a screen, would
// give 9 / 2 = 4.5.
constexpr float kScreensToScroll = (NB_ISLANDS - 1) / kIslandsPerScreen;
constexpr float kSecondsBetweenCreatures = 0.1f;

constexpr float kMostScreensMovedByATap = 1.0f / 12;

// Screen pictures double their colour.
constexpr Color kSleepingTint{0.3f, 0.32f, 0.42f, 0.5f};
constexpr Color kChosenTint{0.5f, 0.38f, 0.32f, 1};

// A picture of the 1024 x 768 design, at the size it has in this window.
Vector2 SizeOnScreen(const Texture* picture) {
    return GUIUtility::AdaptToScreenRectKeepRatio(Rect::At({}, SizeOf(picture))).Size();
}

// The archipelago: one island for each chapter, with its creature or a padlock. A tap opens the level menu.
// Left alone the islands bob on the water, and the creatures appear one after the other.
class ScMenuChap final : public ScMenuChapBase {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Services = &container;
        container.Fill(m_Profile, m_ChapterBank, m_Chapters, m_Progress);
        m_Avatar = AvatarOfPlayer(container);
        // Start reads the current island under this key and OnRelease writes it, so each bundle
        // keeps its own place.
        m_BundleKey = container.Resolve<ILevelBundleManager>().GetCurrentLevelBundleKey();
    }

private:
    struct Island {
        Ref<GUITexture> ground;
        // Null until AddOneSkelk reaches this island.
        Ref<GUITexture> creature;
        // It drifts round its place on a circle whose radius wanders.
        float m_Theta = 0;
        // In pixels. Nothing bounds it, and below zero it puts the island on the opposite side of
        // its circle.
        float m_Radius = 5;
        float m_VRadius = 0;
    };

    void InternalAwake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void OnGUI() override;
    float ConvertXToT(float travel, float t0) const override;

    void OnRelease(const Swipe::Release& release);
    void Choose(int index);
    void AddOneSkelk();
    void SetGUIPosition();
    float MiddleOfIsland(int index) const;
    Progression& Progress() const { return m_Progress->Progression(); }

    Container* m_Services = nullptr;
    const profiles::IProfile* m_Profile = nullptr;
    ChapterBank* m_ChapterBank = nullptr;
    ChapterManager* m_Chapters = nullptr;
    ProgressionManager* m_Progress = nullptr;
    std::string m_BundleKey;
    const Texture* m_Avatar = nullptr;

    Ref<GUITexture> m_Fondall;
    std::array<Island, NB_ISLANDS> m_AIle;
    int m_CreaturesShown = 0;
    float m_DelayTime = 0;
};

void ScMenuChap::InternalAwake() {
    CreateBackButton("Intro");
    CreateOptionsButton();
    m_Fondall = SceneObject::Find("Fondall")->GetComponent<GUITexture>();
    for (int i = 0; i < NB_ISLANDS; ++i) {
        // Object names count from 1, indices from 0. Neighbours start 108 degrees apart, so that
        // they do not bob in step.
        m_AIle[i] = {.ground = SceneObject::Find(fmt::format("ile{}", i + 1))->GetComponent<GUITexture>(),
                     .m_Theta = i * kPi * 3 / 5,
                     .m_VRadius = Random::Range(-0.1f, 0.1f)};
        if (!ChapterIsOpen(Progress(), i)) {
            m_AIle[i].ground->color = kSleepingTint;
        }
    }
    m_DelayTime = Time::Now() + kSecondsBetweenCreatures;
}

void ScMenuChap::Start() {
    // The inverse of the rounding in OnRelease. With ten islands, index 3 gives 3 / 9, which puts
    // that island in the middle.
    m_T = static_cast<float>(m_Chapters->GetCurrentIsland(m_BundleKey)) / (NB_ISLANDS - 1);
    Swipe::ListenToAnyFinger();
    IntroMenu::PlayMenuMusic();
    sceneToLoadBackOnReturn = "ScMenuChap";
    SetGUIPosition();
}

void ScMenuChap::FixedUpdate() {
    if (IsLeavingScene()) {
        return;
    }
    RecomputeOffsetAndSpeed();
    AddOneSkelk();
    for (Island& island : m_AIle) {
        island.m_Theta += 2 * kPi / 1000;
        // The decay bounds the speed: pushes of 0.03 in a row lead towards 0.03 / (1 - 0.8) = 0.15
        // pixels a step.
        island.m_VRadius = 0.8f * island.m_VRadius + Random::Range(-0.03f, 0.03f);
        island.m_Radius += island.m_VRadius;
    }
}

void ScMenuChap::Update() {
    // When InternalUpdate answers true the finger is not followed, but the layout still is
    // renewed. It comes last, to use the m_T that the finger has just set.
    if (!InternalUpdate()) {
        if (const auto release = UpdateMouse()) OnRelease(*release);
    }
    SetGUIPosition();
}

void ScMenuChap::OnGUI() {
    Menu::OnGUI();
    if (IsLeavingScene()) {
        return;
    }
    Progression::Bundle& bundle = Progress().GetOrCreateBundle();
    // This takes the first island's height and not its place, so the captions keep still while the
    // islands bob. A ground 200 pixels high puts them 136 from the middle.
    const float captionY = GUIUtility::DeviceSize().y / 2 + m_AIle.front().ground->pixelInset.height * 0.68f;
    // A caption arrives with its creature, and the bank may hold fewer chapters than there are
    // islands.
    for (int i = 0; i < std::min(m_CreaturesShown, m_ChapterBank->GetNbChapter()); ++i) {
        if (const Progression::Chapter& chapter = bundle.GetOrCreateChapter(i);
            chapter.lockState != LockState::Locked) {
            DrawPlate({MiddleOfIsland(i), captionY}, TextManager::Instance().Get("MenuChap.ChapterX", i + 1),
                      fmt::format("{}/{}", chapter.Stars(), m_ChapterBank->chapters[i].starMax));
        }
    }
    DrawStarTotal(bundle.Stars(), m_Avatar);
    ButtonManager::Instance().OnGUI();
    RenderPopupCamera();
}

float ScMenuChap::ConvertXToT(float travel, float t0) const {
    // This keeps the islands under the finger. With 4.5 screens to scroll, 450 pixels on a window
    // 1000 wide add 0.1 to m_T, and that moves the islands by 0.1 * 4.5 * 1000 = 450 pixels.
    return ScMenuChapBase::ConvertXToT(travel / kScreensToScroll, t0);
}

void ScMenuChap::OnRelease(const Swipe::Release& release) {
    // Done for swipes as well as taps, and before Choose can leave the scene.
    m_Chapters->SetCurrentIsland(RoundToInt(m_T * (NB_ISLANDS - 1)), m_BundleKey);
    const bool hasMoved = std::abs(release.scrolled) * kScreensToScroll > kMostScreensMovedByATap;
    const Vector2 at = release.position;
    const auto hit = std::ranges::find_if(m_AIle, [&](auto& is) { return is.ground->HitTest({at.x, at.y}); });
    if (release.isTap && !hasMoved && hit != m_AIle.end()) {
        Choose(static_cast<int>(hit - m_AIle.begin()));
    }
}

void ScMenuChap::Choose(int index) {
    if (!ChapterIsOpen(Progress(), index)) {
        PlayLockedSound();
        return;
    }
    PlayClickButtonSound();
    // The bank may end before the islands do. Such an index has no chapter to start, so the scene
    // that the level menu goes back to is loaded instead.
    if (index >= m_ChapterBank->GetNbChapter()) {
        LoadScene(PrefMgr::m_Game_MenuChapitre);
        return;
    }
    // A broken chapter raises its error here, and the menu stays as it is.
    if (Guarded("opening a chapter", [&] { StartChapter_LL(*m_Services, index); })) {
        // A quick tap can come before the creature has appeared.
        if (const Ref<GUITexture> creature = m_AIle[index].creature) {
            creature->color = kChosenTint;
        }
        LoadScene("ScMenuLevel" + PrefMgr::m_Game_Suffix);
    }
}

// One at a time, so that no frame has to draw ten new pictures.
void ScMenuChap::AddOneSkelk() {
    if (m_CreaturesShown == NB_ISLANDS || Time::Now() < m_DelayTime) {
        return;
    }
    // Time and count move on before the load, so a picture that fails to load is not tried again
    // at the next step.
    m_DelayTime = Time::Now() + kSecondsBetweenCreatures;
    const int index = m_CreaturesShown++;
    // Index 2 with last unlocked level 4 gives "SkelksDemi/L3_04".
    const std::string name = ChapterIsOpen(Progress(), index)
                                 ? fmt::format("SkelksDemi/L{}_0{}", index + 1,
                                               FindLastUnlockedLevelIndexForChapter(*m_Profile, Progress(), index))
                                 : "Images/fond/kadna";
    const Texture* const picture = Texture::Load(name);
    if (!picture) {
        throw FileNotFoundError("Resource '" + name + "' not found");
    }
    SceneObject& creature = SceneObject::Create(fmt::format("skelk{}", index + 1));
    // One above the ground, to be drawn over it. SetGUIPosition gives the picture its inset at the
    // next Update.
    creature.m_LocalPosition = m_AIle[index].ground->Object().m_LocalPosition + Vector3{0, 0, 1};
    m_AIle[index].creature = GUITexture::AddTo(creature, picture, {});
}

// Everything is placed afresh from the window's size, so a resize needs no care.
void ScMenuChap::SetGUIPosition() {
    const Vector2 window = GUIUtility::DeviceSize();
    // The far sea passes more slowly than the islands, and keeps a margin for the bounce at either end.
    const Vector2 sea = SizeOnScreen(m_Fondall->texture);
    const float margin = sea.x / 40;
    // A sea 2000 wide in a window of 1000 has a margin of 50 and runs from -50 to -950. At the
    // slide's limits of -0.05 and 1.05 it reaches -5 and -995, still inside the clamp below, which
    // keeps the window covered during a longer drag.
    const float seaX = -margin - m_T * (sea.x - window.x - 2 * margin);
    m_Fondall->pixelInset = Rect::At({Clamp(std::floor(seaX), window.x - sea.x, 0), 0}, sea);

    for (int i = 0; i < NB_ISLANDS; ++i) {
        const Island& island = m_AIle[i];
        const Vector2 drift = Vector2{std::cos(island.m_Theta), std::sin(island.m_Theta)} * island.m_Radius;
        const Vector2 size = SizeOnScreen(island.ground->texture);
        const Vector2 corner = Vector2{MiddleOfIsland(i), window.y / 2} + drift - size / 2;
        island.ground->pixelInset = Rect::At({std::floor(corner.x), std::floor(corner.y)}, size);
        if (island.creature) {
            // Taken from the ground's new inset, so the creature bobs with its island.
            island.creature->pixelInset =
                Rect::Around(island.ground->pixelInset.Center(), SizeOnScreen(island.creature->texture));
        }
    }
}

float ScMenuChap::MiddleOfIsland(int index) const {
    // For m_T = index / (NB_ISLANDS - 1) the last two terms cancel and the island is centred. Its
    // neighbours then lie half a window away, at the edges.
    return GUIUtility::DeviceSize().x * (0.5f + index / kIslandsPerScreen - m_T * kScreensToScroll);
}

// The name serves as object name and file name, and InternalAwake searches for it, so all three
// must change together.
void AddPicture(Scene& scene, const std::string& name, float z) {
    SceneObject& object = scene.CreateObject(name);
    object.m_LocalPosition.z = z;
    GUITexture::AddTo(object, Texture::Load("Scenes/ScMenuChap/" + name), {});
}

const SceneEntry entry{"ScMenuChap", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           AddPicture(scene, "Fondall", 0);
                           for (int number = 1; number <= NB_ISLANDS; ++number) {
                               AddPicture(scene, fmt::format("ile{}", number), 1);
                           }
                           scene.CreateObject("Menu").AddComponent<ScMenuChap>();
                       }};

}  // namespace
}  // namespace shell
