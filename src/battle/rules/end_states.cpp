// The states after the last wave: the result, a short wait, the report and the camera on the winner.
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_state_controller.h"

namespace {

class BattleEndBase : public BattleStateBase {
public:
    BattleEndBase() {
        // The work starts with the event and not on entering the state, because the event carries
        // the result. RoundEnd sends it right after changing to this state.
        SetEvent<BattleRoundEndEvent>(EnumName(BattleStateEvent::ON_BATTLE_END),
                                      Guard(this, [this](const BattleRoundEndEvent& why) {
                                          // A pending logout leaves the battle at once, without
                                          // end scene or report.
                                          if (!CheckIsLogout()) EndBattleOnError(OnBattleEnd(why));
                                      }));
    }

protected:
    // The result is taken by value because the coroutine goes on after the event's handler has
    // returned, when a reference could dangle.
    virtual Task<> OnBattleEnd(BattleRoundEndEvent why) {
        const bool isPlayerWin = !why.IsLost();
        co_await Seconds(DelayOf(why));
        co_await Opera(isPlayerWin ? Moment::BeforeBattleVictory : Moment::BeforeBattleLost);
        const Ref<BattleEndBase> self = this;  // Report() may end or restart the battle, which destroys this state
        Report(why);
        // Even if the state still exists, the report may have led to another state, whose camera
        // must not be disturbed.
        if (self && IsActive()) ShowBattleEndCamera(isPlayerWin);
    }

    virtual void ShowBattleEndCamera(bool isPlayerWin) { Stage().ShowBattleEndCamera(Winner(isPlayerWin)); }

    // A loss is reported after half a second, a win after three seconds.
    static float DelayOf(const BattleRoundEndEvent& why) { return why.IsLost() ? 0.5f : 3; }

    static void Report(const BattleRoundEndEvent& why) {
        // Running out of time and running out of turns are reported as one flag.
        Battle().OnBattleEnd(!why.IsLost(), why.IsPlayerSurrendered, why.IsTimeout || why.IsOutOfTurnLimit);
    }

    static ShipGroup& Winner(bool isPlayerWin) {
        return isPlayerWin ? *Battle().PlayerShipGroup() : *Battle().CurrentEnemyGroup();
    }

private:
    static bool CheckIsLogout() {
        if (!Battle().IsWaitingLogout()) return false;
        Stage().ExitBattleAndLogOut();
        return true;
    }
};

// If the battle has a tutorial, the player always wins.
class PveLevelBattleEnd : public BattleEndBase {
    Task<> OnBattleEnd(BattleRoundEndEvent why) override {
        if (Stage().IsInTutorial()) {
            // The fresh event also drops flags such as surrender and timeout, so the report
            // matches the victory.
            why = BattleRoundEndEvent();
            why.IsAllEnemyShipsDead = true;
        }
        co_await BattleEndBase::OnBattleEnd(why);
    }
};

// Plays no end scene and no winner camera. Nothing of this object is used after Report, which may
// destroy it.
class TutorialBattleEnd : public BattleEndBase {
    Task<> OnBattleEnd(BattleRoundEndEvent why) override {
        co_await Seconds(DelayOf(why));
        Report(why);
        Stage().EndStepOfTutorialBattle();
    }
};

class PvpRaidBattleEnd : public BattleEndBase {
    void ShowBattleEndCamera(bool isPlayerWin) override { Stage().ShowBattleEndPvpCamera(Winner(isPlayerWin)); }
};

}  // namespace

void BattleStateController::BuildEndStates() {
    using Id = BattleStateEnum;
    // These modes differ in their state id but share the plain ending.
    for (const Id id : {Id::FleetSiegeBattleEnd, Id::MazeEventBattleEnd, Id::FleetBossBattleEnd, Id::BattleEnd})
        SetBuildState<BattleEndBase>(id);
    SetBuildState<PveLevelBattleEnd>(Id::PveLevelBattleEnd);
    SetBuildState<PvpRaidBattleEnd>(Id::PvpRaidBattleEnd);
    if (Battle().Info().IsTutorialMode()) SetBuildState<TutorialBattleEnd>(Id::TutorialBattleEnd);
}
