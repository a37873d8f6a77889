/*
 * Shows the opponents on offer, the button for finding others, and the player's progress in cups.
 * OnShow joins the events of the services, which lead to RefreshOpponentInfo, SetCup or both.
 * RefreshOpponentInfo takes the opponents' ids from the raid data, waits for their cards and
 * passes these to ShowOpponents, which compares them with the raid data again. One timer keeps the
 * button's countdown current; another is started by a row whose raid can't be paid for, and leads
 * to a new refresh once it can.
 */
#include "ui/raid/opponents_view.h"

#include <algorithm>

#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/player_card.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/profile/local_cache_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/common/show_progress.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/lobby/UI_Raid_Info_Main.h"
#include "ui/lobby/UI_UserItem.h"
#include "ui/raid/raid_formation_window.h"
#include "ui/raid/user_item.h"

namespace {

std::shared_ptr<UniversalItemData> CostOfOtherOpponents() {
    return std::make_shared<UniversalItemData>(SystemConfig::PvpRefreshItemId, SystemConfig::PvpRefreshItemCount);
}

// Gives an empty list while the raid data is missing, so callers need no null check of their own.
std::vector<PvpSaveDataInfoData::Opponent> OpponentsOnOffer() {
    const auto& info = Service<PvpService>().PlayerSaveDataInfo;
    return info ? info->OpponentPlayerInfoList : std::vector<PvpSaveDataInfoData::Opponent>();
}

}  // namespace

void UIPvpBattleView::Init() {
    mMain->m_ButtonRaid->m_ButtonRaid->onClick.Add(this, &UIPvpBattleView::OnRefreshClick);
    mMain->m_ButtonRaid->m_n109->onClick.Add(this, &UIPvpBattleView::OnRefreshClick);
}

void UIPvpBattleView::OnShow() {
    Listen(Service<PvpService>().OnOpponentChangeRsp, &UIPvpBattleView::RefreshOpponentInfo);
    Listen(Service<PvpService>().OnLoadPvpInfoAckMsgRsp, [this] {
        RefreshOpponentInfo();
        SetCup();
    });
    Listen(Service<PvpService>().OnPvpCupChgNtfMsgRsp, &UIPvpBattleView::SetCup);
    Listen(Service<UniversalBagService>().onChangedItemRsp, &UIPvpBattleView::OnItemsChanged);
    // Asks for new opponents without payment once all have been beaten. An empty list passes this
    // test too, so the raid data must be checked first: while it is missing, the view is only
    // refreshed and waits for OnLoadPvpInfoAckMsgRsp.
    if (Service<PvpService>().PlayerSaveDataInfo &&
        std::ranges::all_of(OpponentsOnOffer(), [](const auto& opponent) { return opponent->BeatedTime > 0; }))
        Service<PvpService>().SendFindOpponentReqMsg(false);
    else RefreshOpponentInfo();
    Every(1000, &UIPvpBattleView::ShowRefreshButton);
    SetCup();
}

// --- Opponents

Task<> UIPvpBattleView::RefreshOpponentInfo() {
    // Stopped before the rows are drawn, because RenderOpponent starts it again if a raid still
    // costs too much.
    StopTimer(&UIPvpBattleView::WatchAttackCost);
    ShowRefreshButton();
    std::vector<uint64_t> ids;
    for (const auto& opponent : OpponentsOnOffer()) ids.push_back(opponent->PlayerId());
    // Lives as long as the coroutine, so it covers the wait for the cards and the drawing.
    const BusyIndicator busy;
    const LocalCacheService::Cards cards = co_await Service<LocalCacheService>().LoadCards(ids);
    // No cards are expected if no ids were asked for, so the message needs both conditions. If
    // only some cards arrive, they are shown without it.
    if (cards.empty() && !ids.empty()) Toast::ShowLocId("LOC_NETWORK_UNSTABLE");
    ShowOpponents(cards);
}

void UIPvpBattleView::ShowOpponents(std::vector<Card> cards) {
    const auto& info = Service<PvpService>().PlayerSaveDataInfo;
    // The opponents may have changed during the wait for the cards, so cards of players no longer
    // on offer are dropped. Without raid data, all of them go.
    std::erase_if(cards,
                  [&](const Card& card) { return !info || !info->GetOpponentPlayerInfo(card->CardInfo.brief().id()); });
    // The opponent with the fewest cups comes first; equal ones keep their order.
    std::ranges::stable_sort(cards, {}, [](const Card& card) { return card->CardInfo.brief().cup(); });
    mMain->m_list->Fill<lobby::UI_UserItem>(cards, Guard(this, &UIPvpBattleView::RenderOpponent));
}

void UIPvpBattleView::RenderOpponent(lobby::UI_UserItem& row, const Card& card) {
    const auto& info = Service<PvpService>().PlayerSaveDataInfo;
    // Looked up at each rendering, since the raid data may have changed after the list was filled.
    // A row without its opponent is left as it is.
    const auto opponent = info ? info->GetOpponentPlayerInfo(card->CardInfo.brief().id()) : nullptr;
    if (!opponent) return;
    PvpUserItem& item = PvpUserItem::Of(row);
    item.SetOpponentData(opponent, card, info->Cup);
    if (!item.IsCostEnough()) Every(1000, &UIPvpBattleView::WatchAttackCost);
}

// Checks every second whether the player can pay for a raid, because raid orders refill over time without a
// notification.
void UIPvpBattleView::WatchAttackCost() {
    // The refresh stops this timer, so it doesn't go on once the cost can be paid.
    if (Service<UniversalBagService>().Data().IsItemCostEnough(*CostOfRaid())) RefreshOpponentInfo();
}

void UIPvpBattleView::OnItemsChanged(const protocol::ItemChgNtfMsg& notice) {
    const auto isOrder = [](const auto& item) {
        return static_cast<int>(item.cfg_id()) == SystemConfig::PvpConsumeItemId;
    };
    // Other items don't affect the price of a raid, so their changes don't reload the cards.
    if (std::ranges::any_of(notice.count_change(), isOrder)) RefreshOpponentInfo();
}

// --- Rank and cups

void UIPvpBattleView::SetCup() {
    const PlayerCardInfoData* card = OwnCard();
    const raid_rank_info_raw* earned = card ? Service<PvpService>().EarnedRankOf(*card) : nullptr;
    if (!earned) return;
    const raid_rank_info_raw &rank = *card->RaidRankInfoRaw, &next = *card->NextRaidRankInfoRaw;
    // If both ranks are the same object, there is no higher one to aim for, and the goal becomes
    // Top500Score. Otherwise it is the next rank's cup_num: with ranks at 1000 and 1200 and 1050
    // cups, the bar starts at 1000 and aims for 1200.
    const int cups = OwnCups(), goal = &rank == &next ? Service<PvpService>().Top500Score() : next.cup_num;
    // Compares addresses, not contents: the player is at the top if the earned rank is the very
    // object that next refers to. Then the goal is left out of the text and the bar is not
    // updated.
    const bool isAtTop = earned == &next;
    lobby::UI_CupProgress& progress = *mMain->m_CupProgress;
    progress.m_c1->SetSelectedIndex(isAtTop);
    progress.m_CurrentRank->SetUrl(earned->RankIconUrl());
    progress.m_NextRank->SetUrl(next.RankIconUrl());
    progress.m_ProgressNum->SetText(Utils::ToThousand(cups) + (isAtTop ? "" : "/" + Utils::ToThousand(goal)));
    if (isAtTop) return;
    progress.m_Progress->SetMin(static_cast<float>(rank.cup_num));
    ShowProgress(*progress.m_Progress, cups, goal);
}

void UIPvpBattleView::ShowRefreshButton() {
    const auto& info = Service<PvpService>().PlayerSaveDataInfo;
    // Missing raid data counts as no time left, which selects page 0 without a price or countdown.
    const int64_t left = info ? info->LeftOpponentRefreshTime() : 0;
    lobby::UI_SearchEnemy& search = *mMain->m_ButtonRaid;
    search.m_c1->SetSelectedIndex(left > 0);
    if (left <= 0) return;
    search.m_ButtonRaid->SetUniversalItem(CostOfOtherOpponents());
    search.m_ButtonRaid->SetUseCustomButtonClick(true);
    search.m_ButtonRaid->CheckUniversalItemEnough();
    search.m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
}

void UIPvpBattleView::OnRefreshClick() {
    // Goes by the page on display and not by the time left, so the player is charged only if the
    // button showed a price. ShowRefreshButton sets that page, so the two must agree on its
    // meaning.
    const bool isPaid =
        mMain->m_ButtonRaid->m_c1->SelectedIndex() == static_cast<int>(lobby::UI_SearchEnemy::Page_c1::paid);
    // If the player can't pay, the tip is shown and no request is sent.
    if (isPaid && CommonWithValueButtonController::TryShowResNotEnoughTips(CostOfOtherOpponents())) return;
    Service<PvpService>().SendFindOpponentReqMsg(isPaid);
}
