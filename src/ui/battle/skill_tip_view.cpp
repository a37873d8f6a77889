/*
 * Shows one of two skill tooltips, one for player skills and one for the other side, and creates
 * each view the first time it is needed. ShowSkillTips stores the kind in mIsPlayerSkill and
 * passes the matching view and fill method to Show, which fills the view at once or after loading.
 * Hiding and the stage's back event read the same flag, so they act on the kind requested last.
 */
#include "ui/battle/skill_tip_view.h"

#include "battle/skills/battle_skill_data.h"
#include "engine/ui/button.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "ui/common/UI_ShipSkillTips.h"
#include "ui/common/UI_ShipSkillTips_Battle.h"
#include "ui/common/skill_tips/ship_skill_tips_battle_view.h"
#include "ui/common/skill_tips/ship_skill_tips_view.h"
#include "ui/framework/ui_view_manager.h"

UIBattleSkillTipView::UIBattleSkillTipView(ui::Component& tipPoint, ui::Component& bossTipPoint)
    : mShowSkillTipsPoint(&tipPoint),
      mShowBossSkillTipsPoint(&bossTipPoint),
      mTipPoint(tipPoint.Position()),
      mBossTipPoint(bossTipPoint.Position()) {
    // Visibility is read before HideSkillTips, since afterwards the tooltip would never count as
    // open. The |= keeps a claim made by another back handler.
    ui::Stage::Instance().onBack.Add(this, [this](bool& isTaken) {
        const ui::Component* tips = mIsPlayerSkill ? GetSkillTipsUI() : GetSkillTipsBattleUI();
        isTaken |= tips && tips->Visible();
        HideSkillTips();
    });
}

UIBattleSkillTipView::~UIBattleSkillTipView() {
    if (mShipSkillTipsView) mShipSkillTipsView->Destroy();
    if (mShipSkillTipsBattleView) mShipSkillTipsBattleView->Destroy();
}

void UIBattleSkillTipView::ShowSkillTips(BattleSkillData& battleSkillData, bool isPlayerSkill) {
    mIsPlayerSkill = isPlayerSkill;
    if (isPlayerSkill) Show(mShipSkillTipsView, battleSkillData, &UIBattleSkillTipView::SetSkillView);
    else Show(mShipSkillTipsBattleView, battleSkillData, &UIBattleSkillTipView::SetSkillBattleView);
}

// A missing view is created and filled once loaded, and a loaded but hidden one is filled right
// away. A call made while the view is loading or visible is dropped, so the earlier skill stays.
template <class View>
void UIBattleSkillTipView::Show(Ref<View>& view, BattleSkillData& skill,
                                void (UIBattleSkillTipView::*fill)(BattleSkillData&)) {
    if (view) {
        if (view->IsLoaded() && !view->Visible()) (this->*fill)(skill);
        return;
    }
    view = &UIViewManager::Instance().CreateView<View>(View::Layout::kUrl);
    // Loading ends later, so the skill is kept in a Ref and tested again. The view is captured by
    // reference to the member because the fill method reads that same member.
    view->onLoaded.Add(this, [this, fill, &view, skill = Ref<BattleSkillData>(&skill)] {
        if (skill && view->IsLoaded()) (this->*fill)(*skill);
        else view->Destroy();
    });
}

void UIBattleSkillTipView::SetSkillView(BattleSkillData& skill) {
    UIShipSkillTipsView& view = *mShipSkillTipsView;
    view.GetSkillTipsUI()->SetPivot(1, 1, true);
    view.GetSkillTipsUI()->onClick.Add(this, &UIBattleSkillTipView::HideSkillTips);
    // The point's present position is preferred. The stored one serves when there is no component,
    // as after default construction, where SetPoint supplies it.
    view.SetPosition(mShowSkillTipsPoint ? mShowSkillTipsPoint->Position() : mTipPoint);
    view.SetVisible(true);
    view.SetTipsType(UIShipSkillTipsView::SkillTipsType::Battle, mIsPlayerSkill, false);
    view.SetSkill(skill.SkillData());
    Holder().AddChild(view.GetSkillTipsUI());
}

void UIBattleSkillTipView::SetSkillBattleView(BattleSkillData& skill) {
    UIShipSkillTipsBattleView& view = *mShipSkillTipsBattleView;
    view.GetSkillTipsUI()->SetPivot(0.5f, 0, true);
    view.GetSkillTipsUI()->onClick.Add(this, &UIBattleSkillTipView::HideSkillTips);
    view.SetPosition(mShowBossSkillTipsPoint ? mShowBossSkillTipsPoint->Position() : mBossTipPoint);
    view.SetVisible(true);
    view.SetTipsType(mIsPlayerSkill);
    view.SetSkill(skill.SkillData());
    Holder().AddChild(view.GetSkillTipsUI());
}

// Both tooltips are added to the parent of mShowSkillTipsPoint, since positions are relative to
// the parent. The boss point therefore has to share that parent for its tooltip to land correctly.
ui::Component& UIBattleSkillTipView::Holder() const {
    return mShowSkillTipsPoint ? *mShowSkillTipsPoint->Parent() : ui::Stage::Instance().Root();
}

// Hides only the kind shown last and keeps its view, so the next ShowSkillTips can fill it without
// loading.
void UIBattleSkillTipView::HideSkillTips() {
    if (mIsPlayerSkill && mShipSkillTipsView) mShipSkillTipsView->SetVisible(false);
    if (!mIsPlayerSkill && mShipSkillTipsBattleView) mShipSkillTipsBattleView->SetVisible(false);
}

// Hides the tooltip after a touch outside it. Cancels the click, which could attack a ship, unless it is on a button.
void UIBattleSkillTipView::HideOnTouchBeside(ui::Component* tips, const ui::EventContext& touch) {
    if (!tips || !tips->Visible() || tips->HitTest(touch.position)) return;
    HideSkillTips();
    if (!ui::Button::Around(touch.initiator)) ui::Touches::Instance().CancelClick(touch.touchId);
}

ui::Component* UIBattleSkillTipView::GetSkillTipsUI() const {
    return mShipSkillTipsView ? mShipSkillTipsView->GetComponent() : nullptr;
}

ui::Component* UIBattleSkillTipView::GetSkillTipsBattleUI() const {
    return mShipSkillTipsBattleView ? mShipSkillTipsBattleView->GetComponent() : nullptr;
}
