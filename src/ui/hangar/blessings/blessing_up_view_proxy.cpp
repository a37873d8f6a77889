#include "ui/hangar/blessings/blessing_up_view_proxy.h"

#include <algorithm>

#include "config/ship_blessing_info_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag_data.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/ship/ship_blessing.pb.h"
#include "rules/blessing_prices.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

namespace {

// The last one has what is left over.
void AddBundles(ShipUpgradeItems& entries, const CommonItemData& fragments, const BlessingFragments& needed) {
    for (int64_t left = fragments.Amount; left > 0; left -= needed.perLevel) {
        const auto amount = static_cast<int>(std::min<int64_t>(left, needed.perLevel));
        entries.push_back(MakeUpgradeItem(CommonItemData::CreateCommonItemData(fragments.ItemBaseData(), amount)));
        const int id = fragments.CfgId();
        if (id != needed.commonItemId && id != needed.boundItemId)
            entries.back()->State = ShipUpgradeItemModelState::Mismatch;
        else if (amount < needed.perLevel) entries.back()->State = ShipUpgradeItemModelState::Locked;
    }
}

}  // namespace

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

int ShipBlessingUpViewProxy::GetSelectedBlessingLvId(int blessingId) const {
    return blessingId == 0 || !Ship() ? 0 : blessingId * 100 + Ship()->BlessingLv() + SelectedCount();
}

// --- Materials

ShipUpgradeItems ShipBlessingUpViewProxy::FindMaterials() const {
    ShipUpgradeItems entries;
    if (!ship_blessing_info_raw::IsAvailableRarity(Ship()->Rarity())) return entries;
    for (const auto& other : Service<ShipBagService>().GetAllShip(ShipSortType()))
        if (other != Ship() && other->ShipCfgId() == Ship()->ShipCfgId()) entries.push_back(MakeUpgradeItem(other));
    const BlessingFragments needed = BlessingFragmentsFor(*Ship());
    if (needed.perLevel > 0)
        for (const auto& fragments : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipBlessingup))
            AddBundles(entries, *fragments, needed);
    return entries;
}

bool ShipBlessingUpViewProxy::CheckCanSelectMoreItem() const {
    return Ship() && Ship()->BlessingLv() + SelectedCount() < Ship()->MaxAvailableBlessingLv();
}

bool ShipBlessingUpViewProxy::NeedsHigherAscensionLevel() const {
    return Ship() && !CheckCanSelectMoreItem() && Ship()->MaxAvailableBlessingLv() < SystemConfig::MaxBlessingLevel &&
           ship_blessing_info_raw::IsAvailableRarity(Ship()->Rarity());
}

bool ShipBlessingUpViewProxy::IsCanBlessingUp() const {
    return Ship() && SelectedCount() > 0 && Ship()->BlessingLv() + SelectedCount() <= SystemConfig::MaxBlessingLevel;
}

// --- Requests. The view shows refusals.

Task<> ShipBlessingUpViewProxy::SendShipBlessingUpgradeReq() {
    if (!Ship() || SelectedCount() == 0) co_return;
    SelectedBlessingUpItemsCountCache = SelectedCount();
    KeepBeforeShip();
    const auto ship = Ship();
    const CommonItemList food = SelectedItems();
    const int levelId = GetSelectedBlessingLvId();
    const auto locks = co_await MakeReadyForUse(SelectedShips());
    if (!locks) co_return TellSelection();
    if (ship->BlessingLvId() < 1)
        co_await AskServer(Service<ShipBagService>().SendShipBlessingReqMsg(*ship, food, levelId), OnRefusal::Ignore);
    else co_await AskServer(Service<ShipBagService>().SendShipBlessingUpgradeReqMsg(*ship, food), OnRefusal::Ignore);
    LockAgain(*locks);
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
