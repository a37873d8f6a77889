#include "ui/common/item_tips/des_tips_window.h"

#include "engine/ui/rich_text.h"
#include "ui/common/UI_TipsDesc_Main.h"
#include "ui/common/UI_TipsDesc_Main_Transition.h"

namespace {

constexpr float kGap = 25;  // below the target
constexpr float kMargin = 20;

}  // namespace

void UIDesTipsWindow::Init() {
    UIToastWindowBase::Init();
    mMain = GetComponent<common::UI_TipsDesc_Main_Transition>()->m_TipsDesc_Main;
}

void UIDesTipsWindow::SetDesc(const std::string& desc) {
    mMain->m_title->SetText(desc);
    mMain->SetHeight(mMain->m_title->Height() + 2 * kMargin);
}

void UIDesTipsWindow::SetPosition(const ui::Object& target, const Vector2& horizontalAlign,
                                  const Vector2& verticalAlign) {
    const Vector2 anchor =
        mComponent->StageToLocal(target.LocalToStage(Vector2(horizontalAlign.x, verticalAlign.x) * target.Size()));
    mMain->SetPosition(anchor + Vector2(0, kGap) - Vector2(horizontalAlign.y, verticalAlign.y) * mMain->Size());
}

void UIDesTipsWindow::OnBlankClicked(ui::EventContext& context) {
    if (!mMain->Contains(context.position)) Hide();
}
