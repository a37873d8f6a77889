/*
 * Plays server messages into the maze service and checks the state it derives: cells within reach,
 * finished cells, health of the ships, the battle setup and the time of the next refresh. A test
 * completes the shared info and hands it over with SetMazeInfo, again after later changes. It then
 * chooses a cell before it sends the answer to that cell's event, because these answers carry no
 * cell id and apply to the chosen one.
 */
#include "spare/maze/maze_service.h"

#include <tuple>

#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "services/battle/battle_info_manager.h"
#include "services/owner_test.h"

using namespace protocol;

namespace {

constexpr int Cell(int row, int column) { return row * 100'000 + column; }

// Two floors, with columns up to 3. Ship 1 belongs to the player, ship 9 is borrowed.
struct MazeTest : OwnerTest {
    MazeTest() {
        EnterWithShips({Ship(1, 101), Ship(2, 102)});
        info.mutable_floor_info()->set_floor(1);
        info.set_next_refresh_time(Now() + 3600);
        *info.add_borrow_ships() = Ship(9, 103);
        // Ship 1 has half its health and ship 2 is sunk. The borrowed ship 9 has no entry here and
        // so counts as undamaged.
        auto& damaged = *info.add_damaged_ships();
        damaged.set_ship_id(1);
        damaged.set_left_hp_percent(0.5f);
        info.add_damaged_ships()->set_ship_id(2);
        info.mutable_damaged_ships(1)->set_is_dead(true);
    }

    // Uses the server's clock, so that refresh times can be set relative to now.
    static int64_t Now() { return TimeManager::Instance().ServerSecondUtcTimestamp(); }

    // The event is stored as serialized bytes, which don't name their message. The type must
    // therefore match the event passed in, such as MevtHeal with CellEventHealInfo.
    template <class Event>
    void AddCell(int id, MazeEventType type, const Event& event) {
        auto& cell = *info.mutable_floor_info()->add_cells();
        cell.set_cell_id(id);
        cell.set_event_type(type);
        cell.set_event_detail(event.SerializeAsString());
    }
    // Plays the server's confirmation of a choice, with no request before it.
    void Choose(int cell) {
        SelectNextCellAckMsg answer;
        answer.set_cell(cell);
        maze.OnSelectNextCellAckMsg(answer);
    }
    float HpOf(uint64_t ship) { return maze.GetShip(ship)->LeftHpPercent; }

    protocol::MazeInfo info;
    MazeService maze;
};

TEST_F(MazeTest, OnlyCellsOneStepAheadCanBeChosen) {
    maze.SetMazeInfo(info);
    EXPECT_EQ(maze.GetCellPos(Cell(7, 12)), (MazeCellPos{7, 12}));
    // Without a current cell the player is in row 0, before the first row of cells.
    EXPECT_EQ(maze.GetPlayerCellPos(), (MazeCellPos{0, 1}));  // the entrance

    info.mutable_floor_info()->set_cur_cell(Cell(2, 4));
    maze.SetMazeInfo(info);
    // From (2, 4), a step goes to the next row and one column aside, or two columns along the row.
    // So (3, 7) takes two steps, by way of (3, 5). Cells (2, 6) and (1, 3) are one step away but
    // not in the row ahead, so they can't be chosen.
    const std::tuple<int, int, bool> cells[] = {{Cell(3, 5), 1, true},  {Cell(3, 3), 1, true},  {Cell(3, 7), 2, false},
                                                {Cell(2, 6), 1, false}, {Cell(1, 3), 1, false}, {Cell(3, 8), 2, false}};
    for (const auto& [cell, steps, canBeChosen] : cells) {
        EXPECT_EQ(maze.GetStepsToPlayerCell(cell), steps) << cell;
        EXPECT_EQ(maze.IsPlayerAvaSelectCell(cell), canBeChosen) << cell;
    }
    Choose(Cell(3, 5));
    // This cell was within reach before, but one choice rules out the others of the row.
    EXPECT_FALSE(maze.IsPlayerAvaSelectCell(Cell(3, 3)));
}

TEST_F(MazeTest, HealingCellsHealAndRevivalRaisesSunkShips) {
    CellEventHealInfo heal;
    heal.set_heal_hp_percent(0.7f);
    AddCell(Cell(1, 1), MevtHeal, heal);
    // A second row keeps (1, 1) from being the last cell, which would stay selected instead of
    // being finished.
    AddCell(Cell(2, 1), MevtReward, CellEventRewardInfo());
    maze.SetMazeInfo(info);
    EXPECT_EQ(HpOf(1), 0.5f);
    Choose(Cell(1, 1));
    // The answer is empty; how much is healed comes from the event of the chosen cell.
    maze.OnCellEventHealAckMsg({});
    // 0.5 + 0.7 would be 1.2, so health is capped at 1.
    EXPECT_EQ(HpOf(1), 1);
    EXPECT_EQ(HpOf(2), 0);  // healing doesn't revive sunk ships
    EXPECT_EQ(HpOf(9), 1);
    // A finished cell becomes the one the player stands on.
    EXPECT_TRUE(maze.IsPlayerDoneCell(Cell(1, 1)) && maze.IsPlayerCell(Cell(1, 1)));
    maze.OnMazeReviveAckMsg({});
    EXPECT_EQ(HpOf(2), 1);
}

TEST_F(MazeTest, AWonCellIsFinishedOnceAModuleIsChosen) {
    // One opposing ship has a quarter of its health, the other is sunk and must not appear in the
    // battle.
    CellEventNpcInfo fleet;
    *fleet.add_npc_teams()->mutable_ship() = Ship(50, 302);
    fleet.mutable_npc_teams(0)->set_left_hp_percent(0.25f);
    fleet.add_npc_teams()->set_is_dead(true);
    *fleet.mutable_npc_teams(1)->mutable_ship() = Ship(51, 301);
    fleet.mutable_npc_teams(1)->set_idx(1);
    AddCell(Cell(1, 1), MevtNpc, fleet);
    AddCell(Cell(2, 1), MevtReward, CellEventRewardInfo());
    info.set_total_win_battle_times(4);
    maze.SetMazeInfo(info);
    Choose(Cell(1, 1));
    EXPECT_GT(maze.GetCurrentCellEventInfo()->GetNpcPower(), 0u);

    BattleInfoBase battle;
    // The team mixes an own and a borrowed ship, which are known by id alone.
    battle.InitPlayerTeam({[] {
                               BattleTeamInfo own;
                               own.set_ship_id(1);
                               return own;
                           }(),
                           [] {
                               BattleTeamInfo borrowed;
                               borrowed.set_idx(1);
                               borrowed.set_ship_id(9);
                               return borrowed;
                           }()});
    maze.PrepareBattle(battle);
    EXPECT_EQ(battle.Maze.totalWinBattleTimes, 4);
    ASSERT_EQ(battle.PlayerShips.size(), 2u);
    // Damage from earlier cells is carried into the battle.
    EXPECT_EQ(battle.PlayerShips[0]->LeftHpPercent, 0.5f);
    // Ship 9 isn't among the player's ships, so it has to be found in the maze's borrowed ones,
    // with configuration 103.
    EXPECT_EQ(battle.PlayerShips[1]->ShipCfgId(), 103);
    ASSERT_EQ(battle.Opponent->ships.size(), 1u);  // the other one is sunk
    EXPECT_EQ(battle.Opponent->ships[0]->LeftHpPercent, 0.25f);

    CellEventNpcFinishAckMsg finish;
    finish.set_win(true);
    finish.add_module_ids(7);
    maze.OnCellEventNpcFinishAckMsg(finish);
    // The win alone doesn't finish the cell: it now waits for the player to pick one of the
    // offered modules.
    EXPECT_TRUE(maze.IsModuleReward(Cell(1, 1)));
    CellEventNpcSelectModuleAckMsg chosen;
    chosen.mutable_module()->set_module_id(7);
    maze.OnCellEventNpcSelectModuleAckMsg(chosen);
    EXPECT_TRUE(maze.IsPlayerCell(Cell(1, 1)));
    // The chosen module is also added to the maze's own list.
    EXPECT_EQ(maze.MazeInfo().modules(0).module_id(), 7u);
}

TEST_F(MazeTest, AShopClosesWhenAllIsBoughtOrThePlayerLeaves) {
    CellEventShopInfo shop;
    for (int place : {0, 1}) shop.add_shop_items()->set_item_pos(place);
    // Two shops, one for each way of closing; the reward cell after them keeps the second from
    // being the last cell.
    for (const int row : {1, 2}) AddCell(Cell(row, 1), MevtShop, shop);
    AddCell(Cell(3, 1), MevtReward, CellEventRewardInfo());
    maze.SetMazeInfo(info);
    const auto buy = [&](int place) {
        CellEventShopAckMsg answer;
        answer.mutable_shop_item()->set_item_pos(place);
        answer.mutable_shop_item()->set_bought_times(1);
        maze.OnCellEventShopAckMsg(answer);
    };
    Choose(Cell(1, 1));
    buy(0);
    buy(5);  // invalid position
    // Position 1 is still for sale, and the purchase at the invalid position 5 must not count in
    // its place.
    EXPECT_FALSE(maze.IsPlayerDoneCell(Cell(1, 1)));
    buy(1);
    EXPECT_TRUE(maze.IsPlayerDoneCell(Cell(1, 1)));
    Choose(Cell(2, 1));
    // An answer without an item means that the player leaves. It must not be read as a purchase at
    // position 0, the default of an unset position.
    maze.OnCellEventShopAckMsg({});
    EXPECT_TRUE(maze.IsPlayerDoneCell(Cell(2, 1)));
}

TEST_F(MazeTest, TheLastCellIsThePortalAndOnTheLastFloorTheEnd) {
    AddCell(Cell(1, 1), MevtReward, CellEventRewardInfo());
    AddCell(Cell(2, 1), MevtFloorReward, CellEventRewardInfo());
    // Both cells are reported as done, yet the last one is treated as selected, with the player
    // still on the cell before it.
    for (const int done : {Cell(1, 1), Cell(2, 1)}) info.add_done_cells(done);
    info.mutable_floor_info()->set_cur_cell(Cell(2, 1));
    for (const int floor : {1, 2}) {
        info.mutable_floor_info()->set_floor(floor);
        maze.SetMazeInfo(info);
        EXPECT_TRUE(maze.IsPlayerCell(Cell(1, 1)) && maze.IsPlayerSelectedCell(Cell(2, 1)));
        // The same cell leads on from floor 1, but ends the maze on floor 2, the last one.
        EXPECT_EQ(maze.IsPortal(Cell(2, 1)), floor == 1);
        EXPECT_EQ(maze.IsAllFloorCompleted(), floor == 2);
        // The reward of the last cell doesn't finish it, unlike that of other cells.
        maze.OnCellEventRewardAckMsg({});
        EXPECT_TRUE(maze.IsPlayerSelectedCell(Cell(2, 1)));
    }
}

TEST_F(MazeTest, ADueRefreshIsReportedOnceAndCallsBackWithTheNewMaze) {
    int ends = 0, calls = 0;
    const Tracked listener;
    maze.OnMazeRefreshTimeEnd.Add(&listener, [&] { ++ends; });
    // The refresh has been due for 100 seconds when the maze is set.
    info.set_next_refresh_time(Now() - 100);
    maze.SetMazeInfo(info);
    // The time is looked at over several frames, but the end may be reported once only.
    for (int i = 0; i < 5; ++i) Step(0.1);
    EXPECT_EQ(ends, 1);
    // As the refresh is due, the callback has to wait for the new maze.
    maze.CheckRefreshMazeInfo(Guard(&listener, [&] { ++calls; }));
    EXPECT_EQ(calls, 0);
    RefreshMazeAckMsg answer;
    info.set_next_refresh_time(Now() + 100);
    *answer.mutable_maze_info() = info;
    maze.OnRefreshMazeReqMsg(answer);
    // The new time lies ahead, so this callback runs at once. With the one released by the answer
    // that makes two.
    maze.CheckRefreshMazeInfo(Guard(&listener, [&] { ++calls; }));
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(maze.IsCanRefreshMaze());
}

}  // namespace
