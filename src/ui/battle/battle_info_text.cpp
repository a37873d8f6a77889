/*
 * Turns battle events into a short floating text with a colour, a size and sometimes an icon. The
 * public setters choose these and pass them to Set, which fills the component and fits its width.
 * Damage, hints and failed buffs are also written to the battle recorder, whereas skill names and
 * successful buffs are not. A caller sets the content and position and then calls Show to play the
 * animation; Hide stops it.
 */
#include "ui/battle/battle_info_text.h"

#include "battle/rules/battle_recorder.h"
#include "battle/rules/damage_info.h"
#include "battle/rules/ship_object.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "engine/ui/transition.h"
#include "framework/text/number_text.h"
#include "items/ship_skill_data.h"
#include "ui/battle/UI_BattleDamage.h"
#include "ui/battle/over_the_sea.h"
#include "ui/common/skill_tips/skill_buffs.h"

namespace {

// Words are smaller than numbers, and critical hits are the largest.
constexpr float kWordSize = 22, kNumberSize = 34, kCriticalSize = 46;
constexpr float kGap = 10;

}  // namespace

UIBattleInfoText::UIBattleInfoText() : mBattleInfo(battle::UI_BattleDamage::CreateInstance()) {
    mBattleInfo->SetScale(1.25f);
    mBattleInfo->SetTouchable(false);
    mBattleInfo->m_DamageMG->followsGameTime = true;  // because the text is removed after a delay in game time
}

void UIBattleInfoText::Dispose() {
    if (mBattleInfo) mBattleInfo->Dispose();
}

ui::Component* UIBattleInfoText::UIComponent() const { return mBattleInfo; }

// The font size and text must be set before the width is computed, because the width depends on
// the right edge of the finished text.
void UIBattleInfoText::Set(const std::string& text, ColorType color, float size, const std::string& icon) {
    SetIconVisible(!icon.empty());
    if (!icon.empty()) mBattleInfo->m_Icon->SetUrl(icon);
    mBattleInfo->m_damage->SetFontSize(size);
    mBattleInfo->m_damage->SetText(text);
    mBattleInfo->m_TextColor->SetSelectedIndex(static_cast<int>(color));
    const float begin = (icon.empty() ? static_cast<ui::Object*>(mBattleInfo->m_damage) : mBattleInfo->m_Icon)->X();
    // The width runs from the icon, or from the text if there is no icon, to the end of the text
    // plus the gap. A start at 40 and an end at 140 give 140 - 40 + 10 = 110.
    mBattleInfo->SetWidth(mBattleInfo->m_damage->Place().Right() - begin + kGap);
}

void UIBattleInfoText::SetDamage(const DamageInfo& damageInfo, const ShipObject* damageSource) {
    // Recorded before the early returns below, so repairs and misses reach the recorder too.
    BattleRecorder::DamageText(&damageInfo, damageSource);
    if (damageInfo.IsHeal) return Set("+" + Utils::ToThousand(damageInfo.RealDamage), ColorType::Heal, kNumberSize);
    if (!damageInfo.IsHit) return Set("Miss", ColorType::Miss, kNumberSize);
    // The first match wins: a critical hit against a weak or strong target shows only the critical
    // colour.
    const ColorType color = damageInfo.IsCritical                                       ? ColorType::Critical
                            : damageInfo.SkillState == BattleSkillStateOnTarget::Weak   ? ColorType::Weak
                            : damageInfo.SkillState == BattleSkillStateOnTarget::Strong ? ColorType::Strong
                                                                                        : ColorType::Normal;
    Set(Utils::ToThousand(damageInfo.TotalDamage()), color, damageInfo.IsCritical ? kCriticalSize : kNumberSize);
}

void UIBattleInfoText::SetSkill(const BattleSkillData& skillData) {
    Set(skillData.SkillName(), ColorType::Tip, kWordSize, skillData.SkillData().IconPath());
}

void UIBattleInfoText::SetBuff(const BattleBuff& buffData) {
    // If the URL is empty, Set hides the icon and measures from the text.
    Set(buffData.BuffName(), buffData.IsBuff() ? ColorType::Buff : ColorType::Debuff, kWordSize,
        BuffIconUrl(buffData.IconPathRaw()));
}

void UIBattleInfoText::SetHintText(const std::string& hintText, ColorType hintType) {
    BattleRecorder::Hint(hintText);
    Set(hintText, hintType, kWordSize);
}

void UIBattleInfoText::SetBuffFailedInfo(bool isDebuff, bool isBlocked) {
    // A failed buff gives the negative hint whatever isBlocked says. For a debuff, isBlocked
    // separates a block from a resistance.
    const auto [key, color] = !isDebuff   ? std::pair("LOC_BATTLELOG_BUFF_BLOCK", ColorType::SkillHint_Negative)
                              : isBlocked ? std::pair("LOC_BATTLELOG_DEBUFF_BLOCK", ColorType::SkillHint_Possitive)
                                          : std::pair("LOC_BATTLELOG_DEBUFF_RESISTED", ColorType::SkillHint_Special);
    const std::string text = Loc<l_ship_skills_raw>(key);
    BattleRecorder::BuffFailed(text);
    Set(text, color, kWordSize);
}

// Index 0 shows the icon and 1 hides it. Set calls this each time, so a caller's own choice lasts
// only until the next content, and the width is not recalculated here.
void UIBattleInfoText::SetIconVisible(bool visible) { mBattleInfo->m_ShowIcon->SetSelectedIndex(!visible); }

void UIBattleInfoText::SetPosition(float x, float y) { mBattleInfo->SetPosition(x, y); }

// Takes a point in the battle world, unlike the overload above, which takes coordinates in the
// interface.
void UIBattleInfoText::SetPosition(const Vector3& worldPos) { PlaceOver(*mBattleInfo, worldPos); }

void UIBattleInfoText::Show() {
    mBattleInfo->SetVisible(true);
    mBattleInfo->m_DamageMG->Play();
}

void UIBattleInfoText::Hide() {
    // The animation is stopped as well, so it doesn't keep running on a hidden component.
    mBattleInfo->m_DamageMG->Stop();
    mBattleInfo->SetVisible(false);
}
