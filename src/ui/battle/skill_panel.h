// The skills of the player's ship whose turn it is: a tap chooses one, a hold tells what it does.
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

    void LoadCurrentShipSkills(ShipObject& shipObj);  // and chooses the first one that needs no time to be ready
    void UpdateSkillCd(BattleSkillData* skillData);
    void UpdateSkillCds();

    // --- Only to look at a ship's skills, in any list: a tap shows the tips.
    void SetSkillList(ui::List& skillList, const Vector2& skillViewPoint);
    void LoadShipSkills(ShipObject& shipObj);

    // --- The mark on the chosen one; -1 for none
    void SetSkillSelected(int index);
    void SetSkillSelected(Icon* skillIcon);
    void UnselectSkill();
    void ReselectSkill() { SetSkillSelected(mLastSelectedSkillIndex); }

    Icon* GetSkillButtonAt(int skillIndex) const;       // the nearest that there is; null without any
    BattleSkillData* GetSkillAt(int skillIndex) const;  // null when there is no such button

private:
    Icon* ButtonAt(int index) const;
    Icon& AddButton(BattleSkillData& skill);
    void ClearBtnMap();
    void OnSkillBtnClicked(Icon& button);
    void OnSkillBtnLongPressed(Icon& button);
    void OnSkillBtnLongPressEnd() {}  // the tips stay until the next touch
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
