#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Button.h"
#include "engine/canvas/ScrollView.h"
#include "framework/views/View.h"

namespace accounts {

// Cuts a long text into pages of equal length and shows one of them. Left alone it has none.
class CanvasPager final : public engine::Component {
public:
    using PagerEvent = engine::Event<CanvasPager&>;

    // -1 for an empty text.
    int CurrentPageIndex() const { return m_CurrentPageIndex; }
    int PagesCount() const { return static_cast<int>(m_Pages.size()); }

    // Begins at the first page.
    void InitializeContent(std::string text);
    // One that there isn't changes no more than the index, to the nearest.
    void SetPage(int index);

    PagerEvent onNewTextContent;
    PagerEvent onNewPage;

    engine::Ref<engine::Label> textContainer;
    // In units of UTF-16.
    int maxCharacterPage = 1500;

private:
    void BuildPages();

    std::string m_Content;
    std::vector<std::string> m_Pages;
    int m_CurrentPageIndex = 0;
};

// The two buttons that turn the pages, and the number of the page between them. Whoever has no second page hides it.
class CanvasPagerView final : public framework::View {
public:
    engine::ui::Node Tree() override;

    void IncrementPage(int pages);

    engine::Ref<CanvasPager> canvasPager;

private:
    void Start() override;
    void RefreshIndexView();

    engine::Ref<engine::Button> m_Previous;
    engine::Ref<engine::Button> m_Next;
    engine::Ref<engine::Label> m_PageIndex;
};

}  // namespace accounts
