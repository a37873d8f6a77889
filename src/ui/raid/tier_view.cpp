/*
 * Lists the raid ranks with their bonuses and rewards, and lets the player claim the reward of a
 * finished season. RefreshItems redraws all rows from the config table and the state of
 * PvpService; it runs on show, after new raid info, after a change of cups and after a claim.
 * GetRewarRankInfo decides for drawing and clicks alike which row can be claimed. Rows are
 * compared by address, so they must come from the config table and not be copies.
 */
#include "ui/raid/tier_view.h"

#include <set>

#include "config/item_pool_raw.h"
#include "config/loc.h"
#include "config/raid_rank500_reward_raw.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "protocol/item/item_types.pb.h"
#include "services/profile/player_card_info_data.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/bag/open_box_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/rewards/random_reward_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Raid_Tier_Main.h"
#include "ui/lobby/UI_Tier_Item.h"
#include "ui/raid/raid_window.h"
#include "ui/raid/rank_bonuses.h"

// Appends to the list without clearing it, so callers can combine several sources. The order of
// the pools is the order of display.
void UIPvpHonorView::AddItemsOfPools(std::initializer_list<int> pools, CommonItemList& items) {
    for (const int pool : pools)
        for (const item_pool_raw* row : item_pool_raw::GetItemPoolItems(pool)) CollectCommonItemsFromPool(row, items);
}

// Collects the avatar frames of all places first, then the reward items. Frames are added once per
// place, reward items once per id: places with the rewards 7, 7 and 9 yield one 7 and one 9.
CommonItemList UIPvpHonorView::RewardsOfPlaces() const {
    CommonItemList items;
    const auto& places = raid_rank500_reward_raw::GetDataList();
    for (const raid_rank500_reward_raw* place : places)
        if (item_raw* frame = item_raw::GetData(place->avatar_frame_reward))
            items.push_back(CommonItemData::CreateCommonItemData(frame, 1));
    std::set<int> taken;
    for (const raid_rank500_reward_raw* place : places) {
        item_raw* reward = item_raw::GetData(place->reward_item);
        // The null test must come first, as the id is read from the item. insert reports false for
        // an id that was already taken.
        if (!reward || !taken.insert(reward->id).second) continue;
        // An avatar pool is replaced by its contents, so the player sees the avatars themselves.
        if (reward->type == protocol::ITEM_TYPE_PoolAvatar) AddItemsOfPools({reward->relate_id}, items);
        else items.push_back(CommonItemData::CreateCommonItemData(reward, 1));
    }
    return items;
}

UIPvpHonorView::UIPvpHonorView() = default;

// The final score alone is not enough for the last rank: it also takes a place within
// PvpRankMemberNum. With a limit of 500, place 500 keeps the last rank, while place 612 gets the
// row with the next lower id. This relies on consecutive ids.
const raid_rank_info_raw* UIPvpHonorView::GetRewarRankInfo() {
    if (Service<PvpService>().SeasonEndScore <= 0) return nullptr;
    const raid_rank_info_raw* rank = raid_rank_info_raw::GetDataByCupScore(Service<PvpService>().SeasonEndScore);
    const bool lacksPlace =
        rank && IsPlatinumRank(*rank) && Service<PvpService>().SeasonEndRank > SystemConfig::PvpRankMemberNum;
    return lacksPlace ? raid_rank_info_raw::GetData(rank->id - 1) : rank;
}

// Compares addresses, and needs a table with at least one row.
bool UIPvpHonorView::IsPlatinumRank(const raid_rank_info_raw& row) {
    return &row == raid_rank_info_raw::GetDataList().back();
}

// Returns 0 if the rank can't be determined, which callers treat as "no rank".
int UIPvpHonorView::GetSelfRank() {
    const raid_rank_info_raw* rank = Service<PvpService>().PlayerSaveDataInfo && OwnCard()
                                         ? Service<PvpService>().EarnedRankOf(*OwnCard())
                                         : nullptr;
    return rank ? rank->id : 0;
}

CommonItemList UIPvpHonorView::GetRewardItems(const raid_rank_info_raw* row) const {
    CommonItemList items = row ? CommonItemList() : RewardsOfPlaces();
    const auto& places = raid_rank500_reward_raw::GetDataList();
    // A normal rank offers just its two pools. For the leaderboard, the pools of the first place
    // are added after the items collected from all places; the pools of later places are not read.
    if (row) AddItemsOfPools({row->item_pool_id1, row->item_pool_id}, items);
    else if (!places.empty()) AddItemsOfPools({places[0]->item_pool_id1, places[0]->item_pool_id}, items);
    return items;
}

void UIPvpHonorView::OnShow() {
    RefreshItems();
    const raid_rank_info_raw* box = GetRewarRankInfo();
    // Must follow RefreshItems, which fills the list. The claimable rank takes precedence over the
    // current one. Ids start at 1 and indexes at 0, so id 4 scrolls to item 3; without a rank, 0 -
    // 1 is raised to 0.
    mMain->m_list->ScrollToItem(std::max(0, (box ? box->id : GetSelfRank()) - 1));
    Listen(Service<PvpService>().OnLoadPvpInfoAckMsgRsp, &UIPvpHonorView::RefreshItems);
    Listen(Service<PvpService>().OnPvpCupChgNtfMsgRsp, &UIPvpHonorView::RefreshItems);
    LoadRaidInfoOfEachSeason(*this);
}

void UIPvpHonorView::RefreshItems() {
    mMain->m_list->Fill<lobby::UI_Tier_Item>(raid_rank_info_raw::GetDataList(),
                                             Guard(this, &UIPvpHonorView::RenderRank));
}

void UIPvpHonorView::RenderRank(lobby::UI_Tier_Item& item, const raid_rank_info_raw* row) {
    RenderRewards(item, row);
    // The last rank is tied to a place, so it shows the score needed for the top places instead of
    // its fixed cup number. Until the raid info is loaded, the fixed number is shown.
    const bool needsPlace = IsPlatinumRank(*row) && Service<PvpService>().PlayerSaveDataInfo;
    item.m_RankCup->SetText(Utils::ToThousand(needsPlace ? Service<PvpService>().Top500Score() : row->cup_num));
    item.m_RankIcon->SetUrl(row->RankIconUrl());
    item.m_RankName->SetText(Loc(row->rank_name));
    ShowRankBonuses(*row, *item.m_AddAttrList);
    if (item_raw* medal = item_raw::GetData(row->drop_medal))
        item.m_MedalIcon->SetUrl(CommonItemData(0, medal, 1).SmallIconPath());
    item.m_MedalNum->SetText(std::to_string(row->drop_medal_num));
    if (item_raw* material = item_raw::GetData(row->drop_metiral))
        item.m_MertiralIcon->SetUrl(CommonItemData(0, material, 1).SmallIconPath());
    item.m_MertiralIconNum->SetText(fmt::format("{}-{}", row->drop_metiral_min, row->drop_metiral_max));
    item.m_c2->SetSelectedIndex(GetSelfRank() == row->id);
    // Past this line OwnCard() exists, since GetSelfRank returns 0 without it and 0 matches no
    // rank.
    if (GetSelfRank() != row->id) return;
    item.m_AvatarGroup->SetData(OwnCard()->CardInfo.brief().icon());
    item.m_CurrentCupNum->SetText(std::to_string(OwnCups()));
}

void UIPvpHonorView::RenderRewards(lobby::UI_Tier_Item& item, const raid_rank_info_raw* row) {
    lobby::UI_Tier_Reward& chest = *item.m_RandomReward_Item;
    chest.m_Loader->SetUrl(GlobalDefine::UI_RAID_RANK_POOL_ICON_PATH + row->pool_icon);
    chest.m_c2->SetSelectedIndex(0);
    chest.onClick.Add(this, [this, row] { OnHonorRewardItemClick(*row); });
    // Null, meaning no unclaimed reward, equals no row, so then no chest is highlighted.
    chest.m_c1->SetSelectedIndex(GetRewarRankInfo() == row);
    RenderExtraReward(item, row);
}

// Virtual, so a derived view can draw another extra reward. The widget is of the same type as the
// chest, and m_c2 tells them apart: 0 for the chest, 1 here.
void UIPvpHonorView::RenderExtraReward(lobby::UI_Tier_Item& item, const raid_rank_info_raw* row) {
    lobby::UI_Tier_Reward& extra = *item.m_RandomReward_Item_extra;
    extra.m_Loader->SetUrl(CommonItemData(0, row->extra_reward_id, 1).IconPath());
    extra.m_text_num->SetText(Utils::ToThousand(row->extra_reward_num));
    extra.m_c2->SetSelectedIndex(1);
    extra.onClick.Add(this, [this, row, &extra] { OnExtraRewardItemClick(*row, extra); });
    extra.m_c1->SetSelectedIndex(GetRewarRankInfo() == row);
}

// The chest either claims or previews. For the last rank the preview passes null to GetRewardItems
// and so shows the leaderboard's rewards. The callback is guarded because it uses this view after
// the window has been requested.
void UIPvpHonorView::OnHonorRewardItemClick(const raid_rank_info_raw& row) {
    if (GetRewarRankInfo() == &row) return void(ClaimSeasonReward());
    UIWindowManager::Instance().ShowWindow<UIRandomRewardWindow>(
        Guard(this, [this, &row](UIRandomRewardWindow* window) {
            const bool isTop = IsPlatinumRank(row);
            window->SetTitle(Loc("LOC_RANK_RANDOM_REWARD_TITLE", Loc(row.rank_name)));
            window->SetPlatinumItems(GetRewardItems(isTop ? nullptr : &row));
            window->SetTips(
                Loc(isTop ? "LOC_RANK_RANDOM_REWARD_PLATINUM_DESC" : "LOC_RANK_RANDOM_REWARD_DESC", Loc(row.box_name)));
        }));
}

void UIPvpHonorView::OnExtraRewardItemClick(const raid_rank_info_raw& row, const ui::Object& button) {
    if (GetRewarRankInfo() == &row) ClaimSeasonReward();
    else
        UICommonItemBaseToast::ShowFor(CommonItemData::CreateCommonItemData(row.extra_reward_id, row.extra_reward_num),
                                       button);
}

// Without an answer the list stays as it is and no box opens. Otherwise the rows are redrawn
// first, which evaluates anew what can be claimed. The box callback holds its own copy of the
// answer and so doesn't depend on this coroutine or the view.
Task<> UIPvpHonorView::ClaimSeasonReward() {
    const auto answer = co_await AskServer(Service<PvpService>().SendTakePvpSeasonAwardReqMsg());
    if (!answer) co_return;
    RefreshItems();
    UIWindowManager::Instance().ShowWindow<UIOpenBoxWindow>(
        Unguarded([answer](UIOpenBoxWindow* box) { box->SetBoxData(*answer); }));
}
