/*
 * Keeps the logged-in player's profile, applies the server's notices and answers to it, and tells
 * listeners through events. InitOnLogin replaces the profile and requests the player's card from
 * LocalCacheService, which hands the loaded card to UpdatePlayerCardInfo. From then on the card
 * borrows role and icon from UserInfo, so a change to the profile shows in the card, and DropCard
 * must run before UserInfo is replaced. Until the card is loaded, PlayerCardInfo() is null, and
 * updates of the card are skipped.
 */
#include "services/profile/user_service.h"

#include <algorithm>
#include <utility>

#include "base/log.h"
#include "framework/time_manager.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/client_info.pb.h"
#include "protocol/player/client_tracking.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/role.pb.h"
#include "services/analytics/attribution.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/operator_data/ship_atlas_backstage_data.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/role_info.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

void UserService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&UserService::OnRoleInfoLvChgNtfMsg);
    RegisterOnMessageReceived(&UserService::OnRoleOtherInfosChgNtfMsg);
    RegisterOnMessageReceived(&UserService::OnAwardAvatarFrameNtfMsg);
    RegisterOnMessageReceived(&UserService::OnRoleRenameAckMsg);
    RegisterOnMessageReceived(&UserService::OnRoleChgIconAckMsg);
    RegisterOnMessageReceived(&UserService::OnMaintenacneInfoUpdateNtfMsg);
    RegisterOnMessageReceived(&UserService::OnSundryVerUpdateNtfMsg);
}

void UserService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    LogInfo("PlayerId: {}", answer.base_info().key());
    // Must come before the assignment below, because the old card still points to the role and
    // icon in UserInfo.
    DropCard();
    // Replaces the whole struct, so the fleet and other data of the previous login are gone as
    // well.
    mUserData = {.UserInfo = answer.base_info()};
    mMaintenanceInfo = answer.maintenance_info();
    mAvatarFrames.clear();
    for (const auto& frame : answer.player_assets().avatar_frame_infos().icon_frames())
        if (frame.expired_time() > ServerNow()) mAvatarFrames.push_back(frame);

    // Needs the new UserInfo: the request takes the player's id from it, and LocalCacheService
    // recognizes the own card by it.
    LoadOwnCard();
    if (const auto& crashes = OutsideSdks::Instance().crashReporter) {
        crashes->SetUserId(std::to_string(answer.base_info().player_id()));
        crashes->SetCustomKey("PlayerId", answer.base_info().key());
    }
    TrackAnalysisManager::Instance().PlayerLogin(answer.base_info().key());
    RefreshServerDistinctId();
}

// Retries after failures, because the player has neither name nor level without the card.
void UserService::LoadOwnCard() {
    constexpr double kPause = 5;
    Service<LocalCacheService>().SendLoadPlayerCardReqMsg(
        mUserData.UserInfo.player_id(), Guard(this, [this](const std::shared_ptr<PlayerCardInfoData>& card) {
            // A loaded card needs no work here, as LocalCacheService has already passed it to
            // UpdatePlayerCardInfo. The id of the call is kept so that a logout can cancel the
            // retry.
            if (!card) mLoadCardCall = Clock::Instance().real.After(kPause, Guard(this, &UserService::LoadOwnCard));
        }));
}

void UserService::RefreshServerDistinctId() {
    protocol::ClientUpdateDistinctNtfMsg notice;
    notice.set_distinct_id(TrackAnalysisManager::Instance().DistinctId());
    notice.set_device_id(TrackAnalysisManager::Instance().DeviceId());
    Send(notice);
}

void UserService::ClearOnLogout() {
    // Powers that are not sent yet are dropped. If SendPowers is still scheduled, it finds an
    // empty list and sends nothing.
    mChangedPowers.clear();
    Clock::Instance().real.Cancel(std::exchange(mLoadCardCall, 0));
}

// Returns 0 if the player does not have the frame or it has expired. The time is checked again
// here because frames stay in the list when they expire after the login.
int64_t UserService::GetAvatarFrameExpireTime(uint32_t frameId) const {
    const auto found = std::ranges::find(mAvatarFrames, frameId, &protocol::IconInfo::IconFrameInfo::frame);
    const bool valid = found != mAvatarFrames.end() && found->expired_time() > ServerNow();
    return valid ? found->expired_time() : 0;
}

void UserService::OnAwardAvatarFrameNtfMsg(const protocol::AwardAvatarFrameNtfMsg& notice) {
    const auto found =
        std::ranges::find(mAvatarFrames, notice.icon_frame().frame(), &protocol::IconInfo::IconFrameInfo::frame);
    // A frame that the player already has gets the new expiry time and no second entry, so a
    // search by frame finds the current one.
    if (found != mAvatarFrames.end()) found->set_expired_time(notice.icon_frame().expired_time());
    else mAvatarFrames.push_back(notice.icon_frame());
}

Reply<protocol::RoleRenameAckMsg> UserService::SendRoleRenameReqMsg(const std::string& name) {
    // Kept for OnRoleRenameAckMsg, which takes the new name from here once the server has accepted
    // it.
    mRequestedName = name;
    protocol::RoleRenameReqMsg request;
    request.set_name(name);
    return Send<protocol::RoleRenameAckMsg>(request);
}

void UserService::OnRoleRenameAckMsg(const protocol::RoleRenameAckMsg& answer) {
    if (answer.code() == protocol::RcOk) {
        mUserData.UserInfo.mutable_role()->set_name(mRequestedName);
        RaiseProfileUpdate();
    }
    // Raised for refusals too, and after the profile has changed, so listeners must check the
    // code.
    OnChangeNameRsp.Raise(answer.code());
}

Reply<protocol::RoleChgIconAckMsg> UserService::SendRoleChgIconReqMsg(const protocol::IconInfo& icon, int avatarCfgId,
                                                                      int frameCfgId) {
    // Kept until the answer, because the request carries only the configuration ids and the
    // profile needs the whole icon.
    mRequestedIcon = icon;
    protocol::RoleChgIconReqMsg request;
    request.set_icon_item_cfg_id(static_cast<uint32_t>(avatarCfgId));
    request.set_avatar_frame_cfg_id(static_cast<uint32_t>(frameCfgId));
    return Send<protocol::RoleChgIconAckMsg>(request);
}

void UserService::OnRoleChgIconAckMsg(const protocol::RoleChgIconAckMsg& answer) {
    if (answer.code() == protocol::RcOk) {
        *mUserData.UserInfo.mutable_icon() = mRequestedIcon;
        RaiseProfileUpdate();
    }
    OnChangeIconRsp.Raise(answer.code(), mRequestedIcon);
}

void UserService::OnRoleInfoLvChgNtfMsg(const protocol::RoleInfoLvChgNtfMsg& notice) {
    auto& role = *mUserData.UserInfo.mutable_role();
    // Read before the role is overwritten, to tell a level-up from a notice that changes only the
    // experience.
    const uint32_t oldLevel = role.lv();
    role.set_lv(notice.lv());
    role.set_exp(notice.exp());
    // Raised for every notice, while the steps after the check below are for level-ups only.
    RaiseProfileUpdate();
    // Level-ups are not announced before the player's card is loaded.
    if (!PlayerCardInfo() || oldLevel >= notice.lv()) return;
    OnLevelChanged.Raise(oldLevel, notice.lv());
    Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctPlayerLv);
    AdjustHelper::TrackLevelUp(static_cast<int>(notice.lv()));
}

void UserService::OnRoleOtherInfosChgNtfMsg(const protocol::RoleOtherInfosChgNtfMsg& notice) {
    auto& infos = *mUserData.UserInfo.mutable_role()->mutable_other_infos();
    if (notice.info_type() < 0 || notice.info_type() >= protocol::RoleOtherInfoType_ARRAYSIZE) return;
    // Fills the gap with zeros: if the list has 3 entries and type 5 arrives, it grows to 6.
    if (infos.size() <= notice.info_type()) infos.Resize(notice.info_type() + 1, 0);
    infos.Set(notice.info_type(), notice.info());
}

void UserService::OnMaintenacneInfoUpdateNtfMsg(const protocol::MaintenacneInfoUpdateNtfMsg& notice) {
    mMaintenanceInfo = notice.info();
    OnMaintenanceNtf.Raise();
}

void UserService::OnSundryVerUpdateNtfMsg(const protocol::SundryVerUpdateNtfMsg& notice) {
    LoadOperatorData(notice.cmd_type(), std::to_string(notice.ver()));
}

// Takes the version by value, because a reference could dangle once the coroutine has been
// suspended. Each type reloads its own data.
Task<> UserService::LoadOperatorData(protocol::Management_Sys_Cmd_Type type, std::string version) {
    auto& published = BackstageDataManager::Instance();
    std::string error;
    switch (type) {
        case protocol::MsctActivityUpdate:
            error = co_await published.GetData<ActivityBackstageData>().LoadData(version);
            break;
        case protocol::MsctLangUpdate: error = co_await published.GetData<LangBackstageData>().LoadData(version); break;
        case protocol::MsctRechargeShop:
            error = co_await published.GetData<RechargeBackstageData>().LoadData(version);
            break;
        case protocol::MsctShipAtlasUpdate:
            error = co_await published.GetData<ShipAtlasBackstageData>().LoadData(version);
            break;
        case protocol::MsctVerJsonFile: error = co_await published.ReCheckVersion(); break;
        // Other types end here without an event.
        default: co_return;
    }
    // After a failed load listeners are not told.
    if (error.empty()) OnBackstageVerUpdate.Raise(type);
}

void UserService::UpdatePlayerPower(protocol::PowerType type, uint32_t power) {
    SetPower(*mUserData.UserInfo.mutable_role(), type, power);
    // A type can be in the list several times. The order is kept, so its newest value comes last.
    mChangedPowers.emplace_back(type, power);

    constexpr double kDelay = 5;
    Timeline& time = Clock::Instance().real;
    // Each change restarts the delay, so that a burst goes out as one message: changes at 0, 3 and
    // 6 seconds are sent at 11.
    time.Cancel(mSendPowersCall);
    mSendPowersCall = time.After(kDelay, Guard(this, &UserService::SendPowers));
}

void UserService::SendPowers() {
    if (mChangedPowers.empty()) return;
    protocol::RolePowerChgNtfMsg notice;
    // Empties the list while taking it, so the next message has only later changes.
    for (const auto& [type, power] : std::exchange(mChangedPowers, {})) {
        auto& change = *notice.add_role_powers();
        change.set_power_type(type);
        change.set_power(power);
    }
    Send(notice);
}

void UserService::TryUpdatePlayerRaidRank(const raid_rank_info_raw* currentRank) {
    auto& ships = Service<ShipBagService>();
    // Recalculating all ships is skipped while the rank equals the one stored at the last
    // recalculation. A card without a rank is ignored.
    if (!currentRank || currentRank->id == ships.PlayerPowerLocalCache().last_raid_rank()) return;
    ships.UpdateAllShipPower(0);  // 0: ships of all colours
    ships.PlayerPowerLocalCache().set_last_raid_rank(currentRank->id);
}

void UserService::UpdatePlayerCardDefendFormation(const std::vector<FormationSlotModel>& slots) {
    if (!PlayerCardInfo()) return;
    PvpDefenceTeamData& team = PlayerCardInfo()->DefenceTeamData;
    team.Formation = slots;
    // Occupied slots take the ship that ShipBagService has under the same id, so the power below
    // is computed from the player's own ships. Empty slots stay empty.
    for (FormationSlotModel& slot : team.Formation)
        if (slot.Ship) slot.Ship = Service<ShipBagService>().GetShip(slot.ShipId());
    team.TeamPower = PowerOfSlots(team.Formation, protocol::BattleModePvpRaid);
    // Comes after the new power is stored, so listeners see formation and power that belong
    // together.
    OnPlayerCardInfoUpdate.Raise(mUserData.PlayerCardInfo.get());
    UpdatePlayerPower(protocol::PvpTeamPower, team.TeamPower);
}

void UserService::TryUpdatePvpTeamPower(uint64_t shipId) {
    // A ship outside the defence team does not affect the team's power.
    if (!PlayerCardInfo() || !PlayerCardInfo()->DefenceTeamData.IsInFormation(shipId)) return;
    const auto& slots = PlayerCardInfo()->DefenceTeamData.Formation;
    // All ships of the team are brought up to date before their powers are added up.
    for (const FormationSlotModel& slot : slots)
        if (slot.Ship) TryUpdateShipPower(*slot.Ship);
    UpdatePlayerPower(protocol::PvpTeamPower, PowerOfSlots(slots, protocol::BattleModePvpRaid));
}

void UserService::UpdatePlayerCardInfo(std::shared_ptr<PlayerCardInfoData> card) {
    auto& icon = *mUserData.UserInfo.mutable_icon();
    // An expired frame is removed from the profile before the card borrows the icon, so the card
    // does not show it either.
    if (icon.has_icon_frame() && icon.icon_frame().expired_time() <= ServerNow()) icon.clear_icon_frame();
    // Detaches the previous card, so that two cards never borrow from the profile at the same
    // time.
    DropCard();
    // Role and icon of the profile replace those that came with the card.
    card->ShareProfile(mUserData.UserInfo);
    mUserData.PlayerCardInfo = std::move(card);
    for (FormationSlotModel& slot : PlayerCardInfo()->DefenceTeamData.Formation)
        if (slot.Ship) slot.Ship = Service<ShipBagService>().GetShip(slot.ShipId());
    // Needs the rank that the card's constructor has set.
    TryUpdatePlayerRaidRank(PlayerCardInfo()->RaidRankInfoRaw);
    OnPlayerCardInfoUpdate.Raise(mUserData.PlayerCardInfo.get());
}

void UserService::DropCard() {
    // Others, such as the cache, can still hold the card, so it gets its own copies of role and
    // icon instead of pointers into the profile.
    if (const auto card = std::exchange(mUserData.PlayerCardInfo, nullptr)) card->StopSharingProfile();
}

void UserService::RaiseProfileUpdate() {
    OnRoleInfoUpdate.Raise(mUserData.UserInfo);
    // The pointer is null while the card is not loaded, and listeners must expect that.
    OnPlayerCardInfoUpdate.Raise(PlayerCardInfo().get());
}

void UserService::UpdatePlayerPvpScore(int score, int topScore) {
    if (!PlayerCardInfo()) return;
    const auto& brief = PlayerCardInfo()->CardInfo.brief();
    // Avoids an event when nothing has changed.
    if (brief.cup() == score && brief.top_cup() == topScore) return;
    PlayerCardInfo()->SetCupNum(score, topScore);
    TryUpdatePlayerRaidRank(PlayerCardInfo()->RaidRankInfoRaw);
    OnPlayerCardInfoUpdate.Raise(PlayerCardInfo().get());
}

void UserService::UpdateFleetInfo(const std::optional<protocol::FleetInfo>& fleet) {
    // Stored even without a card, and the event below is raised in that case too.
    mUserData.FleetInfo = fleet;
    if (PlayerCardInfo()) {
        auto& brief = *PlayerCardInfo()->CardInfo.mutable_brief();
        brief.set_fleet_id(static_cast<uint64_t>(mUserData.FleetId()));
        brief.set_fleet(fleet ? fleet->name() : "");
        // Only leaving a fleet resets the position here; for a member it comes from
        // UpdatePlayerFleet.
        if (!fleet) brief.set_fleet_pos(protocol::FleetPosNone);
    }
    OnFleetInfoUpdate.Raise(mUserData.FleetInfo);
}

// Sets the fleet's id and the player's position on the card, or clears both if the player has no
// fleet. It raises no event.
void UserService::UpdatePlayerFleet(const std::optional<protocol::FleetPlayerInfo>& member) {
    if (!PlayerCardInfo()) return;
    auto& brief = *PlayerCardInfo()->CardInfo.mutable_brief();
    brief.set_fleet_id(member ? static_cast<uint64_t>(member->fleet_id()) : 0);
    brief.set_fleet_pos(member ? static_cast<protocol::FleetPositionInfo>(member->pos()) : protocol::FleetPosNone);
    // The name is only removed here; UpdateFleetInfo sets it.
    if (!member) brief.clear_fleet();
}

SERVICE(UserService, 40)
