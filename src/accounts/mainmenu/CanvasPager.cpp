/*
 * Splits a text into pages and shows one at a time in a label. InitializeContent cuts the pages,
 * tells the listeners of the new text and goes to page 0. The view's buttons call SetPage with the
 * current index plus or minus one, and the pager's events bring its page number up to date.
 */
#include "accounts/mainmenu/CanvasPager.h"

#include "engine/core/Unicode.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

void CanvasPager::InitializeContent(std::string text) {
    m_Content = std::move(text);
    BuildPages();
    onNewTextContent(*this);
    SetPage(0);
}

void CanvasPager::SetPage(int index) {
    // With three pages, index 3 becomes 2, which differs from what was asked, so text and events
    // are left alone. Without pages the upper bound is -1, and so is the index.
    m_CurrentPageIndex = std::min(std::max(index, 0), PagesCount() - 1);
    if (m_CurrentPageIndex != index) return;
    textContainer->SetText(m_Pages[index]);
    onNewPage(*this);
}

void CanvasPager::BuildPages() {
    m_Pages.clear();
    // The limit counts UTF-16 units, but the rest shrinks by the bytes of the page just cut. 3200
    // ASCII characters at 1500 give pages of 1500, 1500 and 200. The limit must let at least one
    // character through, or the rest would never get shorter.
    for (std::string_view rest = m_Content; !rest.empty(); rest.remove_prefix(m_Pages.back().size())) {
        m_Pages.emplace_back(Unicode::Utf16Prefix(rest, maxCharacterPage));
    }
}

// clang-format off
Node CanvasPagerView::Tree() {
    return Row("Pager", {.gap = 8}, {
        RoundButton("Previous", Tone::Secondary, "Icons/Previous")
            .With<SpokenName>("Corvane.Spoken.Previous").Into(m_Previous),
        Text("PageIndex", kLabel).Grow().Into(m_PageIndex),
        RoundButton("Next", Tone::Secondary, "Icons/Next").With<SpokenName>("Corvane.Spoken.Next").Into(m_Next),
    }).Size(232, 56);
}
// clang-format on

void CanvasPagerView::IncrementPage(int pages) {
    canvasPager->SetPage(canvasPager->CurrentPageIndex() + pages);
}

void CanvasPagerView::Start() {
    View::Start();
    m_Previous->onClick.Add(*this, [this] { IncrementPage(-1); });
    m_Next->onClick.Add(*this, [this] { IncrementPage(1); });
    for (CanvasPager::PagerEvent* event : {&canvasPager->onNewTextContent, &canvasPager->onNewPage}) {
        event->Add(*this, [this](const CanvasPager&) { RefreshIndexView(); });
    }
    RefreshIndexView();
    // Decided here once, so the text has to be in the pager before the view starts.
    Object().SetActive(canvasPager->PagesCount() > 1);
}

void CanvasPagerView::RefreshIndexView() {
    m_PageIndex->SetText(fmt::format("{} / {}", canvasPager->CurrentPageIndex() + 1, canvasPager->PagesCount()));
}

}  // namespace accounts
