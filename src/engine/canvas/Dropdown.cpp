#include "engine/canvas/Dropdown.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/ScrollView.h"

namespace engine {

void Dropdown::SetOptions(std::vector<std::string> options) {
    Close();
    m_Options = std::move(options);
    SetValueWithoutNotify(m_Value);
}

void Dropdown::SetValue(int index) {
    const int before = m_Value;
    SetValueWithoutNotify(index);
    if (m_Value != before) onValueChanged(m_Value);
}

void Dropdown::SetValueWithoutNotify(int index) {
    m_Value = std::max(0, std::min(index, static_cast<int>(m_Options.size()) - 1));
    if (Label* caption = Object().GetComponentInChildren<Label>()) {
        caption->SetText(m_Options.empty() ? "" : m_Options[m_Value]);
    }
}

void Dropdown::Close() {
    if (m_List) m_List->Destroy();
}

// The list hangs on the side that has more room, and scrolls if that is not enough.
void Dropdown::OnLaidOut() {
    if (!m_Sheet) return;
    CanvasRect& screen = GetRect().GetCanvas()->GetRect();
    const Rect own = GetRect().RectIn(screen);
    const float above = screen.Height() - own.YMax();
    const bool hangsDown = own.y >= above;
    m_Sheet->Place([&](Placement& placement) {
        placement.anchor = kBottomLeft;
        placement.pivot = hangsDown ? kTopLeft : kBottomLeft;
        placement.offset = {own.x, hangsDown ? own.y : own.YMax()};
        placement.width.length = own.width;
        placement.height.max = std::max(own.y, above);
    });
}

// A dialog that has faded out stays active, so nothing else would tell.
void Dropdown::Update() {
    if (m_List && !GetRect().IsShown()) Close();
}

// The list is a child of the outermost canvas, so that no clip round the drop-down cuts it.
void Dropdown::OnActivated() {
    using namespace ui;
    Canvas* const outermost = GetRect().GetCanvas();
    if (m_List || m_Options.empty() || !outermost) return;

    Nodes rows;
    std::vector<Ref<CanvasRect>> rowRects;
    for (int index = 0; const std::string& option : m_Options) {
        const auto setText = [option](Label& label) { label.SetText(option); };
        Node row = Stack(option, {Text("Text", m_Style.text).Set<Label>(setText)});
        row.MinHeight(m_Style.rowHeight).Padding({0, 12}).Into(rowRects).OnClick(WhileAlive([this, index] {
            Close();
            SetValue(index);
        }));
        rows.push_back(index++ == m_Value ? row.Plate(m_Style.chosenRow) : row);
    }
    Ref<ScrollView> list;
    // clang-format off
    m_List = Mount(Layer("Options", Object().GetComponentInParent<Canvas>()->Depth() - 1, {
        Stack("Outside").OnClick(WhileAlive([this] { Close(); })).Surface(),
        Scroll("Sheet", Column("Rows", {}, rows)).Plate(m_Style.sheet).Padding(m_Style.padding).Into(m_Sheet).Into(list),
    }).Fill(), outermost->Object());
    // clang-format on
    list->ScrollIntoView(*rowRects[m_Value]);
}

}  // namespace engine
