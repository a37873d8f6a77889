// The maze: floors made of cells with one event each. The player advances from row to row, and damage to the ships
// persists.
//
// Not playable yet: nothing creates this service or passes it the server's answers, and its request functions only
// return the messages that would have to be sent.
#pragma once

#include <functional>
#include <map>
#include <optional>

#include "base/event.h"
#include "protocol/maze/maze_events.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "spare/maze/maze_cell_event_info.h"

class BattleInfoBase;
class ShipGroup;
struct maze_event_info_raw;
struct maze_info_raw;

namespace protocol {
class BattleStatisticsNtfMsg;
class PlayerLoginAckMsg;
}  // namespace protocol

struct MazeCellPos {
    int row = 0, column = 0;
    bool operator==(const MazeCellPos&) const = default;
};

struct MazeExchangeShop {
    int64_t NextExchangeShopRefreshTime = 0;
    std::vector<std::shared_ptr<protocol::MazeExchangeShopItem>> ExchangeShopItems;
};

// State that starts afresh with each InitOnLogin. It is Tracked so that delayed calls can be tied
// to it through Guard.
struct MazeServiceData : Tracked {
    protocol::MazeInfo MazeInfo;
    MazeExchangeShop MazeExchangeShopInfo;
    std::map<int, MazeCellEventInfo> CellEventInfos;                // by cell id
    std::map<uint64_t, std::shared_ptr<ShipItemData>> BorrowShips;  // by ship id
    // A copy of the last cell in the floor's list; empty if the floor has no cells.
    std::optional<protocol::MazeCellInfo> FinalCellRewardInfo;
    std::optional<protocol::StormSeaActivityConfig> ActivityConfig;
    // Server time in seconds. StartActivityTimer copies it from MazeInfo, so a change there shows
    // here only after the timer is started again.
    int64_t NextRefreshTime = 0;
    int ActivityTimerId = 0, ShopRefreshTimerId = 0;
    // Set when the refresh time has come; from then on CheckRefreshMazeInfo no longer settles for
    // the present maze.
    bool IsCanRefreshMazeInfo = false;
};

// The player has two positions: cur_cell, the cell last reached, and next_cell, the selected cell
// whose event is still to be finished. Most questions about cells compare an id with one of the
// two. Windows don't poll this state but follow it through the events, so a change that raises
// none stays unseen by them.
class MazeService : public Tracked {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer);

    // The references returned here point into mData, which InitOnLogin replaces, so a caller
    // mustn't keep them beyond that.
    const protocol::MazeInfo& MazeInfo() const { return mData->MazeInfo; }
    const MazeExchangeShop& MazeExchangeShopInfo() const { return mData->MazeExchangeShopInfo; }
    int64_t NextRefreshTime() const { return mData->NextRefreshTime; }
    bool IsCanRefreshMaze() const { return mData->IsCanRefreshMazeInfo; }

    // --- Cells. Rows lead forward. A step to the next row changes the column by one, a step within a row by two.
    static constexpr int kEntrance = 0;
    MazeCellPos GetCellPos(int cellId) const;
    MazeCellPos GetPlayerCellPos() const { return GetCellPos(Floor().cur_cell()); }
    MazeCellPos GetPlayerNextPos() const;  // {0, 0} until a cell is selected
    int GetStepsToPlayerCell(int cellId) const;
    bool IsPlayerCell(int cellId) const { return cellId == Floor().cur_cell(); }
    // Also true for 0 while nothing is selected, since next_cell is 0 then.
    bool IsPlayerSelectedCell(int cellId) const { return cellId == Floor().next_cell(); }
    bool IsPlayerAvaSelectCell(int cellId) const;
    // Looks at the distance only, so it is true for cells beside and behind the player as well;
    // IsPlayerAvaSelectCell adds the direction.
    bool IsNearPlayerCell(int cellId) const { return GetStepsToPlayerCell(cellId) == 1; }
    bool IsPlayerDoneCell(int cellId) const;
    bool IsPortal(int cellId) const;
    // The modules are looked up at the selected cell, whatever the id, so the id has to be
    // compared with that cell first.
    bool IsModuleReward(int cellId) const { return IsPlayerSelectedCell(cellId) && IsExistBattleModulesReward(); }
    bool IsAllFloorCompleted() const;
    bool IsExistBattleModulesReward() const;
    bool IsExistFinalReward() const;

    // The pointer is valid until SetMazeInfo, which rebuilds the cells.
    const MazeCellEventInfo* GetCellEventInfo(int cellId) const;  // null if there is no such cell
    // Current means the selected cell, not the one the player stands on. With nothing selected, id
    // 0 is looked up, which gives null unless the floor has such a cell.
    const MazeCellEventInfo* GetCurrentCellEventInfo() const { return GetCellEventInfo(Floor().next_cell()); }
    const protocol::MazeCellInfo* GetFinalRewardCellInfo() const;

    // --- Ships
    std::shared_ptr<ShipItemData> GetShip(uint64_t shipId) const;  // owned or borrowed; null if there is none
    std::shared_ptr<ShipItemData> GetBorrowShip(uint64_t shipId) const;
    const auto& GetBorrowShips() const { return mData->BorrowShips; }
    using HpPercentList = std::map<uint64_t, float>;  // by ship id
    // Adds to the list of the given side and overwrites a ship's earlier share. Call
    // ClearShipsHpList first if ships of a former battle mustn't remain in it.
    void SaveShipsHp(bool isPlayer, const ShipGroup& group);
    void ClearShipsHpList();
    const HpPercentList& PlayerShipsHpPercentList() const { return mPlayerShipsHpPercentList; }
    const HpPercentList& EnemyShipsHpPercentList() const { return mEnemyShipsHpPercentList; }
    // Adds the selected cell's enemies, and the borrowed ships of battle.PlayerTeam.
    void PrepareBattle(BattleInfoBase& battle) const;
    // A refusal ends this before a battle is made. Without a lobby scene the battle is prepared
    // but not started.
    void StartMazeBattle(const maze_info_raw& cell, const maze_event_info_raw& event,
                         const protocol::CellEventNpcStartAckMsg& answer) const;

    // --- A new maze
    void CheckRefreshMazeInfo(Callback<void()> callback);
    // Ignores a maze with floor 0. Raises no event itself, so windows learn of the new maze only
    // when a caller raises one.
    void SetMazeInfo(const protocol::MazeInfo& info);
    void StartActivityTimer();
    void StartShopRefreshTimer();
    void LoadActivityConfigs();
    // Call only while a cell is selected: otherwise 0 would be added to the done cells and the
    // player put back at the entrance.
    void FinishMazeCurrCell();

    // --- Answers. Successful ones update the state; all of them raise an event.
    void OnRefreshMazeReqMsg(const protocol::RefreshMazeAckMsg& answer);
    void OnSelectNextCellAckMsg(const protocol::SelectNextCellAckMsg& answer);
    void OnEnterNextFloorAckMsg(const protocol::EnterNextFloorAckMsg& answer);
    void OnCellEventNpcStartAckMsg(const protocol::CellEventNpcStartAckMsg& answer);
    void OnCellEventNpcFinishAckMsg(const protocol::CellEventNpcFinishAckMsg& answer);
    void OnCellEventNpcSelectModuleAckMsg(const protocol::CellEventNpcSelectModuleAckMsg& answer);
    void OnCellEventHealAckMsg(const protocol::CellEventHealAckMsg& answer);
    void OnCellEventReviveAckMsg(const protocol::CellEventReviveAckMsg& answer);
    void OnCellEventShopAckMsg(const protocol::CellEventShopAckMsg& answer);
    void OnCellEventBorrowShipAckMsg(const protocol::CellEventBorrowShipAckMsg& answer);
    void OnCellEventRewardAckMsg(const protocol::CellEventRewardAckMsg& answer);
    void OnMazeReviveAckMsg(const protocol::MazeReviveAckMsg& answer);
    void OnBuyMazeExchangeShopItemAckMsg(const protocol::BuyMazeExchangeShopItemAckMsg& answer);
    void OnRefreshMazeExchangeShopAckMsg(const protocol::RefreshMazeExchangeShopAckMsg& answer);

    // MazeWindowProxy reads it while handling OnUpdateMazeInfo, to decide whether the cells not
    // chosen vanish with an animation. So it has to be set before that event is raised.
    bool IsForNextCellSelectedUpdate = false;  // true while the answer to a cell selection is handled
    // OnUpdateMazeInfo makes MazeWindowProxy rebuild its cells, so raise it only when the state is
    // complete. OnMazeRefreshTimeEnd comes from the activity timer.
    Event<> OnUpdateMazeInfo, OnRefreshMaze, OnMazeRefreshTimeEnd;
    Event<const protocol::SelectNextCellAckMsg&> OnSelectNextCellAckMsgRsp;
    Event<const protocol::EnterNextFloorAckMsg&> OnEnterNextFloorAckMsgRsp;
    Event<const protocol::CellEventNpcStartAckMsg&> OnCellEventNpcStartAckMsgRsp;
    Event<const protocol::CellEventNpcFinishAckMsg&> OnCellEventNpcFinishAckMsgRsp;
    Event<const protocol::CellEventNpcSelectModuleAckMsg&> OnCellEventNpcSelectModuleAckMsgRsp;
    Event<const protocol::CellEventHealAckMsg&> OnCellEventHealAckMsgRsp;
    Event<const protocol::CellEventReviveAckMsg&> OnCellEventReviveAckMsgRsp;
    Event<const protocol::CellEventShopAckMsg&> OnCellEventShopAckMsgRsp;
    Event<const protocol::CellEventBorrowShipAckMsg&> OnCellEventBorrowShipAckMsgRsp;
    Event<const protocol::CellEventRewardAckMsg&> OnCellEventRewardAckMsgRsp;
    Event<const protocol::MazeReviveAckMsg&> OnMazeReviveAckMsgRsp;
    Event<const protocol::BuyMazeExchangeShopItemAckMsg&> OnBuyMazeExchangeShopItemAckMsgRsp;
    Event<const protocol::RefreshMazeExchangeShopAckMsg&> OnRefreshMazeExchangeShopAckMsgRsp;

    // --- Requests
    static protocol::RefreshMazeReqMsg SendRefreshMazeReqMsg() { return {}; }
    static protocol::EnterNextFloorReqMsg SendEnterNextFloorReqMsg() { return {}; }
    static protocol::SelectNextCellReqMsg SendSelectNextCellReqMsg(int cell);
    static protocol::CellEventNpcStartReqMsg SendCellEventNpcStartReqMsg(const BattleTeam& team);
    static protocol::CellEventNpcFinishReqMsg SendCellEventNpcFinishReqMsg(bool win, float time, uint32_t stars,
                                                                           int round);
    static protocol::CellEventHealReqMsg SendCellEventHealReqMsg(bool giveUp);
    static protocol::CellEventReviveReqMsg SendCellEventReviveReqMsg(bool giveUp);
    static protocol::CellEventShopReqMsg SendCellEventShopReqMsg(int itemPos, bool giveUp);
    static protocol::CellEventBorrowShipReqMsg SendCellEventBorrowShipReqMsg(uint64_t shipId);
    static protocol::CellEventNpcSelectModuleReqMsg SendCellEventNpcSelectModuleReqMsg(int cfgId);
    static protocol::CellEventRewardReqMsg SendCellEventRewardReqMsg() { return {}; }
    static protocol::MazeReviveReqMsg SendMazeReviveReqMsg() { return {}; }
    static protocol::BuyMazeExchangeShopItemReqMsg SendBuyMazeExchangeShopItemReqMsg(int tab);
    static protocol::RefreshMazeExchangeShopReqMsg SendRefreshMazeExchangeShopMsg() { return {}; }
    static void SendStatics(const protocol::BattleStatisticsNtfMsg&) {}
    void SendCellEventHpSyncNtfMsg(const protocol::CellEventHpSyncNtfMsg& notice);

private:
    // If the message has no floor, this returns the default one, whose numbers are 0, so the
    // queries work before a maze has arrived.
    const protocol::MazeFloorInfo& Floor() const { return mData->MazeInfo.floor_info(); }
    // Non-const members get this overload even for reading; it creates a missing floor, again with
    // zeros.
    protocol::MazeFloorInfo& Floor() { return *mData->MazeInfo.mutable_floor_info(); }
    MazeCellEventInfo* ChosenCell();
    // Null if there is no chosen cell or its event is of another kind. Inside, Event is the
    // template parameter and hides the event class of that name.
    template <class Event>
    Event* ChosenCellAs() {
        MazeCellEventInfo* cell = ChosenCell();
        return cell ? cell->As<Event>() : nullptr;
    }
    void AddBorrowShip(const protocol::ShipInfo& info);
    void ForAllShips(const std::function<void(ShipItemData&)>& change) const;
    void TakeShipsHp(const MazeCellEventInfo::HpList& ships);
    void OnRefreshTime();
    template <class Message>
    void TakeShop(const Message& shop);

    // Created with the service, and InitOnLogin puts a new one in its place, so the accessors can
    // do without a null check.
    std::unique_ptr<MazeServiceData> mData = std::make_unique<MazeServiceData>();
    std::vector<Callback<void()>> mRefreshMazeCallback;
    // Kept outside mData, so InitOnLogin doesn't clear them.
    HpPercentList mEnemyShipsHpPercentList, mPlayerShipsHpPercentList;
};
