/*
 * Turns the maze service's state into models that a window can draw. Init subscribes to the
 * service's events, some of which are just passed on. Each OnUpdateMazeInfo copies the floor,
 * announces it by OnInitMap, rebuilds the models of the cells ahead and the done ones through
 * ModelOf and DecideEventPrefab, and hands over the list by OnUpdateMazeGridInfo. Init itself
 * builds no models, so the lookups find none before the first update.
 */
#include "spare/maze/maze_window_proxy.h"

#include "config/l_maze_raw.h"
#include "config/loc.h"
#include "config/maze_event_info_raw.h"
#include "config/maze_info_raw.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"

namespace {

// Needs the model's flags filled in. The order decides: a last cell that is both done and selected
// looks selected, since that test precedes IsUnlock.
std::string PrefabOf(const MazeGridItemModel& model) {
    if (model.IsModuleReward) return "maze_module_box";
    if (model.IsPortal) return "maze_portal";
    const maze_event_info_raw* event = model.MazeEventInfoRaw;
    if (!event) return "";
    if (model.IsAvaSelected || model.IsSelected) return event->curr_prefab;
    return model.IsUnlock ? event->done_prefab : event->prefab;
}

}  // namespace

void MazeWindowProxy::Init() {
    // Data must hold exactly a MazeService*, or any_cast throws.
    MazeService& maze = *std::any_cast<MazeService*>(Data);
    mMazeService = &maze;
    mFloorInfo = maze.MazeInfo().floor_info();
    maze.OnUpdateMazeInfo.Add(this, &MazeWindowProxy::OnUpdateMazeInfo);
    maze.OnCellEventRewardAckMsgRsp.Add(this, [this](const auto& answer) { OnCellRewardRsp.Raise(answer); });
    maze.OnSelectNextCellAckMsgRsp.Add(this, &MazeWindowProxy::OnSelectNextCellAckMsgRsp);
    maze.OnEnterNextFloorAckMsgRsp.Add(this, [this](const protocol::EnterNextFloorAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) OnNextFloor.Raise();
    });
    maze.OnRefreshMaze.Add(this, [this] { OnMazeRefreshRsp.Raise(); });
    maze.OnMazeRefreshTimeEnd.Add(this, [this] { OnRefreshTimeEnd.Raise(); });
}

// Claims a reward as soon as the player selects its cell.
void MazeWindowProxy::OnSelectNextCellAckMsgRsp(const protocol::SelectNextCellAckMsg& answer) {
    const auto* cell = answer.ret() == protocol::RcOk ? mMazeService->GetCellEventInfo(answer.cell()) : nullptr;
    if (cell && cell->As<protocol::CellEventRewardInfo>()) MazeService::SendCellEventRewardReqMsg();
}

int64_t MazeWindowProxy::GetActivityEndLeftTime() const {
    // When a refresh is due, NextRefreshTime may already be that of the following period. Without
    // this check a countdown would run although refreshing is possible.
    if (mMazeService->IsCanRefreshMaze()) return 0;
    // With the refresh at 5000, 4940 gives 60 and 5010 gives 0.
    return std::max<int64_t>(mMazeService->NextRefreshTime() - ServerNow(), 0);
}

// Null for cells that OnUpdateMazeInfo left out. The pointer is valid until the next update clears
// the list.
const MazeGridItemModel* MazeWindowProxy::GetMazeGridItemModel(int cellId) const {
    const auto found =
        std::ranges::find(mGridItemModels, cellId, [](const auto& model) { return model.CellInfo.cell_id(); });
    return found == mGridItemModels.end() ? nullptr : &*found;
}

const MazeGridItemModel* MazeWindowProxy::GetMazeFinalRewardGridItemModel() const {
    return mGridItemModels.empty() ? nullptr : &mGridItemModels.back();
}

// --- The cells

void MazeWindowProxy::OnUpdateMazeInfo() {
    mFloorInfo = mMazeService->MazeInfo().floor_info();
    mPlayerGridPos = mMazeService->GetPlayerCellPos();
    OnInitMap.Raise(mFloorInfo);
    mGridItemModels.clear();
    for (int i = 0; i < mFloorInfo.cells_size(); ++i) {
        const protocol::MazeCellInfo& cell = mFloorInfo.cells(i);
        // True for cells ahead of the player. With the player in row 3, an undone cell of row 4
        // stays and one of row 3 is dropped.
        const bool isBefore = mMazeService->GetCellPos(cell.cell_id()).row > mPlayerGridPos.row;
        if (!isBefore && !mMazeService->IsPlayerDoneCell(cell.cell_id())) continue;  // can't be reached any more
        mGridItemModels.push_back(ModelOf(cell));
        DecideEventPrefab(mGridItemModels.back(), i == mFloorInfo.cells_size() - 1);
    }
    OnUpdateMazeGridInfo.Raise(mGridItemModels);
}

MazeGridItemModel MazeWindowProxy::ModelOf(const protocol::MazeCellInfo& cell) const {
    const MazeService& maze = *mMazeService;
    const int id = cell.cell_id();
    const MazeCellPos place = maze.GetCellPos(id);
    MazeGridItemModel model{.CellInfo = cell};
    model.MazeInfoRaw = maze_info_raw::GetFirstDataIf([&](const maze_info_raw& row) {
        return row.floor == mFloorInfo.floor() && row.row == place.row && row.column == place.column;
    });
    model.MazeEventInfoRaw = maze_event_info_raw::GetData(cell.event_id());
    model.MazeCellEventInfo = maze.GetCellEventInfo(id);
    model.IsUnlock = maze.IsPlayerDoneCell(id);
    model.IsSelected = maze.IsPlayerSelectedCell(id);
    model.IsAvaSelected = maze.IsPlayerAvaSelectCell(id);
    model.IsPortal = maze.IsPortal(id);
    model.IsModuleReward = maze.IsModuleReward(id);
    // Has to follow the flags above, which PrefabOf reads.
    model.PrefabPath = PrefabOf(model);
    if (model.MazeEventInfoRaw) model.Title = Loc<l_maze_raw>(model.MazeEventInfoRaw->name);
    if (model.MazeCellEventInfo && model.MazeCellEventInfo->As<protocol::CellEventNpcInfo>()) {
        // 1 marks an enemy fleet; DecideEventPrefab relies on it.
        model.ItemControllerSelectIndex = 1;
        model.Power = Utils::ToThousand(model.MazeCellEventInfo->GetNpcPower());
    }
    return model;
}

void MazeWindowProxy::DecideEventPrefab(MazeGridItemModel& model, bool isLast) const {
    constexpr int kStepsInSight = 3;  // normal enemy fleets are hidden from this distance on
    const MazeService& maze = *mMazeService;
    const int id = model.CellInfo.cell_id();
    const MazeCellPos place = maze.GetCellPos(id), next = maze.GetPlayerNextPos();
    if ((isLast && maze.IsAllFloorCompleted()) || maze.IsPlayerCell(id)) return;
    // Once a cell is selected, the others in its row are hidden, with an animation only in the
    // update caused by the selection. Without a selection next is {0, 0}, so cells from row 1 on
    // take the other branch.
    if (place.row == next.row) {
        model.IsEventPrefabActive = place == next;
        model.IsNeedPlayDisappearAnimation = place != next && maze.IsForNextCellSelectedUpdate;
    } else if (!model.IsUnlock) {
        // Bosses and cells without a fleet are visible from afar. An ordinary fleet shows at 2
        // steps and is hidden at 3.
        model.IsEventPrefabActive = model.ItemControllerSelectIndex == 0 ||
                                    model.CellInfo.event_type() == protocol::MevtBossNpc ||
                                    maze.GetStepsToPlayerCell(id) < kStepsInSight;
    }
}
