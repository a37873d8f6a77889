/*
 * Shows either one skill in m_List or a set of auras in m_AuraList, and fits the panel's height to
 * the list used. For a skill, the base class fills the parts registered in Init, and the upgrades
 * are added below if the type is Common. Auras do not go through FillSkill but get entries of
 * their own. SetTipsType comes first, because SetSkill reads the type back from m_c1 and the base
 * class reads m_c3 to place the buff cards.
 */
#include "ui/common/skill_tips/ship_skill_tips_view.h"

#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/skill_aura_raw.h"
#include "config/skill_uprade_raw.h"
#include "items/ship_skill_data.h"
#include "ui/common/UI_ShipSkillTips.h"
#include "ui/common/UI_Skill_Aura_Desc.h"
#include "ui/common/UI_Skill_UpgradeTips_Item.h"
#include "ui/common/UI_Skill_UpgradeTips_List.h"

namespace {

constexpr float kMargin = 24;  // space below the content

// Returns null for a skill that is not a ShipAuraSkillData, so callers check the result.
const skill_aura_raw* AuraOf(const ShipSkillData& skill) {
    const auto* aura = dynamic_cast<const ShipAuraSkillData*>(&skill);
    return aura ? aura->RawData() : nullptr;
}

}  // namespace

void UIShipSkillTipsView::Init() {
    ShipSkillTipsViewBase::Init();
    // Assigned by position, so the order must match the fields of Parts.
    mParts = {mMain->m_SkillName, mMain->m_SkillLv, mMain->m_Skill_Round, mMain->m_SkillCD,  mMain->m_c2,
              mMain->m_c3,        mMain->m_List,    mMain->m_BuffList,    mMain->m_BuffList1};
}

common::UI_ShipSkillTips* UIShipSkillTipsView::GetSkillTipsUI() const { return &*mMain; }

void UIShipSkillTipsView::SetTipsType(SkillTipsType tipsType, bool isPlayerSkill, bool isAuraSkill) {
    mMain->m_c3->SetSelectedIndex(isPlayerSkill);
    mMain->m_c1->SetSelectedIndex(static_cast<int>(tipsType));
    mMain->m_c4->SetSelectedIndex(isAuraSkill);
}

void UIShipSkillTipsView::SetSkill(const ShipSkillData& skill, bool overrideShipAscend, bool isShipAscended) {
    FillSkill(skill, overrideShipAscend, isShipAscended);
    if (SkillTipsType(mMain->m_c1->SelectedIndex()) == SkillTipsType::Common) SetUpgrade(skill);
    // Comes last, because both steps above add entries that count towards the height.
    FitPanel(*mMain->m_List);
}

// A list at 120 that needs 300 makes the panel 120 + 300 + 24 = 444 high.
void UIShipSkillTipsView::FitPanel(ui::List& content) {
    content.ResizeToFit();
    mMain->SetHeight(content.Y() + content.Height() + kMargin);
}

void UIShipSkillTipsView::SetUpgrade(const ShipSkillData& skill) {
    const auto& upgrades = skill.SkillRawData()->skill_uprade;
    if (upgrades.empty()) return;
    auto* entry = static_cast<common::UI_Skill_UpgradeTips_List*>(
        mMain->m_List->AddItemFromPool(common::UI_Skill_UpgradeTips_List::kUrl));
    // Pairs each upgrade with the level that brings it. The first gets level 2, as the vector is
    // still empty (0 + 2), and the second gets level 3.
    std::vector<std::pair<int, const skill_uprade_raw*>> levels;
    for (int id : upgrades)
        if (const skill_uprade_raw* upgrade = skill_uprade_raw::GetData(id))
            levels.emplace_back(levels.size() + 2, upgrade);
    using Line = common::UI_Skill_UpgradeTips_Item;
    // The lambda holds only a copy of the skill's level and does not touch this view, so it needs
    // no Guard.
    entry->m_List->Fill<Line>(
        levels, Unguarded([reached = skill.Level()](Line& line, const auto& level) {
            line.m_Lv->SetText(Loc("LOC_LVL", level.first) + " " + level.second->GetDescription());
            // At level 3, the lines for levels 2 and 3 take page 0, and the line for level 4 takes
            // page 1.
            line.m_c1->SetSelectedIndex(reached < level.first);
        }));
    // Sizes go from the inside out: the inner list, then its entry, and then the panel in
    // FitPanel.
    entry->m_List->ResizeToFit();
    entry->SetHeight(entry->m_List->Y() + entry->m_List->Height());
}

// An aura without a nation limit counts as basic, one with any limit as total. The base class asks
// for this when it describes the ship's current version.
std::string UIShipSkillTipsView::AuraKind(const ShipSkillData& skill) const {
    const skill_aura_raw* aura = AuraOf(skill);
    if (!aura) return "";
    return Loc<l_ship_skills_raw>(aura->nation_limit.empty() ? "LOC_SHIP_SKILL_AURA_BASIC"
                                                             : "LOC_SHIP_SKILL_AURA_TOTAL");
}

void UIShipSkillTipsView::SetAuraSkills(const std::vector<std::shared_ptr<ShipSkillData>>& skills) {
    mMain->m_SkillName->SetText(Loc("LOC_SKILL_AURA"));
    using Entry = common::UI_Skill_Aura_Desc;
    // The lambda copies the vector, so it stays valid even if an entry is filled after the
    // caller's vector is gone, such as the temporary one from SetAuraSkill.
    mMain->m_AuraList->Fill<Entry>(
        skills, Guard(this, [this, skills](Entry& entry, const std::shared_ptr<ShipSkillData>& skill) {
            entry.m_SkillLv->SetText(Loc("LOC_LV_WITH_NUM", skill->Level()));
            entry.m_Desc->SetText(skill->UnAscendSkillDesc());
            entry.m_Desc2->SetText(AuraKind(*skill));
            entry.m_AuraIcon->SetUrl(skill->IconPath());
            entry.m_c2->SetSelectedIndex(!skill->IsUnlockedAuraSkill());
            // Marks the last entry by comparing pointers, not contents.
            entry.m_c1->SetSelectedIndex(skill == skills.back());
            // The taller of icon and text decides: 96 and 140 give 140 + 24 = 164.
            entry.SetHeight(std::max(entry.m_AuraIcon->Height(), entry.m_Content->Height()) + kMargin);
        }));
    FitPanel(*mMain->m_AuraList);
}

void UIShipSkillTipsView::SetAuraSkill(const std::shared_ptr<ShipSkillData>& skill) {
    SetAuraSkills({skill});
    const skill_aura_raw* aura = AuraOf(*skill);
    // Must follow SetAuraSkills, which writes the general title that this replaces.
    if (aura && aura->super_aura_type == 1) mMain->m_SkillName->SetText(skill->SkillName());
}
