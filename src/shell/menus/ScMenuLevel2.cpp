/*
 * Builds one entry for each part of each level in the current chapter and lets the player pick
 * one. InternalAwake makes sure that a chapter is chosen, and Start loads its pictures and fills
 * the list, which stays unchanged afterwards, so an entry's index is also its place there. Update
 * sends a tap to Tap, which either calls Play at once or starts a padlock pulse. The action
 * manager runs the pulses, and a pulse that opens a gate leads to Play in the Update that finds it
 * ended. OnGUI reveals the tiles one after the other.
 */
#include <fmt/core.h>

#include <ranges>

#include "actions/ActionManager.h"
#include "board/SkelkTextureUtility.h"
#include "board/animations/PadlockPulses.h"
#include "board/scenery/PlayScenery.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/AudioManager.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/input/MouseFinger.h"
#include "gui/menu/Menu.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelTypeUtility.h"
#include "levels/ProgressionManager.h"
#include "shell/hosts/AvatarOfPlayer.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/MenuPlates.h"
#include "shell/menus/OneSkelk.h"

namespace shell {
namespace {

using namespace board;
using namespace engine;
using namespace gui;
using namespace levels;

constexpr float kEntriesRevealedPerSecond = 40;

// The levels of the current chapter, as a grid of tiles. A tap on an open one plays it.
// A level that asks for stars pulses its padlock first: in vain, or as it opens.
class ScMenuLevel2 final : public Menu {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Services = &container;
        container.Fill(m_Chapters, m_LevelBank, m_Progress);
        m_Avatar = AvatarOfPlayer(container);
    }

private:
    // A padlock animation, and the entry that it runs on.
    struct Pulse {
        // Shared with the action manager. Holding it here lets HasEnded look for the same action
        // after the manager has dropped it.
        actions::ActionPtr action;
        int entry = -1;
    };

    void InternalAwake() override;
    void Start() override;
    void Update() override;
    void OnGUI() override;

    void PrepareAllSkelk();
    OneSkelk PrepareSkelk(int level, int subLevel) const;
    void Tap(const OneSkelk& entry);
    void Play(const OneSkelk& entry);
    template <class Action>
    void StartPulse(Pulse& pulse, const OneSkelk& entry);
    bool HasEnded(const Pulse& pulse) const;
    int EntryCount() const { return static_cast<int>(m_LOneSkelk.size()); }

    Container* m_Services = nullptr;
    ChapterManager* m_Chapters = nullptr;
    LevelBank* m_LevelBank = nullptr;
    ProgressionManager* m_Progress = nullptr;
    const Texture* m_Avatar = nullptr;

    int m_NumChapter = 0;
    int m_ChapterStars = 0;
    float m_StartTime = 0;
    Ref<GUITexture> m_Background;
    const Texture* m_ForegroundLeft = nullptr;
    const Texture* m_ForegroundRight = nullptr;
    std::vector<OneSkelk> m_LOneSkelk;

    actions::ActionManager actionManager;
    Pulse m_ActUnlock;   // too few stars
    Pulse m_ActUnlock2;  // the gate opens
};

void ScMenuLevel2::InternalAwake() {
    CreateBackButton(PrefMgr::m_Game_MenuChapitre);
    CreateOptionsButton();
    // As the first scene, it has had no chapter menu to choose for it.
    if (!m_Chapters->currentChapter) {
        Guarded("opening a chapter", [this] { StartChapter_LL(*m_Services, m_Chapters->currentChapterId); });
    }
    // Read after the chapter has been started, since Start builds its picture names and music from
    // it.
    m_NumChapter = m_Chapters->currentChapterId;
}

void ScMenuLevel2::Start() {
    if (LevelTypeUtility::levelType == LevelTypeUtility::LevelType::Editor) {
        LevelTypeUtility::levelType = LevelTypeUtility::LevelType::Game;
    }
    sceneToLoadBackOnReturn = "ScMenuLevel";
    m_StartTime = Time::Now();
    m_Background = SceneObject::Find("Fond")->GetComponent<GUITexture>();
    // The place with one clearing: the ridge between two would run through the grid.
    const std::string place = fmt::format("Images/fond/Fond{}", m_NumChapter + 1);
    m_Background->texture = Texture::Load(place);
    // The foregrounds are optional, unlike the background: TryLoad may leave them null.
    m_ForegroundLeft = Texture::TryLoad(place + "Plan1");
    m_ForegroundRight = Texture::TryLoad(place + "Plan2");
    // This has to precede PrepareAllSkelk, which takes its creature names from
    // SkelkTextureUtility.
    SkelkTextureUtility::SetChapter(m_NumChapter);
    PrepareAllSkelk();
    m_ChapterStars = LevelBank::GetCurrentChapterStars(m_Progress->Progression());
    AudioManager::PlayMusic(FindChapterMusic(m_NumChapter));
}

void ScMenuLevel2::Update() {
    m_Background->pixelInset = Rect::At({}, GUIUtility::DeviceSize());
    if (InternalUpdate()) {
        return;
    }
    // Emptying the pulse lets the next tap start it again.
    if (HasEnded(m_ActUnlock)) {
        m_ActUnlock = {};
    }
    if (HasEnded(m_ActUnlock2)) {
        // The exchange empties the pulse before Play runs, so the same ending cannot start the
        // level twice.
        Play(m_LOneSkelk[std::exchange(m_ActUnlock2, {}).entry]);
        return;
    }
    // The endings are checked before this step, so one that happens here is noticed in the next
    // Update. It also means that a newly added action must be in Actions() at once, or it would
    // count as ended.
    actionManager.FixedUpdate();
    // The rows of a very long chapter overlap; the lower one is drawn on top.
    for (const OneSkelk& entry : m_LOneSkelk | std::views::reverse) {
        if (MouseFinger::TestButtonUp(entry.TapRect(EntryCount()))) {
            Tap(entry);
            // One tap acts on one entry, even where rows overlap.
            break;
        }
    }
}

void ScMenuLevel2::OnGUI() {
    DrawForegrounds(m_ForegroundLeft, m_ForegroundRight);
    Menu::OnGUI();
    if (IsLeavingScene()) {
        return;
    }
    DrawPlate({GUIUtility::DeviceSize().x / 2, BottomRowY()}, TextManager::Instance().Get("MenuLevel.Title"), {});
    // At least one tile shows from the start; after a quarter of a second there are ten. A number
    // beyond the list's end does no harm to take.
    const int revealed = std::max(1, TruncateToInt((Time::Now() - m_StartTime) * kEntriesRevealedPerSecond));
    for (const OneSkelk& entry : m_LOneSkelk | std::views::take(revealed)) {
        // The running action stands in for the padlock, so the tile leaves its own out. An idle
        // pulse has entry -1, which matches no tile.
        const bool isPulsing = entry.index == m_ActUnlock.entry || entry.index == m_ActUnlock2.entry;
        entry.Draw(EntryCount(), isPulsing ? OneSkelk::Gate::Hidden : OneSkelk::Gate::Shown);
    }
    // Strictly greater, so the rest waits one more tick after the last tile: 30 entries need a
    // count of 31, about 0.78 seconds.
    if (revealed > EntryCount()) {
        actionManager.OnGUI();
        DrawStarTotal(m_ChapterStars, m_Avatar);
        ButtonManager::Instance().OnGUI();
    }
}

void ScMenuLevel2::PrepareAllSkelk() {
    for (int level = 0; level < LevelBank::GetNbLevel(); ++level) {
        for (int subLevel = 0; subLevel < LevelBank::GetNbSubLevel(level); ++subLevel) {
            // PrepareSkelk runs before the entry is added, so the list's size at that moment is
            // the new entry's index.
            m_LOneSkelk.push_back(PrepareSkelk(level, subLevel));
        }
    }
}

OneSkelk ScMenuLevel2::PrepareSkelk(int level, int subLevel) const {
    const std::string id = *LevelBank::GetSubLevelFilename(level, subLevel);
    // The last part of a level shows the creature that it grows into.
    const std::size_t growth = level + (subLevel == LevelBank::GetNbSubLevel(level) - 1);
    const auto& creatures = SkelkTextureUtility::skelkTextureNames;
    OneSkelk entry{
        .index = EntryCount(),
        .status = m_Progress->Progression().GetOrCreateBundle().GetOrCreateChapter(m_NumChapter).GetOrCreateLevel(id),
        .SkelkTex = growth < creatures.size() ? Texture::Load("SkelksDemi/" + creatures[growth]) : nullptr,
    };
    // One broken level must not take the others with it.
    Guarded("the level menu", [&] {
        const auto prototype = m_LevelBank->LoadLevelById(id, Decode::FlagsOnly);
        // The first flag wins: with m_ShowStarNbCoup set there are 3 stars, whatever m_ShowStarYum
        // says. If the load fails, these fields keep their defaults.
        entry.m_MaxNbStars = prototype->m_ShowStarNbCoup ? 3 : prototype->m_ShowStarYum ? 2 : 1;
        entry.m_NbrStarsRequired = prototype->m_NbrStarsRequired;
        entry.m_HasTutorial = prototype->m_IntroTuto.has_value();
    });
    return entry;
}

void ScMenuLevel2::Tap(const OneSkelk& entry) {
    // The padlock pulses just for a gated entry whose predecessor is won. Any other goes to Play,
    // which starts it or plays the locked sound.
    const bool standsAtTheGate = entry.IsGated() && entry.index > 0 && m_LOneSkelk[entry.index - 1].IsWon();
    if (!standsAtTheGate) {
        // With 10 stars, a gate that asks for 12 pulses in vain; with 12 it opens.
        Play(entry);
    } else if (m_ChapterStars < entry.m_NbrStarsRequired) {
        StartPulse<ActionShowLevelLock>(m_ActUnlock, entry);
    } else {
        StartPulse<ActionUnlockLvl>(m_ActUnlock2, entry);
    }
}

void ScMenuLevel2::Play(const OneSkelk& entry) {
    // Asked again after an opening pulse too, so the entry must count as open by the time that
    // pulse ends.
    if (!entry.IsOpen()) {
        PlayLockedSound();
        return;
    }
    profileContext->SetLevelToLoad(entry.status.name);
    const bool isVeryFirst = m_NumChapter == 0 && entry.index == 0;
    LoadScene(isVeryFirst ? "IntroLevel1" : "MathPlay");
    PlayClickButtonSound();
}

template <class Action>
void ScMenuLevel2::StartPulse(Pulse& pulse, const OneSkelk& entry) {
    // While a pulse runs, further taps of its kind are ignored, on other entries as well. The two
    // kinds do not block each other.
    if (!pulse.action) {
        pulse = {std::make_shared<Action>(entry.LockRect(EntryCount())), entry.index};
        actionManager.Add(pulse.action);
    }
}

bool ScMenuLevel2::HasEnded(const Pulse& pulse) const {
    return pulse.action && std::ranges::count(actionManager.Actions(), pulse.action) == 0;
}

const SceneEntry entry{"ScMenuLevel", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           // Created without a texture; Start finds it by name and gives it the
                           // chapter's picture.
                           GUITexture::AddTo(scene.CreateObject("Fond"), nullptr, {});
                           scene.CreateObject("Menu").AddComponent<ScMenuLevel2>();
                       }};

}  // namespace
}  // namespace shell
