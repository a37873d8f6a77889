#include "ui/hangar/skills/skill_lv_up_view.h"

#include <algorithm>

#include "protocol/ship/ship.pb.h"
#include "ui/common/player_agrees.h"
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
    mMain->m_Btn_UpgradeSkill->AddClickListener(Guard(this, [this](ui::EventContext&) { OnSkillLvUpButtonClick(); }));
}

void UIShipSkillLvUpView::OnShow() {
    Listen(mProxy->OnShipUpdate, &UIShipSkillLvUpView::OnShipUpdate);
    Listen(mProxy->OnAllAvailableSkillLvUpItemsUpdate, &UIShipSkillLvUpView::OnAllAvailableSkillLvUpItemsUpdate);
    Listen(mProxy->OnSelectedSkillLvUpItemsUpdate, &UIShipSkillLvUpView::SetSelectedSkillLvUpItems);
    Listen(mProxy->OnCanLvUpUpdate, &UIShipSkillLvUpView::OnCanLvUpUpdate);
    Listen(mProxy->OnSkillsUpNtfRsp, &UIShipSkillLvUpView::OnSkillsUpNtfRsp);
    mIsPlayingSkillLvUpAnim = false;
}

void UIShipSkillLvUpView::SetShip(const std::shared_ptr<ShipItemData>& ship) { mProxy->SetShip(ship); }
void UIShipSkillLvUpView::Refresh() { SetShip(mProxy->Ship()); }
bool UIShipSkillLvUpView::CheckCanSelectMoreItem() { return mProxy->CheckCanSelectMoreItem(); }

void UIShipSkillLvUpView::SetItemSelected(const ShipUpgradeItem& entry, bool selected) {
    mProxy->SetSkillLvUpItemSelected(entry, selected);
}

void UIShipSkillLvUpView::OnSkillLvUpItemClick(const std::shared_ptr<CommonItemData>& itemData) {
    mProxy->SetSkillLvUpItemSelected(itemData, false);
}

// --- Drawing

void UIShipSkillLvUpView::OnShipUpdate(const std::shared_ptr<ShipItemData>& ship) {
    using enum Layout::Page_c1;
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->SetShip(ship);
    if (auto* window = UIShipDevelopMainWindow::Current()) window->UpdateShipPowerRank(ship);
    mMain->m_ShipSkillLv->SetLvSkills(ship.get(), false, false);
    mMain->m_c1->SetSelectedPage(!ship ? noShip : mProxy->AvaSkillLvUpCount() > 0 ? growing : highest);
}

void UIShipSkillLvUpView::OnAllAvailableSkillLvUpItemsUpdate(const ShipUpgradeItems& entries) {
    ShowMaterials(entries);
    if (entries.empty() && mProxy->Ship()) mMain->m_c1->SetSelectedPage(Layout::Page_c1::noBooks);
}

void UIShipSkillLvUpView::SetSelectedSkillLvUpItems(const CommonItemList& items) {
    const ConsumeSlots slots{.count = ShipSkillLvUpViewProxy::SlotCount(),
                             .open = mProxy->AvaSkillLvUpCount(),
                             .marksNext = !Materials().empty()};
    mMain->m_Consume->Show(items, slots, Guard(this, &UIShipSkillLvUpView::OnSkillLvUpItemClick));
}

void UIShipSkillLvUpView::OnCanLvUpUpdate(bool, const std::shared_ptr<UniversalItemData>& costItem) {
    mMain->m_Btn_UpgradeSkill->SetUniversalItem(costItem);
    if (mMain->m_c1->SelectedPage() == Layout::Page_c1::growing) mMain->m_Btn_UpgradeSkill->CheckUniversalItemEnough();
}

// --- The level-up

Task<> UIShipSkillLvUpView::OnSkillLvUpButtonClick() {
    if (mIsPlayingSkillLvUpAnim) co_return;
    if (IsHasHighRarityShip(mProxy->SelectedItems()))
        if (!co_await PlayerAgrees("LOC_EAT_SHIP_RARITY_TIPS", "LOC_TIPS_TITLE")) co_return;
    mProxy->SkillLvUpButtonClick();
}

void UIShipSkillLvUpView::OnSkillsUpNtfRsp(const ShipItemData::SkillInfos& skills) {
    if (std::ranges::none_of(skills, [](const protocol::ShipSkillInfo& skill) { return skill.lv() > 1; })) return;
    mIsPlayingSkillLvUpAnim = true;
    mMain->m_HideRedTips->Play();
    const Callback<void(UIShipSkillLvUpCompletedWindow*)> fill =
        Guard(this, [this, ship = mProxy->Ship(), skills](UIShipSkillLvUpCompletedWindow* result) {
            result->SetSkills(ship, skills);
            result->OnSkillUpCompleteListener.Add(this, &UIShipSkillLvUpView::OnSkillUpCompleteFadeOut);
        });
    if (auto* window = UIShipDevelopMainWindow::Current())
        window->PlayWindowAnimation(
            true,
            Guard(this, [fill] { UIWindowManager::Instance().ShowWindow<UIShipSkillLvUpCompletedWindow>({}, fill); }));
    PlayUpgradeSound();
}

void UIShipSkillLvUpView::OnSkillUpCompleteFadeOut() {
    if (auto* window = UIShipDevelopMainWindow::Current())
        window->PlayWindowAnimation(false, Guard(this, [this] { mIsPlayingSkillLvUpAnim = false; }));
    Refresh();
    mMain->m_ShowRedTips->Play();
}

SHIP_PAGE(UIShipSkillLvUpView, SkillLevel)
