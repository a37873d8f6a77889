/*
 * Lets the items of a list appear one after another. PlayAddItemTransition gives each visible item
 * a start time, hides it and records it in mWaiting; a timer then calls ShowItem, which reveals
 * it, runs its callback and plays its transition. Virtual lists enter this path through their
 * renderer, others through AddItemFromPool or PlayAllItemsTransition. Whatever empties mWaiting
 * must also clear the timers.
 */
#include "ui/common/list_transition_controller.h"

#include <algorithm>

#include "base/clock.h"
#include "base/text.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/stage.h"
#include "engine/ui/transition.h"
#include "framework/time_manager.h"

namespace {

std::string CustomValue(const ui::Object& object, const std::string& key) {
    const auto found = object.customData.find(key);
    return found == object.customData.end() ? "" : found->second;
}

}  // namespace

// Sound and interval come from the list's custom data. The interval is in milliseconds there: "80"
// becomes 0.08 s, and a missing or unreadable value becomes 0, so that items appear at once.
ListTransitionController::ListTransitionController(ui::List& list)
    : mList(list),
      mSoundName(CustomValue(list, "sound")),
      mIntervalTime(static_cast<float>(ToInt(CustomValue(list, "intervaltime")).value_or(0)) * 0.001f) {
    if (!list.IsVirtual()) return;
    // Wraps the renderer that the list has at this moment, so it must be set before the controller
    // is created.
    list.renderer = Guard(this, [this, fill = list.renderer](int index, ui::Object& item) {
        fill(index, item);
        // A virtual list renders an index again when it scrolls back into view; the set lets each
        // index animate only the first time.
        if (mVirtualListPlayedIndexList.insert(index).second) PlayAddItemTransition(&item);
    });
}

ui::Object* ListTransitionController::AddItemFromPool(const std::string& url, ShowAction onShow) {
    ui::Object* item = mList.AddItemFromPool(url);
    PlayAddItemTransition(item, std::move(onShow));
    return item;
}

void ListTransitionController::PlayAddItemTransition(ui::Object* object, ShowAction onShow) {
    auto* item = dynamic_cast<ui::Component*>(object);
    const ui::ScrollPane* pane = mList.GetScrollPane();
    // Items without the transition or outside the visible area stay as they are and take no time
    // slot; their onShow is not called.
    if (!item || !item->GetTransition(ADD_ITEM) || (pane && !pane->IsInView(*item))) return;

    const double now = Clock::Instance().real.Now();
    // mLastPlayItemTime may lie in the future, which forms the queue. With an interval of 0.1,
    // three items added at time 10 get delays of 0, 0.1 and 0.2.
    const double delay = std::max(0.0, mIntervalTime - (now - mLastPlayItemTime));
    mLastPlayItemTime = now + delay;
    // Recorded even without a delay, because ShowItem takes onShow from here.
    mWaiting.push_back({item, std::move(onShow), 0});
    if (delay <= 0.001) return ShowItem(*item);
    item->SetVisible(false);
    mWaiting.back().timer =
        TimeManager::Instance().DoOnce(std::lround(delay * 1000), Guard(this, [this, item = Ref<ui::Component>(item)] {
                                           if (item) ShowItem(*item);
                                       }));
}

void ListTransitionController::ShowItem(ui::Component& item) {
    item.SetVisible(true);
    const auto found = std::ranges::find(
        mWaiting, &item, [](const Waiting& waiting) { return static_cast<ui::Component*>(waiting.item); });
    if (found != mWaiting.end()) {
        // Copied and erased before the callback runs, because onShow may add items and so change
        // mWaiting.
        const Waiting waiting = *found;
        mWaiting.erase(found);
        TimeManager::Instance().ClearTimer(waiting.timer);
        waiting.onShow(item);
    }
    if (AutoPlayItemTransition) item.GetTransition(ADD_ITEM)->Play();
}

void ListTransitionController::PlayAllItemsTransition() {
    if (IsPlayingItemTransition()) return;
    // Iterates over a copy, because an onShow or a transition could change the list's children.
    for (ui::Object* item : std::vector(mList.Children())) PlayAddItemTransition(item);
    if (!mSoundName.empty() && mList.Visible()) ui::Stage::Instance().PlaySound("ui://SFX/" + mSoundName);
}

// Only plays the transitions; the items stay in the list.
void ListTransitionController::PlayAllItemsRemoveTransition() {
    for (ui::Object* child : mList.Children()) {
        auto* item = dynamic_cast<ui::Component*>(child);
        if (ui::Transition* leave = item ? item->GetTransition(REMOVE_ITEM) : nullptr) leave->Play();
    }
}

void ListTransitionController::ForgetWaiting() {
    for (const Waiting& waiting : std::exchange(mWaiting, {})) TimeManager::Instance().ClearTimer(waiting.timer);
}

void ListTransitionController::RemoveChildrenToPool() {
    // Timers go first, otherwise one could later reveal an item that is already back in the pool
    // or in use again.
    ForgetWaiting();
    mList.RemoveChildrenToPool();
}

void ListTransitionController::KillPlay() {
    // A copy, because ForgetWaiting empties mWaiting; with the timers gone, the items still hidden
    // are revealed at once.
    const std::vector<Waiting> waiting = mWaiting;
    ForgetWaiting();
    for (const Waiting& one : waiting)
        if (one.item) ShowItem(*one.item);
}

void ListTransitionController::SetIntervalTime(float seconds) {
    if (seconds == mIntervalTime) return;
    mIntervalTime = seconds;
    // Forgets the last start time, so that the first waiting item starts at once and the others
    // follow at the new interval.
    mLastPlayItemTime = kLongAgo;
    const std::vector<Waiting> waiting = mWaiting;
    ForgetWaiting();
    for (const Waiting& one : waiting) {
        if (!one.item) continue;
        one.item->SetVisible(true);  // otherwise, items outside the visible area would stay hidden
        PlayAddItemTransition(one.item);
    }
}
