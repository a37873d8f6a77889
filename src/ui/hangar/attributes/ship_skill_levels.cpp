/*
 * Lists a ship's skills with their levels, optionally without auras or skills that still need an
 * ascension, and opens a skill's tips on a click.
 */
#include "ui/hangar/attributes/ship_skill_levels.h"

#include "config/loc.h"
#include "items/ship_item_data.h"
#include "ui/hangar/attributes/skill_button.h"
#include "ui/lobby/UI_SkillLvItem.h"

void lobby::UI_ShipSkillLv::SetLvSkills(const ShipItemData* ship, bool showSkillAura, bool showLocked) {
    m_c1->SetSelectedPage(ship ? Page_c1::ship : Page_c1::none);
    if (!ship) return;
    // A copy, so that the filters below don't remove skills from the ship. The filters are
    // independent: a locked aura goes if either flag is false.
    ShipItemData::SkillList skills = ship->Skills();
    if (!showSkillAura) std::erase_if(skills, [](const auto& skill) { return skill->IsAuraSkill(); });
    if (!showLocked) std::erase_if(skills, [](const auto& skill) { return skill->NeedAscensionToUnlock(); });
    m_List_Skills->Fill<UI_SkillLvItem>(skills, [](UI_SkillLvItem& row, const std::shared_ptr<ShipSkillData>& skill) {
        ShowSkill(*row.m_Skill, *skill);
        row.m_Lv->SetText(Loc("LOC_LV_WITH_NUM", skill->Level()));
        row.onClick.Add(&row, [skill] { ShowSkillTips(skill); });
    });
}
