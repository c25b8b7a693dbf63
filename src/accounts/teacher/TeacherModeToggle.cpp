#include "accounts/teacher/TeacherModeToggle.h"

#include "accounts/base/Scenes.h"
#include "accounts/teacher/TeacherModeViewController.h"
#include "engine/container/Container.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/scenes/TransitionerManager.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

constexpr char kActiveSprite[] = "Icons/TeacherModeOn";
constexpr char kInactiveSprite[] = "Icons/TeacherModeOff";

}  // namespace

Node TeacherModeToggle::Tree() {
    return Stack("TeacherMode", {Icon("Lock", kInactiveSprite).At(kCenter, {0, 3}).Size(38, 38).Into(m_Image)})
        .Plate({kRoundPaperFace.normal})
        .Size(56, 56)
        .Clickable()
        .With<Face>(kRoundPaperFace)
        .With<SpokenName>("Corvane.Spoken.TeacherMode")
        .Into(m_Toggle);
}

void TeacherModeToggle::Inject(Container& container) {
    container.Fill(m_TeacherAccess, m_TeacherMode, m_Analytics);
}

void TeacherModeToggle::OnToggleRequest() {
    if (m_TeacherMode->Active()) {
        SetTeacherMode(false);
    } else {
        Request();
    }
}

void TeacherModeToggle::SetTeacherMode(bool active) {
    m_Analytics->LogEvent("Toggle Teacher Mode", {{"enable", active}});
    m_TeacherMode->SetActive(active);
    Refresh();
}

void TeacherModeToggle::Start() {
    m_Toggle->onClick.Add(*this, [this] { OnToggleRequest(); });
    Refresh();
}

Task<> TeacherModeToggle::Request() {
    if (co_await IsAccessGranted(*m_TeacherAccess, Token())) SetTeacherMode(true);
}

void TeacherModeToggle::Refresh() {
    m_Image->SetPicture(m_TeacherMode->Active() ? kActiveSprite : kInactiveSprite);
}

void TeacherModeSceneLoader::Inject(Container& container) {
    container.Fill(m_TeacherAccess, m_TeacherMode, m_TransitionerManager);
}

void TeacherModeSceneLoader::Start() {
    ui::Node::Get<Button>(Object()).onClick.Add(*this, [this] { Request(); });
}

Task<> TeacherModeSceneLoader::Request() {
    if (std::exchange(m_IsRequestAccessInProgress, true)) co_return;
    if (co_await IsAccessGranted(*m_TeacherAccess, Token())) {
        GoToScene(*m_TransitionerManager, m_SceneToLoad);
    } else {
        m_IsRequestAccessInProgress = false;
    }
}

}  // namespace accounts
