/*
 * Hands each event to the first controller that accepts it, and lets the controllers play in turn.
 * ShowTips starts at the first one, and every Play receives ShowNextTips as its callback, so the
 * chain moves on by itself until the list ends or Pause or Stop breaks it.
 */
#include "ui/pop_tips/pop_tips_manager.h"

#include <algorithm>

#include "base/clock.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"

void PopTipsManager::Init(std::vector<std::unique_ptr<ITipsController>> controllers) {
    mTipsControllers = std::move(controllers);
    mNextPlayIndex = 0;
    mPausePop = mStopped = false;
}

void PopTipsManager::AddTips(TipsEventType type, std::any data, bool autoShow) {
    const auto* unlocks = ServiceManager::Instance().GetService<SystemUnlockService>();
    if (mStopped || !unlocks || !unlocks->IsSystemUnlocked(protocol::SysPopTips)) return;
    TipsEvent event{type, std::move(data)};
    const auto taker =
        std::ranges::find_if(mTipsControllers, [&](const auto& controller) { return controller->CheckEvent(event); });
    if (taker != mTipsControllers.end()) (*taker)->AddEvent(std::move(event));
    if (autoShow) ShowCacheTips();
}

void PopTipsManager::DelayAddTips(TipsEventType type, std::any data, float delayTime) {
    // The unlock and the Stop flag are checked when the delay ends, not now.
    Clock::Instance().game.After(delayTime, Guard(this, [this, type, data] { AddTips(type, data, true); }));
}

void PopTipsManager::ShowCacheTips() {
    // A playing controller continues the chain when it finishes. Starting again here would reset
    // the index under it.
    if (std::ranges::none_of(mTipsControllers, &ITipsController::IsPlaying)) ShowTips();
}

void PopTipsManager::ShowTips() {
    mNextPlayIndex = 0;
    ShowNextTips();
}

void PopTipsManager::ShowNextTips() {
    if (mPausePop || mStopped || mNextPlayIndex >= mTipsControllers.size()) return;
    // The index moves on before Play, because a controller with nothing to show calls back
    // immediately, inside this call. If only the third of three has events, the index goes 1, 2, 3
    // in nested calls.
    mTipsControllers[mNextPlayIndex++]->Play(Guard(this, &PopTipsManager::ShowNextTips));
}

void PopTipsManager::Pause() {
    mPausePop = true;
    StopPlayImmediatelyOnce();
}

void PopTipsManager::StopPlayImmediatelyOnce() {
    for (const auto& controller : mTipsControllers) controller->StopPlay();
}

void PopTipsManager::Resume(bool showCacheTips) {
    mPausePop = false;
    if (showCacheTips) ShowCacheTips();
}

void PopTipsManager::Stop() {
    mStopped = true;
    for (const auto& controller : mTipsControllers) controller->Clear();
}
