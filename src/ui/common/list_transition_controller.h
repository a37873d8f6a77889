// Makes the items of a list appear one after the other. The list's custom data sets the interval in milliseconds and
// the sound: data="intervaltime=60|sound=open_list".
//
//     mTransitions.emplace(*mMain->m_List);  // in Init; for a virtual list, after setting its renderer
//     mTransitions->RemoveChildrenToPool();
//     for (const auto& item : items) mTransitions->AddItemFromPool(item->CommonTransitionItemViewUrl());
#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/ui/list.h"

class ListTransitionController : public Tracked {
public:
    static constexpr const char* ADD_ITEM = "AddItem";  // the transition that each item plays
    static constexpr const char* REMOVE_ITEM = "RemoveItem";

    using ShowAction = Callback<void(ui::Object&)>;

    explicit ListTransitionController(ui::List& list);
    ~ListTransitionController() { ForgetWaiting(); }

    // An item without a transition, or outside the visible area, appears immediately without calling onShow.
    ui::Object* AddItemFromPool(const std::string& url = "", ShowAction onShow = {});
    void PlayAllItemsTransition();
    void PlayAllItemsRemoveTransition();
    void RemoveChildrenToPool();
    void KillPlay();  // shows all waiting items immediately

    float IntervalTime() const { return mIntervalTime; }
    void SetIntervalTime(float seconds);
    bool IsPlayingItemTransition() const { return !mWaiting.empty(); }

    bool AutoPlayItemTransition = true;

private:
    struct Waiting {
        Ref<ui::Component> item;
        ShowAction onShow;
        int timer;
    };

    void PlayAddItemTransition(ui::Object* item, ShowAction onShow = {});
    void ShowItem(ui::Component& item);
    void ForgetWaiting();

    ui::List& mList;
    std::string mSoundName;
    float mIntervalTime = 0;
    static constexpr double kLongAgo = -1e9;
    double mLastPlayItemTime = kLongAgo;  // start time of the latest item's animation
    std::vector<Waiting> mWaiting;        // in order of appearance
    std::set<int> mVirtualListPlayedIndexList;
};
