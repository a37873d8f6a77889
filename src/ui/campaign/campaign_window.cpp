/*
 * Shows the chapters of one difficulty as markers on the map, with a choice of difficulty and a
 * strip of star rewards. The proxy holds the state: the window passes the player's choices to it
 * and redraws on its events, so Init must attach the handlers before BuildMarkers fills the proxy.
 * A tap on an unlocked marker tells any due stories and then opens the chapter's levels.
 */
#include "ui/campaign/campaign_window.h"

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/campaign_star_reward_raw.h"
#include "items/common_item_data.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "ui/campaign/campaign_stories.h"
#include "ui/campaign/level_select_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Campaign_Info.h"
#include "ui/lobby/UI_Campaign_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/modes/back_to_page.h"
#include "ui/modes/level_detail_window.h"

namespace {

// Takes plain values, because the proxy may rebuild its models while the stories are playing.
Task<> OpenChapter(int id, int hard) {
    co_await TellStoriesBefore(id);
    UICampaignLevelSelectWindow::Show(id, hard);
}

}  // namespace

std::vector<std::string> NamesOfDifficulties() {
    std::vector<std::string> names;
    // The name at index i belongs to difficulty i + 1. The inner loop fills up to the row's
    // difficulty, so the order of rows doesn't matter: a first row with hard 2 adds two names, and
    // a later row with hard 1 adds none.
    for (const campaign_level_raw* level : campaign_level_raw::GetDataList())
        while (std::ssize(names) < level->hard)
            names.push_back(Loc(fmt::format("LOC_CAMPAIGN_HARD_{}", names.size() + 1)));
    return names;
}

std::string WhatOpensChapter(const campaign_info_raw& chapter, int hard) {
    // Compares addresses, so the chapter must be the config's own row and not a copy.
    const bool isFirst = &chapter == campaign_info_raw::GetDataList().front();
    // Names the difficulty before this one: for hard 2 the index is 0, the easiest. Later
    // chapters, and the first one in the easiest difficulty, get the general text.
    return isFirst && hard > 1 ? Loc("LOC_CAMPAIGN_HARD_LOCKED_TIPS", NamesOfDifficulties()[hard - 2])
                               : Loc("LOC_CAMPAIGN_LOCKED_TIPS");
}

void UICampaignWindow::Show() { UIWindowManager::Instance().NavToShowWindow<UICampaignWindow>(); }

void UICampaignWindow::BackShow() { BackToPage<UICampaignWindow>(); }

LobbyCommonTopBar UICampaignWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MODE_CAMPAIGN", Guard(this, &UICampaignWindow::Back));
}

std::string UICampaignWindow::GetLoadSceneName() const { return GlobalDefine::CAMPAIGN_SCENE_NAME; }

void UICampaignWindow::Init() {
    UIMapWindow::Init();
    mMain->m_Campaigns->takesOnlyTaps = true;
    mCampaignInfoViewPool.emplace(lobby::UI_Campaign_Info::kUrl, mMain->m_Campaigns);
    mProxy = CreateProxy<CampaignWindowProxy>();
    mProxy->OnInitCampaignItems.Add(this, &UICampaignWindow::ShowChapters);
    mProxy->OnUpdateCampaignItems.Add(this, &UICampaignWindow::ShowChapters);
    mProxy->OnUpdateCampaignStarRewardItems.Add(this, &UICampaignWindow::OnUpdateCampaignStarRewardItems);
    mProxy->OnTotalStarUpdate.Add(
        this, [this](int stars, int target) { mMain->m_StarRewards->SetStarsCount(stars, target); });

    // The list counts from 0 and difficulties from 1. ShowChapters selects the index again, but
    // that can't loop, because SetCampaignHard returns early if the difficulty is unchanged.
    mMain->m_ChooseHard->onChanged.Add(this, [this] { SetHard(mMain->m_ChooseHard->SelectedIndex() + 1); });
    mMain->m_Btn_Base->onClick.Add(this, [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); });
    mMain->m_StarRewards->SetOnClickInfoButton(
        [] { UIWindowManager::Instance().ShowWindow<UILevelDetailInfoWindow>(); });
}

void UICampaignWindow::OnShow() {
    // The items must be there before one of them can be selected.
    mMain->m_ChooseHard->SetItems(NamesOfDifficulties());
    mMain->m_ChooseHard->SetSelectedIndex(mProxy->CampaignHard() - 1);
    UIMapWindow::OnShow();
}

// --- Chapters

void UICampaignWindow::ShowChapters() {
    // The proxy may have changed the difficulty by itself, after a battle or because it was
    // locked, so the list has to follow.
    mMain->m_ChooseHard->SetSelectedIndex(mProxy->CampaignHard() - 1);
    // Returning all markers first means that none is left over from a longer list.
    mCampaignInfoViewPool->ReturnAll();
    for (const CampaignItemModel& chapter : mProxy->CampaignItemModels()) {
        UICampaignInfoView& marker = *mCampaignInfoViewPool->Get();
        marker.SetData(chapter, mProxy->CampaignHard());
        // Assigned rather than added, so a reused marker still has a single handler.
        marker.OnClick = Guard(this, &UICampaignWindow::OnCampaignInfoClick);
    }
}

void UICampaignWindow::PlaceMarkers() {
    for (const auto& marker : mCampaignInfoViewPool->AllocViews())
        if (marker) marker->Update();
}

void UICampaignWindow::OnCampaignInfoClick(const CampaignItemModel& chapter) {
    OpenChapter(chapter.CampaignInfoRaw->id, mProxy->CampaignHard());
}

// --- Rewards for stars

void UICampaignWindow::OnUpdateCampaignStarRewardItems(const CampaignStarRewardModel& model) {
    lobby::UI_StarProgressReward& strip = *mMain->m_StarRewards;
    strip.ClearRewardsInfo();
    int group = 0, groups = 0;
    for (const CampaignStarRewardItemModel& each : model.RewardItemModels) {
        // Counted before hidden rewards are skipped, so that groups covers them too. The separate
        // last reward doesn't count: with seven rewards in groups of three, the seventh has
        // Chapter 3, but groups stays 2.
        if (!each.IsLastReward) groups = each.Chapter;
        if (!each.CanShow) continue;
        // The click handler captures its own copy of the reward, because the model exists only
        // while the event is raised.
        const StarReward reward{each.CampaignStarRewardRaw->reward, each.IsReceiveReward, each.AvaReceiveReward,
                                each.CampaignStarRewardRaw->need_stars,
                                Guard(this, [this, each] { OnStarRewardItemClick(each); })};
        if (each.IsLastReward) {
            strip.SetLastReward(reward);
        } else {
            strip.AddProgressAndRewardInfo(each.Progress, reward);
            group = each.Chapter;
        }
    }
    strip.SetPartInfo(group, groups);
}

// Takes the reward by value, since a reference could dangle while the coroutine waits for the
// server.
Task<> UICampaignWindow::OnStarRewardItemClick(CampaignStarRewardItemModel reward) {
    // Rewards already received or not yet earned ignore the tap.
    if (!reward.AvaReceiveReward) co_return;
    const auto answer = co_await AskServer(mProxy->SendGetStarReward(reward));
    // Without an answer, the strip stays as it is and no window opens.
    if (!answer) co_return;
    mProxy->UpdateCampaignStarRewardItems();
    CommonItemList items;
    // Entries that yield no item are left out of the window.
    for (const protocol::Items& entry : answer->items())
        if (auto item = CommonItemData::CreateCommonItemData(entry)) items.push_back(item);
    CommonItemData::DistinctCommonItemList(items);
    UIClaimItemsWindow::Show(items);
}

WINDOW(UICampaignWindow)
