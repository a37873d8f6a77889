/*
 * Plays queued events in a banner window, with three controllers that decide which events they
 * accept and when these may show. Play opens the window, PlayNotice shows one event and schedules
 * itself for the next, and Finish resets the state and calls back. The callbacks of one run are
 * tied to mSequence, so destroying it cuts them off. IsCanPlay is asked again before every notice,
 * so a banner can close with events still queued.
 */
#include "ui/pop_tips/banner_controllers.h"

#include "base/clock.h"
#include "config/system_config.h"
#include "engine/random.h"
#include "engine/ui/transition.h"
#include "items/ship_item_data.h"
#include "scenes/lobby_scene_view.h"
#include "services/battle/battle_info_manager.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/bag/strengthen_tips_window.h"
#include "ui/common/ui_scene_loading_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/tasks/task_complete_tips_window.h"
#include "ui/tournaments/new_rank_tips_window.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

constexpr double kSecondsToSeeIt = 0.8;

bool HasReached(protocol::SystemFunctionType feature) {
    return Service<SystemUnlockService>().IsSystemUnlocked(feature);
}

bool IsBattleSceneLoaded() {
    const auto* port = LobbySceneView::Current();
    return port && port->BattleSceneView();
}

bool IsScreenFreeForBanners() {
    const UIWindow* loading = UIWindowManager::Instance().GetWindow<UISceneLoadingWindow>();
    return !IsBattleSceneLoaded() && !TutorialManager::Instance().IsPlayingTutorial() &&
           !(loading && loading->Visible());
}

// Returns the latest battle if the player has lost it in a campaign or a special action, otherwise null.
const BattleInfoBase* LostLevelBattle() {
    // The cast gives null when there is no latest battle as well as when it is of another kind.
    const auto* battle = dynamic_cast<PveBattleLevelInfo*>(BattleInfoManager::Instance().LatestBattleInfo.get());
    if (!battle || battle->BattleResult->IsPlayerVictory) return nullptr;
    const bool isLevel = BattleModeTypeExtension::IsCampaignOrSpecialAction(battle->ModeType) ||
                         battle->ModeType == protocol::BattleModeRookieCampaign;
    return isLevel ? battle : nullptr;
}

bool HasAllCrews(const ShipItemData& ship) {
    const CrewList* crews = Service<CrewService>().GetShipCrews(ship.Id());
    return crews && std::ssize(*crews) >= SystemConfig::ShipCrewSlotMaxNum;
}

}  // namespace

void TipsController::Play(Callback<void()> onCompleted) {
    if (!IsCanPlay()) return onCompleted();
    // Replaces the callback even if a banner is already playing. The running sequence then calls
    // the new one, and the earlier one is dropped.
    mPlayCompletedCallback = std::move(onCompleted);
    if (std::exchange(mIsPlaying, true)) return;
    mWin = nullptr;
    mSequence = std::make_unique<Tracked>();
    UIWindowManager::Instance().ShowWindow(
        mUrl, {}, Guard(this, [this, sequence = Ref<Tracked>(mSequence.get())](UIWindow* window) {
            // StopPlay was called while the window was loading.
            if (!sequence) {
                // Without a newer sequence the window is not needed. Otherwise a later Play has
                // asked for the same URL, and its own callback takes the window over.
                if (!mSequence) window->Hide();
                return;
            }
            mWin = window;
            window->IsOverlay = true;
            window->onDestroy.Add(mSequence.get(), [this] { Finish(); });  // a tap or a new scene may close the window
            PlayNotice();
        }));
}

void TipsController::PlayNotice() {
    if (!IsCanPlay()) {
        // The handler goes first, or closing the window here could run Finish a second time.
        mWin->onDestroy.Remove(mSequence.get());
        mWin->TransitionHide();
        return Finish();
    }
    const TipsEvent event = std::move(mTipsEventQueue.front());
    mTipsEventQueue.pop_front();
    dynamic_cast<ITipsWindow&>(*mWin).SetData(event);
    // The banner ignores taps at first, because they may be meant for the screen below.
    ui::Component* banner = mWin->GetComponent();
    banner->SetTouchable(false);
    Clock::Instance().real.After(kSecondsToSeeIt, Guard(mSequence.get(), [banner] { banner->SetTouchable(true); }));
    const auto next = Guard(mSequence.get(), [this] { PlayNotice(); });
    // Either way PlayNotice runs again at the end. Without a transition, two queued events take
    // 2.5 seconds each, and the third call finds the queue empty and closes the window after 5
    // seconds.
    if (ui::Transition* notice = banner->GetTransitionAt(0)) notice->Play(next);
    else Clock::Instance().real.After(2.5, next);
}

// Resets the state before calling back, because the callback may start the next controller or ask
// IsPlaying. It is moved out of the field first, so a callback stored by a nested Play is not
// lost. After StopPlay it is empty, and calling it has to do nothing.
void TipsController::Finish() {
    mSequence = nullptr;
    mWin = nullptr;
    mIsPlaying = false;
    std::exchange(mPlayCompletedCallback, {})();
}

// Ends the run without calling onCompleted, so a chain of controllers stops here too. The queue is
// kept for a later Play. If the window is still loading, mWin is null, and the load callback in
// Play hides the window.
void TipsController::StopPlay() {
    const Ref<UIWindow> window = mWin;
    mPlayCompletedCallback = {};
    Finish();
    ui::Component* banner = window ? window->GetComponent() : nullptr;
    if (!banner) return;
    banner->SetTouchable(false);
    if (ui::Transition* notice = banner->GetTransitionAt(0)) notice->Stop();
    window->TransitionHide(Guard(banner, [banner] { banner->SetTouchable(true); }));
}

// Does not close an open banner: its notice plays on, and the next PlayNotice closes the window
// unless new events have arrived.
void TipsController::Clear() {
    mTipsEventQueue.clear();
    mPlayCompletedCallback = {};
    mIsPlaying = false;
}

// --- After a defeat

bool StrengthenTipsController::CheckEvent(const TipsEvent& event) const {
    return event.EventType == TipsEventType::BATTLE_FAILED;
}

bool StrengthenTipsController::IsCanPlay() const {
    // Looks at the latest battle again, so an old suggestion does not appear after the player has
    // won a newer battle.
    return TipsController::IsCanPlay() && LostLevelBattle() && !IsBattleSceneLoaded();
}

// Ignores its argument and builds the advice from the latest battle. If the player has crews to
// assign, it takes the ship of the highest rarity that lacks some, and the first on a tie:
// rarities 2, 4, 4 give the second ship. If no ship qualifies, it picks a random one from the
// team.
void StrengthenTipsController::AddEvent(TipsEvent) {
    // Comes before the early returns, so an old suggestion is dropped even if no new one follows.
    Clear();
    const BattleInfoBase* battle = LostLevelBattle();
    if (!battle) return;
    ShipItemList team;
    StrengthenTipsData advice;
    const bool canGetCrews = HasReached(protocol::SysCrew) && Service<CrewService>().CountInBag(false) > 0;
    for (const auto& slot : battle->PlayerTeam) {
        const auto ship = Service<ShipBagService>().GetShip(slot.ship_id());
        if (!ship) continue;
        team.push_back(ship);
        if (canGetCrews && !HasAllCrews(*ship) && (!advice.Ship || ship->Rarity() > advice.Ship->Rarity()))
            advice = {ship, true};
    }
    if (team.empty()) return;
    if (!advice.Ship) advice.Ship = team[Random::Instance().Range(0, static_cast<int>(team.size()))];
    TipsController::AddEvent({TipsEventType::BATTLE_FAILED, advice});
}

// --- Tasks and tournaments

// The banner leads to the task, so the player must have unlocked it.
bool TaskTipsController::CheckEvent(const TipsEvent& event) const {
    switch (event.EventType) {
        case TipsEventType::BATTLE_FAILED:
        case TipsEventType::TOURNAMENT_RANK: return false;
        case TipsEventType::MISSIONS:
        case TipsEventType::CHALLENGES:
        case TipsEventType::QUEST_MINIGAME: return true;
        case TipsEventType::QUEST_ADVANCE: return HasReached(protocol::SysAdvancedTask);
        default: return HasReached(protocol::SysTaskButton);
    }
}

bool TaskTipsController::IsCanPlay() const {
    return TipsController::IsCanPlay() && IsScreenFreeForBanners() &&
           TutorialManager::Instance().IsTutorialCompleted(protocol::TutorialCrew2);
}

bool TournamentNewRankTipsController::CheckEvent(const TipsEvent& event) const {
    return event.EventType == TipsEventType::TOURNAMENT_RANK && HasReached(protocol::SysTournament);
}

bool TournamentNewRankTipsController::IsCanPlay() const {
    return TipsController::IsCanPlay() && IsScreenFreeForBanners();
}

// No event type is accepted by two of these controllers, so their order does not decide who gets
// an event. It does set the order of play in PopTipsManager: defeat, tasks, then tournament ranks.
std::vector<std::unique_ptr<ITipsController>> MakeTipsControllers() {
    std::vector<std::unique_ptr<ITipsController>> controllers;
    controllers.push_back(
        std::make_unique<StrengthenTipsController>(UIWindowManager::Instance().GetUrl<UIStrengthenTipsWindow>()));
    controllers.push_back(
        std::make_unique<TaskTipsController>(UIWindowManager::Instance().GetUrl<UITaskCompleteTipsWindow>()));
    controllers.push_back(std::make_unique<TournamentNewRankTipsController>(
        UIWindowManager::Instance().GetUrl<UITournamentNewRankTipsWindow>()));
    return controllers;
}
