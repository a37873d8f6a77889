/*
 * Draws one difficulty of the fleet boss: its name, ship, remaining health, lock and reward
 * button. InitBossInfo fills everything and remembers only the difficulty, with which the current
 * data is looked up again for the reward state and the reward window.
 */
#include "ui/fleet_boss/fleet_boss_hp_item.h"

#include "base/text.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/fleet_boss/fleet_boss_reward_windows.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Limits for the share of health left: below kBeaten the boss counts as beaten, and from kUnhurt
// on it is shown with full health.
constexpr float kBeaten = 1e-7f, kUnhurt = 0.999f;

// The difficulty must be one that the manager has data for, because the result is dereferenced.
FleetBossDifficultyData& BossAt(int difficulty) {
    return *Service<FleetService>().FleetBossDataManager().GetFleetBossDifficultyData(difficulty);
}

}  // namespace

namespace lobby {

void UI_FleetBoss_HP_Item::InitBossInfo(const FleetBossDifficultyData& boss, bool isPlayerInFleet) {
    // Set first, because UpdateRewardsClaimState below looks the boss up by it.
    mDifficulty = boss.Difficulty();
    m_c1->SetSelectedPage(isPlayerInFleet ? Page_c1::member : Page_c1::alone);
    m_c3->SetSelectedPage(boss.IsLocked ? Page_c3::locked : Page_c3::open);
    m_DifficultyName->SetText(boss.DifficultyLocName());
    if (const ship_info_raw* ship = boss.CurrentShipRaw()) {
        m_ShipColorIcon->SetUrl(ship->ShipColorIconPath());
        m_BossIcon->SetUrl(ship->IconPath());
    }
    UpdateCurrentHp(boss);
    UpdateRewardsClaimState();
    SetIsSelected(false);
    m_Button_FleetBossReward->onClick.Add(this, &UI_FleetBoss_HP_Item::OnRewardButtonClick);
}

// Shows "∞" for a beaten boss, which players can damage without limit.
void UI_FleetBoss_HP_Item::UpdateCurrentHp(const FleetBossDifficultyData& boss) {
    using Bar = UI_ProgressBar_FleetBoss::Page_c1;
    const float share = boss.CurrentHp / boss.TotalHp();
    const bool isBeaten = share < kBeaten;
    // A share of 0.25 gives 25% and a bar at 25, while 0.9995 is shown as 100%. A beaten boss also
    // gets a full bar, but with its own look.
    const float shown = isBeaten || share >= kUnhurt ? 1 : share;
    m_HpPercent->SetText(isBeaten ? "∞" : Format("{0:P0}", shown));
    m_ProgressBar_FleetBoss->SetValue(shown * 100);
    m_ProgressBar_FleetBoss->m_c1->SetSelectedPage(isBeaten ? Bar::beaten : Bar::fighting);
    // These amounts are not adjusted like the share, so a beaten boss still shows its real
    // remaining health.
    m_HpNum->SetText(Loc("LOC_FLEET_BOSS_HP", HotfixUtils::ToMillion(boss.CurrentHp, "N2"),
                         HotfixUtils::ToMillion(boss.TotalHp(), "N2")));
}

void UI_FleetBoss_HP_Item::UpdateRewardsClaimState() {
    using Page = UI_Button_FleetBossReward::Page_c1;
    m_Button_FleetBossReward->m_c1->SetSelectedPage(BossAt(mDifficulty).CanClaimReward() ? Page::claim : Page::plain);
}

void UI_FleetBoss_HP_Item::SetIsSelected(bool selected) {
    mIsSelected = selected;
    m_c2->SetSelectedPage(selected ? Page_c2::selected : Page_c2::plain);
}

void UI_FleetBoss_HP_Item::OnRewardButtonClick(ui::EventContext& context) {
    // Keeps the click on the reward button from also reaching the item around it.
    context.StopPropagation();
    UIWindowManager::Instance().ShowWindow<UIFleetBossRewardListWindow>(
        Unguarded([difficulty = mDifficulty](UIFleetBossRewardListWindow* boxes) {
            // Looks the boss up when the window is ready, as the callback holds only the
            // difficulty.
            boxes->SetBossDifficulty(BossAt(difficulty));
        }));
}

}  // namespace lobby
