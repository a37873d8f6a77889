/*
 * Steps through a list of skill level-ups in one panel, one skill at a time. SetSkills stores the
 * list and shows the first entry; a tap fades the panel out and brings in the next, and the tap
 * after the last hides the window, which tells the listeners. mIndex drives all this: it moves on
 * as a skill is shown, so it points past the visible one.
 */
#include "ui/hangar/skills/skill_lv_up_completed_window.h"

#include "config/loc.h"
#include "config/skill_uprade_raw.h"
#include "ui/common/ui_effect.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/skill_button.h"
#include "ui/lobby/UI_ShipSkillUpgradeComplete_Transition.h"

void UIShipSkillLvUpCompletedWindow::Init() {
    UIWindow::Init();
    mMain->onClick.Add(this, &UIShipSkillLvUpCompletedWindow::OnClick);
}

void UIShipSkillLvUpCompletedWindow::OnHide() {
    UIWindow::OnHide();
    OnSkillUpCompleteListener.Raise();
}

void UIShipSkillLvUpCompletedWindow::PlayFadeInAnimation(Callback<void()> onComplete) {
    UIWindow::PlayFadeInAnimation(std::move(onComplete));
    if (IsLoaded()) mMain->m_ShipSkillUpgradeComplete->m_FadeIn->Play();
}

void UIShipSkillLvUpCompletedWindow::SetSkills(std::shared_ptr<ShipItemData> ship,
                                               const ShipItemData::SkillInfos& skills) {
    mShip = std::move(ship);
    mSkillInfos = skills;
    mIndex = 0;
    ShowSkill();
}

void UIShipSkillLvUpCompletedWindow::ShowSkill() {
    if (mIndex >= mSkillInfos.size()) return;
    // With two skills, mIndex is 1 while the first is visible and 2 while the second is, so the
    // next tap finds the end of the list and hides the window.
    const protocol::ShipSkillInfo& info = mSkillInfos[mIndex++];
    if (info.lv() == 0 || info.idx() >= mShip->Skills().size()) return;
    SetSkillInfo(*mShip->Skills()[info.idx()], info.lv());
    mMain->m_ShipSkillUpgradeComplete->m_FadeIn->Play();
}

void UIShipSkillLvUpCompletedWindow::SetSkillInfo(const ShipSkillData& skill, uint32_t level) {
    lobby::UI_ShipSkillUpgradeComplete& panel = *mMain->m_ShipSkillUpgradeComplete;
    panel.m_SkillName->SetText(skill.SkillName());
    panel.m_SkillLv->SetText(Loc("LOC_LEVEL_WITH_NUM", level));
    ::ShowSkill(*panel.m_SkillIcon, skill);

    const auto& steps = skill.SkillRawData()->skill_uprade;
    // The steps start at level 2: level 2 reads steps[0] and level 5 reads steps[3]. Level 1 has
    // no step, and testing for it first keeps the unsigned subtraction from wrapping.
    const auto* step = level >= 2 && level - 2 < steps.size() ? skill_uprade_raw::GetData(steps[level - 2]) : nullptr;
    panel.m_SkillUpgradeDesc->SetVisible(step != nullptr);
    if (step) panel.m_SkillUpgradeDesc->SetText(step->GetDescription());

    ui::Graph* holder = panel.m_Holder;
    // Stays hidden until the new effect has arrived.
    holder->SetVisible(false);
    ShowUIEffect(*holder, "FX_UIEffect_ShipSkillUpgrade",
                 Guard(holder, [holder](SceneObject&) { holder->SetVisible(true); }));
}

// Fades out only the panel, because the window stays open for the next skill.
void UIShipSkillLvUpCompletedWindow::OnClick() {
    ui::Transition& fade = *mMain->m_ShipSkillUpgradeComplete->m_FadeIn;
    fade.Stop();
    if (mIndex >= mSkillInfos.size()) return Hide();
    fade.PlayReversed(1, 0, Guard(this, &UIShipSkillLvUpCompletedWindow::ShowSkill));
}

// Back acts like a tap, so it goes through the remaining skills before the window hides.
void UIShipSkillLvUpCompletedWindow::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) OnClick();
}

WINDOW(UIShipSkillLvUpCompletedWindow, .layer = UILayerOrder::POP, .blurred = true)
