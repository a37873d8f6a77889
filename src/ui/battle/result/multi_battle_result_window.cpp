/*
 * Sums up a series of battles from the data that MultiBattleService keeps. Showing the window
 * fills the totals, the ships and a merged list of rewards. While it is open, answers to crew
 * sales take the sold copies out of that list and draw it again. Hiding the window disposes of the
 * service's data, so the result must be read before then.
 */
#include "ui/battle/result/multi_battle_result_window.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "items/ship_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/item/temporary_bag.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/battle/multi_battle_service.h"
#include "services/crews/crew_service.h"
#include "services/service_manager.h"
#include "ui/battle/UI_MultiBattleResult_Transition.h"
#include "ui/battle/result/reward_view.h"
#include "ui/common/widgets/ship_info.h"
#include "ui/framework/ui_window_manager.h"

namespace {

using SeriesReward = UIMultiBattleResultWindow::Reward;

// Two ships stay apart even if their configuration ids are equal, so each gets its own entry.
// Crews are compared by IsSameCrew alone, and other items by configuration id.
bool BelongTogether(const CommonItemData& shown, const CommonItemData& other) {
    if (const auto* crew = dynamic_cast<const CrewItemData*>(&shown)) return crew->IsSameCrew(other);
    return shown.ItemType() != protocol::ITEM_TYPE_Ship && shown.CfgId() == other.CfgId();
}

// Merges equal items. Returns first the ships, sorted by rarity, then the crews and then the other items, both sorted
// by amount.
std::vector<SeriesReward> Merged(const CommonItemList& items) {
    std::vector<SeriesReward> rewards;
    for (const auto& item : items) {
        auto same =
            std::ranges::find_if(rewards, [&](const auto& each) { return BelongTogether(*each.copies[0], *item); });
        // Growing the vector can invalidate the old iterator, so `same` takes the one that emplace
        // returns for the new, empty entry.
        if (same == rewards.end()) same = rewards.emplace(same);
        same->copies.push_back(item);
        same->amount += item->Amount;
    }
    // Tuples compare from left to right, largest first. A ship of rarity 3 has (1, 0, 3) and
    // precedes five equal crews with (0, 1, 5), which precede 900 of another item with (0, 0,
    // 900). Entries with equal keys keep their order of arrival.
    std::ranges::stable_sort(rewards, std::greater(), [](const SeriesReward& reward) {
        const CommonItemData& item = *reward.copies[0];
        const bool isShip = item.ItemType() == protocol::ITEM_TYPE_Ship;
        return std::tuple(isShip, item.ItemType() == protocol::ITEM_TYPE_Crew, isShip ? item.Rarity() : reward.amount);
    });
    return rewards;
}

// If item_raw has no entry for `itemId`, the line shows its text alone and the icon stays on page
// 0.
void ShowTotal(battle::UI_MultiBattleInfo& line, const std::string& text, int itemId = 0) {
    const item_raw* item = item_raw::GetData(itemId);
    line.m_RightText->SetText(text);
    line.m_ShowResIcon->SetSelectedIndex(item != nullptr);
    if (item) line.m_ResIcon->SetUrl(item->IconPath());
}

}  // namespace

void UIMultiBattleResultWindow::Init() {
    UIWindow::Init();
    mSeries = ServiceManager::Instance().GetService<MultiBattleService>();
    HideOnClick({mMain->m_bg->m_Button_Close, mMain->m_Button_Confirm});
}

void UIMultiBattleResultWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Service<CrewService>().OnCrewSellAckMsgRsp,
           [this](const protocol::CrewSellAckMsg& answer, bool) { OnCrewSellAckMsgRsp(answer); });
    Listen(Service<TempBagService>().OnTempBagSellItemAckMsgRsp,
           [this](const protocol::TempBagSellItemAckMsg&, const CommonItemList& sold) {
               if (const auto crew = FindSoldLoot(AllLoot(), sold)) RemoveSold(crew);
           });
    ShowTotals();
    ShowShips();
    // First-win rewards go in ahead of the others and unmerged, so that each keeps its mark even
    // when the ordinary rewards contain the same item.
    mRewardList.clear();
    for (const auto& item : mSeries->Result().FirstWinRewardList) mRewardList.push_back({{item}, item->Amount, true});
    std::ranges::copy(Merged(mSeries->Result().RewardList), std::back_inserter(mRewardList));
    ShowRewards();
}

void UIMultiBattleResultWindow::OnHide() {
    UIWindow::OnHide();
    mSeries->Dispose();
}

void UIMultiBattleResultWindow::ShowTotals() {
    mMain->m_bg->m_title->SetText(Loc(mSeries->TitleOfResult()));
    // The string must not be empty, because substr(1) throws on an empty one.
    const std::string battles = mSeries->GetCompleteStateStr().substr(1);  // removes the leading space
    ShowTotal(*mMain->m_BattlesComplete, battles);
    ShowTotal(*mMain->m_EnegyUsed, Utils::ToThousand(mSeries->EnergyCost()), mSeries->EnergyCostItemType());
    ShowTotal(*mMain->m_SilverEarned, HotfixUtils::ToKiloOrMillion(mSeries->TotalSilverEarned(), 100'000, 10'000'000),
              SystemConfig::MultiBattleSilverItemType);
    mMain->m_TotalXP->SetText(Loc("LOC_TOTAL_XP_EARNED") + " " + mSeries->GetTotalEarnedXpStr());
}

void UIMultiBattleResultWindow::ShowShips() {
    const bool teaches = mSeries->CurrentBattleMode() != protocol::BattleModeDoomTower;
    mMain->m_experience->SetSelectedPage(teaches ? Layout::Page_experience::earned : Layout::Page_experience::none);
    if (!teaches) return;
    mMain->m_ShipList->Fill<common::UI_ShipCardWithExp>(
        mSeries->Result().AllShipList,
        [](common::UI_ShipCardWithExp& card, const MultiBattleResult::ShipExperience& entry) {
            card.SetShipData(entry.Ship, entry.Xp);
            card.m_Card->SetCommonItemTipsType(CommonItemTipsType::None);
        });
}

// Gives the old views back to the pool first, so it can run again after each sale. Items of type
// CrewGeneration get no view but stay in mRewardList.
void UIMultiBattleResultWindow::ShowRewards() {
    mMain->m_RewardList->RemoveChildrenToPool();
    for (const Reward& reward : mRewardList) {
        const auto& item = reward.copies[0];
        if (item->ItemType() == protocol::ITEM_TYPE_CrewGeneration) continue;
        ShowBattleReward(*mMain->m_RewardList->AddItemFromPool(item->CommonTransitionItemViewUrl()), item,
                         ItemStyleType::Normal, reward.isFirstWin)
            .SetAmount(reward.amount);
    }
}

// Unpacks the groups, so a sold crew is found even if it is not the copy on show. The result is a
// separate list, which lets callers remove entries from mRewardList while they walk it.
CommonItemList UIMultiBattleResultWindow::AllLoot() const {
    CommonItemList loot;
    for (const Reward& reward : mRewardList) loot.insert(loot.end(), reward.copies.begin(), reward.copies.end());
    return loot;
}

void UIMultiBattleResultWindow::OnCrewSellAckMsgRsp(const protocol::CrewSellAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    for (const auto& item : AllLoot())
        if (item->ItemType() == protocol::ITEM_TYPE_Crew && std::ranges::count(answer.del_ids(), item->Id()) > 0)
            RemoveSold(item);
}

// Matches by pointer, so `crew` must be one of the listed copies, but not a reference into
// mRewardList, whose elements move during the erasure. Each erased copy takes 1 off the amount: a
// group of three crews drops from 3 to 2. An entry without copies must go, because ShowRewards
// reads copies[0].
void UIMultiBattleResultWindow::RemoveSold(const std::shared_ptr<CommonItemData>& crew) {
    for (Reward& reward : mRewardList) reward.amount -= static_cast<int64_t>(std::erase(reward.copies, crew));
    std::erase_if(mRewardList, [](const Reward& reward) { return reward.copies.empty(); });
    ShowRewards();
}

WINDOW(UIMultiBattleResultWindow, .layer = UILayerOrder::POP)
