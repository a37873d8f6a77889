/*
 * Applies the server's answers to the stored maze and builds requests for it. Apart from the
 * refresh of the whole maze, a handler changes the state only if ret is RcOk and then raises the
 * answer's own event in either case, so listeners find the new state and also learn of a refusal.
 * Where a cell's event is settled, FinishMazeCurrCell runs before that event is raised. The
 * request builders only fill in a message and return it.
 */
#include "battle/rules/battle_math.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "spare/maze/maze_service.h"

void MazeService::OnRefreshMazeReqMsg(const protocol::RefreshMazeAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        mData->IsCanRefreshMazeInfo = false;
        SetMazeInfo(answer.maze_info());
        OnUpdateMazeInfo.Raise();
        OnRefreshMaze.Raise();
    }
    // The waiting callbacks run after a failure too. The exchange empties the member before the
    // first call, so a callback that registers another one doesn't alter the list being walked;
    // the new one waits for the next answer.
    for (const Callback<void()>& callback : std::exchange(mRefreshMazeCallback, {})) callback();
}

void MazeService::OnSelectNextCellAckMsg(const protocol::SelectNextCellAckMsg& answer) {
    // Stays true during both events, so that their listeners can tell this update from others. It
    // must be set before the first Raise and cleared after the last.
    IsForNextCellSelectedUpdate = true;
    if (answer.ret() == protocol::RcOk) {
        Floor().set_next_cell(answer.cell());
        OnUpdateMazeInfo.Raise();
    }
    OnSelectNextCellAckMsgRsp.Raise(answer);
    IsForNextCellSelectedUpdate = false;
}

void MazeService::OnEnterNextFloorAckMsg(const protocol::EnterNextFloorAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        SetMazeInfo(answer.maze_info());
        OnUpdateMazeInfo.Raise();
    }
    OnEnterNextFloorAckMsgRsp.Raise(answer);
}

// --- Battles

void MazeService::OnCellEventNpcStartAckMsg(const protocol::CellEventNpcStartAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        TakeShipsHp(answer.my_ships());
        // The stored battle is replaced by the one in the answer, so later reads of the cell see
        // the enemies as the server started them. Nothing is stored if the chosen cell has no
        // battle.
        if (auto* battle = ChosenCellAs<protocol::CellEventNpcInfo>()) *battle = answer.npc_info();
    }
    OnCellEventNpcStartAckMsgRsp.Raise(answer);
}

// If the player can choose a module after a victory, the cell is only completed afterwards.
void MazeService::OnCellEventNpcFinishAckMsg(const protocol::CellEventNpcFinishAckMsg& answer) {
    // A defeat leaves the cell open, even though the request itself succeeded.
    if (answer.ret() == protocol::RcOk && answer.win()) {
        // With ids to choose from, they are stored in the cell's battle, and
        // OnCellEventNpcSelectModuleAckMsg completes the cell later.
        if (answer.module_ids().empty()) FinishMazeCurrCell();
        else if (auto* battle = ChosenCellAs<protocol::CellEventNpcInfo>())
            *battle->mutable_module_ids() = answer.module_ids();
    }
    OnCellEventNpcFinishAckMsgRsp.Raise(answer);
}

void MazeService::OnCellEventNpcSelectModuleAckMsg(const protocol::CellEventNpcSelectModuleAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        *mData->MazeInfo.add_modules() = answer.module();
        FinishMazeCurrCell();
    }
    OnCellEventNpcSelectModuleAckMsgRsp.Raise(answer);
}

// --- Other cells

void MazeService::OnCellEventHealAckMsg(const protocol::CellEventHealAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        // Health is a fraction where 1 is full. A ship at or below this tiny value counts as sunk,
        // which avoids an exact comparison with zero.
        constexpr float kSunk = 1e-7f;
        // Giving up heals nothing, but still completes the cell.
        const auto* heal = answer.give_up() ? nullptr : ChosenCellAs<protocol::CellEventHealInfo>();
        if (heal)
            ForAllShips([&](ShipItemData& ship) {
                // With a heal of 0.3, a ship at 0.5 rises to 0.8, one at 0.9 stops at 1, and a
                // sunk one stays at 0.
                if (ship.LeftHpPercent > kSunk)
                    ship.LeftHpPercent = std::min(ship.LeftHpPercent + heal->heal_hp_percent(), 1.0f);
            });
        FinishMazeCurrCell();
    }
    OnCellEventHealAckMsgRsp.Raise(answer);
}

void MazeService::OnCellEventReviveAckMsg(const protocol::CellEventReviveAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        // Null if the player gives up or the ship isn't found; the cell is completed all the same.
        // Otherwise the answer's health replaces the old value and is not added to it.
        const auto ship = answer.give_up() ? nullptr : GetShip(answer.my_ship().ship_id());
        if (ship) ship->LeftHpPercent = answer.my_ship().left_hp_percent();
        FinishMazeCurrCell();
    }
    OnCellEventReviveAckMsgRsp.Raise(answer);
}

// The shop closes when everything is sold out, or when the player leaves: then the answer contains no item.
void MazeService::OnCellEventShopAckMsg(const protocol::CellEventShopAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        bool isOver = !answer.has_shop_item();
        if (auto* shop = ChosenCellAs<protocol::CellEventShopInfo>(); shop && !isOver) {
            auto& items = *shop->mutable_shop_items();
            const int place = answer.shop_item().item_pos();
            // The position is used as an index, so one outside the list is ignored.
            if (place >= 0 && place < items.size()) items[place] = answer.shop_item();
            // Counted after the update above. Purchases of 1, 0 and 1 keep the shop open, while 1,
            // 1 and 1 close it. An empty list also counts as sold out.
            isOver = std::ranges::none_of(items, [](const auto& item) { return item.bought_times() == 0; });
        }
        if (isOver) FinishMazeCurrCell();
    }
    OnCellEventShopAckMsgRsp.Raise(answer);
}

void MazeService::OnCellEventBorrowShipAckMsg(const protocol::CellEventBorrowShipAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        // The ship's data comes from the stored offer, matched by id. An id that matches no offer
        // adds no ship, but the cell is still completed.
        if (const auto* offer = ChosenCellAs<protocol::CellEventBorrowShipInfo>())
            for (const protocol::ShipInfo& ship : offer->ships())
                if (ship.id() == answer.ship_id()) AddBorrowShip(ship);
        FinishMazeCurrCell();
    }
    OnCellEventBorrowShipAckMsgRsp.Raise(answer);
}

// Doesn't complete the floor's last cell, because it is the portal or the end of the maze.
void MazeService::OnCellEventRewardAckMsg(const protocol::CellEventRewardAckMsg& answer) {
    const auto* last = GetFinalRewardCellInfo();
    if (answer.ret() == protocol::RcOk && !(last && IsPlayerSelectedCell(last->cell_id()))) FinishMazeCurrCell();
    OnCellEventRewardAckMsgRsp.Raise(answer);
}

void MazeService::OnMazeReviveAckMsg(const protocol::MazeReviveAckMsg& answer) {
    // Restores sunk ships as well, unlike the heal cell, which skips them.
    if (answer.ret() == protocol::RcOk) ForAllShips([](ShipItemData& ship) { ship.LeftHpPercent = 1; });
    OnMazeReviveAckMsgRsp.Raise(answer);
}

// --- The exchange shop

void MazeService::OnBuyMazeExchangeShopItemAckMsg(const protocol::BuyMazeExchangeShopItemAckMsg& answer) {
    const auto& items = mData->MazeExchangeShopInfo.ExchangeShopItems;
    const auto bought = std::ranges::find(items, answer.tab(), [](const auto& item) { return item->tab(); });
    // Adds the single purchase that the request asks for. The count is changed in the shared item
    // itself, so the shop window's models show it by the time the event below is raised.
    if (answer.ret() == protocol::RcOk && bought != items.end())
        (*bought)->set_bought_times((*bought)->bought_times() + 1);
    OnBuyMazeExchangeShopItemAckMsgRsp.Raise(answer);
}

void MazeService::OnRefreshMazeExchangeShopAckMsg(const protocol::RefreshMazeExchangeShopAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) TakeShop(answer);
    OnRefreshMazeExchangeShopAckMsgRsp.Raise(answer);
}

// --- Requests

protocol::SelectNextCellReqMsg MazeService::SendSelectNextCellReqMsg(int cell) {
    protocol::SelectNextCellReqMsg request;
    request.set_cell(cell);
    return request;
}

protocol::CellEventNpcStartReqMsg MazeService::SendCellEventNpcStartReqMsg(const BattleTeam& team) {
    protocol::CellEventNpcStartReqMsg request;
    PutTeam(request, team);
    return request;
}

protocol::CellEventNpcFinishReqMsg MazeService::SendCellEventNpcFinishReqMsg(bool win, float time, uint32_t stars,
                                                                             int round) {
    protocol::CellEventNpcFinishReqMsg request;
    request.set_win(win);
    // The message takes whole seconds: 59.9 is sent as 59.
    request.set_sec_time(Truncate<uint32_t>(time));
    request.set_stars(stars);
    request.set_round(round);
    return request;
}

protocol::CellEventHealReqMsg MazeService::SendCellEventHealReqMsg(bool giveUp) {
    protocol::CellEventHealReqMsg request;
    request.set_give_up(giveUp);
    return request;
}

protocol::CellEventReviveReqMsg MazeService::SendCellEventReviveReqMsg(bool giveUp) {
    protocol::CellEventReviveReqMsg request;
    request.set_give_up(giveUp);
    return request;
}

protocol::CellEventShopReqMsg MazeService::SendCellEventShopReqMsg(int itemPos, bool giveUp) {
    protocol::CellEventShopReqMsg request;
    request.set_item_pos(itemPos);
    request.set_give_up(giveUp);
    return request;
}

protocol::CellEventBorrowShipReqMsg MazeService::SendCellEventBorrowShipReqMsg(uint64_t shipId) {
    protocol::CellEventBorrowShipReqMsg request;
    // The message's id has 32 bits, so the ship's id must fit into them.
    request.set_ship_id(static_cast<uint32_t>(shipId));
    return request;
}

protocol::CellEventNpcSelectModuleReqMsg MazeService::SendCellEventNpcSelectModuleReqMsg(int cfgId) {
    protocol::CellEventNpcSelectModuleReqMsg request;
    request.set_cfg_id(cfgId);
    return request;
}

protocol::BuyMazeExchangeShopItemReqMsg MazeService::SendBuyMazeExchangeShopItemReqMsg(int tab) {
    protocol::BuyMazeExchangeShopItemReqMsg request;
    request.set_tab(tab);
    // OnBuyMazeExchangeShopItemAckMsg adds exactly 1 on success, so the two places must change
    // together.
    request.set_buy_times(1);
    return request;
}

void MazeService::SendCellEventHpSyncNtfMsg(const protocol::CellEventHpSyncNtfMsg& notice) {
    // The stored health is updated at once, without waiting for an answer: first the player's
    // ships, then the enemies in the chosen cell. The second step does nothing if no cell is
    // chosen or its event isn't a battle.
    TakeShipsHp(notice.my_ships());
    if (MazeCellEventInfo* cell = ChosenCell()) cell->SyncNpcShipsHp(notice.npc_ships());
}
