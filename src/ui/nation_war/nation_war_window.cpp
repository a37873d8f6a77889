/*
 * Runs the map of nations at war and the strip of star rewards on it. OnShow fills the strip and
 * starts a repeated rebuild of the markers, which pairs the points of the map scene with the
 * nations known to the service. A click on a claimable reward asks the server, shows what was
 * received and then updates the strip. For this, mStarRewardItemDict maps the ids of the rewards
 * on display to their boxes, and it also tells when a page is finished and the strip can move on.
 */
#include "ui/nation_war/nation_war_window.h"

#include "config/nation_war_star_reward_raw.h"
#include "scenes/battle_mode_map.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_NationWar_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/modes/back_to_page.h"
#include "ui/modes/star_reward_step.h"
#include "ui/nation_war/detail_window.h"
#include "ui/nation_war/nation_war_item.h"

void UINationWarWindow::Show() { UIWindowManager::Instance().NavToShowWindow<UINationWarWindow>(); }
void UINationWarWindow::BackShow() { BackToPage<UINationWarWindow>(); }

LobbyCommonTopBar UINationWarWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MODE_NATION_WARS", Guard(this, &UINationWarWindow::Back));
}

std::string UINationWarWindow::GetLoadSceneName() const { return "Faction_War"; }

void UINationWarWindow::Init() {
    UIMapWindow::Init();
    mMain->m_NationWars->takesOnlyTaps = true;
    mMain->m_Btn_Base->onClick.Add(this, [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); });
    mMain->m_StarProgressReward->SetOnClickInfoButton(
        [] { UIWindowManager::Instance().ShowWindow<UINationWarDetailWindow>(); });
    UILobbyTopBarWindow::RegisterShowInfo(Url(), [] { UIWindowManager::Instance().ShowWindow<UIHelpFactionWindow>(); });
}

void UINationWarWindow::OnShow() {
    UIMapWindow::OnShow();
    InitStarRewards();
    Every(1000, &UINationWarWindow::BuildMarkers);  // wars begin and end while the window is open
}

// --- Nations

void UINationWarWindow::BuildMarkers() {
    auto& war = Service<NationWarService>();
    war.TryResetNationWarKeys();
    // Cleared before the map is checked, so no old entries remain while the map has no points to
    // offer. The next rebuild tries again.
    mNationWarPointInfos.clear();
    const auto* map = NationWarPointCollector::Instance();
    if (!map) return;
    for (const auto& point : map->Points) {
        const NationWarData* nation = point ? war.GetNationWarData(point->Id) : nullptr;
        if (!nation) continue;
        // The index counts the nations placed so far, not the points. If the second of three
        // points has no nation, the third still gets marker 1, which leaves no gap.
        lobby::UI_NationWar_Item& marker = MarkerAt(static_cast<int>(mNationWarPointInfos.size()));
        marker.SetData(*nation);
        mNationWarPointInfos.push_back({&marker, point});
    }
    PlaceMarkers();
}

lobby::UI_NationWar_Item& UINationWarWindow::MarkerAt(int index) {
    ui::Component& markers = *mMain->m_NationWars;
    // Adds at most one marker, which is enough because BuildMarkers asks for indices in rising
    // order from 0. Markers from earlier rebuilds are reused.
    if (index == markers.ChildCount()) markers.AddChild(ui::CreateAs<ui::Component>(lobby::UI_NationWar_Item::kUrl));
    return dynamic_cast<lobby::UI_NationWar_Item&>(*markers.GetChildAt(index));
}

void UINationWarWindow::PlaceMarkers() {
    for (const NationWarPointInfo& info : mNationWarPointInfos)
        if (info.PointConfig) PlaceOverPoint(*info.NationWarItem, *info.PointConfig);
}

// --- Rewards for stars

// Shows the last reward, and a page of the other rewards: the first page with an unclaimed one.
void UINationWarWindow::InitStarRewards() {
    constexpr int kRewardsOfPart = lobby::UI_StarProgressReward::kRewardsOfPart;
    const auto& rewards = nation_war_star_reward_raw::GetDataList();
    const int stars = Service<NationWarService>().NationWarServiceData().CurrentTotalStar();
    lobby::UI_StarProgressReward& strip = *mMain->m_StarProgressReward;
    strip.ClearRewardsInfo();
    mStarRewardItemDict.clear();
    // Returns before rewards.back() is used, which needs at least one row.
    if (rewards.empty()) return strip.SetStarsCount(stars, 0);

    // The look is fixed when the box is filled, but the click keeps the table row and reads its
    // CanClaim anew.
    const auto lookOf = [this](const nation_war_star_reward_raw* reward) {
        return StarReward{reward->reward, reward->IsClaimed, reward->CanClaim, reward->need_stars,
                          Guard(this, [this, reward] { OnStarRewardClick(reward); })};
    };
    // The last reward has a box of its own, so the pages cover only the rows before it.
    const int inParts = static_cast<int>(rewards.size()) - 1;
    const auto open = std::ranges::find(rewards, false, &nation_war_star_reward_raw::IsClaimed);
    // If everything is claimed, the strip goes back to the first page.
    const int firstOpen = open == rewards.end() ? 0 : static_cast<int>(open - rewards.begin());
    // With 10 rewards, 9 are in pages. If row 7 is the first unclaimed one, 7 / 3 gives part 2,
    // rows 6 to 8. If only row 9, the last, is left, it is lowered to 8 and the same part stays.
    // With a single reward the bound is -1, which is raised to 0, and the loop below adds no step.
    const int part = std::max(std::min(firstOpen, inParts - 1), 0) / kRewardsOfPart;
    for (int i = part * kRewardsOfPart; i < std::min((part + 1) * kRewardsOfPart, inParts); ++i) {
        // Each bar covers the way from the previous reward to this one. If they need 10 and 20
        // stars, 14 stars give (14 - 10) / 10 = 0.4, while 25 give 1.5, which is clamped to 1. A
        // way of 0, when two rows need the same stars, is raised to 1 to avoid dividing by zero.
        const int before = i == 0 ? 0 : rewards[i - 1]->need_stars, way = rewards[i]->need_stars - before;
        const float progress = static_cast<float>(stars - before) / static_cast<float>(std::max(way, 1));
        mStarRewardItemDict[rewards[i]->id] =
            strip.AddProgressAndRewardInfo(std::clamp(progress, 0.0f, 1.0f), lookOf(rewards[i]))
                .m_CampaignStarReward_Item;
    }
    strip.SetLastReward(lookOf(rewards.back()));
    mStarRewardItemDict[rewards.back()->id] = strip.m_LastReward;
    // Rounds up, so 7 rewards in pages make (7 + 2) / 3 = 3 parts. A single reward still reads
    // 1/1.
    strip.SetPartInfo(part + 1, std::max((inParts + kRewardsOfPart - 1) / kRewardsOfPart, 1));
    strip.SetStarsCount(stars, rewards.back()->need_stars);
}

Task<> UINationWarWindow::OnStarRewardClick(const nation_war_star_reward_raw* reward) {
    if (!reward->CanClaim) co_return;
    const auto answer = co_await AskServer(Service<NationWarService>().SendTakeNationStarAwardReq(*reward));
    // Without an answer nothing is shown or marked, so the reward can be clicked again.
    if (!answer) co_return;
    UIClaimItemsWindow::Show(answer->items(), answer->ships_ids());
    OnTakenStarReward(reward->id);
}

void UINationWarWindow::OnTakenStarReward(int rewardId) {
    // The strip may have been rebuilt while the answer was awaited, so the reward need not be on
    // display any more.
    if (const auto shown = mStarRewardItemDict.find(rewardId); shown != mStarRewardItemDict.end())
        shown->second->OnTakenReward();
    // Filling the strip again moves it on to the first page with an unclaimed reward.
    if (IsPartTaken()) InitStarRewards();
}

bool UINationWarWindow::IsPartTaken() const {
    const auto& rewards = nation_war_star_reward_raw::GetDataList();
    return std::ranges::all_of(mStarRewardItemDict, [&](const auto& shown) {
        const auto* reward = nation_war_star_reward_raw::GetData(shown.first);
        // The last reward is on display with every page, so it does not hold a page back. The row
        // before it ends the final page and counts as not taken, so that page stays in place even
        // when all its rewards are claimed. If there is only one row, the first test already
        // settles it and size() - 2 is not evaluated.
        return reward == rewards.back() || (reward->IsClaimed && reward != rewards[rewards.size() - 2]);
    });
}

WINDOW(UINationWarWindow)
