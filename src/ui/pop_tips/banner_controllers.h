// The controllers of the lobby's banners: advice after a defeat, finished tasks, a new rank in a tournament.
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "ui/pop_tips/tips_controller.h"

class UIWindow;

// Plays its events one after the other in the window at its address, each for as long as that window's first
// transition takes.
class TipsController : public ITipsController, public Tracked {
public:
    explicit TipsController(std::string url) : mUrl(std::move(url)) {}

    bool CheckEvent(const TipsEvent&) const override { return true; }
    void AddEvent(TipsEvent event) override { mTipsEventQueue.push_back(std::move(event)); }
    void Play(Callback<void()> onCompleted) override;  // while it plays, this takes the place of the callback before
    void StopPlay() override;
    void Clear() override;
    bool IsPlaying() const override { return mIsPlaying; }
    virtual bool IsCanPlay() const { return !mTipsEventQueue.empty(); }

private:
    void PlayNotice();
    void Finish();

    const std::string mUrl;
    std::deque<TipsEvent> mTipsEventQueue;
    Callback<void()> mPlayCompletedCallback;
    Ref<UIWindow> mWin;
    std::unique_ptr<Tracked> mSequence;  // what it waits for ends with this
    bool mIsPlaying = false;
};

// Names the ship of a lost battle that could most easily be stronger. Only the latest advice waits.
class StrengthenTipsController : public TipsController {
public:
    using TipsController::TipsController;

    bool CheckEvent(const TipsEvent& event) const override;
    void AddEvent(TipsEvent event) override;
    bool IsCanPlay() const override;
};

class TaskTipsController : public TipsController {
public:
    using TipsController::TipsController;

    bool CheckEvent(const TipsEvent& event) const override;
    bool IsCanPlay() const override;
};

class TournamentNewRankTipsController : public TipsController {
public:
    using TipsController::TipsController;

    bool CheckEvent(const TipsEvent& event) const override;
    bool IsCanPlay() const override;
};

std::vector<std::unique_ptr<ITipsController>> MakeTipsControllers();  // in the order in which they play
