// The player's own profile, and the card shown to others.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "protocol/fleet/fleet.pb.h"
#include "protocol/player/client_info_data.pb.h"
#include "protocol/player/player.pb.h"
#include "services/lobby_session_service.h"
#include "services/profile/player_card_info_data.h"

namespace protocol {
enum Management_Sys_Cmd_Type : int;
enum PowerType : int;
enum RetCode : int;
class AwardAvatarFrameNtfMsg;
class MaintenacneInfoUpdateNtfMsg;
class RoleChgIconAckMsg;
class RoleInfoLvChgNtfMsg;
class RoleOtherInfosChgNtfMsg;
class RoleRenameAckMsg;
class SundryVerUpdateNtfMsg;
}  // namespace protocol

struct UserData {
    protocol::PlayerBaseInfo UserInfo;
    std::shared_ptr<PlayerCardInfoData> PlayerCardInfo;  // null until loaded
    std::optional<protocol::FleetInfo> FleetInfo;        // empty without a fleet

    int FleetId() const { return FleetInfo ? FleetInfo->id() : 0; }
};

class UserService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    const UserData& Data() const { return mUserData; }
    const std::shared_ptr<PlayerCardInfoData>& PlayerCardInfo() const { return mUserData.PlayerCardInfo; }
    protocol::MaintenanceInfo& MaintenanceInfo() { return mMaintenanceInfo; }

    Event<const protocol::PlayerBaseInfo&> OnRoleInfoUpdate;
    Event<const PlayerCardInfoData*> OnPlayerCardInfoUpdate;
    Event<const std::optional<protocol::FleetInfo>&> OnFleetInfoUpdate;
    Event<uint32_t, uint32_t> OnLevelChanged;  // old level, new level
    Event<> OnMaintenanceNtf;
    // Raised when data that the operators have just published is loaded.
    Event<protocol::Management_Sys_Cmd_Type> OnBackstageVerUpdate;

    Reply<protocol::RoleRenameAckMsg> SendRoleRenameReqMsg(const std::string& name);
    Event<protocol::RetCode> OnChangeNameRsp;
    Reply<protocol::RoleChgIconAckMsg> SendRoleChgIconReqMsg(const protocol::IconInfo& icon, int avatarCfgId,
                                                             int frameCfgId);
    Event<protocol::RetCode, const protocol::IconInfo&> OnChangeIconRsp;

    bool IsPlayerAvatarFrameAvaliable(uint32_t frameId) const { return GetAvatarFrameExpireTime(frameId) != 0; }
    int64_t GetAvatarFrameExpireTime(uint32_t frameId) const;  // 0 if the player does not have it

    // Sends the changed combat power after a short delay, together with other changed powers.
    void UpdatePlayerPower(protocol::PowerType type, uint32_t power);
    void SendPowers();  // sends the powers that UpdatePlayerPower has not sent yet
    // If the rank has changed, also updates the power of all ships, which depends on it.
    void TryUpdatePlayerRaidRank(const raid_rank_info_raw* currentRank);
    void UpdatePlayerCardDefendFormation(const std::vector<FormationSlotModel>& slots);
    void TryUpdatePvpTeamPower(uint64_t shipId);  // updates the team's power if the ship is in the defence team

    void UpdatePlayerCardInfo(std::shared_ptr<PlayerCardInfoData> card);
    void UpdatePlayerPvpScore(int score, int topScore);
    void UpdateFleetInfo(const std::optional<protocol::FleetInfo>& fleet);
    void UpdatePlayerFleet(const std::optional<protocol::FleetPlayerInfo>& member);

protected:
    void RegisterResponseMessages() override;

private:
    void LoadOwnCard();
    void RefreshServerDistinctId();
    void OnRoleInfoLvChgNtfMsg(const protocol::RoleInfoLvChgNtfMsg& notice);
    void OnRoleOtherInfosChgNtfMsg(const protocol::RoleOtherInfosChgNtfMsg& notice);
    void OnAwardAvatarFrameNtfMsg(const protocol::AwardAvatarFrameNtfMsg& notice);
    void OnRoleRenameAckMsg(const protocol::RoleRenameAckMsg& answer);
    void OnRoleChgIconAckMsg(const protocol::RoleChgIconAckMsg& answer);
    void OnMaintenacneInfoUpdateNtfMsg(const protocol::MaintenacneInfoUpdateNtfMsg& notice);
    void OnSundryVerUpdateNtfMsg(const protocol::SundryVerUpdateNtfMsg& notice);
    Task<> LoadOperatorData(protocol::Management_Sys_Cmd_Type type, std::string version);

    void DropCard();
    void RaiseProfileUpdate();

    UserData mUserData;
    protocol::MaintenanceInfo mMaintenanceInfo;
    std::vector<protocol::IconInfo::IconFrameInfo> mAvatarFrames;
    std::string mRequestedName;
    protocol::IconInfo mRequestedIcon;
    std::vector<std::pair<protocol::PowerType, uint32_t>> mChangedPowers;  // not yet sent to the server
    int64_t mSendPowersCall = 0, mLoadCardCall = 0;
};
