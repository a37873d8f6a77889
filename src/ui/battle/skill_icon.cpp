/*
 * Shows a skill's icon, cooldown and count on its button, and turns taps and long presses into
 * callbacks. Initialize must run before InitializeSkillButtonEvents, which reads SkillData without
 * a check. Later changes in the skill become visible only through the update methods.
 */
#include "ui/battle/skill_icon.h"

#include "battle/skills/battle_skill_data.h"
#include "config/loc.h"
#include "items/ship_skill_data.h"
#include "ui/common/toast.h"

namespace battle {

void UI_ShipSkill_lcon::Initialize(BattleSkillData& skillData) {
    using Type = common::UI_Button_ShipInfo_SkillsItem::Page_Skill_Type;
    SkillData = &skillData;
    m_ShipSkill->SetIcon(skillData.SkillData().IconPath());
    // The order decides: a passive skill that also has a count is shown as a count skill.
    m_ShipSkill->m_Skill_Type->SetSelectedPage(skillData.IsCount()     ? Type::count
                                               : skillData.IsPassive() ? Type::passive
                                                                       : Type::active);
    UpdateSkillCD();
    // A reused button may still have a click handler from an earlier skill.
    if (!skillData.IsActive()) onClick.Clear();
}

void UI_ShipSkill_lcon::InitializeSkillButtonEvents(float longPressTrigger, Handler onClickCallback,
                                                    Handler onLongPressed, Handler onLongPressEnd) {
    if (SkillData->IsActive()) {
        mOnClickCallback = std::move(onClickCallback);
        onClick.Add(this, &UI_ShipSkill_lcon::OnSkillButtonClick);
    }
    // Skills that aren't active get no click handler but still react to a long press.
    if (!onLongPressed) return;
    if (!LongPress) LongPress = std::make_unique<ui::LongPress>(*this);
    LongPress->trigger = longPressTrigger;
    LongPress->onAction.Add(this, [this, onLongPressed] { onLongPressed(*this); });
    LongPress->onEnd.Add(this, [this, onLongPressEnd] { onLongPressEnd(*this); });
}

void UI_ShipSkill_lcon::OnSkillButtonClick() {
    if (!SkillData || !mOnClickCallback) return;
    // Asks at the time of the tap, as the skill's state changes during the battle. A skill that is
    // blocked for a reason other than its cooldown gives no message.
    if (SkillData->CanSelect()) mOnClickCallback(*this);
    else if (SkillData->CurrentCD > 0) Toast().Set(Loc("LOC_SKILL_IS_COOLING", SkillData->CurrentCD)).Show();
}

void UI_ShipSkill_lcon::UpdateSkillCD() {
    if (!SkillData) return;
    const int base = SkillData->BaseCD(), current = SkillData->CurrentCD;
    if (base >= 1) {
        // With a base of 4 and 3 left, the amount is 0.75 and the text "3". Dividing the integers
        // would give 0, and a base of 0 never gets here.
        m_Shipskillcd->m_n0->SetAmount(static_cast<float>(current) / static_cast<float>(base));
        m_Shipskillcd->m_n1->SetText(current > 0 ? std::to_string(current) : "");
    }
    m_state->SetSelectedPage(base >= 1 && current > 0 ? Page_state::cooling : Page_state::ready);
    ShowCount();
}

void UI_ShipSkill_lcon::UpdateSkillState() {
    if (!SkillData) return;
    m_ShipSkill->m_c2->SetSelectedIndex(SkillData->IsBlocked());
    ShowCount();
}

void UI_ShipSkill_lcon::ShowCount() {
    if (SkillData->IsCount()) m_ShipSkill->m_Count->SetText(std::to_string(SkillData->CurCount));
}

void UI_ShipSkill_lcon::Dispose() {
    UI_ShipSkill_lcon_Layout::Dispose();
    mOnClickCallback = nullptr;
}

}  // namespace battle
