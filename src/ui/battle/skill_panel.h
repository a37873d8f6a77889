// The skills of the player's ship whose turn it is.
#pragma once

#include <unordered_map>

#include "battle/rules/battle_types.h"
#include "engine/ui/event_context.h"

class UIBattleSkillTipView;

namespace battle {
class UI_ShipSkill_Panel;
class UI_ShipSkill_lcon;
}  // namespace battle

namespace ui {
class List;
}

class UIBattleSkillPanel : public Tracked {
public:
    using Icon = battle::UI_ShipSkill_lcon;

    UIBattleSkillPanel() = default;
    explicit UIBattleSkillPanel(battle::UI_ShipSkill_Panel& panel);
    void InitSkillTipView(UIBattleSkillTipView& skillTipView);
    void Dispose();

    bool IsVisible() const;
    void ShowSkillPanel();
    void HideSkillPanel();

    void LoadCurrentShipSkills(ShipObject& shipObj);  // also selects the first skill that is ready
    void UpdateSkillCd(BattleSkillData* skillData);
    void UpdateSkillCds();

    // --- Display-only mode for any list, in which a tap shows the tooltip.
    void SetSkillList(ui::List& skillList, const Vector2& skillViewPoint);
    void LoadShipSkills(ShipObject& shipObj);

    // --- The selected skill's highlight; -1 for none
    void SetSkillSelected(int index);
    void SetSkillSelected(Icon* skillIcon);
    void UnselectSkill();
    void ReselectSkill() { SetSkillSelected(mLastSelectedSkillIndex); }

    Icon* GetSkillButtonAt(int skillIndex) const;       // the nearest one for an invalid index; null without buttons
    BattleSkillData* GetSkillAt(int skillIndex) const;  // null if there is no such skill

private:
    Icon* ButtonAt(int index) const;
    Icon& AddButton(BattleSkillData& skill);
    void ClearBtnMap();
    void OnSkillBtnClicked(Icon& button);
    void OnSkillBtnLongPressed(Icon& button);
    void OnSkillBtnLongPressEnd() {}  // the tooltip stays until the next touch
    void OnClickSkillBtn(ui::EventContext& context);
    void OnBlankClicked(ui::EventContext& context);
    void OnSelectSkillButton(ShipObject& shipObj, BattleSkillData* skillData);

    battle::UI_ShipSkill_Panel* mSkillPanel = nullptr;
    ui::List* mSkillIconList = nullptr;
    std::unordered_map<BattleSkillData*, Ref<Icon>> mSkillBtnMap;
    Ref<UIBattleSkillTipView> mSkillTipView;
    int mLastSelectedSkillIndex = -1, mCurrentSelectedSkill = -1;
    Vector2 mSkillViewPoint{0, 0};
};
