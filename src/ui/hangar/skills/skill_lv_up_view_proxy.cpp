/*
 * Offers, limits and sends the materials for a skill upgrade. FindMaterials looks up the books for
 * the ship's rarity, CheckCanSelectMoreItem limits how many items are selected, and
 * SkillLvUpButtonClick sends them. The new levels arrive separately, in a notice from
 * ShipBagService that is passed on as OnSkillsUpNtfRsp.
 */
#include "ui/hangar/skills/skill_lv_up_view_proxy.h"

#include <algorithm>

#include "config/skill_uprade_consume_raw.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/hangar/ship_hints.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

int ShipSkillLvUpViewProxy::AvaSkillLvUpCount() const { return Ship() ? GetAvaSkillUpCount(*Ship()) : 0; }

int ShipSkillLvUpViewProxy::SlotCount() {
    return Need(role_init_raw::RoleInitData(), "row of new players").skill_upgrade_limit;
}

void ShipSkillLvUpViewProxy::Init() {
    Service<ShipBagService>().OnShipSkillUpdateNtfMsgRsp.Add(this, &ShipSkillLvUpViewProxy::OnShipSkillUpdateNtfMsgRsp);
}

// Needs a ship. Without a config row for its rarity there are no materials.
ShipUpgradeItems ShipSkillLvUpViewProxy::FindMaterials() const {
    ShipUpgradeItems entries;
    const auto* row = skill_uprade_consume_raw::GetData(Ship()->Rarity());
    if (!row) return entries;
    // A copy, so that sorting by id leaves the shared config row as it is.
    auto bookIds = row->item_id;
    std::ranges::sort(bookIds);
    for (const int id : bookIds)
        if (const UniversalItemData* books = Service<UniversalBagService>().Data().GetItem(id))
            AddEachUnit(entries, *books);
    return entries;
}

bool ShipSkillLvUpViewProxy::CheckCanSelectMoreItem() const {
    // With 3 levels to gain and 5 slots, a third item can still be selected but a fourth can't.
    return SelectedCount() < std::min(AvaSkillLvUpCount(), SlotCount());
}

std::shared_ptr<UniversalItemData> ShipSkillLvUpViewProxy::Price() const {
    return skill_uprade_consume::GetCostItem(Ship().get(), SelectedCount());
}

Task<> ShipSkillLvUpViewProxy::SkillLvUpButtonClick() {
    if (!Ship() || SelectedCount() == 0) co_return;
    ShipItemList ships;
    UniversalItemList books;
    for (const auto& item : SelectedItems()) {
        // The request takes ships and books in separate lists; an item that is neither is left
        // out.
        if (auto ship = std::dynamic_pointer_cast<ShipItemData>(item)) ships.push_back(std::move(ship));
        else if (item->ItemType() == protocol::ITEM_TYPE_SkillBook)
            books.push_back(std::dynamic_pointer_cast<UniversalItemData>(item));
    }
    co_await AskServer(Service<ShipBagService>().SendShipSkillUpgradeReqMsg(*Ship(), ships, books));
}

void ShipSkillLvUpViewProxy::OnShipSkillUpdateNtfMsgRsp(const protocol::ShipSkillUpdateNtfMsg& notice) {
    // A notice about another ship isn't passed on.
    if (Ship() && notice.ship_id() == Ship()->Id()) OnSkillsUpNtfRsp.Raise(notice.skills());
}
