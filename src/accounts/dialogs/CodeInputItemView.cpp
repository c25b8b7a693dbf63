/*
 * Draws one letter box from two things, its content and its state. The methods that change either
 * end in Refresh, which alone touches the nodes.
 */
#include "accounts/dialogs/CodeInputItemView.h"

#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

Node CodeInputItemView::Tree() {
    TextStyle letter = kCode;
    // The style is a copy, so scaling leaves kCode alone. At a scale of 1.6 the box is 128 by
    // 153.6 units, but upright it is 56 by 72 at any scale.
    letter.size *= m_Scale;
    // clang-format off
    return Stack("CodeBox", {
        Stack("PlaceHolder").Plate(kChalkCodeBox).Into(m_PlaceHolder),
        Stack("Selected", {
            Icon("Cursor", "Kit/CodeCursor").At(kBottom, {0, 14}).Size(Percent(50), 6).Do(Wink),
        }).Plate(kSelectedCodeBox).Into(m_SelectedAnimation),
        Stack("Background").Plate(kSelectedCodeBox).Into(m_ItemBackground),
        Text("Letter", letter).Offset({0, 2}).Into(m_ItemContent),
    }).Plate(kFilledCodeBox).Size(80 * m_Scale, 96 * m_Scale).Or(Upright().Size(56, 72));
    // clang-format on
}

void CodeInputItemView::SetState(CodeElementState state) {
    m_State = state;
    Refresh();
}

void CodeInputItemView::Fulfill(std::string letter) {
    m_Content = std::move(letter);
    // This also drops a selection, so the owner has to select the box again if the cursor stays
    // there.
    SetState(CodeElementState::Fulfilled);
    PopIn(Object());
}

void CodeInputItemView::Empty() {
    m_Content.clear();
    SetState(CodeElementState::Empty);
}

void CodeInputItemView::Select() {
    SetState(m_Content.empty() ? CodeElementState::Selected : CodeElementState::SelectedAndFulfilled);
}

void CodeInputItemView::Deselect() {
    SetState(m_Content.empty() ? CodeElementState::Empty : CodeElementState::Fulfilled);
}

void CodeInputItemView::Refresh() {
    m_ItemContent->SetText(m_Content);
    // At most one of the three is on. A fulfilled box without the cursor has none, and shows its
    // own plate and the letter.
    m_PlaceHolder->SetActive(m_State == CodeElementState::Empty);
    m_SelectedAnimation->SetActive(m_State == CodeElementState::Selected);
    m_ItemBackground->SetActive(m_State == CodeElementState::SelectedAndFulfilled);
}

}  // namespace accounts
