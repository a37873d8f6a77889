#include "ui/common/item_tips/des_tips_window.h"

#include "ui/common/UI_TipsDesc_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float kGap = 25;  // below the target
constexpr float kMargin = 20;

}  // namespace

void UIDesTipsWindow::Init() {
    UIToastWindowBase::Init();
    mPanel = mMain->m_TipsDesc_Main;
}

void UIDesTipsWindow::SetDesc(const std::string& desc) {
    mPanel->m_title->SetText(desc);
    mPanel->SetHeight(mPanel->m_title->Height() + 2 * kMargin);
}

void UIDesTipsWindow::SetPosition(const ui::Object& target, const Vector2& horizontalAlign,
                                  const Vector2& verticalAlign) {
    const Vector2 anchor =
        mComponent->StageToLocal(target.LocalToStage(Vector2(horizontalAlign.x, verticalAlign.x) * target.Size()));
    mPanel->SetPosition(anchor + Vector2(0, kGap) - Vector2(horizontalAlign.y, verticalAlign.y) * mPanel->Size());
}

void UIDesTipsWindow::OnBlankClicked(ui::EventContext& context) {
    if (!mPanel->Contains(context.position)) Hide();
}

WINDOW(UIDesTipsWindow, .layer = UILayerOrder::POP)
