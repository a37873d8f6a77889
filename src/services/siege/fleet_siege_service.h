// The siege, fleet against fleet: what is known of it, loaded stage by stage, and the requests to defend, to attack and
// to claim. Windows read Data() and hear the events; they never ask the server about the siege themselves.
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

    // Null until the login has brought the siege's times. Another season or another fleet brings a new one, with
    // nothing but these times: who waits for something keeps his own, and writes into what nobody reads any more.
    const std::shared_ptr<FleetSiegeData>& Data() const { return mData; }

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override {
        mData = nullptr;
        mIsReportingBattle = false;
    }
    Task<> Initialize();

    // --- Loading. A stage needs what the earlier ones have brought, so that is loaded too where it is not there.
    Task<RetCode> RequestDataByStage(protocol::FleetBattleStageType stage);
    Task<RetCode> RequestPrepareStageData();
    Task<RetCode> RequestMatchStageData();
    Task<RetCode> RequestBattleStageData();
    Task<RetCode> RequestFinishStageData();

    // --- Defending. A team has a place for each position, and a null in those that are free.
    Task<RetCode> RequestSetDefenceTeam(int towerCid, int slot, ShipItemList team);
    Task<RetCode> RequestDismissDefenceTeam(int towerCid, int slot);
    Task<RetCode> RequestSetExtraTeam(ShipItemList team);
    Task<RetCode> RequestLockTowerSlot(int towerCid, int slot, bool isLock);  // for the player

    // --- Attacking
    Task<RetCode> RequestTakeoverTower(int towerCid, int slot, ShipItemList team, bool reAttack);  // nobody defends it
    Task<RetCode> RequestStartBattle(int towerCid, int slot, ShipItemList team, bool reAttack);
    Task<RetCode> RequestFinishBattle(bool isWin);
    bool IsReportingBattle() const { return mIsReportingBattle; }  // it waits for the answer

    // --- Claiming
    Task<RetCode> RequestTakeTaskReward(int taskCid);
    Task<RetCode> RequestTakePointReward(int pointCid);

    // --- What the lobby offers
    Event<> onInitialized;  // after a login: Data() has what it tells of
    bool CheckFleetSiegeAvailiable() const;
    bool CheckFleetSiegeResultAvailiable() const;

    // --- Once Data() follows a notice
    Event<> onFleetBattleTimeInfoNtfMsg;
    Event<> onFBPrepareStageRouteAttributeIdInfosNtfMsg;
    Event<> onUpdateFBPrepareStageRouteDefenceInfoNtfMsg;
    Event<> onUpdateFBBattleStageFleetInfoNtfMsg;
    Event<> onUpdateFBBattleStageFleetMemberInfoNtfMsg;
    Event<> onUpdateFBBattleStageRouteBeAtkedInfoNtfMsg;
    Event<> onAddFBBattleStageFleetRouteRecordInfoNtfMsg;
    Event<> onUpdateFBPrepareStageRouteLockNtfMsg;

    // --- Once Data() holds what was loaded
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
    bool IsOwnFleet(int fleetId) const;  // once the fleets are matched

    std::shared_ptr<FleetSiegeData> mData;
    bool mIsReportingBattle = false;
};
