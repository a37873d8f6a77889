// Shows the upgraded skills, one per tap.
#pragma once

#include "items/ship_item_data.h"
#include "protocol/ship/ship.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ShipSkillUpgradeComplete_Transition;
}

class UIShipSkillLvUpCompletedWindow : public WindowOf<lobby::UI_ShipSkillUpgradeComplete_Transition> {
public:
    void SetSkills(std::shared_ptr<ShipItemData> ship, const ShipItemData::SkillInfos& skills);
    void OnClickDeviceBackButton() override;

    Event<> OnSkillUpCompleteListener;  // raised when the window hides

private:
    void Init() override;
    void OnHide() override;
    void PlayFadeInAnimation(Callback<void()> onComplete) override;
    void ShowSkill();
    void SetSkillInfo(const ShipSkillData& skill, uint32_t level);
    void OnClick();

    std::shared_ptr<ShipItemData> mShip;
    ShipItemData::SkillInfos mSkillInfos;
    int mIndex = 0;  // the next skill to show
};
