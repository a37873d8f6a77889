/*
 * Builds the bag's crew, accessory and expertise lists and sends its sale requests. Messages from
 * CrewService either rebuild a list or, if they answer a request successfully, become an event of
 * the proxy. All of this works on mModel, so a rebuild comes first and its update event second.
 * The fold and read methods raise no event, which leaves the redraw to the caller.
 */
#include "ui/crews/crew_bag_window_proxy.h"

#include "config/crews_info_raw.h"
#include "items/item_kinds.h"
#include "protocol/crew/crew.pb.h"
#include "services/crews/crew_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"

// The event is a template argument, so one handler body serves answers of different types. An
// answer whose ret() is not RcOk raises nothing.
template <auto event, class Answer>
void CrewBagWindowProxy::RaiseOnSuccess(Event<const Answer&>& answered) {
    Listen(answered, [this](const Answer& answer) {
        if (answer.ret() == protocol::RcOk) (this->*event).Raise();
    });
}

void CrewBagWindowProxy::RegisterMessageOnShow() {
    using Self = CrewBagWindowProxy;
    CrewService& crews = Service<CrewService>();
    // Rebuilds only the list that holds this crew. The removal message below passes that choice as
    // a bool.
    Listen(crews.OnUpdateCrewNtfMsgRsp, [this](const CrewService::Crew& crew) { SetList(crew->IsAccessory()); });
    Listen(crews.OnRemoveCrewNtfMsgRsp, &Self::SetList);
    RaiseOnSuccess<&Self::OnEquipped>(crews.OnEquipShipCrewAckMsgRsp);
    RaiseOnSuccess<&Self::OnEquipped>(crews.OnChangeEquipShipCrewAckMsgRsp);
    RaiseOnSuccess<&Self::OnUnequipped>(crews.OnUnequipShipCrewAckMsgRsp);
    RaiseOnSuccess<&Self::OnCrewImproved>(crews.OnCrewLvUpAckMsgRsp);
    RaiseOnSuccess<&Self::OnCrewImproved>(crews.OnCrewQuickLvUpAckMsgRsp);
    RaiseOnSuccess<&Self::OnCrewImproved>(crews.OnCrewEnchantAckMsgRsp);
}

void CrewBagWindowProxy::UnregisterMessageOnHide() {
    Service<CrewService>().ReadAllCrews();
    // Expertise folds last for one showing: the common flag and the record by type are reset
    // together so that they can't disagree.
    mModel.IsCrewEnchantFold = false;
    mModel.CrewEnchantSetItemModelFoldTemp.clear();
}

// --- The lists

void CrewBagWindowProxy::SetCrewList() {
    mModel.BuildCrewList(Service<CrewService>());
    OnCrewSetItemListUpdate.Raise();
}

void CrewBagWindowProxy::SetAccessoryList() {
    mModel.BuildAccessoryList(Service<CrewService>());
    OnAccessoryNationItemListUpdate.Raise();
}

void CrewBagWindowProxy::SetCrewFilter(const Filter& filter) {
    mModel.Crews.Filter = filter;
    SetCrewList();
}

void CrewBagWindowProxy::SetAccessoryFilter(const Filter& filter) {
    mModel.Accessories.Filter = filter;
    SetAccessoryList();
}

const std::vector<CrewEnchantSetItemModel>& CrewBagWindowProxy::GetCrewEnchantSetItemModelList(bool isNew) {
    mModel.BuildEnchantList(isNew);
    return mModel.CrewEnchantSetItemModelList;
}

// --- Folds

void CrewBagWindowProxy::CrewFilterChanged() {
    for (auto& group : mModel.CrewBagSetItemModelList) group.IsFold = false;
}

void CrewBagWindowProxy::AccessoryFilterChanged() {
    for (auto& group : mModel.AccessoryBagNationItemModelList) group.IsFold = false;
}

void CrewBagWindowProxy::CrewFoldButtonClick() {
    // The common flag overrides folds set on single groups. With the flag false and one of three
    // groups folded, a click folds all three, and the next click opens all three.
    mModel.Crews.IsFold = !mModel.Crews.IsFold;
    for (auto& group : mModel.CrewBagSetItemModelList) group.IsFold = mModel.Crews.IsFold;
}

void CrewBagWindowProxy::AccessoryFoldButtonClick() {
    mModel.Accessories.IsFold = !mModel.Accessories.IsFold;
    for (auto& group : mModel.AccessoryBagNationItemModelList) group.IsFold = mModel.Accessories.IsFold;
    for (auto& group : mModel.AccessoryBagUniversalItemModelList) group.IsFold = mModel.Accessories.IsFold;
}

void CrewBagWindowProxy::CrewEnchantFoldButtonClick() {
    mModel.IsCrewEnchantFold = !mModel.IsCrewEnchantFold;
    for (auto& group : mModel.CrewEnchantSetItemModelList) {
        group.IsFold = mModel.IsCrewEnchantFold;
        RecordCrewEnchantSetItemFold(group);
    }
}

void CrewBagWindowProxy::RecordCrewEnchantSetItemFold(const CrewEnchantSetItemModel& group) {
    mModel.CrewEnchantSetItemModelFoldTemp[group.Type] = group.IsFold;
}

// --- New items

void CrewBagWindowProxy::ReadNewCrew(CrewItemModel& cell) {
    Service<CrewService>().ReadNewCrew(cell.Crew->Id());
    // The cell has its own flag beside the service's record, so it is cleared here without a
    // rebuild.
    cell.IsNew = false;
}

void CrewBagWindowProxy::ReadAllNewCrews() {
    for (const bool isAccessory : {false, true})
        for (CrewItemModel* cell : mModel.Cells(isAccessory)) cell->IsNew = false;
    Service<CrewService>().ReadAllCrews();
}

bool CrewBagWindowProxy::HasNewCrew(bool isAccessory) const { return Service<CrewService>().HasNewCrew(isAccessory); }

// --- Selling

// First removes the crews or accessories from their ships. Keeps those that the server refuses to remove.
Task<> CrewBagWindowProxy::Sell(bool isAccessory) {
    CrewService& service = Service<CrewService>();
    // Collects what may be sold. Crews that are not installed skip the request, and the others are
    // removed one at a time. With three selected, two of them installed and one refused, two end
    // up here.
    CrewList ashore;
    // Use a copy, because each removal changes the list.
    for (const auto& crew : CrewList(mModel.Part(isAccessory).SellSelected))
        if (!crew->IsInstalled() || co_await AskServer(service.SendUnequipShipCrewReqMsg(
                                        crew->ShipId(), crew->CrewsInfoRaw()->slot, crew->Id())))
            ashore.push_back(crew);
    // Without a successful sale there is no rebuild and no event, but crews already removed stay
    // off their ships.
    if (ashore.empty() || !co_await AskServer(service.SendCrewSellReqMsg(ashore, !isAccessory, false))) co_return;
    SetList(isAccessory);
    OnCrewsSold.Raise();
}

// Sends one entry per selected cell with its SellNum: two selected cells with 2 and 5 copies give
// two entries. With nothing selected, no request is sent.
Task<> CrewBagWindowProxy::SendCrewEnchantSellReqMsg() {
    protocol::CrewEnchantSellReqMsg request;
    for (const CrewEnchantItemModel* cell : mModel.CrewEnchantItemModelList()) {
        if (!cell->IsSellSelected()) continue;
        auto& item = *request.add_sell_items();
        item.set_enchant_item_id(cell->ItemData->CfgId());
        item.set_enchant_item_num(cell->SellNum);
    }
    if (!request.sell_items().empty() &&
        co_await AskServer(Service<CrewService>().SendCrewEnchantSellReqMsg(std::move(request))))
        OnEnchantsSold.Raise();
}
