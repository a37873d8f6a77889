// Tasks about events in a battle, reported once the server has confirmed the end of the battle.
#include "base/gathered.h"
#include "battle/battle.h"
#include "config/battle_npc_raw.h"
#include "services/battle/battle_info_manager.h"
#include "services/tasks/client_tasks.h"
#include "services/tasks/task_data.h"

namespace {

// Listens to the battle events and passes them to the hooks that subclasses override, but only if
// the check at the start of the battle accepted it. Subclasses count in mProgressCount and decide
// in OnBattleEnd what to report.
class ClientTaskBattleTaskBase : public ClientTaskHandlerBase {
protected:
    void RegisterTaskEvent() override {
        mEventListener->OnBattleStartListener.Add(this, [this] { OnBattleStart(); });
        mEventListener->OnBattleEndListener.Add(this, [this] {
            if (mCanTakeTaskInThisBattle) OnBattleEnd();
        });
        mEventListener->OnShipKilledInBattleListener.Add(this, [this](ShipObject* ship, ShipObject* killer) {
            if (mCanTakeTaskInThisBattle) OnShipKilledInBattle(ship, killer);
        });
        mEventListener->OnPlaceBuffOnShipListener.Add(this, [this](ShipObject* ship, BattleBuff* buff) {
            if (mCanTakeTaskInThisBattle && ship && buff) OnPlaceBuffOnShip(*ship, *buff);
        });
        mEventListener->OnManuallyRemoveBuffListener.Add(this, [this](ShipObject* ship, BattleBuff* buff) {
            if (mCanTakeTaskInThisBattle && ship && buff) OnManuallyRemoveBuff(*ship, *buff);
        });
    }
    // The handlers capture this, so each listener added above must be removed here before the task
    // is destroyed.
    void UnregisterTaskEvent() override {
        mEventListener->OnBattleStartListener.Remove(this);
        mEventListener->OnBattleEndListener.Remove(this);
        mEventListener->OnShipKilledInBattleListener.Remove(this);
        mEventListener->OnPlaceBuffOnShipListener.Remove(this);
        mEventListener->OnManuallyRemoveBuffListener.Remove(this);
    }

    virtual void OnManuallyRemoveBuff(ShipObject& /*ship*/, BattleBuff& /*buff*/) {}
    virtual void OnPlaceBuffOnShip(ShipObject& /*ship*/, BattleBuff& /*buff*/) {}
    void OnBattleStart() {
        // Each battle counts from 0, and whether it qualifies is decided once, here, for all its
        // later events.
        mProgressCount = 0;
        mCanTakeTaskInThisBattle = CheckNeedRecordBattleData();
    }
    virtual void OnBattleEnd() = 0;
    virtual void OnShipKilledInBattle(ShipObject* /*ship*/, ShipObject* /*killer*/) {}

    virtual bool CheckNeedRecordBattleData() const {
        const BattleInfoBase* battle = LatestBattle();
        if (!battle || mTaskData->IsFinished()) return false;
        const auto& [mode, level] = std::pair(Target().int_param1, Target().int_param2);
        // Mode 0 accepts a battle of any mode, and the level is then not looked at.
        if (mode == 0) return true;
        if (battle->ModeType != mode) return false;
        const auto* fought = dynamic_cast<const PveBattleLevelInfo*>(battle);
        // Level 0 accepts every level of the mode. Outside campaigns and special actions
        // int_param2 is ignored; within them, a battle without PveBattleLevelInfo fails the cast
        // and does not match a given level.
        return level == 0 || !BattleModeTypeExtension::IsCampaignOrSpecialAction(battle->ModeType) ||
               (fought && fought->LevelData().id == level);
    }

    static const BattleInfoBase* LatestBattle() { return BattleInfoManager::Instance().LatestBattleInfo.get(); }
    static bool IsWon() { return LatestBattle() && LatestBattle()->BattleResult->IsPlayerVictory; }
    const task_target_raw& Target() const { return *mTaskData->TaskTargetRaw(); }

    // Ships without enemy info or NPC data never match, not even if the target accepts any enemy
    // type.
    bool IsMeantEnemy(const ShipObject& ship) const {
        constexpr int kAnyEnemy = 99;
        const CampaignEnemyShipInfo* enemy = ship.Data().PveEnemyShipInfo();
        return enemy && enemy->NpcData &&
               (Target().int_param4 == kAnyEnemy || enemy->NpcData->enemy_type == Target().int_param4);
    }
    bool HasMeantTag(const BattleBuff& buff) const { return buff.HasStateTag(StateTagType(Target().int_param3)); }

    // Compares a single battle with the saved progress instead of adding to it. With a target of 5
    // and 3 saved, a battle with 2 reports nothing, one with 4 reports 4, and one with 5 also
    // finishes the task.
    void ReportBestOfOneBattle() {
        if (mProgressCount >= Target().progress_count || mProgressCount > mTaskData->TaskProgressCount())
            OnUpdateClientTaskProgress(mProgressCount, mProgressCount >= Target().progress_count);
    }

    int mProgressCount = 0;

private:
    bool mCanTakeTaskInThisBattle = false;
};

class ClientTaskClearLevelPlaceBuff : public ClientTaskBattleTaskBase {
    void OnPlaceBuffOnShip(ShipObject& ship, BattleBuff& buff) override {
        if (IsMeantEnemy(ship) && HasMeantTag(buff)) ++mProgressCount;
    }
    void OnBattleEnd() override {
        // From 1 upwards, int_param5 demands a victory; a lost battle then adds nothing.
        if (Target().int_param5 >= 1 && !IsWon()) return;
        // int_param6 selects the way of counting: from 1 upwards, one battle must reach the target
        // alone; otherwise the battles add up. With 3 saved, 2 more and a target of 5, the sum
        // finishes the task.
        if (Target().int_param6 >= 1) return ReportBestOfOneBattle();
        const int sum = mTaskData->TaskProgressCount() + mProgressCount;
        OnUpdateClientTaskProgress(sum, sum >= Target().progress_count);
    }
};

class ClientTaskClearLevelRemoveBuff : public ClientTaskBattleTaskBase {
    void OnManuallyRemoveBuff(ShipObject& ship, BattleBuff& buff) override {
        if (IsMeantEnemy(ship) && HasMeantTag(buff)) ++mProgressCount;
    }
    void OnBattleEnd() override {
        if (IsWon()) ReportBestOfOneBattle();
    }
};

// Placed buffs with the meant tag and manually removed debuffs on the player's side share one
// counter: two placed and one removed give 3. The tag from the target does not apply to removals.
class ClientTaskClearLevelPlaceBuffUseSkill : public ClientTaskBattleTaskBase {
    void OnPlaceBuffOnShip(ShipObject& ship, BattleBuff& buff) override {
        if (ship.IsPlayerSide() && HasMeantTag(buff)) ++mProgressCount;
    }
    void OnManuallyRemoveBuff(ShipObject& ship, BattleBuff& buff) override {
        if (ship.IsPlayerSide() && buff.HasStateTag(StateTagType::Debuff)) ++mProgressCount;
    }
    void OnBattleEnd() override {
        // A defeat counts too, unless int_param5 is at least 1.
        if (Target().int_param5 < 1 || IsWon()) ReportBestOfOneBattle();
    }
};

class ClientTaskRaidKillEnemyFirstRound : public ClientTaskBattleTaskBase {
    // Replaces the check of the base class, so the mode and level in the target have no effect
    // here: only PvP raids count.
    bool CheckNeedRecordBattleData() const override {
        return !mTaskData->IsFinished() && LatestBattle() && LatestBattle()->ModeType == protocol::BattleModePvpRaid;
    }
    void OnShipKilledInBattle(ShipObject* ship, ShipObject*) override {
        // Counts lost ships of the other side up to turn 1, whoever destroyed them.
        if (ship && !ship->IsPlayerSide() && Battle().CurrentTurnCount() <= 1) ++mProgressCount;
    }
    void OnBattleEnd() override {
        // The kills of a lost raid are dropped, because the next battle starts again from 0.
        if (IsWon()) ReportBestOfOneBattle();
    }
};

}  // namespace

GATHERED(ClientTaskKinds& kinds) {
    kinds.Add<ClientTaskClearLevelPlaceBuff>(ClientTaskTypes::ClientTaskClearLevelPlaceBuff);
    kinds.Add<ClientTaskClearLevelRemoveBuff>(ClientTaskTypes::ClientTaskClearLevelRemoveBuff);
    kinds.Add<ClientTaskClearLevelPlaceBuffUseSkill>(ClientTaskTypes::ClientTaskClearLevelPlaceBuffUseSkill);
    kinds.Add<ClientTaskRaidKillEnemyFirstRound>(ClientTaskTypes::ClientTaskRaidKillEnemyFirstRound);
}
