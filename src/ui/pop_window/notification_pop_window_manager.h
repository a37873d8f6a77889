// Windows that the lobby opens automatically: rewards, offers, news. Other code adds them to a queue, which is shown
// one by one when the lobby opens or the player reaches a new level.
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

// In display order. The values are stored in the player's records.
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

enum class NotiPopWindowShowTimesType { None, EveryDayLogin, EveryLogin, OnlyFirstLogin };

struct NotiWindowInfo {
    NotiPopWindowTriggerType TriggerType = NotiPopWindowTriggerType::ShowLobbyWindow;
    NotiPopWindowOrderType OrderType = NotiPopWindowOrderType::LvUp;
    int SubOrder = 0;  // order among entries of the same OrderType
    int Id = 0;        // distinguishes entries of the same OrderType, for example by activity
    NotiPopWindowShowTimesType ShowTimesType = NotiPopWindowShowTimesType::None;
    std::string Url;
    std::any Data;
    Callback<bool()> ExtraCondition;  // checked when the entry's turn comes; if false, the entry stays in the queue
};

class NotificationPopWindowManager : public Singleton<NotificationPopWindowManager>, public Tracked {
public:
    bool CanPopWindow = true;  // if false, the lobby opens no window the next time it is shown
    bool Pause = false;        // if true, the next TryShow only resets this flag, and opens no window
    // Until this time (in seconds of Clock::Instance().real), new pop-ups open immediately in the lobby. Set when the
    // port first appears after the login.
    double welcomeEnds = 0;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer);

    // Unless canRepeat is true, ignores `info` if the queue already contains its OrderType.
    void Add(NotiWindowInfo info, bool canRepeat);
    Event<> onAdded;
    void Remove(NotiPopWindowOrderType orderType);
    void RemoveBulletinFromPopList(int activityId);  // call when the player has read the bulletin elsewhere
    void Clear() { mPopWinInfoList.clear(); }

    const std::vector<NotiWindowInfo>& PopWindowInfos() const { return mPopWinInfoList; }
    bool IsExistPopWindowInfo(int id) const;
    const std::vector<int>& HasPopOnceList() const { return mPopOnce; }  // ids of the windows shown since the login
    bool IsEveryDayPopAlreadyShow(NotiPopWindowOrderType orderType, int id) const;
    bool IsOnlyFirstLoginPopAlreadyShow(NotiPopWindowOrderType orderType, int id) const;

    // Opens the next window; the others follow as each one closes. Returns false if no window is due, or one is already
    // open.
    bool TryShow(NotiPopWindowTriggerType trigger, Callback<void(UIWindow*)> onShown = {});
    void Stop();  // keeps the remaining entries for the next trigger

private:
    template <class Record>
    struct Shown {
        const char* group;
        std::string key;
        std::optional<Record> record;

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

    std::vector<NotiWindowInfo> mPopWinInfoList;  // sorted by OrderType, then by SubOrder
    std::vector<int> mPopOnce;
    Ref<UIWindow> mCurrentWin;
    bool mIsShowPopWindow = false;  // true while a window is loading or open
    std::set<NotiPopWindowTriggerType, std::greater<>> mTriggers;
    Shown<protocol::LoginEveryDayPopSerialization> mEveryDay{GlobalDefine::LOGIN_EVERYDAY_POP, "", {}};
    Shown<protocol::LoginOnlyFirstTimePopSerialization> mOnlyFirstLogin{GlobalDefine::LOGIN_ONLY_ONCE_POP, "", {}};
};
