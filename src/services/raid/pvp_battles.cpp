// Part of PvpService: requests at the start and end of a raid, and the records of the player's attacks.
#include "framework/settings/global_define.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/raid/pvp_service.h"

namespace {

constexpr int kRaidOrders = 51;
constexpr int64_t kSecondsThatAttacksAreKept = 86'400;

PreferenceGroup& AttackGroup() { return PlayerPrefsManager::Instance().GetGroup(GlobalDefine::PVP_ATTACK_RECORD); }
// The player's id is part of the key, so that players who share a device keep separate records.
std::string AttackKey(uint64_t playerId) { return GlobalDefine::PVP_ATTACK_RECORD + std::to_string(playerId); }

}  // namespace

void PvpService::RegisterBattleMessages() {
    RegisterOnMessageReceived(&PvpService::OnChallengePvpStartAckMsg);
    RegisterOnMessageReceived(&PvpService::OnChallengePvpFinishAckMsg);
}

// Starts a new record, which replaces that of the previous raid. It is filled in steps: the start
// answer adds the opponent's team, the finish request adds the outcome, and the finish answer adds
// the cups and the time before the record is stored.
Reply<protocol::ChallengePvpStartAckMsg> PvpService::SendChallengePvpStartReqMsg(uint64_t playerId) {
    TrackAnalysisManager::Instance().RecordRefillItemCount(kRaidOrders);
    SelfPvpBattleFormation = GetPvpFormation();
    protocol::ChallengePvpStartReqMsg request;
    request.set_opponent(playerId);
    PutTeam(request, SelfPvpBattleFormation);
    mCurrentBattleRecord.emplace().set_op_id(playerId);
    return Send<protocol::ChallengePvpStartAckMsg>(request);
}

void PvpService::OnChallengePvpStartAckMsg(const protocol::ChallengePvpStartAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        CurrentBattleWinCupNum = answer.win_score();
        CurrentBattleLoseCupNum = answer.lost_score();
        if (PlayerSaveDataInfo) BeforeBattleTotalCupNum = PlayerSaveDataInfo->Cup;
        if (PlayerSaveDataInfo && PlayerSaveDataInfo->OpponentInfoData) {
            PlayerSaveDataInfo->OpponentInfoData->WinCup = answer.win_score();
            PlayerSaveDataInfo->OpponentInfoData->LoseCup = answer.lost_score();
        }
    }
    // PvpRecordData::Init builds the opponent's ships from this team, also when the record is
    // loaded again after a later login.
    if (mCurrentBattleRecord) *mCurrentBattleRecord->mutable_team() = answer.op_team();
    OnPvpBattleStartRsp.Raise(answer);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kRaidOrders);
}

void PvpService::SendPvpStatics(const protocol::BattleStatisticsNtfMsg& statistics) { Send(statistics); }

Reply<protocol::ChallengePvpFinishAckMsg> PvpService::SendPvpRaidFinishReqMsg(uint64_t playerId, bool win) {
    TrackAnalysisManager::Instance().RecordRefillItemCount(kRaidOrders);
    protocol::ChallengePvpFinishReqMsg request;
    request.set_opponent(playerId);
    request.set_win(win);
    // The handler of the answer reads the outcome from the record, to choose between the cups of a
    // win and those of a loss.
    if (mCurrentBattleRecord) mCurrentBattleRecord->set_win(win);
    return Send<protocol::ChallengePvpFinishAckMsg>(request);
}

void PvpService::OnChallengePvpFinishAckMsg(const protocol::ChallengePvpFinishAckMsg& answer) {
    const bool isCounted = answer.ret() == protocol::RcOk;
    // A refused result empties both drops, so that those of an earlier raid do not remain.
    CurrentBattleDropMaterials = isCounted ? answer.drop_metials() : protocol::Items();
    TournamentDropItems = isCounted ? answer.tour_item() : protocol::Items();
    if (isCounted && mCurrentBattleRecord) {
        protocol::Pvp_Record& record = *mCurrentBattleRecord;
        // Cups and materials share one number. A win of 30 cups with 2 materials gives 30 + 2 *
        // 10,000 = 20,030, which PvpRecordData::Init splits again.
        record.set_cup_change((record.win() ? CurrentBattleWinCupNum : CurrentBattleLoseCupNum) +
                              static_cast<int>(answer.drop_metials().cnt()) * PvpRecordData::kCupsOfMaterial);
        record.set_ts(static_cast<uint32_t>(ServerNow()));
        if (PlayerSaveDataInfo) PlayerSaveDataInfo->SetBattleResult(record.op_id(), record.win());
        // The record must be complete here, because AddAttackRecord copies it into both lists. Old
        // attacks are removed first, so the saved list holds only recent ones.
        CleraOverdueAttackRecord();
        AddAttackRecord();
        SaveAttackRecords();
    }
    if (!isCounted && PlayerSaveDataInfo)
        // The server has refused the result, so restore the cups.
        SetCupsOfOwnCard(PlayerSaveDataInfo->Cup);
    OnChallengePvpFinishAckMsgRsp.Raise(answer);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kRaidOrders);
}

// Counts down while the player keeps choosing the same opponent, and stops at 0: 2 becomes 1, then
// 0, then stays 0. Another opponent sets the count back to PVP_CONTINUE_BATTLE_NUM. The exchange
// stores the new choice while it compares the old one.
void PvpService::UpdateLoseContinueBattleNum() {
    if (!PlayerSaveDataInfo || !PlayerSaveDataInfo->OpponentInfoData) return;
    const uint64_t chosen = PlayerSaveDataInfo->OpponentInfoData->PlayerId;
    LoseContinueBattleNum = std::exchange(mLastBattleOpponent, chosen) == chosen
                                ? std::max(0, LoseContinueBattleNum - 1)
                                : GlobalDefine::PVP_CONTINUE_BATTLE_NUM;
}

// --- Stored on the device

void PvpService::LoadAttackRecords() {
    // Two lists describe the same attacks: mPvpAttackRecord is the form that is saved, and
    // PvpAttackRecordList is the form with ships and separated cups. Code that changes one has to
    // change the other. mPlayerId must be set before this call, since it selects the stored
    // record.
    mPvpAttackRecord.clear();
    PvpAttackRecordList.clear();
    if (const auto stored = AttackGroup().GetRecord<protocol::PvpAttackRecordSerialization>(AttackKey(mPlayerId)))
        mPvpAttackRecord.assign(stored->attack_records().begin(), stored->attack_records().end());
    for (const protocol::Pvp_Record& record : mPvpAttackRecord)
        RunAndLogErrors([&] {
            // The entry is built apart and added only after Init has finished, so the list does
            // not get a half-filled one.
            PvpRecordData shown;
            shown.Init(record);
            PvpAttackRecordList.push_back(std::move(shown));
        });
}

// The limit itself is still kept: if the server time is 200,000, the oldest time is 113,600, so a
// record of 113,600 stays and one of 113,599 goes.
void PvpService::CleraOverdueAttackRecord() {
    const int64_t oldest = ServerNow() - kSecondsThatAttacksAreKept;
    std::erase_if(mPvpAttackRecord, [=](const protocol::Pvp_Record& record) { return record.ts() < oldest; });
    std::erase_if(PvpAttackRecordList, [=](const PvpRecordData& record) { return record.Timestamp < oldest; });
}

// Inserts at the front of both lists, which keeps the newest attack first.
void PvpService::AddAttackRecord() {
    if (!mCurrentBattleRecord) return;
    mPvpAttackRecord.insert(mPvpAttackRecord.begin(), *mCurrentBattleRecord);
    PvpAttackRecordList.emplace(PvpAttackRecordList.begin())->Init(*mCurrentBattleRecord);
}

// Writes the whole list in place of the stored one, so removed attacks also disappear from the
// device.
void PvpService::SaveAttackRecords() const {
    protocol::PvpAttackRecordSerialization stored;
    stored.mutable_attack_records()->Assign(mPvpAttackRecord.begin(), mPvpAttackRecord.end());
    AttackGroup().SetRecord(AttackKey(mPlayerId), stored);
    AttackGroup().Save();
}
