// Tips about a skill in battle. They scroll, so that they never cover the player's buttons.
#pragma once

#include "ui/common/skill_tips/ship_skill_tips_view_base.h"

namespace common {
class UI_ShipSkillTips_Battle;
}

class UIShipSkillTipsBattleView : public ViewOf<common::UI_ShipSkillTips_Battle, ShipSkillTipsViewBase> {
public:
    // Call SetPosition, then SetTipsType, then SetSkill.
    void SetTipsType(bool isPlayerSkill);
    void SetSkill(const ShipSkillData& skill, bool overrideShipAscend = false, bool isShipAscended = false);

    common::UI_ShipSkillTips_Battle* GetSkillTipsUI() const;

private:
    void Init() override;
};
