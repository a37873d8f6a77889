// Queues events of one kind, and shows them in a banner when the screen allows it.
#pragma once

#include <any>

#include "base/tracked.h"

enum class TipsEventType {
    QUEST_DAILY,
    QUEST_WEEKLY,
    QUEST_MONTHLY,
    QUEST_ADVANCE,
    QUEST_ACHIEVEMENT,
    MISSIONS,
    CHALLENGES,
    QUEST_DIALY_ALL_COMPLETED,
    QUEST_WEEKLY_ALL_COMPLETED,
    QUEST_MONTHLY_ALL_COMPLETED,
    BATTLE_FAILED,
    TOURNAMENT_RANK,
    QUEST_MINIGAME,
    QUEST_WELFARE
};

struct TipsEvent {
    TipsEventType EventType;
    std::any Data;
};

struct ITipsWindow {
    virtual ~ITipsWindow() = default;
    virtual void SetData(const TipsEvent& event) = 0;
};

struct ITipsController {
    virtual ~ITipsController() = default;
    virtual bool CheckEvent(const TipsEvent& event) const = 0;
    virtual void AddEvent(TipsEvent event) = 0;
    virtual void Play(Callback<void()> onCompleted) = 0;  // calls back immediately if nothing can be played
    virtual void StopPlay() = 0;
    virtual void Clear() = 0;
    virtual bool IsPlaying() const = 0;
};
