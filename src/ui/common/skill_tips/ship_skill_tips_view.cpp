#include "ui/common/skill_tips/ship_skill_tips_view.h"

#include "config/l_common_raw.h"
#include "config/l_ship_skills_raw.h"
#include "config/localization_manager.h"
#include "config/skill_aura_raw.h"
#include "config/skill_uprade_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/group.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/rich_text.h"
#include "items/ship_skill_data.h"
#include "ui/common/UI_ShipSkillTips.h"
#include "ui/common/UI_Skill_Aura_Desc.h"
#include "ui/common/UI_Skill_UpgradeTips_Item.h"
#include "ui/common/UI_Skill_UpgradeTips_List.h"

namespace {

constexpr float kMargin = 24;  // below the last entry

const skill_aura_raw* AuraOf(const ShipSkillData& skill) {
    const auto* aura = dynamic_cast<const ShipAuraSkillData*>(&skill);
    return aura ? aura->RawData() : nullptr;
}

}  // namespace

void UIShipSkillTipsView::Init() {
    ShipSkillTipsViewBase::Init();
    mMain = GetComponent<common::UI_ShipSkillTips>();
    mParts = {mMain->m_SkillName, mMain->m_SkillLv, mMain->m_Skill_Round, mMain->m_SkillCD,  mMain->m_c2,
              mMain->m_c3,        mMain->m_List,    mMain->m_BuffList,    mMain->m_BuffList1};
}

void UIShipSkillTipsView::SetTipsType(SkillTipsType tipsType, bool isPlayerSkill, bool isAuraSkill) {
    mMain->m_c3->SetSelectedIndex(isPlayerSkill);
    mMain->m_c1->SetSelectedIndex(static_cast<int>(tipsType));
    mMain->m_c4->SetSelectedIndex(isAuraSkill);
}

void UIShipSkillTipsView::SetSkill(const ShipSkillData& skill, bool overrideShipAscend, bool isShipAscended) {
    FillSkill(skill, overrideShipAscend, isShipAscended);
    if (SkillTipsType(mMain->m_c1->SelectedIndex()) == SkillTipsType::Common) SetUpgrade(skill);
    FitPanel(*mMain->m_List);
}

void UIShipSkillTipsView::FitPanel(ui::List& content) {
    content.ResizeToFit();
    mMain->SetHeight(content.Y() + content.Height() + kMargin);
}

void UIShipSkillTipsView::SetUpgrade(const ShipSkillData& skill) {
    const auto& upgrades = skill.SkillRawData()->skill_uprade;
    if (upgrades.empty()) return;
    auto* entry = static_cast<common::UI_Skill_UpgradeTips_List*>(
        mMain->m_List->AddItemFromPool(std::string(common::UI_Skill_UpgradeTips_List::kUrl)));
    entry->m_List->RemoveChildrenToPool();
    int level = 2;
    for (int id : upgrades) {
        const skill_uprade_raw* upgrade = skill_uprade_raw::GetData(id);
        if (!upgrade) continue;
        auto* item = static_cast<common::UI_Skill_UpgradeTips_Item*>(entry->m_List->AddItemFromPool());
        item->m_Lv->SetText(
            LocalizationManager::Instance().GetLocalizedStringWithParameters<l_common_raw>("LOC_LVL", level) + " " +
            upgrade->GetDescription());
        item->m_c1->SetSelectedIndex(skill.Level() < level);
        ++level;
    }
    entry->m_List->ResizeToFit();
    entry->SetHeight(entry->m_List->Y() + entry->m_List->Height());
}

std::string UIShipSkillTipsView::AuraKind(const ShipSkillData& skill) const {
    const skill_aura_raw* aura = AuraOf(skill);
    if (!aura) return "";
    return LocalizationManager::Instance().GetLocalizedString<l_ship_skills_raw>(
        aura->nation_limit.empty() ? "LOC_SHIP_SKILL_AURA_BASIC" : "LOC_SHIP_SKILL_AURA_TOTAL");
}

void UIShipSkillTipsView::SetAuraSkills(const std::vector<std::shared_ptr<ShipSkillData>>& skills) {
    mMain->m_SkillName->SetText(LocalizationManager::Instance().GetLocalizedStringInCommon("LOC_SKILL_AURA"));
    mMain->m_AuraList->RemoveChildrenToPool();
    for (const auto& skill : skills) {
        auto* entry = static_cast<common::UI_Skill_Aura_Desc*>(mMain->m_AuraList->AddItemFromPool());
        entry->m_SkillLv->SetText(LocalizationManager::Instance().GetLocalizedStringWithParameters<l_common_raw>(
            "LOC_LV_WITH_NUM", skill->Level()));
        entry->m_Desc->SetText(skill->UnAscendSkillDesc());
        entry->m_Desc2->SetText(AuraKind(*skill));
        entry->m_AuraIcon->SetUrl(skill->IconPath());
        entry->m_c2->SetSelectedIndex(!skill->IsUnlockedAuraSkill());
        entry->m_c1->SetSelectedIndex(skill == skills.back());
        entry->SetHeight(std::max(entry->m_AuraIcon->Height(), entry->m_Content->Height()) + kMargin);
    }
    FitPanel(*mMain->m_AuraList);
}

void UIShipSkillTipsView::SetAuraSkill(const std::shared_ptr<ShipSkillData>& skill) {
    SetAuraSkills({skill});
    const skill_aura_raw* aura = AuraOf(*skill);
    if (aura && aura->super_aura_type == 1) mMain->m_SkillName->SetText(skill->SkillName());
}
