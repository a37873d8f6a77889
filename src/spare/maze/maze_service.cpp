/*
 * Keeps the state of a player's maze in mData and answers questions about it. SetMazeInfo replaces
 * the floor, its cells, the borrowed ships and the ships' HP with what the server sent, then
 * starts the timer for the next refresh. The queries compare cur_cell, where the player stands,
 * with next_cell, the selected cell or 0, and GetCellPos turns ids into rows and columns. A battle
 * takes its enemies from the selected cell. FinishMazeCurrCell moves the player onto that cell and
 * raises OnUpdateMazeInfo.
 */
#include "spare/maze/maze_service.h"

#include "base/clock.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_math.h"
#include "battle/rules/ship_group.h"
#include "battle/rules/ship_object.h"
#include "config/maze_info_raw.h"
#include "framework/settings/global_define.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "scenes/lobby_scene_view.h"
#include "services/activities/activity_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/hangar/ship_bag_service.h"
#include "services/player_waits.h"
#include "services/service_manager.h"

namespace {

// Takes a server time in seconds and passes DoOnce the rest in milliseconds: at 1000, a timer for
// 1060 gets 60000. ClearTimer needs the id returned.
int StartTimer(int64_t until, const Callback<void()>& call) {
    return TimeManager::Instance().DoOnce((until - ServerNow()) * 1000, call);
}

int Largest(int32_t maze_info_columns::*column, const std::vector<maze_info_raw*>& cells) {
    int largest = 0;
    for (const maze_info_raw* cell : cells) largest = std::max(largest, cell->*column);
    return largest;
}

int LastFloor() { return Largest(&maze_info_raw::floor, maze_info_raw::GetDataList()); }

// Copies the first entry running now. The end is exclusive: an entry from 100 to 200 runs at 199
// but not at 200. Copying field by field gives one result type for different kinds of lists.
template <class List>
std::optional<protocol::StormSeaActivityConfig> RunningConfig(protocol::ActivityType type) {
    if (const auto all = ActivityService::GetOneActivityConfig<List>(type))
        for (const auto& entry : all->list())
            if (entry.begin_time() <= ServerNow() && ServerNow() < entry.end_time()) {
                protocol::StormSeaActivityConfig config;
                config.set_activity_id(entry.activity_id());
                config.set_reset_time(entry.reset_time());
                config.set_begin_time(entry.begin_time());
                config.set_end_time(entry.end_time());
                return config;
            }
    return std::nullopt;
}

}  // namespace

void MazeService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mData = std::make_unique<MazeServiceData>();
    const protocol::PlayerAssets& assets = answer.player_assets();
    // The lambda holds copies of both messages, since answer is only a reference and may be gone a
    // quarter of a second later. Until then the new mData has floor 0.
    Clock::Instance().real.After(
        0.25, Guard(mData.get(), [this, maze = assets.maze_info(), shop = assets.maze_exchange_shop_info()] {
            SetMazeInfo(maze);
            TakeShop(shop);
        }));
}

// --- Cells

MazeCellPos MazeService::GetCellPos(int cellId) const {
    // An id is row * MAZE_GRID_ID_STEP + column: with a step of 100, 305 would be row 3, column 5.
    // The entrance is placed in row 0, at half the floor's largest column; 7 gives 3.
    if (cellId != kEntrance)
        return {cellId / GlobalDefine::MAZE_GRID_ID_STEP, cellId % GlobalDefine::MAZE_GRID_ID_STEP};
    const auto cells =
        maze_info_raw::GetDataListIf([&](const maze_info_raw& cell) { return cell.floor == Floor().floor(); });
    return {0, Largest(&maze_info_raw::column, cells) / 2};
}

MazeCellPos MazeService::GetPlayerNextPos() const {
    return Floor().next_cell() < 1 ? MazeCellPos() : GetCellPos(Floor().next_cell());
}

// A step to another row also covers one column, so only the columns beyond the number of rows cost
// extra, one step for two. From {2, 3} to {4, 7} it's 2 rows and 4 columns: 2 + (4 - 2) / 2 = 3
// steps.
int MazeService::GetStepsToPlayerCell(int cellId) const {
    const MazeCellPos cell = GetCellPos(cellId), player = GetPlayerCellPos();
    const int rows = std::abs(cell.row - player.row), columns = std::abs(cell.column - player.column);
    return rows + std::max(columns - rows, 0) / 2;
}

// IsNearPlayerCell also accepts neighbours beside and behind the player, so the rows are compared
// too. While a cell is selected, no other can be.
bool MazeService::IsPlayerAvaSelectCell(int cellId) const {
    return Floor().next_cell() == 0 && IsNearPlayerCell(cellId) && GetPlayerCellPos().row < GetCellPos(cellId).row;
}

bool MazeService::IsPlayerDoneCell(int cellId) const {
    return std::ranges::count(mData->MazeInfo.done_cells(), cellId) > 0;
}

const protocol::MazeCellInfo* MazeService::GetFinalRewardCellInfo() const {
    return mData->FinalCellRewardInfo ? &*mData->FinalCellRewardInfo : nullptr;
}

// On the last floor this stays false, and IsAllFloorCompleted becomes true instead. Both rely on
// SetMazeInfo, which marks a last cell the player already stands on as selected.
bool MazeService::IsPortal(int cellId) const {
    const auto* final = GetFinalRewardCellInfo();
    return final && Floor().floor() < LastFloor() && cellId == final->cell_id() && IsPlayerSelectedCell(cellId);
}

bool MazeService::IsAllFloorCompleted() const {
    const auto* final = GetFinalRewardCellInfo();
    return final && Floor().floor() >= LastFloor() && IsPlayerSelectedCell(final->cell_id());
}

bool MazeService::IsExistFinalReward() const {
    const auto* final = GetFinalRewardCellInfo();
    return final && GetCellPos(final->cell_id()).row == GetPlayerCellPos().row + 1;
}

bool MazeService::IsExistBattleModulesReward() const {
    const MazeCellEventInfo* cell = GetCurrentCellEventInfo();
    const auto* battle = cell ? cell->As<protocol::CellEventNpcInfo>() : nullptr;
    return battle && !battle->module_ids().empty();
}

const MazeCellEventInfo* MazeService::GetCellEventInfo(int cellId) const {
    const auto found = mData->CellEventInfos.find(cellId);
    return found == mData->CellEventInfos.end() ? nullptr : &found->second;
}

MazeCellEventInfo* MazeService::ChosenCell() { return const_cast<MazeCellEventInfo*>(GetCurrentCellEventInfo()); }

// --- Ships

std::shared_ptr<ShipItemData> MazeService::GetBorrowShip(uint64_t shipId) const {
    const auto found = mData->BorrowShips.find(shipId);
    return found == mData->BorrowShips.end() ? nullptr : found->second;
}

std::shared_ptr<ShipItemData> MazeService::GetShip(uint64_t shipId) const {
    const auto own = Service<ShipBagService>().GetShip(shipId);
    return own ? own : GetBorrowShip(shipId);
}

void MazeService::AddBorrowShip(const protocol::ShipInfo& info) {
    // A null ship is left out. std::move is only a cast here: the pointer is emptied inside the
    // assignment, after Id() has been read.
    if (auto ship = ShipItemData::FromServer(info, true)) mData->BorrowShips[ship->Id()] = std::move(ship);
}

void MazeService::ForAllShips(const std::function<void(ShipItemData&)>& change) const {
    for (const auto& ship : Service<ShipBagService>().GetAllShip()) change(*ship);
    for (const auto& [id, ship] : mData->BorrowShips) change(*ship);
}

// Ships that are neither owned nor borrowed are skipped, so borrowed ships must have been added
// before.
void MazeService::TakeShipsHp(const MazeCellEventInfo::HpList& ships) {
    for (const protocol::MazeShipHpInfo& entry : ships)
        if (const auto ship = GetShip(entry.ship_id())) ship->LeftHpPercent = LeftHpOf(entry);
}

// Stores the current HP as a share of the maximum: 300 of 1200 gives 0.25.
void MazeService::SaveShipsHp(bool isPlayer, const ShipGroup& group) {
    HpPercentList& list = isPlayer ? mPlayerShipsHpPercentList : mEnemyShipsHpPercentList;
    for (ShipObject* ship : group.ShipObjectsOnBattleField())
        if (const ShipItemData* item = ship->Data().ShipItem())
            list[item->Id()] = ship->Data().GetShipBasicAttribute(EnumShipInfoAttr::BATTLE_CURRENT_HP) /
                               ship->GetShipAttribute(EnumShipInfoAttr::HP);
}

void MazeService::ClearShipsHpList() {
    mEnemyShipsHpPercentList.clear();
    mPlayerShipsHpPercentList.clear();
}

void MazeService::PrepareBattle(BattleInfoBase& battle) const {
    const protocol::MazeInfo& maze = mData->MazeInfo;
    battle.Maze = {.floor = Floor().floor(), .totalWinBattleTimes = static_cast<int>(maze.total_win_battle_times())};
    for (const protocol::MazeModuleInfo& module : maze.modules())
        battle.Maze.modules.push_back(
            {static_cast<int>(module.module_id()), static_cast<int>(module.win_battle_times())});

    // Grows the list if need be: slot 4 in a list of 2 makes it 5 long, with slots 2 and 3 empty.
    // The limit is checked before the resize, so a wild index can't demand a huge list.
    const auto put = [](TeamShips& ships, size_t slot, const std::shared_ptr<ShipItemData>& ship) {
        constexpr size_t kMostSlots = 64;
        if (!ship || slot >= kMostSlots) return;
        if (slot >= ships.size()) ships.resize(slot + 1);
        ships[slot] = ship;
    };
    for (const protocol::BattleTeamInfo& entry : battle.PlayerTeam)
        if (const auto borrowed = GetBorrowShip(entry.ship_id()))
            put(battle.PlayerShips, entry.idx(), borrowed->Clone());
    // emplace discards any earlier opponent. If no cell is selected, the team gets no ships.
    OpponentTeam& enemies = battle.Opponent.emplace();
    enemies.isOfPlayer = false;
    if (const MazeCellEventInfo* cell = GetCurrentCellEventInfo())
        for (const FormationSlotModel& slot : cell->GetBattleNpcFormation()) put(enemies.ships, slot.Index, slot.Ship);
}

void MazeService::StartMazeBattle(const maze_info_raw& cell, const maze_event_info_raw& event,
                                  const protocol::CellEventNpcStartAckMsg& answer) const {
    if (TellRefusal(answer)) return;
    auto& battles = BattleInfoManager::Instance();
    // PrepareBattle reads the battle's PlayerTeam, so the battle has to be made from the answer's
    // team first.
    battles.MakeLatest(std::make_shared<MazeBattleInfo>(cell, event), {answer.team().begin(), answer.team().end()});
    PrepareBattle(*battles.LatestBattleInfo);
    if (auto* lobby = LobbySceneView::Current()) lobby->StartBattle();
}

// --- A new maze

void MazeService::CheckRefreshMazeInfo(Callback<void()> callback) {
    // Floor 0 means that no maze has arrived yet, so one is needed even before the refresh time.
    // If the present maze will do, the callback runs at once; otherwise it is queued.
    if (!mData->IsCanRefreshMazeInfo && Floor().floor() != 0) return callback();
    mRefreshMazeCallback.push_back(std::move(callback));
    SendRefreshMazeReqMsg();
}

void MazeService::SetMazeInfo(const protocol::MazeInfo& info) {
    // An unset message has floor 0; returning here keeps the present maze and its timer.
    if (info.floor_info().floor() == 0) return;
    mData->MazeInfo = info;
    mData->CellEventInfos.clear();
    mData->BorrowShips.clear();
    mData->FinalCellRewardInfo.reset();
    const auto& cells = info.floor_info().cells();
    if (!cells.empty()) {
        mData->FinalCellRewardInfo = cells[cells.size() - 1];
        if (const int last = mData->FinalCellRewardInfo->cell_id(); last == Floor().cur_cell()) {
            // Treat the last cell as selected but not reached yet, so the player is still at the cell before it.
            const auto& done = info.done_cells();
            // With done cells 101, 203 and 305 and cur_cell 305, next_cell becomes 305 and
            // cur_cell 203. If 305 is the only done cell, the player is put at the entrance.
            Floor().set_next_cell(last);
            Floor().set_cur_cell(done.size() > 1 ? done[done.size() - 2] : kEntrance);
        }
    }
    for (const protocol::MazeCellInfo& cell : cells) {
        LogInfo("cellId: {}eventType: {}", cell.cell_id(), protocol::MazeEventType_Name(cell.event_type()));
        mData->CellEventInfos.insert_or_assign(cell.cell_id(), MazeCellEventInfo(cell));
    }
    for (const protocol::ShipInfo& ship : info.borrow_ships()) AddBorrowShip(ship);
    // Own ships missing from damaged_ships have to end up undamaged, so this comes before the list
    // is applied. Borrowed ships have just been built anew.
    for (const auto& ship : Service<ShipBagService>().GetAllShip()) ship->LeftHpPercent = 1;
    TakeShipsHp(info.damaged_ships());
    StartActivityTimer();
}

void MazeService::StartActivityTimer() {
    // Without this, the previous timer would go on running beside the new one.
    TimeManager::Instance().ClearTimer(mData->ActivityTimerId);
    mData->NextRefreshTime = mData->MazeInfo.next_refresh_time();
    LogInfo("Maze next refresh time: {}", mData->NextRefreshTime);
    mData->ActivityTimerId = StartTimer(mData->NextRefreshTime, Guard(mData.get(), [this] { OnRefreshTime(); }));
}

void MazeService::OnRefreshTime() {
    mData->IsCanRefreshMazeInfo = true;
    LoadActivityConfigs();
    // Starts the next period from now: at 5000 with a reset_time of 3600, the next refresh is at
    // 8600.
    if (mData->ActivityConfig) mData->MazeInfo.set_next_refresh_time(ServerNow() + mData->ActivityConfig->reset_time());
    // Without this check, the timer would fire endlessly.
    if (mData->MazeInfo.next_refresh_time() > ServerNow()) StartActivityTimer();
    OnMazeRefreshTimeEnd.Raise();
}

void MazeService::LoadActivityConfigs() {
    // The speed refresh goes first; the other activity counts only while that isn't running. If
    // neither is, ActivityConfig ends up empty.
    mData->ActivityConfig = RunningConfig<protocol::BoostStormSeaActivityConfigs>(protocol::AtMazeSpeedRefresh);
    if (!mData->ActivityConfig)
        mData->ActivityConfig = RunningConfig<protocol::StormSeaActivityConfigs>(protocol::AtMaze);
}

// Waits for at least some seconds, because a server with a slow clock may repeatedly send times in the past.
void MazeService::StartShopRefreshTimer() {
    constexpr int64_t kShortestPause = 5;  // seconds
    const int64_t next = mData->MazeExchangeShopInfo.NextExchangeShopRefreshTime;
    if (next == 0) return;
    TimeManager::Instance().ClearTimer(mData->ShopRefreshTimerId);
    // At 1000, a refresh time of 990 is put off to 1005, while 1200 stays as it is.
    mData->ShopRefreshTimerId = StartTimer(std::max(next, ServerNow() + kShortestPause),
                                           Guard(mData.get(), [] { SendRefreshMazeExchangeShopMsg(); }));
}

template <class Message>
void MazeService::TakeShop(const Message& shop) {
    // Assigning a new struct also empties the item list, so the loop doesn't add to the old items.
    mData->MazeExchangeShopInfo = {.NextExchangeShopRefreshTime = shop.next_exchange_shop_refresh_time()};
    for (const protocol::MazeExchangeShopItem& item : shop.exchange_shop_items())
        mData->MazeExchangeShopInfo.ExchangeShopItems.push_back(std::make_shared<protocol::MazeExchangeShopItem>(item));
    StartShopRefreshTimer();
}

// next_cell is cleared only after both uses of it, and the event comes last so that listeners see
// the finished move. The order of done_cells matters: SetMazeInfo may take the last but one as the
// player's place.
void MazeService::FinishMazeCurrCell() {
    Floor().set_cur_cell(Floor().next_cell());
    mData->MazeInfo.add_done_cells(Floor().next_cell());
    Floor().set_next_cell(0);
    OnUpdateMazeInfo.Raise();
}
