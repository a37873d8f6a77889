// The tips of a skill in battle. They never reach down to the player's own buttons: what is longer scrolls.
#pragma once

#include "ui/common/skill_tips/ship_skill_tips_view_base.h"

namespace common {
class UI_ShipSkillTips_Battle;
}

class UIShipSkillTipsBattleView : public ViewOf<common::UI_ShipSkillTips_Battle, ShipSkillTipsViewBase> {
public:
    // First whose it is, then the skill; the place before both.
    void SetTipsType(bool isPlayerSkill);
    void SetSkill(const ShipSkillData& skill, bool overrideShipAscend = false, bool isShipAscended = false);

    common::UI_ShipSkillTips_Battle* GetSkillTipsUI() const;

private:
    void Init() override;
};
