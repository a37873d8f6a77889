#include "ui/hangar/blessings/blessing_up_view_proxy.h"

#include <algorithm>

#include "config/ship_blessing_info_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/ship/ship_blessing.pb.h"
#include "rules/blessing_prices.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

void ShipBlessingUpViewProxy::Init() {
    using Changed = const ShipBagService::Ship&;
    Service<ShipBagService>().OnShipBlessing.Add(this,
                                                 [this](const protocol::ShipBlessingAckMsg& answer, Changed ship) {
                                                     OnAnswer(answer.ret(), ship, OnShipBlessingRsp);
                                                 });
    Service<ShipBagService>().OnShipBlessingUpgrade.Add(
        this, [this](const protocol::ShipBlessingUpgradeAckMsg& answer, Changed ship) {
            OnAnswer(answer.ret(), ship, OnShipBlessingUpgradeRsp);
        });
    Service<ShipBagService>().OnShipBlessingChanged.Add(
        this, [this](const protocol::ShipBlessingChangeAckMsg& answer, Changed ship) {
            OnAnswer(answer.ret(), ship, OnShipBlessingChangeRsp);
        });
}

void ShipBlessingUpViewProxy::Show() {
    Listen(Service<UniversalBagService>().onChangedItemRsp, [this](const protocol::ItemChgNtfMsg& notice) {
        if (notice.source() == protocol::IcsResSupply) OnResUpdate.Raise();
    });
    RefreshAllShipsState();
}

void ShipBlessingUpViewProxy::Hide() { mModel.Ship = nullptr; }

void ShipBlessingUpViewProxy::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mModel.Ship = ship;
    OnShipUpdate.Raise(Ship());
    ListMaterials();
    ClearSelectedShips();
}

bool ShipBlessingUpViewProxy::IsLowRarityForBlessing(int rarity) {
    return ship_blessing_info_raw::IsAvailableRarity(rarity);
}

int ShipBlessingUpViewProxy::GetSelectedBlessingLvId(int blessingId) const {
    return blessingId == 0 || !Ship() ? 0 : blessingId * 100 + Ship()->BlessingLv() + SelectedCount();
}

// --- Materials

void ShipBlessingUpViewProxy::SetShipSortType(ShipsOrderType sortType) {
    if (std::exchange(mModel.ShipSortType, sortType) == sortType) return;
    ListMaterials();
    ClearSelectedShips();
}

void ShipBlessingUpViewProxy::SetFragmentSettings() {
    const BlessingFragments fragments = BlessingFragmentsFor(*Ship());
    CurrentBlessingFragId = fragments.commonItemId;
    CurrentShipSpecifiedBlessingFragId = fragments.boundItemId;
    CurrentBlessingFragOneTimeCost = fragments.perLevel;
}

void ShipBlessingUpViewProxy::ListMaterials() {
    mModel.ShipBlessingUpItems.clear();
    if (!Ship() || !IsLowRarityForBlessing(Ship()->Rarity())) return;
    SetFragmentSettings();
    for (const auto& other : ShipItemList(Service<ShipBagService>().GetAllShip(ShipSortType())))
        if (other != Ship() && other->ShipCfgId() == Ship()->ShipCfgId())
            mModel.ShipBlessingUpItems.push_back(MakeUpgradeItem(other));
    if (CurrentBlessingFragOneTimeCost > 0)
        for (const auto& fragments : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipBlessingup))
            AddBundles(*fragments);
    RefreshAllShipsState();
}

// The last one has what is left over.
void ShipBlessingUpViewProxy::AddBundles(const CommonItemData& fragments) {
    for (int64_t left = fragments.Amount; left > 0; left -= CurrentBlessingFragOneTimeCost) {
        const auto amount = static_cast<int>(std::min<int64_t>(left, CurrentBlessingFragOneTimeCost));
        mModel.ShipBlessingUpItems.push_back(
            MakeUpgradeItem(CommonItemData::CreateCommonItemData(fragments.ItemBaseData(), amount)));
    }
}

void ShipBlessingUpViewProxy::RefreshFragmentState(ShipUpgradeItemModel& entry) const {
    const int id = entry.Item->CfgId();
    if (id != CurrentBlessingFragId && id != CurrentShipSpecifiedBlessingFragId)
        entry.State = ShipUpgradeItemModelState::Mismatch;
    else if (entry.Item->Amount < CurrentBlessingFragOneTimeCost) entry.State = ShipUpgradeItemModelState::Locked;
}

void ShipBlessingUpViewProxy::RefreshAllShipsState() {
    if (!Ship()) return;
    for (const ShipUpgradeItem& entry : mModel.ShipBlessingUpItems) {
        if (entry->Ship()) entry->RefreshState();
        else RefreshFragmentState(*entry);
    }
    OnAllAvailableBlessingUpItemsUpdate.Raise(mModel.ShipBlessingUpItems);
}

bool ShipBlessingUpViewProxy::CheckCanSelectMoreItem(bool& needHigherAscensionLevel) const {
    needHigherAscensionLevel = false;
    if (!Ship()) return false;
    const int cap = Ship()->MaxAvailableBlessingLv();
    if (Ship()->BlessingLv() + SelectedCount() < cap) return true;
    needHigherAscensionLevel = cap < SystemConfig::MaxBlessingLevel && IsLowRarityForBlessing(Ship()->Rarity());
    return false;
}

void ShipBlessingUpViewProxy::SetShipBlessingUpItemSelected(const ShipUpgradeItem& entry, bool selected) {
    CommonItemList& picked = mModel.SelectedBlessingUpItems;
    entry->State = selected ? ShipUpgradeItemModelState::Selected : ShipUpgradeItemModelState::None;
    if (!selected) std::erase(picked, entry->Item);
    else if (std::ranges::count(picked, entry->Item) > 0) return;
    else picked.push_back(entry->Item);
    mModel.IsCanBlessingUp =
        Ship() && !picked.empty() && Ship()->BlessingLv() + SelectedCount() <= SystemConfig::MaxBlessingLevel;
    RefreshAllShipsState();
    OnSelectedBlessingUpItemsUpdate.Raise(picked);
}

void ShipBlessingUpViewProxy::ClearSelectedShips() {
    mModel.IsCanBlessingUp = false;
    mModel.SelectedBlessingUpItems.clear();
    OnSelectedBlessingUpItemsUpdate.Raise(SelectedBlessingUpItems());
}

// --- Requests. The view shows refusals.

Task<> ShipBlessingUpViewProxy::SendShipBlessingUpgradeReq() {
    if (!Ship() || SelectedCount() == 0) co_return;
    SelectedBlessingUpItemsCountCache = SelectedCount();
    mModel.BeforeShip = Ship()->Clone();
    const CommonItemList& food = SelectedBlessingUpItems();
    if (Ship()->BlessingLvId() < 1)
        co_await AskServer(Service<ShipBagService>().SendShipBlessingReqMsg(*Ship(), food, GetSelectedBlessingLvId()),
                           OnRefusal::Ignore);
    else co_await AskServer(Service<ShipBagService>().SendShipBlessingUpgradeReqMsg(*Ship(), food), OnRefusal::Ignore);
}

Task<> ShipBlessingUpViewProxy::SendShipBlessingChangeReq(int blessingId) {
    if (!Ship()) co_return;
    co_await AskServer(
        Service<ShipBagService>().SendShipBlessingChangeReqMsg(*Ship(), GetSelectedBlessingLvId(blessingId)),
        OnRefusal::Ignore);
}

// After the time limit the page may show another ship.
void ShipBlessingUpViewProxy::OnAnswer(protocol::RetCode code, const std::shared_ptr<ShipItemData>& changed,
                                       Event<protocol::RetCode>& told) {
    if (code == protocol::RcOk) {
        if (changed != Ship()) return;
        SetShip(changed);
    }
    told.Raise(code);
}
