/*
 * Draws a skill on a button, opens the tips that fit its kind, and chooses which skills of a ship
 * are displayed.
 */
#include "ui/hangar/attributes/skill_button.h"

#include "items/ship_item_data.h"
#include "ui/common/UI_Button_ShipInfo_SkillsItem.h"
#include "ui/common/skill_tips/common_ship_skill_tips_window.h"
#include "ui/framework/ui_window_manager.h"

void ShowSkill(common::UI_Button_ShipInfo_SkillsItem& button, const ShipSkillData& skill) {
    button.SetIcon(skill.IconPath());
    button.m_Skill_Type->SetSelectedIndex(skill.SkillRawData()->type);
    button.m_NeedUnlock->SetSelectedIndex(skill.NeedAscensionToUnlock());
    button.m_WaitAscend->SetSelectedIndex(skill.WaitAscendUpgrade());
}

void ShowSkillTips(const std::shared_ptr<ShipSkillData>& skill) {
    UIWindowManager::Instance().ShowWindow<UICommonShipSkillTipsWindow>(
        Unguarded([skill](UICommonShipSkillTipsWindow* tips) {
            if (skill->IsAuraSkill()) tips->SetAuraSkill(skill);
            else tips->SetSkill(*skill);
        }));
}

ShipItemData::SkillList SkillsAsShown(const ShipItemData& ship) {
    ShipItemData::SkillList normal, auras;
    for (const auto& skill : ship.Skills()) (skill->IsAuraSkill() ? auras : normal).push_back(skill);
    // The minimum makes resize only ever shorten. Eight normal skills and three auras give 6 + 2 =
    // 8 entries; four and one give all five. Order within each group is kept.
    normal.resize(std::min<size_t>(normal.size(), 6));
    auras.resize(std::min<size_t>(auras.size(), 2));
    normal.insert(normal.end(), auras.begin(), auras.end());
    return normal;
}
