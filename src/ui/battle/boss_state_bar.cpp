/*
 * Shows a boss's health, buffs and skills on one bar that is reused from boss to boss. The
 * constructor hands the parts to the base class, which drives them; Initialize binds a ship, and
 * ClearOnRecycle undoes that for the next one. InitSkillTipView must follow Initialize, because
 * loading the skills reads the host ship. Touches on the icons open the shared tooltip, and a
 * touch beside it closes it.
 */
#include "ui/battle/boss_state_bar.h"

#include "battle/rules/ship_object.h"
#include "engine/ui/touches.h"
#include "ui/battle/UI_Boss_Bar.h"
#include "ui/battle/skill_icon.h"
#include "ui/battle/skill_tip_view.h"

UIBossStateBar::UIBossStateBar(battle::UI_Boss_Bar& bossBar) : mBossBar(bossBar) {
    const battle::UI_Boss_Hp& hp = *bossBar.m_Boss_Hp;
    mParts = {.hp = hp.m_Img_BossBar_Hp,
              .drain = hp.m_Img_BossBar_Hp2,
              .shield = hp.m_Armor,
              .action = bossBar.m_Boss_Action,
              .limit = hp.m_HpLimit,
              .splitters = hp.m_List_Line,
              .buffs = bossBar.m_List_Buff};
    // Taken before any ship is bound, so that ClearOnRecycle can restore the width.
    mOriginalWidth = mParts.hp->Width();
}

void UIBossStateBar::Initialize(ShipObject& hostShip) {
    SetVisible(true);
    mBossBar.m_ShipColorIcon->SetUrl(hostShip.Row().ShipColorIconPath());
    mBossBar.m_BossName->SetText(hostShip.Data().LocShipName());
    // Paired with the Remove in ClearOnRecycle; without that, a hidden bar would go on reacting to
    // touches.
    ui::Touches::Instance().onBegin.Add(this, &UIBossStateBar::OnBlankClicked);
    UIStateBarBase::Initialize(hostShip);
}

void UIBossStateBar::ClearOnRecycle() {
    UIStateBarBase::ClearOnRecycle();
    ui::Touches::Instance().onBegin.Remove(this);
    // Close the skill's tooltip by simulating a touch beside it.
    if (mSkillTipView)
        mSkillTipView->HideOnTouchBeside(mSkillTipView->GetSkillTipsBattleUI(), {.position{-1, -1}, .touchId = -1});
    SetVisible(false);
    // Back to the original width, full health and no shield, so the next boss does not start with
    // the last one's values.
    SetBarWidth(mOriginalWidth);
    mParts.hp->SetValue(100);
    mParts.shield->SetValue(0);
    mParts.drain->SetValue(100);
}

bool UIBossStateBar::Visible() const { return mBossBar.Visible(); }
void UIBossStateBar::SetVisible(bool visible) { mBossBar.SetVisible(visible); }

// Keeps a sliver visible while the boss lives: 0.4 percent is shown as 1, and 0 as 0. A fleet boss
// never drops below 5, so 2 and even 0 are shown as 5.
float UIBossStateBar::ShownPercent(float hpPercent) const {
    if (HostShip()->Data().IsFleetBoss) return std::clamp(hpPercent, 5.0f, 100.0f);
    return hpPercent > 0 ? std::max(hpPercent, 1.0f) : 0;
}

// --- Skills

void UIBossStateBar::InitSkillTipView(UIBattleSkillTipView& view) {
    mSkillTipView = &view;
    LoadShipSkills();
}

void UIBossStateBar::LoadShipSkills() {
    constexpr float kHoldForTips = 0.05f;
    // The old icons go back to the pool first, so a repeated call does not list skills twice.
    mBossBar.m_List_Skill->RemoveChildrenToPool();
    for (BattleSkillData* skill : HostShip()->SkillManager().BattleSkills()) {
        // A counting skill gets an icon only if it asks to show its count at all times.
        if (!skill->HasButton() || (skill->IsCount() && !skill->AlwaysShowCountIcon())) continue;
        auto& icon = dynamic_cast<battle::UI_ShipSkill_lcon&>(*mBossBar.m_List_Skill->AddItemFromPool());
        icon.Initialize(*skill);
        using Type = common::UI_Button_ShipInfo_SkillsItem::Page_Skill_Type;
        // `active` is the page without a label. A label would not fit on this small icon.
        if (!skill->IsCount()) icon.m_ShipSkill->m_Skill_Type->SetSelectedPage(Type::active);
        icon.InitializeSkillButtonEvents(kHoldForTips, nullptr, Guard(this, &UIBossStateBar::OnSkillBtnLongPressed),
                                         Guard(this, &UIBossStateBar::OnSkillBtnLongPressEnd));
        icon.onClick.Add(this, [this, &icon] { OnSkillBtnLongPressed(icon); });  // a tap shows the tooltip too
    }
}

void UIBossStateBar::UpdateSkillState() {
    for (ui::Object* child : mBossBar.m_List_Skill->Children()) {
        auto& icon = dynamic_cast<battle::UI_ShipSkill_lcon&>(*child);
        icon.UpdateSkillCD();
        icon.UpdateSkillState();
    }
}

void UIBossStateBar::OnSkillBtnLongPressed(battle::UI_ShipSkill_lcon& icon) {
    // The icon may have no skill data, and the tooltip view is unset until InitSkillTipView; in
    // both cases the touch does nothing.
    if (mSkillTipView && icon.SkillData) mSkillTipView->ShowSkillTips(*icon.SkillData, false);
}

void UIBossStateBar::OnBlankClicked(ui::EventContext& context) {
    if (mSkillTipView) mSkillTipView->HideOnTouchBeside(mSkillTipView->GetSkillTipsBattleUI(), context);
}
