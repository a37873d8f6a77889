// Ships or crews that the player has just received, revealed card by card. A tap hurries them on; when all are there it
// closes the window.
//
//     UIClaimShipsWindow::Show(ships, Guard(this, [this](UIClaimCardsWindow* window) { … }));
#pragma once

#include "items/item_list.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ClaimCards;
}

class UIClaimCardsWindow : public UIWindow {
public:
    UIClaimCardsWindow(std::string url, int hurriedInterval, int mostPreciousEffect)
        : UIWindow(std::move(url)), mHurriedInterval(hurriedInterval), mMostPreciousEffect(mostPreciousEffect) {}

    void SetItems(CommonItemList items) { mItemDatas = std::move(items); }
    void SetHideClickCallback(Callback<void()> onClickHide) { mClickHide = std::move(onClickHide); }

protected:
    void Init() override;
    void OnHide() override;
    void OnFadeInCompleted() override;

private:
    void Reveal(int interval);
    void RevealNext();
    void OnClick();
    bool IsAnyCardMoving() const;

    const int mHurriedInterval;     // milliseconds
    const int mMostPreciousEffect;  // the rarest cards share it
    lobby::UI_ClaimCards* mMain = nullptr;
    CommonItemList mItemDatas;
    Callback<void()> mClickHide;
    size_t mCurrentShowIndex = 0;
    int mTimer = 0;
};

class UIClaimShipsWindow : public UIClaimCardsWindow {
public:
    // Other items may be among them.
    static void Show(CommonItemList ships, Callback<void(UIClaimShipsWindow*)> onShown = {});

    explicit UIClaimShipsWindow(std::string url) : UIClaimCardsWindow(std::move(url), 150, 6) {}
};

class UIClaimCrewsWindow : public UIClaimCardsWindow {
public:
    static void Show(CommonItemList crews, Callback<void(UIClaimCrewsWindow*)> onClosed = {});  // of this showing

    explicit UIClaimCrewsWindow(std::string url) : UIClaimCardsWindow(std::move(url), 50, 5) {}

private:
    void OnHide() override;

    Callback<void(UIClaimCrewsWindow*)> mOnWindowClose;
};
