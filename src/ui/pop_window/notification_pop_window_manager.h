// Windows that the lobby opens by itself: rewards, offers, news. Whoever has one queues it; the queue shows them one
// after the other when the lobby is there or the player has reached a new level.
//
//     auto& queue = NotificationPopWindowManager::Instance();
//     queue.Add({.OrderType = NotiPopWindowOrderType::DailyCheck, .Url = url}, false);
#pragma once

#include <any>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "framework/storage/storage_keys.h"
#include "protocol/player/read_marks.pb.h"
#include "ui/framework/ui_window.h"

namespace protocol {
class PlayerLoginAckMsg;
}

// What is shown first stands first. The player's records hold these numbers.
enum class NotiPopWindowOrderType {
    LvUp,
    BossEnd,
    AppRate,
    Day7Reward,
    LoginReward,
    GoldCard,
    DailyCheck,
    Ad,
    Tournament,
    Announcement,
    RaidSeasonReward,
    RaidBeAttacked,
    FleetBossReward,
    SystemUnlock,
    FleetSiege,
    SlapGacha,
    Bulletin
};

enum class NotiPopWindowTriggerType { None, ShowLobbyWindow, LevelUp };

enum class NotiPopWindowShowTimesType { None, EveryDayLogin, EveryLogin, OnlyFirstLogin };  // at most once a day, …

struct NotiWindowInfo {
    NotiPopWindowTriggerType TriggerType = NotiPopWindowTriggerType::ShowLobbyWindow;
    NotiPopWindowOrderType OrderType = NotiPopWindowOrderType::LvUp;
    int SubOrder = 0;  // among those of one kind
    int Id = 0;        // such as an activity's: several of one kind are told apart by it
    NotiPopWindowShowTimesType ShowTimesType = NotiPopWindowShowTimesType::None;
    std::string Url;                  // of the window
    std::any Data;                    // for the window
    Callback<bool()> ExtraCondition;  // asked when its turn has come; while it says no, the entry waits
};

class NotificationPopWindowManager : public Singleton<NotificationPopWindowManager>, public Tracked {
public:
    bool CanPopWindow = true;  // the lobby asks before it starts the queue
    bool Pause = false;        // lets one turn pass
    double welcomeEnds = 0;    // real seconds; 0 before he has seen the port for the first time after the login

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer);  // reads what this player has seen already

    // Unless canRepeat, there is one entry of a kind at a time.
    void Add(NotiWindowInfo info, bool canRepeat);
    Event<> onAdded;
    void Remove(NotiPopWindowOrderType orderType);
    void RemoveBulletinFromPopList(int activityId);  // the player has read it elsewhere
    void Clear() { mPopWinInfoList.clear(); }

    const std::vector<NotiWindowInfo>& PopWindowInfos() const { return mPopWinInfoList; }
    bool IsExistPopWindowInfo(int id) const;
    const std::vector<int>& HasPopOnceList() const { return mPopOnce; }  // ids of what was shown since the login
    bool IsEveryDayPopAlreadyShow(NotiPopWindowOrderType orderType, int id) const;
    bool IsOnlyFirstLoginPopAlreadyShow(NotiPopWindowOrderType orderType, int id) const;

    // Opens the next one; the others follow as each closes. False when none is due or one is open.
    bool TryShow(NotiPopWindowTriggerType trigger, Callback<void(UIWindow*)> onShown = {});
    void Stop();  // the rest waits for the next trigger

private:
    // What was shown already: a record on the device.
    template <class Record>
    struct Shown {
        const char* group;
        std::string key;
        std::optional<Record> record;  // nothing before the first login

        void Load(uint64_t playerId);
        void Store() const;
        void Save() const;
        void Add(const NotiWindowInfo& info);
        bool Has(NotiPopWindowOrderType orderType, int id) const;
    };

    bool WasShown(const NotiWindowInfo& info) const;
    void RememberShown(const NotiWindowInfo& info);
    void OnWindowShown(UIWindow& window);
    void OnWindowTransitionHide();
    void ClearCurrentWindow();

    std::vector<NotiWindowInfo> mPopWinInfoList;  // sorted
    std::vector<int> mPopOnce;
    Ref<UIWindow> mCurrentWin;
    bool mIsShowPopWindow = false;                                 // from the moment on when a window was asked for
    std::set<NotiPopWindowTriggerType, std::greater<>> mTriggers;  // whose windows are due: a new level goes first
    Shown<protocol::LoginEveryDayPopSerialization> mEveryDay{GlobalDefine::LOGIN_EVERYDAY_POP, "", {}};
    Shown<protocol::LoginOnlyFirstTimePopSerialization> mOnlyFirstLogin{GlobalDefine::LOGIN_ONLY_ONCE_POP, "", {}};
};
