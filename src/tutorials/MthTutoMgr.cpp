#include "tutorials/MthTutoMgr.h"

#include <fmt/format.h>

#include <utility>

#include "board/scenery/MthDecor.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Texture.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/text/FontManager.h"
#include "tutorials/MthTutoBk.h"

namespace tutorials {

using namespace engine;
using board::CinemaScreenState;
using board::MthDecor;
using gui::FontManager;
using gui::GUIUtility;

namespace {

constexpr Vector2 kButtonSize{140, 60};
// Of their middles, from the middle of the screen's lower edge.
constexpr Vector2 kPlaceOfOK{80, -50};
constexpr Vector2 kPlaceOfReplay{-80, -50};

// It only shows: nobody listens there.
void DrawButton(Vector2 place, std::string_view key) {
    const Rect rect = Rect::Around(Scale(GUIUtility::IpadScreen(), {0.5f, 1}) + place, kButtonSize);
    equation::DrawPicture(rect, Texture::Load("Scenes/MathPlay/ButOK"));
    FontManager::GUILabelCenteredInRect(GUIUtility::AdaptToScreenRect(rect), key, FontManager::Type::Title, 3,
                                        FontManager::Localise::Yes);
}

std::string NameOf(const MthTutoBase& step) {
    return TypeName(typeid(step));
}

}  // namespace

void MthTutoMgr::StartTuto(std::string_view name) {
    m_CurrentTuto = MthTutoBk::GetTuto(name);
    if (!m_CurrentTuto) return m_Logger.Debug("Tuto inconnu {0}", name);
    if (!m_TutoIsOpened) OpenTuto();
    m_CurrentTuto->StartAction();
}

void MthTutoMgr::OpenTuto() {
    m_TutoIsOpened = true;
    const std::string& name = m_CurrentTuto->m_FondName;
    if (name.empty()) return;
    m_TexFond = Texture::TryLoad(name);
    if (!m_TexFond) Log::Info(fmt::format("TexFond inconnue ({}) dans Tuto : {}", name, NameOf(*m_CurrentTuto)));
}

void MthTutoMgr::RestartTuto() {
    if (m_CurrentTuto) m_CurrentTuto->StartAction();
}

void MthTutoMgr::DoUndoTuto() {
    if (m_CurrentTuto) m_CurrentTuto->DoUndo();
}

void MthTutoMgr::DoHintTuto() {
    if (m_CurrentTuto) m_CurrentTuto->DoHint();
}

void MthTutoMgr::EndTuto() {
    m_IsPaused = false;
    if (!m_CurrentTuto) return;
    std::exchange(m_CurrentTuto, nullptr)->EndAction();
    MthDecor* decor = MthDecor::instance;
    if (decor && decor->AreCinemaBarsShown() && decor->m_CineState != CinemaScreenState::Disappearing) {
        decor->CineStartDisappearing();
    }
}

void MthTutoMgr::FixedUpdate() {
    if (!m_CurrentTuto) return;
    if (m_IsPaused) return m_CurrentTuto->AbortAll();
    m_CurrentTuto->DoAction();
}

void MthTutoMgr::OnGUI() {
    if (!m_CurrentTuto || m_IsPaused) return;
    if (m_CurrentTuto->DrawBackground()) GUI::DrawTexture(Rect::At({}, GUIUtility::DeviceSize()), m_TexFond);
    try {
        GUICurrentTuto();
    } catch (const std::exception& error) {
        throw Error(fmt::format("Error Can not execute GUICurrentTuto() : -> {} m_CurrentTuto={}", error.what(),
                                NameOf(*m_CurrentTuto)));
    }
}

void MthTutoMgr::GUICurrentTuto() {
    m_CurrentTuto->OnGUI();
    if (m_CurrentTuto->m_Type != MthTutoBase::Type::Movement) return;
    const GUIScope scope;
    DrawButton(kPlaceOfOK, m_CurrentTuto->IsFinished() ? "OK" : "Skip");
    if (m_CurrentTuto->IsFinished()) DrawButton(kPlaceOfReplay, "Replay");
}

}  // namespace tutorials
