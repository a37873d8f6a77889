/*
 * Keeps a sorted queue of pop-up windows and opens them one at a time, skipping those already
 * shown as often as their ShowTimesType allows. TryShow takes the first entry due for a trigger
 * and opens it, and when that window hides, OnWindowTransitionHide tries the remembered triggers
 * again. InitOnLogin has to run before windows can be remembered across logins, because it loads
 * the player's two records. Changes reach these records through Store as windows open, and Save
 * follows when the run ends.
 */
#include "ui/pop_window/notification_pop_window_manager.h"

#include <algorithm>
#include <tuple>

#include "base/entries.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "ui/framework/ui_window_manager.h"

template <class Record>
void NotificationPopWindowManager::Shown<Record>::Load(uint64_t playerId) {
    key = group + std::to_string(playerId);
    // A player without a stored record gets an empty one, so `record` has a value after Load.
    // InitOnLogin relies on that.
    record = PlayerPrefsManager::Instance().GetGroup(group).GetRecord<Record>(key).value_or(Record());
}

template <class Record>
void NotificationPopWindowManager::Shown<Record>::Store() const {
    if (record) PlayerPrefsManager::Instance().GetGroup(group).SetRecord(key, *record);
}

template <class Record>
void NotificationPopWindowManager::Shown<Record>::Save() const {
    Store();
    PlayerPrefsManager::Instance().GetGroup(group).Save();
}

template <class Record>
void NotificationPopWindowManager::Shown<Record>::Add(const NotiWindowInfo& info) {
    // Before the first login there is no record to extend, so the window is not remembered here.
    if (!record) return;
    protocol::PopWindowSerialization& shown = *record->add_info_list();
    shown.set_type(static_cast<uint32_t>(info.OrderType));
    shown.set_id(static_cast<uint32_t>(info.Id));
    shown.set_ts(static_cast<uint32_t>(ServerNow()));
    Store();
}

template <class Record>
bool NotificationPopWindowManager::Shown<Record>::Has(NotiPopWindowOrderType orderType, int id) const {
    return record && std::ranges::any_of(record->info_list(), [&](const protocol::PopWindowSerialization& shown) {
               return shown.type() == static_cast<uint32_t>(orderType) && shown.id() == static_cast<uint32_t>(id);
           });
}

void NotificationPopWindowManager::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mPopOnce.clear();
    welcomeEnds = 0;
    // A window that was still loading at the last logout may never report back, and its flag would
    // block TryShow for good. A window that is still open keeps the flag.
    if (!mCurrentWin) mIsShowPopWindow = false;

    mEveryDay.Load(answer.base_info().player_id());
    // Forgets windows shown on an earlier day, so that they can open again today.
    EraseEntriesIf(*mEveryDay.record->mutable_info_list(), [](const protocol::PopWindowSerialization& shown) {
        return TimeManager::Instance().ElapsedDaysBySec(shown.ts(), 0) > 0;
    });

    const auto& activities = answer.player_assets().activity_infos().activity_infos();
    mOnlyFirstLogin.Load(answer.base_info().player_id());
    EraseEntriesIf(*mOnlyFirstLogin.record->mutable_info_list(), [&](const protocol::PopWindowSerialization& shown) {
        const auto activity = std::ranges::find(activities, shown.id(),
                                                [](const auto& info) { return info.activity_head().activity_id(); });
        // Forgets a window only if its activity is in the answer and has ended; an end time equal
        // to the current time counts as ended. Ids that match no activity stay, so their windows
        // do not return.
        return activity != activities.end() && activity->activity_head().end_time() <= ServerNow();
    });
}

bool NotificationPopWindowManager::IsEveryDayPopAlreadyShow(NotiPopWindowOrderType orderType, int id) const {
    return mEveryDay.Has(orderType, id);
}

bool NotificationPopWindowManager::IsOnlyFirstLoginPopAlreadyShow(NotiPopWindowOrderType orderType, int id) const {
    return mOnlyFirstLogin.Has(orderType, id);
}

bool NotificationPopWindowManager::WasShown(const NotiWindowInfo& info) const {
    switch (info.ShowTimesType) {
        case NotiPopWindowShowTimesType::None: return false;
        case NotiPopWindowShowTimesType::EveryLogin: return std::ranges::count(mPopOnce, info.Id) > 0;
        case NotiPopWindowShowTimesType::EveryDayLogin: return mEveryDay.Has(info.OrderType, info.Id);
        case NotiPopWindowShowTimesType::OnlyFirstLogin: return mOnlyFirstLogin.Has(info.OrderType, info.Id);
    }
    return false;
}

void NotificationPopWindowManager::RememberShown(const NotiWindowInfo& info) {
    // Every shown window is listed here, whatever its ShowTimesType. The two stored records take
    // just their own kind.
    mPopOnce.push_back(info.Id);
    if (info.ShowTimesType == NotiPopWindowShowTimesType::EveryDayLogin) mEveryDay.Add(info);
    if (info.ShowTimesType == NotiPopWindowShowTimesType::OnlyFirstLogin) mOnlyFirstLogin.Add(info);
}

void NotificationPopWindowManager::Add(NotiWindowInfo info, bool canRepeat) {
    if (WasShown(info)) return;
    if (!canRepeat && std::ranges::count(mPopWinInfoList, info.OrderType, &NotiWindowInfo::OrderType) > 0) return;
    mPopWinInfoList.push_back(std::move(info));
    // Stable, so entries with the same OrderType and SubOrder keep the order in which they were
    // added. An Ad with SubOrder 2 comes after an Ad with 1, but before any Tournament.
    std::ranges::stable_sort(mPopWinInfoList, {},
                             [](const NotiWindowInfo& entry) { return std::tuple(entry.OrderType, entry.SubOrder); });
    onAdded.Raise();
}

void NotificationPopWindowManager::Remove(NotiPopWindowOrderType orderType) {
    std::erase_if(mPopWinInfoList, [=](const NotiWindowInfo& entry) { return entry.OrderType == orderType; });
}

void NotificationPopWindowManager::RemoveBulletinFromPopList(int activityId) {
    const auto found = std::ranges::find(mPopWinInfoList, activityId, &NotiWindowInfo::Id);
    if (found == mPopWinInfoList.end()) return;
    // Counts as shown, so a later Add ignores the bulletin unless its ShowTimesType is None.
    RememberShown(*found);
    mPopWinInfoList.erase(found);
}

bool NotificationPopWindowManager::IsExistPopWindowInfo(int id) const {
    return std::ranges::count(mPopWinInfoList, id, &NotiWindowInfo::Id) > 0;
}

bool NotificationPopWindowManager::TryShow(NotiPopWindowTriggerType trigger, Callback<void(UIWindow*)> onShown) {
    if (std::exchange(Pause, false)) return false;
    const auto next = std::ranges::find_if(mPopWinInfoList, [=](const NotiWindowInfo& entry) {
        return entry.TriggerType == trigger && (!entry.ExtraCondition || entry.ExtraCondition());
    });
    if (next == mPopWinInfoList.end()) return false;
    // Remembered even while another window is open, so the entries for this trigger follow when
    // that window closes.
    mTriggers.insert(trigger);
    if (mIsShowPopWindow) return false;

    const NotiWindowInfo info = std::move(*next);
    mPopWinInfoList.erase(next);
    if (!UIWindowManager::Instance().GetCalssData(info.Url)) {
        LogError("The queue of pop-ups has an unknown window: {}", info.Url);
        // The unknown entry has already left the queue, so each retry has fewer entries and the
        // recursion ends.
        return TryShow(trigger, std::move(onShown));
    }
    // Set before the window loads, so a second TryShow during loading does not open another one.
    mIsShowPopWindow = true;
    RememberShown(info);
    // `onShown` is called for this window but not for those that follow it, because
    // OnWindowTransitionHide calls TryShow without a callback.
    const auto track = [this, onShown](UIWindow* window) {
        OnWindowShown(*window);
        onShown(window);
    };
    UIWindowManager::Instance().ShowWindow(info.Url, info.Data, Guard(this, track));
    return true;
}

void NotificationPopWindowManager::OnWindowShown(UIWindow& window) {
    mCurrentWin = &window;
    if (!window.Visible()) return OnWindowTransitionHide();  // windows of ended events hide themselves immediately
    window.OnTransitionHide.Add(this, &NotificationPopWindowManager::OnWindowTransitionHide);
    // Destruction without a hide frees the flag but does not open the next window. The queue then
    // waits for another TryShow.
    window.onDestroy.Add(this, [this] { mIsShowPopWindow = false; });  // a scene change may destroy the window
}

void NotificationPopWindowManager::OnWindowTransitionHide() {
    ClearCurrentWindow();
    // The set is in descending order, so LevelUp entries come before ShowLobbyWindow ones. A
    // trigger stays while it still opens windows, and is erased once TryShow returns false. The
    // records are saved when no trigger is left.
    for (; !mTriggers.empty(); mTriggers.erase(mTriggers.begin()))
        if (TryShow(*mTriggers.begin())) return;
    mEveryDay.Save();
    mOnlyFirstLogin.Save();
}

// Removes the handlers first, so that a later hide or destruction of this window no longer drives
// the queue. While a window is still loading there is nothing to clear, and the flag stays set.
void NotificationPopWindowManager::ClearCurrentWindow() {
    if (!mCurrentWin) return;
    mCurrentWin->OnTransitionHide.Remove(this);
    mCurrentWin->onDestroy.Remove(this);
    mCurrentWin = nullptr;
    mIsShowPopWindow = false;
}

// Does not close the open window, but its closing no longer opens the next one.
void NotificationPopWindowManager::Stop() {
    ClearCurrentWindow();
    mTriggers.clear();
    mEveryDay.Save();
}
