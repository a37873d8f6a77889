/*
 * Runs a skill level-up from the choice of materials to the result. A tap on the button first asks
 * about precious ships, then the proxy sends the request; the result waits for the server's notice
 * in OnSkillsUpNtfRsp. That plays the develop window's animation and then opens the result window.
 * When this hides, OnSkillUpCompleteFadeOut plays the animation the other way and refreshes the
 * page. mIsPlayingSkillLvUpAnim blocks the button in between.
 */
#include "ui/hangar/skills/skill_lv_up_view.h"

#include <algorithm>

#include "protocol/ship/ship.pb.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/skills/skill_lv_up_completed_window.h"
#include "ui/hangar/skills/skill_lv_up_view_proxy.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_effect.h"
#include "ui/lobby/UI_ShipSkillLvUp_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"

void UIShipSkillLvUpView::Init() {
    mProxy = CreateProxy<ShipSkillLvUpViewProxy>();
    Use(*mProxy);
    mMain->m_Btn_UpgradeSkill->AddClickListener(Guard(this, [this](ui::EventContext&) { OnSkillLvUpButtonClick(); }));
}

void UIShipSkillLvUpView::OnShow() {
    Listen(mProxy->OnSkillsUpNtfRsp, &UIShipSkillLvUpView::OnSkillsUpNtfRsp);
    // A flag left set by an earlier showing would keep the button blocked.
    mIsPlayingSkillLvUpAnim = false;
    UIShipMaterialPage::OnShow();
}

// --- Drawing

void UIShipSkillLvUpView::OnShipUpdate() {
    using enum Layout::Page_c1;
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->SetShip(mShipItemData);
    mMain->m_ShipSkillLv->SetLvSkills(mShipItemData.get(), false, false);
    mMain->m_c1->SetSelectedPage(!mShipItemData ? noShip : mProxy->AvaSkillLvUpCount() > 0 ? growing : highest);
}

void UIShipSkillLvUpView::OnSelectedItemsUpdate() {
    using enum Layout::Page_c1;
    // Replaces only the growing page, so a missing ship or a ship with no levels left to gain
    // keeps its own page.
    if (mMain->m_c1->SelectedPage() == growing && Materials().empty()) mMain->m_c1->SetSelectedPage(noBooks);
    // count is the fixed number of slots, open the number of levels the ship can still gain.
    const ConsumeSlots slots{.count = ShipSkillLvUpViewProxy::SlotCount(),
                             .open = mProxy->AvaSkillLvUpCount(),
                             .marksNext = !Materials().empty()};
    mMain->m_Consume->Show(mProxy->SelectedItems(), slots, Guard(this, &UIShipSkillLvUpView::PutBack));
    mMain->m_Btn_UpgradeSkill->SetUniversalItem(mProxy->Price());
    if (mMain->m_c1->SelectedPage() == growing) mMain->m_Btn_UpgradeSkill->CheckUniversalItemEnough();
    mMain->m_Btn_UpgradeSkill->SetEnabled(mProxy->SelectedCount() > 0);
}

// --- The level-up

Task<> UIShipSkillLvUpView::OnSkillLvUpButtonClick() {
    if (mIsPlayingSkillLvUpAnim) co_return;
    if (co_await PlayerGivesUpPreciousShips(mProxy->SelectedShips())) mProxy->SkillLvUpButtonClick();
}

void UIShipSkillLvUpView::OnSkillsUpNtfRsp(const ShipItemData::SkillInfos& skills) {
    // A notice in which no skill is above level 1 has no result to show: levels 1 and 1 end here,
    // 1 and 2 go on.
    if (std::ranges::none_of(skills, [](const protocol::ShipSkillInfo& skill) { return skill.lv() > 1; })) return;
    mIsPlayingSkillLvUpAnim = true;
    mMain->m_HideRedTips->Play();
    // Runs after the window animation, when the skills reference may no longer be valid, so the
    // ship pointer and the skills are captured as copies.
    const Callback<void(UIShipSkillLvUpCompletedWindow*)> fill =
        Guard(this, [this, ship = mProxy->Ship(), skills](UIShipSkillLvUpCompletedWindow* result) {
            result->SetSkills(ship, skills);
            result->OnSkillUpCompleteListener.Add(this, &UIShipSkillLvUpView::OnSkillUpCompleteFadeOut);
        });
    if (auto* window = UIShipDevelopMainWindow::Current())
        window->PlayWindowAnimation(true, Guard(this, [fill] {
                                        UIWindowManager::Instance().ShowWindow<UIShipSkillLvUpCompletedWindow>(fill);
                                    }));
    PlayUpgradeSound();
}

void UIShipSkillLvUpView::OnSkillUpCompleteFadeOut() {
    // The button stays blocked until this second animation has ended.
    if (auto* window = UIShipDevelopMainWindow::Current())
        window->PlayWindowAnimation(false, Guard(this, [this] { mIsPlayingSkillLvUpAnim = false; }));
    Refresh();
    mMain->m_ShowRedTips->Play();
}

SHIP_PAGE(UIShipSkillLvUpView, SkillLevel)
