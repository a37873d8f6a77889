/*
 * Shows a skill or auras over a lobby screen through an embedded UIShipSkillTipsView. Each setter
 * picks the view's layout first, then fills it and notes the time in mLastTime. A touch hides the
 * window only if it falls outside the tips, comes late enough after that time and
 * mIsShipAscendShow is not set.
 */
#include "ui/common/skill_tips/common_ship_skill_tips_window.h"

#include <algorithm>

#include "base/clock.h"
#include "config/loc.h"
#include "items/ship_skill_data.h"
#include "ui/common/UI_CommonShipSkillTips.h"
#include "ui/common/UI_ShipSkillTips.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr double kDeafFor = 0.25;  // seconds during which the touch that opened the tips cannot close them
using TipsType = UIShipSkillTipsView::SkillTipsType;

}  // namespace

void UICommonShipSkillTipsWindow::Init() {
    UIToastWindowBase::Init();
    mShipSkillTipsView = &UIViewManager::Instance().CreateView<UIShipSkillTipsView>(mMain->m_ShipSkillTips);
    mShipSkillTipsView->SetParent(*this, true);
}

void UICommonShipSkillTipsWindow::SetSkill(const ShipSkillData& skill, bool overrideShipAscend, bool isShipAscended) {
    // Ends the effect of an earlier SetShipAscendSkill, so that touches can close the window
    // again.
    mIsShipAscendShow = false;
    mShipSkillTipsView->SetTipsType(TipsType::Common, false, false);
    mShipSkillTipsView->SetSkill(skill, overrideShipAscend, isShipAscended);
    // Must follow the view's SetSkill, which decides what HasBuffer returns.
    UpdateLockState(skill);
    mLastTime = Clock::Instance().real.Now();
}

void UICommonShipSkillTipsWindow::UpdateLockState(const ShipSkillData& skill) {
    const bool isLocked = skill.NeedAscensionToUnlock();
    if (isLocked) mMain->m_LockText->SetText(Loc("LOC_UNLOCK_AT_ASCEND_LV", skill.AscensionUnlockLevel()));
    // The page combines two flags: 0 is unlocked without buffs, 1 unlocked with buffs, 2 locked
    // without and 3 locked with buffs.
    mMain->m_state->SetSelectedIndex(isLocked * 2 + mShipSkillTipsView->HasBuffer());
}

void UICommonShipSkillTipsWindow::SetShipAscendSkill(const ShipSkillData& skill, bool isShipAscend,
                                                     bool overrideShipAscend, bool isShipSkillAscended) {
    SetSkill(skill, overrideShipAscend, isShipSkillAscended);
    // Set after SetSkill, because that clears the flag.
    mIsShipAscendShow = isShipAscend;
}

void UICommonShipSkillTipsWindow::SetAuraSkills(const std::vector<std::shared_ptr<ShipSkillData>>& skills) {
    mShipSkillTipsView->SetTipsType(TipsType::Common, false, true);
    mShipSkillTipsView->SetAuraSkills(skills);
    mLastTime = Clock::Instance().real.Now();
}

void UICommonShipSkillTipsWindow::SetAuraSkill(const std::shared_ptr<ShipSkillData>& skill) {
    mShipSkillTipsView->SetTipsType(TipsType::Common, false, true);
    mShipSkillTipsView->SetAuraSkill(skill);
    mLastTime = Clock::Instance().real.Now();
}

// This window passes false for isPlayerSkill, so the view puts its buff cards in m_BuffList1. They
// are tested one by one, so a gap between two cards counts as outside unless the panel covers it.
bool UICommonShipSkillTipsWindow::IsInTips(const Vector2& place) const {
    const auto& cards = mMain->m_ShipSkillTips->m_BuffList1->Children();
    return mMain->m_ShipSkillTips->Contains(place) ||
           std::ranges::any_of(cards, [&](const ui::Object* card) { return card->Contains(place); });
}

void UICommonShipSkillTipsWindow::OnBlankClicked(ui::EventContext& context) {
    // With content set at 10.0 s, a touch at 10.2 s is ignored, and one at 10.3 s can close the
    // window.
    if (mIsShipAscendShow || Clock::Instance().real.Now() - mLastTime < kDeafFor || IsInTips(context.position)) return;
    Hide();
}

WINDOW(UICommonShipSkillTipsWindow)
