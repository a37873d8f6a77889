// Data that the maze window shows for each cell that the player has completed or can still reach. The window passes
// its MazeService as the proxy's data.
#pragma once

#include "spare/maze/maze_service.h"
#include "ui/framework/game_proxy.h"

class MazeGridInfo;
struct maze_event_info_raw;
struct maze_info_raw;

struct MazeGridItemModel {
    protocol::MazeCellInfo CellInfo;
    const maze_info_raw* MazeInfoRaw = nullptr;             // null if the table doesn't contain the cell
    const maze_event_info_raw* MazeEventInfoRaw = nullptr;  // null if the table doesn't contain the event
    const ::MazeCellEventInfo* MazeCellEventInfo = nullptr;
    Ref<::MazeGridInfo> MazeGridInfo;
    std::string Title, Power;
    int ItemControllerSelectIndex = 0;  // layout of the cell's label: 1 for a battle, otherwise 0
    bool IsEventPrefabActive = false;
    bool IsUnlock = false, IsSelected = false, IsAvaSelected = false, IsPortal = false, IsModuleReward = false;
    bool IsNeedPlayDisappearAnimation = false;
    std::string PrefabPath;
};

class MazeWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override;

    void Show() { OnUpdateMazeInfo(); }
    void GetRewardClick(int cellId) { MazeService::SendSelectNextCellReqMsg(cellId); }
    void PortalClick() { MazeService::SendEnterNextFloorReqMsg(); }

    const protocol::MazeFloorInfo& MazeFloorInfo() const { return mFloorInfo; }
    MazeCellPos PlayerGridPos() const { return mPlayerGridPos; }
    bool IsForNextCellSelectedUpdate() const { return mMazeService->IsForNextCellSelectedUpdate; }
    bool IsExistModuleReward() const { return mMazeService->IsExistBattleModulesReward(); }
    bool IsExistFinalReward() const { return mMazeService->IsExistFinalReward(); }
    int64_t GetActivityEndLeftTime() const;  // seconds

    const MazeGridItemModel* GetMazeGridItemModel(int cellId) const;  // null if the cell isn't shown
    const MazeGridItemModel* GetMazeFinalRewardGridItemModel() const;

    Event<const std::vector<MazeGridItemModel>&> OnUpdateMazeGridInfo;
    Event<const protocol::MazeFloorInfo&> OnInitMap;
    Event<const protocol::CellEventRewardAckMsg&> OnCellRewardRsp;  // also raised for errors
    Event<> OnNextFloor, OnMazeRefreshRsp, OnRefreshTimeEnd;

private:
    void OnUpdateMazeInfo();
    void OnSelectNextCellAckMsgRsp(const protocol::SelectNextCellAckMsg& answer);
    MazeGridItemModel ModelOf(const protocol::MazeCellInfo& cell) const;
    void DecideEventPrefab(MazeGridItemModel& model, bool isLast) const;

    Ref<MazeService> mMazeService;
    protocol::MazeFloorInfo mFloorInfo;
    MazeCellPos mPlayerGridPos;
    std::vector<MazeGridItemModel> mGridItemModels;
};
