// The button of a skill in battle.
#pragma once

#include <memory>

#include "engine/ui/long_press.h"
#include "ui/battle/UI_ShipSkill_lcon_Layout.h"

class BattleSkillData;

namespace battle {

class UI_ShipSkill_lcon : public UI_ShipSkill_lcon_Layout {
public:
    using Handler = Callback<void(UI_ShipSkill_lcon&)>;

    void Initialize(BattleSkillData& skillData);
    // Calls onClickCallback only while the skill can be used. The handlers may be null.
    void InitializeSkillButtonEvents(float longPressTrigger, Handler onClickCallback, Handler onLongPressed,
                                     Handler onLongPressEnd);
    void UpdateSkillCD();
    void UpdateSkillState();
    void SetSkillSelected(bool selected) { m_selected->SetSelectedIndex(selected); }
    void Dispose() override;

    Ref<BattleSkillData> SkillData;
    std::unique_ptr<ui::LongPress> LongPress;

private:
    void OnSkillButtonClick();
    void ShowCount();

    Handler mOnClickCallback;
};

}  // namespace battle
