// Tips about a skill or an aura in the lobby.
#pragma once

#include <memory>
#include <vector>

#include "ui/common/skill_tips/ship_skill_tips_view_base.h"

namespace common {
class UI_ShipSkillTips;
}

class UIShipSkillTipsView : public ViewOf<common::UI_ShipSkillTips, ShipSkillTipsViewBase> {
public:
    // The values double as page indices of m_c1, since SetTipsType and SetSkill cast between them,
    // so their order must match the pages.
    enum class SkillTipsType { Common, Battle };

    // Call this before setting the content.
    void SetTipsType(SkillTipsType tipsType, bool isPlayerSkill, bool isAuraSkill);
    void SetSkill(const ShipSkillData& skill, bool overrideShipAscend = false, bool isShipAscended = false);
    // No pointer may be null, because each entry reads its skill.
    void SetAuraSkills(const std::vector<std::shared_ptr<ShipSkillData>>& skills);
    // Shows a list of one; an aura whose super_aura_type is 1 gets its own name as the title.
    void SetAuraSkill(const std::shared_ptr<ShipSkillData>& skill);

    common::UI_ShipSkillTips* GetSkillTipsUI() const;

private:
    void Init() override;
    std::string AuraKind(const ShipSkillData& skill) const override;
    void SetUpgrade(const ShipSkillData& skill);
    void FitPanel(ui::List& content);
};
