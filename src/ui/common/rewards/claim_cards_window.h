// Reveals received ships or crews card by card. A tap speeds this up; after the last card it closes the window.
//
//     UIClaimShipsWindow::Show(ships, Guard(this, [this](UIClaimCardsWindow* window) { … }));
#pragma once

#include "items/item_list.h"
#include "ui/framework/ui_window.h"

class SceneObject;

namespace lobby {
class UI_ClaimCards;
class UI_ClaimCrews;
class UI_ClaimShips;
}  // namespace lobby

class UIClaimCardsWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

    void SetItems(CommonItemList items) { mItemDatas = std::move(items); }
    void SetHideClickCallback(Callback<void()> onClickHide) { mClickHide = std::move(onClickHide); }
    void OnClickDeviceBackButton() override;  // acts like a tap on the cards

protected:
    void Init() override;
    void OnHide() override;
    void OnFadeInCompleted() override;

    int mHurriedInterval = 0;     // milliseconds between two cards after a tap
    int mMostPreciousEffect = 0;  // highest rarity with its own effect; cards above it use the same one

private:
    void RevealNext();
    void Hurry();
    void Close();
    bool IsAnyEffectPlaying() const;

    lobby::UI_ClaimCards* mCards = nullptr;
    std::vector<Ref<SceneObject>> mEffects;
    CommonItemList mItemDatas;
    Callback<void()> mClickHide;
    size_t mCurrentShowIndex = 0;
};

class UIClaimShipsWindow : public WindowOf<lobby::UI_ClaimShips, UIClaimCardsWindow> {
public:
    // `ships` may also contain items other than ships.
    static void Show(CommonItemList ships, Callback<void(UIClaimShipsWindow*)> onShown = {});

    UIClaimShipsWindow();
};

class UIClaimCrewsWindow : public WindowOf<lobby::UI_ClaimCrews, UIClaimCardsWindow> {
public:
    static void Show(CommonItemList crews, Callback<void(UIClaimCrewsWindow*)> onClosed = {});

    UIClaimCrewsWindow();

private:
    void OnHide() override;

    Callback<void(UIClaimCrewsWindow*)> mOnWindowClose;
};
