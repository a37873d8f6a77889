// The ships of a summon of ten as face-down cards, revealed by taps. The window hides while the scene presents a rare
// or new ship. Skipping presents only the rarest ships.
#pragma once

#include <map>
#include <set>

#include "items/item_list.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/gacha/show/ship_card_item.h"

namespace lobby {
class UI_NewClaimShips;
}

struct NewClaimShipsModel {
    CommonItemList ItemDatas;
    std::map<int, ShipRevealAction> GachaActionDict;
    std::set<int> HideRareShipIndexs, NewShipIndexs;
};

class UINewClaimShipsWindow : public NavigationWindowOf<lobby::UI_NewClaimShips> {
public:
    static void Show(NewClaimShipsModel model, Callback<void(UINewClaimShipsWindow*)> callback = {});

    UINewClaimShipsWindow();
    // The callback runs once, when the window hides.
    void SetHideClickCallback(Callback<void()> callback) { mClickHide = std::move(callback); }
    void Back() override;
    void OnClickDeviceBackButton() override {
        if (mIsComplete) OnTap();
    }

private:
    void Init() override;
    void OnShow() override;
    void OnFadeInCompleted() override;

    void LayOutCards();
    bool AddCard(int index);
    void OnTap();
    void StartShowTimer(float delay);
    void ShowNextCard();
    void GoOnAfterReveal();
    void OnRevealEnded(int index);
    void OnCardDone(int nextIndex);

    void OnSkip();
    void PlaySkipRevealSoon();
    void PlaySkipReveal();

    void Complete();
    void SetComplete(bool isComplete);
    void OnError();
    void ShowCloseTip(const char* key) const;
    void ShowTable(bool isShown) const;
    void StopTimers();
    int CardCount() const { return static_cast<int>(mModel.ItemDatas.size()); }

    NewClaimShipsModel mModel;
    std::vector<std::unique_ptr<UIShipCardItem>> mCards;
    Callback<void()> mClickHide;
    int mShowTimer = -1, mSkipTimer = -1;  // must continue while the window is hidden, so don't use After or Every
    int mCurrentShowIndex = 0;             // index of the next card to reveal
    std::vector<int> mSkipReveals;         // indices of the cards whose ships are still presented after a skip
    bool mIsShowing = false, mIsComplete = false, mIsSkipping = false;
};
