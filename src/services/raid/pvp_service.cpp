/*
 * Keeps the player's raid standing, opponents, teams, and season awards in step with the server.
 * Requests only send; the handlers registered in RegisterResponseMessages store what comes back
 * and then mostly raise an event for listeners. Cups exist both in PlayerSaveDataInfo and on the
 * player's card in UserService, so changes have to reach both. PlayerSaveDataInfo is empty until
 * the first successful load and after logout, so code here tests it before use. One flag,
 * mIsWaitingPvpInfo, lets several callers share a single load.
 */
#include "services/raid/pvp_service.h"

#include <algorithm>

#include "config/system_config.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "protocol/raid/raid.pb.h"
#include "services/account/custom_data_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/player_waits.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

protocol::LoadPvpInfoReqMsg LoadRequest(uint64_t playerId) {
    protocol::LoadPvpInfoReqMsg request;
    request.set_player_id(playerId);
    return request;
}

}  // namespace

// Null until the card is loaded. The pointer does not own the card, which UpdatePlayerCardInfo can
// replace, so fetch it again instead of storing it.
PlayerCardInfoData* OwnCard() { return Service<UserService>().PlayerCardInfo().get(); }
// 0 can mean no card as well as no cups; TakeStanding tests the card too for this reason.
int OwnCups() { return OwnCard() ? OwnCard()->CardInfo.brief().cup() : 0; }

// The slots of defenders that no longer exist are empty.
PvpService::Slots OwnDefenceSlots() {
    // Without a card the result still has one slot for each index, all of them empty.
    PvpService::Slots slots;
    for (int index = 0; index < SystemConfig::PvpFormationMaxMemberNum; ++index) {
        const FormationSlotModel* stored =
            OwnCard() ? OwnCard()->DefenceTeamData.GetDefenceMemberByIndex(index) : nullptr;
        const auto ship = stored ? Service<ShipBagService>().GetShip(stored->ShipId()) : nullptr;
        if (ship) TryUpdateShipPower(*ship);
        slots.push_back({index, ship});
    }
    return slots;
}

void PvpService::RegisterResponseMessages() {
    PassOn(OnFindPvpOpponentRsp);
    RegisterOnMessageReceived(&PvpService::OnPvpOpponentChangeNtfMsg);
    RegisterOnMessageReceived(&PvpService::OnLoadPvpInfoAckMsg);
    RegisterOnMessageReceived(&PvpService::OnPvpCupChgNtfMsg);
    PassOn(OnPvpListRankAckMsgRsp);
    PassOn(OnUpdatePvpDefenceTeamAckMsgRsp);
    RegisterOnMessageReceived(&PvpService::OnPvpAwardTopCupAckMsg);
    RegisterOnMessageReceived(&PvpService::OnTakePvpSeasonAwardAckMsg);
    RegisterOnMessageReceived(&PvpService::OnPvpSeasonAwardNtfMsg);
    RegisterOnMessageReceived(&PvpService::OnPvpSeasonEndDownScoreNtfMsg);
    RegisterBattleMessages();
}

void PvpService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Must be set before LoadAttackRecords, which uses it in the key of the stored records.
    mPlayerId = answer.base_info().player_id();
    LastSeasonAwardNtfMsg.reset();
    const auto& awarded = answer.player_assets().pvp_awarded_top_cups().awarded_top_cups();
    mAwardedTopCups.assign(awarded.begin(), awarded.end());
    SetSeasonStartTime();
    LoadAttackRecords();
}

void PvpService::ClearOnLogout() {
    Tasks::Instance().StopAllOf(*this);
    PlayerSaveDataInfo.reset();
    LastSeasonAwardNtfMsg.reset();
    mCurrentBattleRecord.reset();
    // Waiting callbacks are dropped without being called, since the load they wait for belongs to
    // the session that ends.
    mOnLoaded.clear();
    mPvpAttackRecord.clear();
    PvpAttackRecordList.clear();
    // If the flag stayed set, the next load would send nothing and wait for an answer to the old
    // request.
    mIsWaitingPvpInfo = false;
    SeasonEndScore = SeasonEndRank = 0;
    mLastBattleOpponent = 0;
}

// --- The player's standing

Task<> PvpService::SendLoadPvpInfoReqMsg(uint64_t playerId) {
    // A load is already running, perhaps one started with a callback. This call sends no second
    // request and returns when that load is over.
    if (mIsWaitingPvpInfo) {
        const PlayerWaits waits;
        while (mIsWaitingPvpInfo) co_await NextFrame();
        co_return;
    }
    mIsWaitingPvpInfo = true;
    // If there is an answer, OnLoadPvpInfoAckMsg clears the flag and calls the callbacks. Without
    // one that handler does not run, so both are done here; otherwise later loads would wait
    // without end.
    if (co_await WhilePlayerWaits(Send<protocol::LoadPvpInfoAckMsg>(LoadRequest(playerId)))) co_return;
    mIsWaitingPvpInfo = false;
    TellWhoWaits();
}

void PvpService::TellWhoWaits() {
    // Empties the list before the first call, so a callback that asks for another load adds to a
    // new list and not to the one in this loop.
    for (const auto& callback : std::exchange(mOnLoaded, {})) callback();
}

void PvpService::SendLoadPvpInfoReqMsgWithCallback(uint64_t playerId, Callback<void()> callback) {
    // Queued before the request is sent, so the answer finds it. If a load is already running, the
    // callback joins it and no request is sent.
    mOnLoaded.push_back(std::move(callback));
    if (!std::exchange(mIsWaitingPvpInfo, true))
        SendUntilGranted<protocol::LoadPvpInfoAckMsg>(LoadRequest(playerId)).WithoutWaiting();
}

void PvpService::OnLoadPvpInfoAckMsg(const protocol::LoadPvpInfoAckMsg& answer) {
    // The season and the standing are stored first, because NeedRefreshOppList compares them with
    // the last refresh.
    mSeason = answer.season();
    if (answer.ret() == protocol::RcOk) TakeStanding(answer);
    const protocol::OpponentData& offered = answer.pvp_info().opponent();
    // A last refresh time of 0 means that the player has not been offered opponents yet, so the
    // first ones are requested.
    const bool hasNeverHadAny = answer.pvp_info().has_opponent() && offered.last_refresh_time() == 0;
    if (hasNeverHadAny || NeedRefreshOppList()) SendFindOpponentReqMsg(false);
    // Cleared before the event and the callbacks, so that they can start a new load themselves.
    mIsWaitingPvpInfo = false;
    OnLoadPvpInfoAckMsgRsp.Raise(answer);
    TellWhoWaits();
}

// A standing from an earlier season counts as missing, even though it is still stored.
bool PvpService::NeedsLoad() const {
    return !PlayerSaveDataInfo || mSeasonOfStanding != mSeasons.NumberAt(ServerNow());
}

void PvpService::TakeStanding(const protocol::LoadPvpInfoAckMsg& answer) {
    mSeasonOfStanding = mSeasons.NumberAt(ServerNow());
    // Builds a new object, so the selected opponent and the earlier records are discarded with the
    // old one. A new selection is needed after each load.
    PlayerSaveDataInfo.emplace().Init(answer.pvp_info());
    PlayerSaveDataInfo->Top500Score = answer.top500_score();
    // A card without cups is not given the loaded cups here. The newest card is requested and
    // takes its place on arrival; if none comes, the present card stays.
    if (OwnCard() && OwnCups() == 0) {
        OwnCard()->SetBattleResultCupNum(0, Top500Score());
        Service<LocalCacheService>().SendLoadNewestPlayerCardReqMsg(mPlayerId, [](LocalCacheService::Card newest) {
            if (newest) Service<UserService>().UpdatePlayerCardInfo(std::move(newest));
        });
    } else if (OwnCups() != PlayerSaveDataInfo->Cup) {
        SetCupsOfOwnCard(PlayerSaveDataInfo->Cup);
    }
}

// The top rank also needs a place on the leaderboard. A rank that equals the card's next rank has
// nothing above it; with a Top500Score of 5200, a card with 5000 cups gets the rank below, and one
// with 5200 keeps it. Relies on consecutive rank ids. A null rank stays null.
const raid_rank_info_raw* PvpService::EarnedRankOf(const PlayerCardInfoData& card) const {
    const raid_rank_info_raw* rank = card.RaidRankInfoRaw;
    const bool lacksPlace = rank && rank == card.NextRaidRankInfoRaw && card.CardInfo.brief().cup() < Top500Score();
    return lacksPlace ? raid_rank_info_raw::GetData(rank->id - 1) : rank;
}

// Changes only the card, not PlayerSaveDataInfo. The cups come first, because the rank passed on
// is read from the card afterwards. Does nothing without a card.
void PvpService::SetCupsOfOwnCard(int cups) const {
    if (!OwnCard()) return;
    OwnCard()->SetBattleResultCupNum(cups, Top500Score());
    Service<UserService>().TryUpdatePlayerRaidRank(OwnCard()->RaidRankInfoRaw);
}

void PvpService::OnPvpCupChgNtfMsg(const protocol::PvpCupChgNtfMsg& notice) {
    // The profile is updated even if no standing has been loaded; the rest needs one.
    Service<UserService>().UpdatePlayerPvpScore(notice.cup(), notice.top_cup());
    if (PlayerSaveDataInfo) {
        PlayerSaveDataInfo->SetCupNum(notice.cup());
        BeforeBattleTotalCupNum = notice.cup();
        PlayerSaveDataInfo->TopCup = notice.top_cup();
        auto& records = PlayerSaveDataInfo->PvpDefenseRecords;
        // Inserted at the front, because the defence records are kept with the newest first.
        if (notice.has_record()) records.emplace(records.begin())->Init(notice.record());
    }
    OnPvpCupChgNtfMsgRsp.Raise(notice);
}

Task<> PvpService::SendPvpListRankReqMsg() {
    co_await WhilePlayerWaits(Send<protocol::PvpListRankAckMsg>(protocol::PvpListRankReqMsg()));
}

// --- Opponents

bool PvpService::NeedRefreshOppList() const {
    if (!PlayerSaveDataInfo) return false;
    const PvpSaveDataInfoData& info = *PlayerSaveDataInfo;
    // Opponents from another season are replaced whatever the cups are.
    if (mSeason != info.LastOppRefreshSeason) return true;
    // The top rank depends on the leaderboard, so the cups are compared with its last place. With
    // a Top500Score of 5000 and 5100 cups now, a list from 4900 cups is replaced, and one from
    // 5050 is kept.
    if (info.RaidRankInfoRaw && info.RaidRankInfoRaw->IsTopRank())
        return info.LastOppRefreshCup < info.Top500Score && info.Top500Score <= info.Cup;
    // Below the top, only a change of rank counts; gaining cups within one rank keeps the list.
    // Comparing pointers works as long as equal ranks come from the same configuration row.
    return info.RaidRankInfoRaw != raid_rank_info_raw::GetDataByCupScore(info.LastOppRefreshCup);
}

Task<> PvpService::SendFindOpponentReqMsg(bool isConsume) {
    protocol::FindPvpOpponentReqMsg request;
    request.set_consume(isConsume);
    if (PlayerSaveDataInfo) {
        request.set_client_last_refresh_cup(PlayerSaveDataInfo->LastOppRefreshCup);
        request.set_client_cup(PlayerSaveDataInfo->Cup);
        request.set_client_last_refresh_season(PlayerSaveDataInfo->LastOppRefreshSeason);
        request.set_client_seaon(mSeason);
    }
    const auto answer = co_await WhilePlayerWaits(Send<protocol::FindPvpOpponentAckMsg>(request));
    // RcFreeRefreshTime is passed over without a message to the player. No opponents are stored
    // from this answer; OnPvpOpponentChangeNtfMsg replaces the list.
    if (answer && answer->ret() != protocol::RcFreeRefreshTime) TellRefusal(*answer);
}

void PvpService::OnPvpOpponentChangeNtfMsg(const protocol::PvpOpponentChangeNtfMsg& notice) {
    if (PlayerSaveDataInfo && notice.has_op()) PlayerSaveDataInfo->SetOpponentData(notice.op());
    // Raised even if the notice has no opponents or no standing is loaded, so listeners cannot
    // assume a new list.
    OnOpponentChangeRsp.Raise();
}

// Tries up to three times, because the player may already have paid for the raid.
Task<LocalCacheService::Card> PvpService::LoadOpponentCard(uint64_t playerId) {
    if (playerId == 0) co_return nullptr;
    // Lives until the function returns, so the wait covers all the tries and does not end between
    // them.
    const PlayerWaits waits;
    LocalCacheService::Card card;
    // A null card counts as a failed try. The loop ends with the first card, and the result is
    // null after three failures.
    for (int tries = 0; tries < 3 && !card; ++tries)
        card = co_await WaitFor<LocalCacheService::Card>(
            [&](auto done) { Service<LocalCacheService>().SendLoadPlayerCardReqMsg(playerId, done); });
    co_return card;
}

// --- The player's teams

BattleTeam PvpService::GetPvpFormation() const {
    const auto saved =
        Service<CustomDataService>().Get<protocol::FormationSerialization>(GlobalDefine::PVP_FORMATION_CONFIG);
    if (!saved) return {};
    return {saved->ships().begin(), saved->ships().end()};
}

bool PvpService::IsPvpBattleFormationEmpty() const {
    const auto& ships = Service<ShipBagService>();
    // A saved team can name ships that the player no longer has; these do not count. A team that
    // was not saved also counts as empty.
    return std::ranges::none_of(GetPvpFormation(), [&](const auto& slot) { return ships.IsExist(slot.ship_id()); });
}

// Without a card there is nothing to compare with, so the defence counts as changed.
bool PvpService::IsDefenceChanged(const Slots& formationSlot) {
    const auto& card = Service<UserService>().PlayerCardInfo();
    return !card || card->DefenceTeamData.IsFormationChanged(formationSlot);
}

// Only sends the team. The player's card keeps the old one until SavePvpDefenceTeam is called.
Reply<protocol::UpdatePvpDefenceTeamAckMsg> PvpService::SendUpdatePvpDefenceTeamReqMsg(const Slots& formationSlot) {
    protocol::UpdatePvpDefenceTeamReqMsg request;
    for (const FormationSlotModel& slot : formationSlot) {
        auto& place = *request.add_defence();
        place.set_idx(slot.Index);
        place.set_ship(static_cast<uint32_t>(slot.ShipId()));
    }
    return Send<protocol::UpdatePvpDefenceTeamAckMsg>(request);
}

void PvpService::SavePvpDefenceTeam(const Slots& formationSlot) {
    SaveBattleFormationFromDefence(formationSlot);
    Service<UserService>().UpdatePlayerCardDefendFormation(formationSlot);
}

// If the saved attack team has no existing ships, replaces it by the defence team.
void PvpService::SaveBattleFormationFromDefence(const Slots& defenceFormation) {
    if (!IsPvpBattleFormationEmpty()) return;
    const auto team = std::make_shared<protocol::FormationSerialization>();
    // Slots are copied with their index, so the attack team has the same arrangement as the
    // defence.
    for (const FormationSlotModel& slot : defenceFormation) *team->add_ships() = slot.ConvertToBattleTeam();
    Service<CustomDataService>().Set(GlobalDefine::PVP_FORMATION_CONFIG, team);
    Service<CustomDataService>().Save();
}

// --- The season, and awards

int64_t PvpService::GetSeasonLeftTime() const { return mSeasons.LeftAt(ServerNow()); }

void PvpService::OnPvpSeasonAwardNtfMsg(const protocol::PvpSeasonAwardNtfMsg& notice) {
    // Kept until the next login or logout, so the award can still be shown after the notice.
    // SeasonEndScore holds the score until the award is taken.
    LastSeasonAwardNtfMsg = notice;
    SeasonEndScore = notice.score();
    SeasonEndRank = notice.rank();
}

void PvpService::OnPvpSeasonEndDownScoreNtfMsg(const protocol::PvpSeasonEndDownScoreNtfMsg& notice) {
    // A score of 0 leaves the cups as they are. The top score is passed on unchanged, because the
    // end of a season lowers only the current cups.
    if (const auto& card = Service<UserService>().PlayerCardInfo(); card && notice.score() > 0)
        Service<UserService>().UpdatePlayerPvpScore(notice.score(), card->CardInfo.brief().top_cup());
    OnPvpSeasonEndDownScoreNtfMsgRsp.Raise(notice);
}

Reply<protocol::TakePvpSeasonAwardAckMsg> PvpService::SendTakePvpSeasonAwardReqMsg() {
    return Send<protocol::TakePvpSeasonAwardAckMsg>(protocol::TakePvpSeasonAwardReqMsg());
}

void PvpService::OnTakePvpSeasonAwardAckMsg(const protocol::TakePvpSeasonAwardAckMsg& answer) {
    // Only a granted award clears the score; after a refusal it remains, and the player can ask
    // again.
    if (answer.ret() == protocol::RcOk) SeasonEndScore = 0;
    OnTakePvpSeasonAwardAckMsgRsp.Raise(answer);
}

bool PvpService::IsRankRewardReceived(int cup) const { return std::ranges::count(mAwardedTopCups, cup) > 0; }

Reply<protocol::PvpAwardTopCupAckMsg> PvpService::SendPvpAwardTopCupReqMsg(int cup) {
    protocol::PvpAwardTopCupReqMsg request;
    request.set_top_cup(cup);
    return Send<protocol::PvpAwardTopCupAckMsg>(request);
}

void PvpService::OnPvpAwardTopCupAckMsg(const protocol::PvpAwardTopCupAckMsg& answer) {
    // Added here so that IsRankRewardReceived is right at once, since the list is otherwise filled
    // only at login.
    if (answer.ret() == protocol::RcOk) mAwardedTopCups.push_back(answer.top_cup());
    OnPvpAwardTopCupAckMsgRsp.Raise(answer);
}

SERVICE(PvpService, 50)
