/*
 * Loads the applications to one fleet and carries out the answers to them. LoadApplications joins
 * the apply records with the players' newest cards, stores the result in mModel and raises
 * OnApplyItemListUpdate. HandleApplyInfo sends an answer and removes the item once the application
 * is settled, which raises the event again. SetFleet must come first, because the requests use the
 * stored fleet's id and the power check reads its settings.
 */
#include "ui/fleet/fleet_apply_list_window_proxy.h"

#include <algorithm>

#include "config/loc.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/local_cache_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"

// If applications last 100 seconds, one made at second 1000 has 30 seconds left at 1070, and 0
// from 1100 on.
int64_t FleetApplyListWindowProxy::GetApplyLeftTime(const protocol::FleetApplyRecord& application) {
    return std::max<int64_t>(0, int64_t{application.ts()} + SystemConfig::FleetApplyInfoShowMaxTime - ServerNow());
}

// Becomes true only when the age exceeds the limit: with a limit of 100, an age of 100 gives false
// and 101 gives true.
bool FleetApplyListWindowProxy::IsApplyExpired(int64_t ts) {
    return SystemConfig::FleetApplyInfoShowMaxTime < ServerNow() - ts;
}

// Omits players who have joined a fleet. Returns false after an error.
Task<bool> FleetApplyListWindowProxy::LoadApplications() {
    // Lives until the coroutine ends, so it covers both requests and the early returns.
    const BusyIndicator busy;
    const auto answer = co_await AskServer(Service<FleetService>().SendLoadFleetApplyInfoReqMsg(mModel.FleetInfo.id()));
    if (!answer) co_return false;
    std::vector<Item> items;
    std::vector<uint64_t> ids;
    for (const protocol::FleetApplyRecord& application : answer->apply_info().records()) {
        if (GetApplyLeftTime(application) == 0) continue;
        items.push_back({nullptr, application});
        ids.push_back(application.apply_id());
    }
    const LocalCacheService::Cards cards = co_await Service<LocalCacheService>().LoadNewestCards(ids);
    // No cards for a list of ids counts as a failed load, and the previous list stays. If there
    // were no ids, an empty result is normal and the list becomes empty.
    if (cards.empty() && !ids.empty()) {
        Toast::ShowLocId("LOC_NETWORK_UNSTABLE");
        co_return false;
    }
    // Matches cards to records by player id. A card whose fleet_id is not 0 is passed over, so
    // players in a fleet, like players without a card, keep a null pointer and are erased below.
    // Every item left has a card, which HandleApplyInfo relies on.
    for (Item& item : items)
        for (const LocalCacheService::Card& card : cards)
            if (card->CardInfo.brief().id() == item.ApplyRecord.apply_id() && card->CardInfo.brief().fleet_id() == 0)
                item.PlayerCardInfo = card;
    std::erase_if(items, [](const Item& item) { return !item.PlayerCardInfo; });
    mModel.ApplyItemModels = items;
    OnApplyItemListUpdate.Raise(mModel.ApplyItemModels);
    SaveReadApplyRecord();
    co_return true;
}

// Takes the item by value, because its entry in the list may be gone by the time the server
// answers.
Task<> FleetApplyListWindowProxy::HandleApplyInfo(Item item, bool agree) {
    const uint64_t playerId = item.ApplyRecord.apply_id();
    if (IsApplyExpired(item.ApplyRecord.ts())) {
        Toast::ShowLocId("LOC_FLEET_APPLY_OVER_TIME");
        co_return RemoveItem(playerId);
    }
    // The power limit matters only for accepting. The item stays in the list, so the player can
    // still be refused.
    if (agree && int64_t{item.PlayerCardInfo->PlayerPower()} < mModel.FleetInfo.setting().power_limit())
        co_return Toast::ShowLocId("LOC_FLEET_INVITE_FAIL_TIPS");

    // PassOn is needed because the switch below handles the server's refusal codes itself.
    const auto answer = co_await AskServer(
        Service<FleetService>().SendHandleFleetApplyInfoReqMsg(mModel.FleetInfo.id(), playerId, agree),
        OnRefusal::PassOn);
    if (!answer) co_return;
    const std::string& name = item.PlayerCardInfo->CardInfo.brief().role_info().name();
    // Codes that settle the application remove the item. With a full or dismissing fleet, or an
    // unexpected code, it stays in the list and can be answered again.
    switch (answer->ret()) {
        case protocol::RcOk:
            Toast().Set(Loc(agree ? "LOC_FLEET_JOIN_SUCCESS" : "LOC_FLEET_JOIN_REFUSE", name)).Show();
            co_return RemoveItem(playerId);
        case protocol::RcFleetApplyNotFound:  // the application was answered by another officer, or withdrawn
        case protocol::RcFleetJoinAlready:
            Toast::ShowLocId("LOC_FLEET_APPLY_CANCEL_TIPS");
            co_return RemoveItem(playerId);
        case protocol::RcPlayerAlreadyJoinedFleet:
        case protocol::RcJoinFleetPos1: Toast::ShowLocId("LOC_FLEET_JOIN_OTHER"); co_return RemoveItem(playerId);
        case protocol::RcFleetFull: co_return Toast::ShowLocId("LOC_FLEET_MEMBER_FULL");
        case protocol::RcFleetDismissing: co_return Toast::ShowLocId("LOC_FLEET_CLOSED_TIPS");
        default:
            CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::HandleFleetApplyInfoAckMsg>(answer->ret(),
                                                                                                     "LOC_ERROR");
    }
}

void FleetApplyListWindowProxy::RemoveItem(uint64_t playerId) {
    std::erase_if(mModel.ApplyItemModels, [&](const Item& item) { return item.ApplyRecord.apply_id() == playerId; });
    OnApplyItemListUpdate.Raise(mModel.ApplyItemModels);
}

void FleetApplyListWindowProxy::SaveReadApplyRecord() { Service<FleetService>().SaveReadApplyRecord(); }
