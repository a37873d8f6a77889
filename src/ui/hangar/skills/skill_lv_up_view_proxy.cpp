#include "ui/hangar/skills/skill_lv_up_view_proxy.h"

#include <algorithm>

#include "config/skill_uprade_consume_raw.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/hangar/ship_hints.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

int ShipSkillLvUpViewProxy::SlotCount() {
    return Need(role_init_raw::RoleInitData(), "row of new players").skill_upgrade_limit;
}

void ShipSkillLvUpViewProxy::Init() {
    Service<ShipBagService>().OnShipSkillUpdateNtfMsgRsp.Add(this, &ShipSkillLvUpViewProxy::OnShipSkillUpdateNtfMsgRsp);
}

void ShipSkillLvUpViewProxy::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mModel.Ship = ship;
    mAvaSkillLvUpCount = ship ? GetAvaSkillUpCount(*ship) : 0;
    OnShipUpdate.Raise(Ship());
    mModel.SelectedItems.clear();
    SetSkillLvUpItems();
    TellSelection();
}

void ShipSkillLvUpViewProxy::SetSkillLvUpItems() {
    mModel.SkillLvUpItems.clear();
    const auto* row = Ship() ? skill_uprade_consume_raw::GetData(Ship()->Rarity()) : nullptr;
    if (!row) return;
    auto bookIds = row->item_id;
    std::ranges::sort(bookIds);
    for (const int id : bookIds)
        if (const UniversalItemData* books = Service<UniversalBagService>().Data().GetItem(id))
            AddEachUnit(mModel.SkillLvUpItems, *books);
}

void ShipSkillLvUpViewProxy::TellSelection() {
    const auto price = skill_uprade_consume::GetCostItem(Ship().get(), static_cast<int>(SelectedItems().size()));
    mModel.IsCanLvUp = !SelectedItems().empty() && Service<UniversalBagService>().Data().IsItemCostEnough(*price);
    OnAllAvailableSkillLvUpItemsUpdate.Raise(mModel.SkillLvUpItems);
    OnSelectedSkillLvUpItemsUpdate.Raise(SelectedItems());
    OnCanLvUpUpdate.Raise(mModel.IsCanLvUp, price);
}

bool ShipSkillLvUpViewProxy::CheckCanSelectMoreItem() const {
    return Ship() && std::ssize(SelectedItems()) < std::min(mAvaSkillLvUpCount, SlotCount());
}

void ShipSkillLvUpViewProxy::SetSkillLvUpItemSelected(const ShipUpgradeItem& entry, bool select) {
    entry->State = select ? ShipUpgradeItemModelState::Selected : ShipUpgradeItemModelState::None;
    std::erase(mModel.SelectedItems, entry->Item);
    if (select) mModel.SelectedItems.push_back(entry->Item);
    for (const ShipUpgradeItem& each : mModel.SkillLvUpItems) each->RefreshState();
    TellSelection();
}

void ShipSkillLvUpViewProxy::SetSkillLvUpItemSelected(const std::shared_ptr<CommonItemData>& item, bool select) {
    if (const ShipUpgradeItem entry = FindUpgradeItem(mModel.SkillLvUpItems, item))
        SetSkillLvUpItemSelected(entry, select);
}

Task<> ShipSkillLvUpViewProxy::SkillLvUpButtonClick() {
    if (!Ship() || SelectedItems().empty()) co_return;
    ShipItemList ships;
    UniversalItemList books;
    for (const auto& item : SelectedItems()) {
        if (auto ship = std::dynamic_pointer_cast<ShipItemData>(item)) ships.push_back(std::move(ship));
        else if (item->ItemType() == protocol::ITEM_TYPE_SkillBook)
            books.push_back(std::dynamic_pointer_cast<UniversalItemData>(item));
    }
    co_await AskServer(Service<ShipBagService>().SendShipSkillUpgradeReqMsg(*Ship(), ships, books));
}

void ShipSkillLvUpViewProxy::OnShipSkillUpdateNtfMsgRsp(const protocol::ShipSkillUpdateNtfMsg& notice) {
    if (Ship() && notice.ship_id() == Ship()->Id()) OnSkillsUpNtfRsp.Raise(notice.skills());
}
