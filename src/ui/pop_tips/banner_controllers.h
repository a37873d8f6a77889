// Controllers for the lobby's banners: advice after a defeat, finished tasks, a new rank in a tournament.
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "ui/pop_tips/tips_controller.h"

class UIWindow;

// Shows the queued events one by one in a banner: the window with the given URL.
class TipsController : public ITipsController, public Tracked {
public:
    explicit TipsController(std::string url) : mUrl(std::move(url)) {}

    bool CheckEvent(const TipsEvent&) const override { return true; }
    void AddEvent(TipsEvent event) override { mTipsEventQueue.push_back(std::move(event)); }
    void Play(Callback<void()> onCompleted) override;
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
    std::unique_ptr<Tracked> mSequence;  // destroying it cancels the callbacks of the current sequence
    bool mIsPlaying = false;
};

// Suggests improving a ship of the lost battle. Only the latest suggestion is queued.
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

std::vector<std::unique_ptr<ITipsController>> MakeTipsControllers();
