// The UI above the siege's map. Also detects a new stage, or that the player has left their fleet.
#pragma once

#include <memory>

#include "base/task.h"
#include "items/ship_item_data.h"
#include "protocol/fleet_battle/fleet_battle_stages.pb.h"
#include "ui/red_point/red_points.h"

class FleetSiegeService;

namespace siege {
class UI_Component_FleetSiege_Main;
}

struct FleetSiegeMainUIModel {
    struct FleetInfo {
        std::string fleetName, fleetNameShort;
    };
    struct DefenceInfo {
        int deployedSlotNum = 0, totalSlotNum = 0;
    };

    explicit FleetSiegeMainUIModel(bool isOpponent) : isOpponent(isOpponent) {}

    bool isOpponent;  // whether the opponent's side is visible
    FleetInfo fleetInfo;
    int64_t leftTime = 0;  // seconds until the end of the stage
    DefenceInfo defenceInfo;
    ShipItemList extraTeam;  // the player's reserve team, one entry per position
};

class FleetSiegeMainUIView : public Tracked {
public:
    explicit FleetSiegeMainUIView(siege::UI_Component_FleetSiege_Main& ui);
    ~FleetSiegeMainUIView();

    Callback<void()> onSwitchButtonClick, onExtraTeamButtonClick, onReportButtonClick, onRankButtonClick,
        onInfoButtonClick;
    Callback<void(ui::Object*)> onDefenceTagClick;

    void RefreshStage(protocol::FleetBattleStageType stage);
    void RefreshSwitchButton(bool isOpponent, bool isShow);
    void RefreshFleetFlag(bool isOpponent, const FleetSiegeMainUIModel::FleetInfo& fleetInfo);
    void RefreshCountDown(int64_t leftTime);
    void RefreshDefenceTag(const FleetSiegeMainUIModel::DefenceInfo& defenceInfo, bool isOpponent);
    void RefreshRedPoints() const { mRedPoints.Refresh(); }
    Task<> PlayAnim(std::string name);

private:
    siege::UI_Component_FleetSiege_Main& mUI;
    RedPoints mRedPoints;
};

class FleetSiegeMainUIController : public Tracked {
public:
    FleetSiegeMainUIController(std::unique_ptr<FleetSiegeMainUIModel> model,
                               std::unique_ptr<FleetSiegeMainUIView> view);

    // Called when the player switches sides: first before clouds cover the map, then while they cover it.
    Callback<void()> onBeforeSwitchSide, onSwitchSide;

    // Returns the stage in which the map was opened.
    protocol::FleetBattleStageType GetStage() const;
    FleetSiegeMainUIModel::FleetInfo GetFleetInfo(bool isOpponent) const;
    int64_t GetStageLeftTime() const;
    FleetSiegeMainUIModel::DefenceInfo GetDefenceInfo(bool isOpponent) const;
    ShipItemList GetExtraTeam() const;

    Task<> SwitchSide();
    void ShowExtraTeam();
    Task<> OnCommitSetExtraTeam(ShipItemList teamList);
    void ShowBattleReport();
    void ShowFleetRank();
    void ShowDefenceTagDesc(ui::Object* target);
    void ShowHelpWindow();

    void CheckBattleStage();  // if the stage has changed, shows a message and returns to the port
    void FleetKickNtf();
    void SetDirty() { mIsDirty = true; }

private:
    Task<> CountDown();
    Task<> KeepUpdating();
    void Update();
    void RefreshUI();
    void ShowSide();

    std::unique_ptr<FleetSiegeMainUIModel> mModel;
    std::unique_ptr<FleetSiegeMainUIView> mView;
    FleetSiegeService& mFleetSiegeService;
    bool mIsDirty = false;
    bool mShowingTip = false;
};
