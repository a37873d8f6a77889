// Tooltips of skills during a battle.
#pragma once

#include "base/tracked.h"
#include "engine/math.h"

class BattleSkillData;
class UIShipSkillTipsBattleView;
class UIShipSkillTipsView;

namespace ui {
class Component;
struct EventContext;
}  // namespace ui

class UIBattleSkillTipView : public Tracked {
public:
    UIBattleSkillTipView() = default;
    UIBattleSkillTipView(ui::Component& tipPoint, ui::Component& bossTipPoint);
    ~UIBattleSkillTipView();

    // Sets the tooltip's position. Has no effect if the constructor received `tipPoint`.
    void SetPoint(const Vector2& tipPoint) { mTipPoint = mBossTipPoint = tipPoint; }
    // To show another skill, call HideSkillTips first.
    void ShowSkillTips(BattleSkillData& battleSkillData, bool isPlayerSkill);
    void HideSkillTips();

    // Returns null until a tooltip is shown.
    ui::Component* GetSkillTipsUI() const;
    ui::Component* GetSkillTipsBattleUI() const;
    void HideOnTouchBeside(ui::Component* tips, const ui::EventContext& touch);

private:
    template <class View>
    void Show(Ref<View>& view, BattleSkillData& skill, void (UIBattleSkillTipView::*fill)(BattleSkillData&));
    void SetSkillView(BattleSkillData& skill);
    void SetSkillBattleView(BattleSkillData& skill);
    ui::Component& Holder() const;

    Ref<UIShipSkillTipsView> mShipSkillTipsView;
    Ref<UIShipSkillTipsBattleView> mShipSkillTipsBattleView;
    Ref<ui::Component> mShowSkillTipsPoint, mShowBossSkillTipsPoint;
    Vector2 mTipPoint{0, 0}, mBossTipPoint{0, 0};
    bool mIsPlayerSkill = false;
};
