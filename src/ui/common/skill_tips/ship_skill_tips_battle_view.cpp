/*
 * Shows a skill in battle in a panel that stops above the bottom of the screen. The base class
 * fills the parts registered in Init, and SetSkill then limits the list's height by the panel's
 * current position.
 */
#include "ui/common/skill_tips/ship_skill_tips_battle_view.h"

#include "engine/ui/stage.h"
#include "ui/common/UI_ShipSkillTips_Battle.h"

namespace {

constexpr float kBattleMargin = 24;   // space below the last entry
constexpr float kFreeAtBottom = 192;  // space below the tips for the buttons

}  // namespace

void UIShipSkillTipsBattleView::Init() {
    ShipSkillTipsViewBase::Init();
    // Assigned by position, so the order must match the fields of Parts.
    mParts = {mMain->m_SkillName, mMain->m_SkillLv, mMain->m_Skill_Round, mMain->m_SkillCD,  mMain->m_c2,
              mMain->m_c3,        mMain->m_List,    mMain->m_BuffList,    mMain->m_BuffList1};
}

common::UI_ShipSkillTips_Battle* UIShipSkillTipsBattleView::GetSkillTipsUI() const { return &*mMain; }

void UIShipSkillTipsBattleView::SetTipsType(bool isPlayerSkill) { mMain->m_c3->SetSelectedIndex(isPlayerSkill); }

void UIShipSkillTipsBattleView::SetSkill(const ShipSkillData& skill, bool overrideShipAscend, bool isShipAscended) {
    FillSkill(skill, overrideShipAscend, isShipAscended);
    ui::List& body = *mMain->m_List;
    body.ResizeToFit();
    // With a root height of 1080, the panel at 100 and the list at 200, the room is 1080 - 192 -
    // 100 - 200 = 588.
    const float room = ui::Stage::Instance().Root().Height() - kFreeAtBottom - mMain->Y() - body.Y();
    // Decided before the height is capped, since afterwards it never exceeds the room.
    body.SetTouchable(body.Height() > room);
    body.SetHeight(std::min(body.Height(), room));
    mMain->SetHeight(body.Y() + body.Height() + kBattleMargin);
}
