/*
 * Builds the content of a skill's tips for the derived views, which must register their UI parts
 * in mParts before anything is filled. FillSkill empties the body and adds entries from the list's
 * pool in the order in which they appear: description, buffs and, if an ascension can still change
 * the skill, a row of stars and the description after it. Buffs also get cards in one of two
 * separate lists. The body itself is not resized here; the derived views do that once FillSkill
 * returns.
 */
#include "ui/common/skill_tips/ship_skill_tips_view_base.h"

#include "config/attribute_text.h"
#include "config/buff_info_raw.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/skill_uprade_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/group.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/rich_text.h"
#include "items/ship_skill_data.h"
#include "ui/common/UI_BuffTips.h"
#include "ui/common/UI_Skill_Buff_Item.h"
#include "ui/common/UI_Skill_Buff_List.h"
#include "ui/common/UI_Skill_Desc.h"
#include "ui/common/UI_Skill_Desc_Ascend.h"
#include "ui/common/skill_tips/skill_buffs.h"

namespace {

std::string SkillText(const std::string& key) { return Loc<l_ship_skills_raw>(key); }

void ShowBuff(common::UI_Skill_Buff_Item& item, const buff_info_raw& buff) {
    item.m_Buff_Icon->SetUrl(BuffIconUrl(buff.icon));
    item.m_Buff_Desc->SetText(SkillText(buff.name));
}

void FillBuffCards(ui::List& cards, const std::vector<const buff_info_raw*>& buffs) {
    cards.Fill<common::UI_BuffTips>(buffs, [](common::UI_BuffTips& card, const buff_info_raw* buff) {
        ShowBuff(*card.m_Skill_Buff_Item, *buff);
        card.m_BuffDesc->SetText(SkillText(buff->desc));
        // Follows the texts, because the height of the content depends on them.
        card.SetHeight(card.m_Content->Height());
    });
    cards.ResizeToFit();
}

// Lists the attributes that the damage is based on. Codes from 2000 up mean the target's attribute
// and lie 1000 above the enum's value: 2003 is attribute 1003 of the target, while 1003 stands for
// itself. Codes of 0 or less are skipped.
std::string DamageText(const skill_info_raw& row) {
    constexpr int kOfTarget = 2000, kFromCasterToTarget = 1000;
    std::string attributes;
    for (const int attribute : row.damage_base) {
        if (attribute <= 0) continue;
        const bool isOfTarget = attribute >= kOfTarget;
        const auto type = Attributes::IntToEnum(isOfTarget ? attribute - kFromCasterToTarget : attribute);
        // The first attribute gets a space before it, the later ones a comma and a space.
        attributes += (attributes.empty() ? " " : ", ") +
                      Loc<l_ship_skills_raw>(isOfTarget ? "LOC_DMG_BASE_ATTR_OF_TARGET" : "LOC_DMG_BASE_ATTR",
                                             HotfixUtils::GetAttrLocName(type));
    }
    return Loc<l_ship_skills_raw>("LOC_DMG_BASE", attributes);
}

}  // namespace

// Takes off the reductions of the upgrades reached so far; the first needs level 2. With 5 turns,
// level 3 and reductions of 0, 1 and 1, the first two apply and the third needs level 4, so the
// result is 4.
int ShipSkillTipsViewBase::GetSkillLvCd(const ShipSkillData& skill) {
    const skill_info_raw& row = *skill.SkillRawData();
    int turns = row.CD_turns, neededLevel = 2;
    for (const int id : row.skill_uprade) {
        // Counts the level up even if the id turns out to have no row, so later upgrades keep
        // their levels.
        if (skill.Level() < neededLevel++) break;
        if (const skill_uprade_raw* upgrade = skill_uprade_raw::GetData(id)) turns -= upgrade->CD_reduce;
    }
    return turns;
}

void ShipSkillTipsViewBase::FillSkill(const ShipSkillData& skill, bool overrideShipAscend, bool isShipAscended) {
    // Clears only the body; SetBuffers clears the buff cards.
    mParts.body->RemoveChildrenToPool();
    SetBaseInfo(skill);
    // An override shows one version even if the skill still waits for its ascension.
    if (overrideShipAscend || !skill.WaitAscendUpgrade()) {
        const Ascension shown = !overrideShipAscend ? Ascension::OfShip
                                : isShipAscended    ? Ascension::After
                                                    : Ascension::Before;
        SetDesc(skill, shown);
        SetBuffers(skill, shown);
        return;
    }
    SetDesc(skill, Ascension::Before);
    // Buffs are shown only for the version before the ascension, as a second call would replace
    // these cards and mHasBuffer.
    SetBuffers(skill, Ascension::Before);
    SetDescWaitAscend(skill.AscensionUpgradeLevel());
    SetDesc(skill, Ascension::After);
}

void ShipSkillTipsViewBase::SetBaseInfo(const ShipSkillData& skill) {
    const int turns = GetSkillLvCd(skill);
    mParts.name->SetText(skill.SkillName());
    mParts.level->SetText(Loc("LOC_LV_WITH_NUM", skill.Level()));
    mParts.round->SetText(Loc("LOC_SKILL_ROUND", turns));
    // Page 1 is for a skill that can be used again without waiting a turn.
    mParts.cooldown->SetSelectedIndex(turns < 1);
}

void ShipSkillTipsViewBase::SetDesc(const ShipSkillData& skill, Ascension ascension) {
    auto* entry = static_cast<common::UI_Skill_Desc*>(mParts.body->AddItemFromPool(common::UI_Skill_Desc::kUrl));
    // Only the ship's current version names the kind of aura; the versions before and after an
    // ascension leave it out.
    const std::string kind = ascension == Ascension::OfShip ? AuraKind(skill) : "";
    // Page 1 is for a skill without any damage base.
    entry->m_c1->SetSelectedIndex(skill.SkillRawData()->damage_base.empty());
    entry->m_Desc->SetText(ascension == Ascension::OfShip   ? skill.SkillDesc()
                           : ascension == Ascension::Before ? skill.UnAscendSkillDesc()
                                                            : skill.AscendedSkillDesc());
    entry->m_Desc2->SetText(kind);
    entry->m_Desc2->SetVisible(!kind.empty());
    entry->m_Atk_Base->SetText(DamageText(*skill.SkillRawData()));
    entry->SetHeight(entry->m_Content->Height());
}

void ShipSkillTipsViewBase::SetBuffers(const ShipSkillData& skill, Ascension ascension) {
    const auto buffs = BuffsOfSkillParts(ascension == Ascension::OfShip   ? skill.SkillComponent()
                                         : ascension == Ascension::Before ? skill.UnAscendSkillComponent()
                                                                          : skill.AscendSkillComponent());
    // Kept for HasBuffer, from which the lobby window chooses its page after the skill is set.
    mHasBuffer = !buffs.empty();
    mParts.hasBuffs->SetSelectedIndex(mHasBuffer);
    // Both lists are cleared before the early return, so a skill without buffs does not keep the
    // previous skill's cards, and neither does the list that is not filled this time.
    mParts.buffCards->RemoveChildrenToPool();
    mParts.enemyBuffCards->RemoveChildrenToPool();
    if (!mHasBuffer) return;

    auto* entry =
        static_cast<common::UI_Skill_Buff_List*>(mParts.body->AddItemFromPool(common::UI_Skill_Buff_List::kUrl));
    entry->m_BuffList->Fill<common::UI_Skill_Buff_Item>(
        buffs, [](auto& item, const buff_info_raw* buff) { ShowBuff(item, *buff); });
    // The inner list is fitted first, because the entry takes its height from it.
    entry->m_BuffList->ResizeToFit();
    entry->SetHeight(entry->m_BuffList->Height());
    // Reads the page that the derived view's SetTipsType selected, so that call must come before
    // the skill is set.
    FillBuffCards(mParts.isPlayerSkill->SelectedIndex() == 1 ? *mParts.buffCards : *mParts.enemyBuffCards, buffs);
}

void ShipSkillTipsViewBase::SetDescWaitAscend(int ascendLevel) {
    auto* entry =
        static_cast<common::UI_Skill_Desc_Ascend*>(mParts.body->AddItemFromPool(common::UI_Skill_Desc_Ascend::kUrl));
    // The number of stars is the ascension level at which the skill changes, so level 3 shows
    // three.
    entry->m_AscendStarList->SetItemCount(ascendLevel);
}
