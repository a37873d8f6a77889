// Tips about a skill over a screen of the lobby.
#pragma once

#include "ui/common/skill_tips/ship_skill_tips_view.h"
#include "ui/common/ui_toast_window_base.h"

namespace common {
class UI_CommonShipSkillTips;
}

class UICommonShipSkillTipsWindow : public WindowOf<common::UI_CommonShipSkillTips, UIToastWindowBase> {
public:
    void SetSkill(const ShipSkillData& skill, bool overrideShipAscend = false, bool isShipAscended = false);
    // If isShipAscend is true, touches do not close the window.
    void SetShipAscendSkill(const ShipSkillData& skill, bool isShipAscend, bool overrideShipAscend,
                            bool isShipSkillAscended);
    void SetAuraSkills(const std::vector<std::shared_ptr<ShipSkillData>>& skills);
    void SetAuraSkill(const std::shared_ptr<ShipSkillData>& skill);

private:
    void Init() override;
    void OnBlankClicked(ui::EventContext& context) override;
    void UpdateLockState(const ShipSkillData& skill);
    bool IsInTips(const Vector2& place) const;

    UIShipSkillTipsView* mShipSkillTipsView = nullptr;
    double mLastTime = 0;  // when the content last changed
    bool mIsShipAscendShow = false;
};
