// The large bar of a boss at the top of the screen, with its skills.
#pragma once

#include "engine/ui/event_context.h"
#include "ui/battle/state_bar_base.h"

class UIBattleSkillTipView;

namespace battle {
class UI_Boss_Bar;
class UI_ShipSkill_lcon;
}  // namespace battle

class UIBossStateBar : public UIStateBarBase {
public:
    explicit UIBossStateBar(battle::UI_Boss_Bar& bossBar);

    void Initialize(ShipObject& hostShip) override;
    void InitSkillTipView(UIBattleSkillTipView& view);
    void ClearOnRecycle() override;

    bool IsValid() const { return HostShip(); }
    bool Visible() const;
    void SetVisible(bool visible);

    void LoadShipSkills();
    void UpdateSkillState();

private:
    float ShownPercent(float hpPercent) const override;
    void OnSkillBtnLongPressed(battle::UI_ShipSkill_lcon& icon);
    void OnSkillBtnLongPressEnd() {}  // the tooltip stays until the next touch
    void OnBlankClicked(ui::EventContext& context);

    battle::UI_Boss_Bar& mBossBar;
    Ref<UIBattleSkillTipView> mSkillTipView;
};
