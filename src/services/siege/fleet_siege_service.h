// The siege between two fleets. Windows read Data() and listen to the events.
#pragma once

#include <memory>

#include "services/lobby_session_service.h"
#include "services/siege/fleet_siege_data.h"

namespace protocol {
class AddFBBattleStageFleetRouteRecordInfoNtfMsg;
class FBPrepareStageRouteAttributeIdInfosNtfMsg;
class FleetBattleTimeInfoNtfMsg;
class UpdateFBBattleStageFleetInfoNtfMsg;
class UpdateFBBattleStageFleetMemberInfoNtfMsg;
class UpdateFBBattleStageRouteBeAtkedInfoNtfMsg;
class UpdateFBPrepareStageRouteDefenceInfoNtfMsg;
class UpdateFBPrepareStageRouteLockNtfMsg;
}  // namespace protocol

class FleetSiegeService : public LobbySessionService {
public:
    using RetCode = protocol::RetCode;

    // Null until the siege's times arrive after the login. Replaced for another season or fleet.
    const std::shared_ptr<FleetSiegeData>& Data() const { return mData; }

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override {
        mData = nullptr;
        mIsReportingBattle = false;
    }
    Task<> Initialize();

    // --- Loading. Missing data of earlier stages is loaded too.
    Task<RetCode> RequestDataByStage(protocol::FleetBattleStageType stage);
    Task<RetCode> RequestPrepareStageData();
    Task<RetCode> RequestMatchStageData();
    Task<RetCode> RequestBattleStageData();
    Task<RetCode> RequestFinishStageData();

    // --- Defending. A team has an entry for each position, which is null if the position is empty.
    Task<RetCode> RequestSetDefenceTeam(int towerCid, int slot, ShipItemList team);
    Task<RetCode> RequestDismissDefenceTeam(int towerCid, int slot);
    Task<RetCode> RequestSetExtraTeam(ShipItemList team);
    Task<RetCode> RequestLockTowerSlot(int towerCid, int slot, bool isLock);

    // --- Attacking
    // Takes an undefended slot.
    Task<RetCode> RequestTakeoverTower(int towerCid, int slot, ShipItemList team, bool reAttack);
    Task<RetCode> RequestStartBattle(int towerCid, int slot, ShipItemList team, bool reAttack);
    Task<RetCode> RequestFinishBattle(bool isWin);
    bool IsReportingBattle() const { return mIsReportingBattle; }

    // --- Claiming
    Task<RetCode> RequestTakeTaskReward(int taskCid);
    Task<RetCode> RequestTakePointReward(int pointCid);

    // --- For the lobby
    Event<> onInitialized;  // raised after a login, when Data() was loaded
    bool CheckFleetSiegeAvailiable() const;
    bool CheckFleetSiegeResultAvailiable() const;

    // --- Raised when a notification has updated Data()
    Event<> onFleetBattleTimeInfoNtfMsg;
    Event<> onFBPrepareStageRouteAttributeIdInfosNtfMsg;
    Event<> onUpdateFBPrepareStageRouteDefenceInfoNtfMsg;
    Event<> onUpdateFBBattleStageFleetInfoNtfMsg;
    Event<> onUpdateFBBattleStageFleetMemberInfoNtfMsg;
    Event<> onUpdateFBBattleStageRouteBeAtkedInfoNtfMsg;
    Event<> onAddFBBattleStageFleetRouteRecordInfoNtfMsg;
    Event<> onUpdateFBPrepareStageRouteLockNtfMsg;

    // --- Raised when data was loaded
    Event<> onLoadFBPrepareStageRouteAttributeIdInfosAckMsg;
    Event<> onLoadFBPrepareStageRouteDefenceInfosAckMsg;
    Event<> onLoadFBMatchStageFleetInfoAckMsg;
    Event<> onLoadFBBattleStageFleetInfoAckMsg;
    Event<> onLoadFBFinishStageFleetInfoAckMsg;

private:
    void RegisterResponseMessages() override;
    void OnTimeInfo(const protocol::FleetBattleTimeInfoNtfMsg& notice);
    void OnAttributes(const protocol::FBPrepareStageRouteAttributeIdInfosNtfMsg& notice);
    void OnDefence(const protocol::UpdateFBPrepareStageRouteDefenceInfoNtfMsg& notice);
    void OnLocks(const protocol::UpdateFBPrepareStageRouteLockNtfMsg& notice);
    void OnPoints(const protocol::UpdateFBBattleStageFleetInfoNtfMsg& notice);
    void OnMember(const protocol::UpdateFBBattleStageFleetMemberInfoNtfMsg& notice);
    void OnBeatenSlots(const protocol::UpdateFBBattleStageRouteBeAtkedInfoNtfMsg& notice);
    void OnRecord(const protocol::AddFBBattleStageFleetRouteRecordInfoNtfMsg& notice);

    template <class Answer, class Request>
    Reply<Answer> FleetSiegeSend(const Request& request);
    template <class Answer, class Request>
    Reply<Answer> FleetSiegeSendUntilAnswered(const Request& request);
    void DropStages();
    bool IsStageWithin(protocol::FleetBattleStageType first, protocol::FleetBattleStageType last) const;
    bool IsOwnFleet(int fleetId) const;  // requires AllyFleet, which is empty until the fleets are matched

    std::shared_ptr<FleetSiegeData> mData;
    bool mIsReportingBattle = false;
};
