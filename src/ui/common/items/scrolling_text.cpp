/*
 * Fits one line of text into the component's width. Changes of text, font size, component size or
 * stage all end in Scroll, which starts over: it stops the old animation, restores the full font
 * size, measures, and then centres, shrinks or scrolls the title.
 */
#include "ui/common/items/scrolling_text.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/animations.h"
#include "engine/ui/text.h"

namespace common {

namespace {

constexpr float kSmallestShare = 0.85f;  // minimum font size, relative to the layout's
constexpr float kSpeed = 30;             // units per second
constexpr float kRest = 1.5;             // pause at both ends, in seconds

}  // namespace

const std::string& UI_ScrollingText::GetText() const { return m_title->GetText(); }

void UI_ScrollingText::SetText(const std::string& text) {
    // Setting the same text again must not restart a running scroll.
    if (text == GetText()) return;
    m_title->SetText(text);
    Scroll();
}

void UI_ScrollingText::SetFontSize(float size) {
    mFontSize = size;
    Scroll();
}

void UI_ScrollingText::OnStageChanged(bool onStage) {
    UI_ScrollingText_Layout::OnStageChanged(onStage);
    Scroll();
}

void UI_ScrollingText::OnSized() {
    UI_ScrollingText_Layout::OnSized();
    // The size can change before the layout has created its title.
    if (m_title) Scroll();
}

void UI_ScrollingText::Scroll() {
    if (mScrolling) mScrolling->Kill();
    // Reads the layout's size once, before any shrinking, so that later calls don't shrink an
    // already smaller font.
    if (mFontSize == 0) mFontSize = m_title->Style().size;
    m_title->SetFontSize(mFontSize);
    // With a width of 180 and a title of 200, the share is 0.9 and a font of 20 becomes 18. A
    // title of 300 gives 0.6, so it keeps its size and scrolls. The lower bound of 1 prevents a
    // division by zero for empty text.
    if (const float share = Width() / std::max(1.0f, m_title->Width()); share < 1 && share >= kSmallestShare)
        m_title->SetFontSize(std::floor(mFontSize * share));
    const float room = Width() - m_title->Width();
    m_title->SetX(std::max(0.0f, room / 2));
    SetClipping(room < 0);
    if (room >= 0 || !IsOnStage()) return;
    // If the title is 60 too wide, one way takes 2 s and the loop 7 s: rest until 1.5, move left
    // until 3.5, rest until 5, move back until 7.
    const float way = -room / kSpeed, whole = 2 * (way + kRest);
    mScrolling = &ui::Animate(0.0f, whole, whole,
                              Guard(this,
                                    [this, way, room](float time) {
                                        const float there = std::clamp(time - kRest, 0.0f, way),
                                                    back = std::clamp(time - way - 2 * kRest, 0.0f, way);
                                        // The fraction runs from 0 to 1 and back to 0; room is
                                        // negative, so the title moves left. In the example, at
                                        // 2.5 s it is 0.5 and x is -30.
                                        m_title->SetX(std::round((there - back) / way * room));
                                    }))
                      .SetEase(Ease::Linear)
                      .SetLoops(-1);
}

}  // namespace common
