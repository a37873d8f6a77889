/*
 * Fits the height of the description panel to its text.
 */
#include "ui/common/item_tips/des_tips_window.h"

#include "ui/common/UI_TipsDesc_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float kMargin = 20;

}  // namespace

void UIDesTipsWindow::Init() {
    UIToastWindowBase::Init();
    mPanel = mMain->m_TipsDesc_Main;
    SetPanel(mPanel);
}

// The text goes in first because the height follows from it: 60 becomes 60 + 2 * 20 = 100.
void UIDesTipsWindow::SetDesc(const std::string& desc) {
    mPanel->m_title->SetText(desc);
    mPanel->SetHeight(mPanel->m_title->Height() + 2 * kMargin);
}

WINDOW(UIDesTipsWindow, .layer = UILayerOrder::POP)
