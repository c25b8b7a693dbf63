/*
 * Plays the game with random deeds and throws a Foul when something is wrong that no careless
 * player could be blamed for. Play draws deeds from seeded dice, and after each one Look reads the
 * log for unexpected errors and compares the saves on disk with their last known ranks. Deeds that
 * need a target get it from PickPlace, which prefers what can be seen in the window. At the end
 * ComeHome must reach a home scene, where children whose saves had gone are compared with what has
 * come back.
 */
#include "shell/support/CarelessChild.h"

#include <fmt/format.h>
#include <fmt/ostream.h>
#include <gtest/gtest-spi.h>

#include <algorithm>
#include <ranges>

#include "engine/app/Application.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/Probe.h"
#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "gui/widgets/ButtonManager.h"
#include "hub/core/TovariFamilyManager.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/ProgressionManager.h"
#include "play/screen/ScPlayHelp.h"
#include "play/screen/ScPlayableSelection.h"
#include "play/support/random/Umpire.h"
#include "profiles/model/Profile.h"
#include "shell/root/StorageUtility.h"
#include "shell/support/SolutionPlayer.h"

// Lets fmt print a Rank through its stream operator. It has to stand before the first format call
// that takes a Rank.
template <>
struct fmt::formatter<test::Rank> : ostream_formatter {};

namespace test {
namespace {

using namespace engine;
using standin::Fault;

// Awkward input for text fields: letters beyond ASCII, right-to-left script, emoji, nothing but
// blanks, markup, a line break and a very long name.
constexpr const char* kWords[] = {
    "Åse", "1980", "4186",     "WREN4", "OTTER", "l",
    "  ",  "ليلى", "🦊🦊", "<b>",   "a\nb",  "Maximiliane-Theodora von und zu Hohenstein-Wittgenstein"};
// Escape is listed twice and so has two of the 17 places.
constexpr Key kKeys[] = {Key::Escape, Key::Escape, Key::Return, Key::Tab,       Key::Left,   Key::Right,
                         Key::Up,     Key::Down,   Key::Space,  Key::Backspace, Key::Delete, Key::L,
                         Key::D,      Key::P,      Key::R,      Key{'1'},       Key::Other};
// The last two are narrower than kLeastWidthToPlay, so TurnScreen does not leave the window that
// way.
constexpr std::pair<int, int> kShapes[] = {{1024, 768}, {1920, 1080}, {390, 844}, {667, 375},
                                           {1400, 500}, {200, 150},   {3, 2}};
constexpr std::string_view kSavePrefix = "profile_";
constexpr int kLeastWidthToPlay = 300;
// What the log may say: others fail, and refuse whoever takes the wrong door.
constexpr const char* kTroubles[] = {"WebError", "HTTP ", "StatusCode", "timeout", "nobody is there",
                                     "the answer breaks off", "BackendException", "NetworkException",
                                     "LoginAccessException", "LoginException", "LoginService.", "Login cancelled",
                                     // The keyring is locked.
                                     "A secret is out of reach", "There is no login to refresh",
                                     "User has lost their device secret", "AuthorizationToken cannot be null",
                                     // Nobody is logged in, or a logout was cut short.
                                     "CannotAuthenticateException",
                                     // A newer request has taken over.
                                     "OperationCancelled"};

// With any stars, unlike the ranks of the synchronisers' tests.
Rank RankOf(const std::string& save) {
    constexpr std::string_view kStars = "\"stars\":";
    constexpr std::string_view kWon = ",\"lockState\":0";
    // Only won is counted anew; the other parts of the rank stay as Rank::Of read them.
    Rank rank = Rank::Of(save);
    rank.won = 0;
    for (auto at = save.find(kStars); at != save.npos; at = save.find(kStars, at + 1)) {
        // The 1 skips a single digit of stars. In "stars":2,"lockState":0 the comparison starts
        // nine characters after the match, at the comma, and adds 1; with any other lockState it
        // adds 0.
        rank.won += save.compare(at + kStars.size() + 1, kWon.size(), kWon) == 0;
    }
    return rank;
}

bool IsInWindow(Vector2 place) {
    return Rect::At({}, Screen::WindowSize()).Contains(place);
}

}  // namespace

// The kind of pointer is drawn from the dice, so m_Dice must be declared before m_Pointer in the
// class. Members are initialised in that order, whatever the order here.
CarelessChild::CarelessChild(HostDay& day, World world, unsigned seed, Diary diary)
    : m_Day(day),
      m_World(std::move(world)),
      m_Dice(seed),
      m_Diary(std::move(diary)),
      m_Pointer(m_Dice.OneIn(2) ? PointerKind::Mouse : PointerKind::Touch) {
    Input::SetPointer(m_Pointer);
}

// Starts with up to three outings, so that some runs begin deeper in the game. Look follows each
// deed, so a Foul points at the deed noted last.
void CarelessChild::Play(int deeds) {
    for (int help = m_Dice.Below(4); help > 0; --help) GetHelp();
    for (int deed = 0; deed < deeds; ++deed) {
        DoSomething();
        Look();
    }
    ComeHome();
    // The way home may have met troubles, too.
    Look();
}

void CarelessChild::DoSomething() {
    // The shares add up to 1000. Whoever changes one must take the difference from another, or
    // some rolls do nothing and the last deeds lose their turn.
    static constexpr std::pair<int, void (CarelessChild::*)()> kDeedsInThousand[] = {
        {410, &CarelessChild::Press},      {30, &CarelessChild::PressTwice},    {110, &CarelessChild::Drag},
        {40, &CarelessChild::Swipe},       {20, &CarelessChild::UseTwoFingers}, {50, &CarelessChild::PressAnyKey},
        {30, &CarelessChild::Type},        {10, &CarelessChild::TurnWheel},     {110, &CarelessChild::Wait},
        {20, &CarelessChild::LookAway},    {20, &CarelessChild::Minimise},      {15, &CarelessChild::TurnScreen},
        {10, &CarelessChild::Stutter},     {5, &CarelessChild::TakePicture},    {15, &CarelessChild::SpoilServers},
        {15, &CarelessChild::MendServers}, {40, &CarelessChild::GetHelp},       {30, &CarelessChild::WinLevel},
        {5, &CarelessChild::CloseProgram}, {5, &CarelessChild::PullPlug},       {10, &CarelessChild::UnlockKeyring},
    };
    // Once the game has asked to quit, the only thing left to do is to close it and come back.
    if (Application::IsQuitting()) return CloseProgram();
    int roll = m_Dice.Below(1000);
    for (const auto& [share, deed] : kDeedsInThousand) {
        // A roll of 430 becomes 20 after Press and -10 after PressTwice, which is then the deed.
        if ((roll -= share) < 0) return (this->*deed)();
    }
}

void CarelessChild::Note(const std::string& deed) {
    m_Diary(m_Day.SceneName(), fmt::format("{:7.1f} {}", Time::Now(), deed));
}

// --- Judging

void CarelessChild::Look() {
    // Whoever helps may have answered the question, too.
    m_MayHaveRemovedChildren |= std::ranges::count(m_Day.Logs(), "Deleting profile", &LogEntry::message) > 0;
    for (const std::string& error : m_Day.TakeErrors()) {
        const auto isIn = [&](const char* trouble) { return Contains(error, trouble); };
        // A message passes if it contains one of the known troubles anywhere, so new entries there
        // should be narrow enough not to hide real errors.
        if (std::ranges::any_of(kTroubles, isIn)) continue;
        const auto& logs = m_Day.Logs();
        // Searches from the newest entry back, so that a repeated message is reported with its
        // latest origin.
        const auto entry = std::ranges::find(logs.rbegin(), logs.rend(), error, &LogEntry::message);
        throw Foul(fmt::format("In the log: {} ({})", error, entry->origin));
    }
    CheckStars();
}

// Saves that have gone move from m_Saved to m_SavedBeforeLeaving first; then those on disk are
// compared with their last rank. A save that goes and returns begins afresh in m_Saved, and only
// CheckChildrenWhoWereAway holds it against its old rank.
void CarelessChild::CheckStars() {
    for (auto child = m_Saved.begin(); child != m_Saved.end();) {
        const bool isHere = std::filesystem::exists(child->first);
        // This also makes an empty entry for a save that is still here. It does no harm, since
        // nothing falls below an empty rank.
        Rank& last = m_SavedBeforeLeaving[child->first];
        if (!isHere) last = std::max(last, child->second);
        // Erasing yields the next element, so the loop itself must not advance.
        child = isHere ? std::next(child) : m_Saved.erase(child);
    }
    // With an error code a missing folder gives an empty loop instead of an exception, as before
    // the first save.
    std::error_code noneYet;
    for (const auto& file : std::filesystem::directory_iterator(m_Day.ProfileFile().parent_path(), noneYet)) {
        const std::string name = file.path().filename();
        if (!name.starts_with(kSavePrefix) || file.path().extension() != ".json") continue;
        const Rank now = RankOf(Files::Read(file.path()));
        // A save seen for the first time starts from an empty rank, so its first reading only sets
        // the mark.
        Rank& before = m_Saved[file.path()];
        if (now < before) throw Foul(fmt::format("{} has fallen from {} to {}", name, before, now));
        before = now;
    }
}

// Their stars are in the cloud, unless the child has found out how to remove somebody. What was played before there was
// anybody goes to the first child of a family.
void CarelessChild::CheckChildrenWhoWereAway() {
    // A child that was removed on purpose may be gone for good, and the saves can't tell that from
    // a loss.
    if (m_MayHaveRemovedChildren) return;
    for (const auto& [file, before] : m_SavedBeforeLeaving) {
        // From profile_abc.json the stem is profile_abc, and without the prefix the id is abc.
        const std::string id = file.stem().string().substr(kSavePrefix.size());
        const bool isNobody =
            file == shell::StorageUtility::GetSavePathAtHome(std::string(profiles::Profile::DefaultId));
        Rank now;
        for (const auto& [other, rank] : m_Saved) {
            // The best rank counts, on disk or in the cloud. For the save of nobody each child's
            // will do, since any of them may have inherited it.
            if (isNobody || other == file) now = std::max(now, rank);
        }
        for (const std::string& document : m_Day.Cloud().Find(isNobody ? "" : id)) {
            // Other documents of the child are passed over; only those that begin like a save are
            // ranked.
            if (document.starts_with("{\"dataKeys\"")) now = std::max(now, RankOf(document));
        }
        if (now < before) throw Foul(fmt::format("{} had {} and comes back to {}", id, before, now));
    }
}

// Where the known way ends, or leads in a circle, anything may lead on.
void CarelessChild::ComeHome() {
    constexpr float kStep = 0.5f;
    constexpr int kStepsOfPatience = 6;
    constexpr int kStepsOfACircle = 20;
    constexpr int kMostSteps = 600;
    Note("go home");
    // Faults and odd window sizes would be an excuse for not getting home, so both are put right
    // first.
    m_Day.Mend();
    m_Day.Resize(1024, 768);
    int idle = 0;
    for (int step = 1; step <= kMostSteps; ++step) {
        // Asked before each step, so a child who is already home does nothing more. CheckStars has
        // run by then through Look, and m_Saved is up to date.
        if (std::ranges::count(m_World.homes, m_Day.SceneName()) > 0) return CheckChildrenWhoWereAway();
        // Every 20th step, after about ten seconds, an outing replaces the known way, as a circle
        // would keep Act succeeding and idle at 0.
        if (step % kStepsOfACircle == 0) {
            GetHelp();
        } else if (m_Day.Act(m_World.wayHome)) {
            // Act found something to do, so the patience starts again.
            idle = 0;
        } else if (++idle > kStepsOfPatience) {
            // Reached at the seventh step in a row on which Act found nothing, some three and a
            // half seconds.
            m_Dice.OneIn(2) ? Press() : PressKey(Key::Escape);
            idle = 0;
        }
        m_Day.RunFor(kStep);
        Look();
    }
    // 600 steps of half a second are at least 300 seconds of game time without reaching a home
    // scene.
    throw Foul("There is no way on from " + m_Day.SceneName());
}

// --- The finger

std::vector<CarelessChild::Thing> CarelessChild::Controls() const {
    // Takes the controls that a finger could really reach: interactable, not a mere surface, and
    // not covered at their centre.
    std::vector<Thing> things;
    for (CanvasRect* rect : Probe::Visible()) {
        const Control* const control = rect->Object().GetComponent<Control>();
        if (!control || control->IsSurface() || !control->IsInteractable()) continue;
        const Vector2 place = rect->Pen().Bounds().Center();
        const CanvasRect* const hit = Canvas::HitTest(FlipY(place));
        // The topmost object at the centre must belong to this control, itself or through a
        // parent. Otherwise something lies over it, such as a pop-up.
        if (!hit || hit->Object().GetComponentInParent<Control>() != control) continue;
        // The bounds are relative to the picture, while taps count from the window's corner. With
        // the picture 100 to the right, a centre at 50 is tapped at 150.
        things.push_back({ui::PathOf(rect->Object()), place + Screen::PlaceInWindow().Position()});
    }
    return things;
}

// These buttons are kept by their own manager and not found by Controls. Nothing asks whether they
// are covered, so a press may land on what lies above.
std::vector<CarelessChild::Thing> CarelessChild::GameButtons() const {
    std::vector<Thing> things;
    for (const gui::ButtonPtr& button : gui::ButtonManager::Instance().Buttons()) {
        if (!button->m_Activated || button->m_Greyed) continue;
        things.push_back({button->m_BtName, button->GetTrueRect().Center() + Screen::PlaceInWindow().Position()});
    }
    return things;
}

// Cards, islands and tiles are only pictures. Large ones are scenery.
std::vector<CarelessChild::Thing> CarelessChild::Drawn() const {
    constexpr float kLargest = 0.3f;
    std::vector<Thing> things;
    const Vector2 window = Screen::WindowSize();
    // The qualified name calls the test bench's version, whatever HostDay declares under the same
    // name.
    for (const DrawCommand& command : m_Day.TestBench::Drawn().commands) {
        const Rect bounds = command.Bounds();
        // In a window of 1024 by 768 whatever is wider than 307 or higher than 230 is left out,
        // and so is anything fully transparent.
        if (command.color.a == 0 || bounds.width > kLargest * window.x || bounds.height > kLargest * window.y) continue;
        things.push_back({command.texture ? command.texture->Name() : command.Text(), command.Center()});
    }
    return things;
}

// Tries controls in half of the cases, then game buttons in a third of what is left, then
// pictures. A list that comes back empty passes the turn on, except when its places all lie
// outside the window: then there is nothing to pick.
std::optional<CarelessChild::Thing> CarelessChild::PickThing() {
    std::vector<Thing> things;
    if (m_Dice.OneIn(2)) things = Controls();
    if (things.empty() && m_Dice.OneIn(3)) things = GameButtons();
    if (things.empty()) things = Drawn();
    std::erase_if(things, [](const Thing& thing) { return !IsInWindow(thing.place); });
    if (things.empty()) return std::nullopt;
    Thing thing = m_Dice.Pick(things);
    // Set on picking, before anything is pressed. That may give up the final check for nothing,
    // but it can't blame the game for a child who was removed.
    if (Contains(ToLower(thing.name), "delete")) m_MayHaveRemovedChildren = true;
    return thing;
}

// One time in twenty, or when nothing can be picked, the place is anywhere in the window, so there
// is always an answer.
CarelessChild::Thing CarelessChild::PickPlace() {
    if (!m_Dice.OneIn(20)) {
        if (auto thing = PickThing()) return *thing;
    }
    const float x = m_Dice.Between(0, 100) / 100;
    const float y = m_Dice.Between(0, 100) / 100;
    return {"anywhere", Scale(Screen::WindowSize(), {x, y})};
}

void CarelessChild::Press() {
    const Thing thing = PickPlace();
    Note(fmt::format("press {} {:.0f} {:.0f}", thing.name, thing.place.x, thing.place.y));
    // The finger lands a little beside the centre that was noted.
    const Vector2 place = thing.place + m_Dice.Offset(3);
    m_Day.Tap(place);
    // Where one tap only reads, it soon learns what two do.
    if (m_Day.Sees("TouchBlocker")) m_Day.Tap(place);
    // Often too few frames for an animation to end, so the next deed can fall into the middle of a
    // change.
    m_Day.RunFrames(m_Dice.Below(12));
}

// Both taps hit exactly the same place, with no frames run in between here, to catch actions that
// can't bear being started twice.
void CarelessChild::PressTwice() {
    const Thing thing = PickPlace();
    Note("press twice " + thing.name);
    m_Day.Tap(thing.place);
    m_Day.Tap(thing.place);
}

void CarelessChild::Drag() {
    const Thing from = PickPlace();
    const Thing to = PickPlace();
    Note(fmt::format("drag {} to {}", from.name, to.name));
    // Takes from 0.1 to 1.2 seconds. Both ends are picked before the press, so the target may have
    // moved by the time the finger arrives.
    m_Day.Drag(from.place, to.place, m_Dice.Between(1, 12) / 10);
}

void CarelessChild::Swipe() {
    const Thing from = PickPlace();
    Note("swipe " + from.name);
    // The end is not held to the window, so the finger may be lifted outside.
    m_Day.Drag(from.place, from.place + m_Dice.Offset(300), 0.1f);
}

void CarelessChild::UseTwoFingers() {
    const Thing first = PickPlace();
    const Thing second = PickPlace();
    Note(fmt::format("press {} and {}", first.name, second.name));
    // Each action goes to both fingers before the next begins, so the second is down before the
    // first is lifted. The ids 1 and 2 keep them apart.
    for (const auto action : {PointerEvent::Action::Press, PointerEvent::Action::Move, PointerEvent::Action::Release}) {
        Input::Post(PointerEvent{action, first.place, 1});
        m_Day.RunFrames(m_Dice.Below(3));
        Input::Post(PointerEvent{action, second.place, 2});
        m_Day.RunFrames(m_Dice.Below(3));
    }
}

// --- The keyboard

void CarelessChild::PressAnyKey() {
    PressKey(m_Dice.Pick(kKeys));
}

void CarelessChild::PressKey(Key key) {
    // Noted as the number of the key, since not every key has a printable sign.
    Note(fmt::format("key {}", static_cast<int>(key)));
    m_Day.PressKey(key);
    m_Day.RunFrames(m_Dice.Below(12));
}

void CarelessChild::Type() {
    const std::string word = m_Dice.Pick(kWords);
    Note("type " + word);
    // Typed whether or not a field is waiting for it, so text also reaches scenes that expect
    // none.
    m_Day.Type(word);
}

void CarelessChild::TurnWheel() {
    Note("turn the wheel");
    Input::Post(WheelEvent{m_Dice.Between(-5, 5)});
    m_Day.RunFrames();
}

// --- The device

void CarelessChild::Wait() {
    // From 0.1 to 1.5 seconds, and one time in four up to 10.
    const float seconds = m_Dice.Between(1, m_Dice.OneIn(4) ? 100 : 15) / 10;
    Note(fmt::format("wait {}", seconds));
    m_Day.RunFor(seconds);
}

void CarelessChild::LookAway() {
    Note("look away");
    // The absence, 0.1 to 5 seconds, is only planned here; RunFinger carries it out.
    m_Day.Finger().GoAway(m_Dice.Between(1, 50) / 10);
    m_Day.RunFinger();
}

void CarelessChild::Minimise() {
    Note("minimise");
    m_Day.Finger().Minimise(m_Dice.Between(1, 100) / 10);
    m_Day.RunFinger();
}

void CarelessChild::TurnScreen() {
    const auto [width, height] = m_Dice.Pick(kShapes);
    Note(fmt::format("resize {} {}", width, height));
    m_Day.Resize(width, height);
    m_Day.RunFrames(m_Dice.Below(5));
    // Wide enough windows stay as they are for the deeds that follow. In a tiny one a single press
    // must do before the usual size returns.
    if (width >= kLeastWidthToPlay) return;
    Press();
    m_Day.Resize(1024, 768);
}

void CarelessChild::Stutter() {
    Note("stutter");
    // One frame that lasts up to ten seconds, which tests whatever adds up the time between
    // frames.
    m_Day.RunFrameOf(m_Dice.Between(0, 100) / 10);
}

void CarelessChild::TakePicture() {
    Note("take a picture");
    Display::Screenshot();
}

void CarelessChild::CloseProgram() {
    // Now and then a desktop leaves its keyring locked, or has one that doesn't answer.
    TestKeyring& keyring = m_Day.Keyring();
    // Set before the program comes back, since its start is what has to cope with the keyring.
    keyring.isLocked = m_Dice.OneIn(3);
    keyring.listsEntries = m_Dice.OneIn(2);
    Note(keyring.isLocked ? "close, and begin under a locked keyring" : "close");
    m_Day.ComeBackLater();
    // The child keeps its mouse or finger in the new run as well.
    Input::SetPointer(m_Pointer);
}

// Unlike CloseProgram this leaves the keyring as it was, so what changes is only how the program
// ended.
void CarelessChild::PullPlug() {
    Note("pull the plug");
    m_Day.SurvivePowerCut();
    Input::SetPointer(m_Pointer);
}

// --- Others

void CarelessChild::UnlockKeyring() {
    // Returns without a note, so the diary holds only deeds that changed something.
    if (!m_Day.Keyring().isLocked) return;
    Note("somebody unlocks the keyring");
    m_Day.Keyring().isLocked = false;
}

void CarelessChild::SpoilServers() {
    static constexpr Fault::Kind kKinds[] = {Fault::Kind::Status, Fault::Kind::Stall, Fault::Kind::CutShort,
                                             Fault::Kind::Gone};
    static constexpr int kStatus[] = {503, 500, 429, 401, 404};
    const Fault::Kind kind = m_Dice.Pick(kKinds);
    const int status = m_Dice.Pick(kStatus);
    const int times = m_Dice.Below(20);
    Note(fmt::format("spoil the servers {} {} {}", static_cast<int>(kind), status, times));
    // The fault begins with the next request, as those already made are counted out, and it holds
    // for up to 19. A draw of 0 names no request at all.
    m_Day.Spoil(m_Day.requests.size(), {.kind = kind, .status = status, .times = times});
}

void CarelessChild::MendServers() {
    Note("mend the servers");
    m_Day.Mend();
}

// Follows one of the world's outings, a list of steps that lead to places which random presses
// rarely find.
void CarelessChild::GetHelp() {
    constexpr float kSecondsOfStep = 0.6f;
    constexpr std::string_view kType = "type ";
    const std::vector<std::string> steps =
        m_World.outings.empty() ? std::vector<std::string>() : m_Dice.Pick(m_World.outings);
    if (steps.empty()) return;
    Note("get help: " + Join(steps, ", "));
    for (const std::string& step : steps) {
        if (step.starts_with(kType)) {
            // The step "type Ada" types Ada; whatever does not begin with "type " is handed to
            // Act.
            m_Day.Type(step.substr(kType.size()));
        } else {
            // The answer is ignored: where a step can't be done, the next one is tried all the
            // same.
            m_Day.Act({step});
        }
        m_Day.RunFor(kSecondsOfStep);
    }
}

// A failure of these helpers is no fault of the game: the child may have left anything over the board.
void CarelessChild::WinLevel() {
    // Loaded on the first call and then kept for all later runs in the same process.
    static const std::vector<SolvedChapter> chapters = LoadSolutions();
    if (m_Day.SceneName() != play::kPlayScene) return;
    PlayTable table(m_Day);
    testing::TestPartResultArray ignored;
    // Catches the failures that the helpers report through googletest on this thread, so they
    // don't fail the test. A Foul is thrown and does not pass through here.
    const testing::ScopedFakeTestPartResultReporter silence(&ignored);
    Input::SetPointer(PointerKind::Mouse);
    // Gives the child's own pointer back however the method is left, by a return or an exception.
    const ScopeExit giveBack{[this] { Input::SetPointer(m_Pointer); }};
    try {
        play::ScPlayHelp& screen = table.Screen();
        const auto& levels = m_Day.Resolve<levels::ILevelBundleManager>();
        const int chapter = m_Day.Resolve<levels::ChapterManager>().currentChapterId + 1;
        // Chapter and level count from 0 in the game and from 1 in the solutions: chapter 2 and
        // level 4 of bundle X make X/3-5.
        const std::string place =
            fmt::format("{}/{}-{}", levels.GetCurrentLevelBundleKey(), chapter, screen.m_CurrentLevelIntIdx + 1);
        for (const Solution& solution : chapters | std::views::transform(&SolvedChapter::levels) | std::views::join) {
            if (solution.place != place) continue;
            Note("win " + place);
            m_Day.Resize(1024, 768);
            // Starts the same level again, since a solution needs the untouched board.
            screen.StartNextLevel(screen.m_CurrentLevelIntIdx);
            table.AwaitStart();
            SolutionPlayer{table}.Play(solution);
            // The play button shows that the win has been displayed. If it doesn't come, the
            // solution has failed on the way, which is not held against the game.
            if (!m_Day.RunUntil([&] { return screen.PlayButtonRect().has_value(); })) return;
            Note("won");
            const std::string& id = m_Day.Resolve<profiles::IProfile>().Id();
            // With a family the save lies under its home path, without one under the profile's
            // own. The wrong choice would read another file than the one just written.
            const auto save = hub::TovariFamilyManager::Instance() ? shell::StorageUtility::GetSavePathAtHome(id)
                                                                   : shell::StorageUtility::GetProfileSavePath(id);
            const int won = m_Day.Resolve<levels::ProgressionManager>().Progression().GetCompleteLevelCount();
            // The save must hold as many won levels as the game has in memory at this moment, or a
            // power cut now would cost the win.
            if (RankOf(Files::Read(save)).won != won) throw Foul("A win is not on the disk when its stars show");
        }
    } catch (const Error& error) {
        // A helper that gives up ends only this deed; the note tells why, and play goes on.
        Note(std::string("no win: ") + error.what());
    }
}

}  // namespace test
