/*
 * Plays received items into a list and runs a callback when the window is hidden. The Show
 * overloads end in the first one, which hands items and callback to the window when it is ready.
 * Taps go to OnClickUI, which either finishes the running item transition or hides the window.
 */
#include "ui/common/rewards/receive_items_window.h"

#include "config/item_package_raw.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "protocol/item/item_types.pb.h"
#include "services/audio/audio_manager.h"
#include "ui/common/items/common_item_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Component_Receive.h"
#include "ui/tutorial/tutorial_manager.h"

void UIReceiveItemsWindow::Show(CommonItemList items, Callback<void()> onClose) {
    const auto fill = Unguarded([items, onClose](UIReceiveItemsWindow* window) {
        window->SetItems(items);
        window->mOnCloseCallback = onClose;
    });
    UIWindowManager::Instance().ShowWindow<UIReceiveItemsWindow>(fill);
}

void UIReceiveItemsWindow::Show(const std::shared_ptr<CommonItemData>& item, Callback<void()> onClose) {
    Show(CommonItemList{item}, std::move(onClose));
}

void UIReceiveItemsWindow::Show(int itemPackageId, Callback<void()> onClose) {
    Show(GetPackageCommonItemDataList(Need(item_package_raw::GetData(itemPackageId), "package"), 1),
         std::move(onClose));
}

void UIReceiveItemsWindow::Init() {
    UIWindow::Init();
    // The controller needs the list, which exists only once the window is loaded. SetItems uses
    // the controller without a check, so it must not run before this.
    mTransitionController.emplace(*mMain->m_GotItemList);
    mMain->onClick.Add(this, &UIReceiveItemsWindow::OnClickUI);
}

void UIReceiveItemsWindow::OnShow() {
    UIWindow::OnShow();
    AudioManager::Instance().PlayUIOneShotSound("reward");
}

void UIReceiveItemsWindow::SetItems(const CommonItemList& items) {
    mTransitionController->RemoveChildrenToPool();
    // Ships get a row per unit, so an Amount of 3 gives three rows and 0 gives none. Other items
    // get one row whatever their amount.
    for (const auto& item : items)
        for (int64_t rows = item->ItemType() == protocol::ITEM_TYPE_Ship ? item->Amount : 1; rows > 0; --rows) {
            ui::Object* row = mTransitionController->AddItemFromPool(item->CommonTransitionItemViewUrl());
            dynamic_cast<ICommonItemView&>(*row).SetCommonItemData(item);
        }
}

void UIReceiveItemsWindow::OnClickUI() {
    // Returning here keeps the tap that ends the transition from closing the window too.
    if (mTransitionController->IsPlayingItemTransition()) return mTransitionController->KillPlay();
    Hide();
    // Comes after Hide, so the close callback has already run when the tutorial goes on.
    TutorialManager::Instance().TryContinuePlayStep();
}

void UIReceiveItemsWindow::Hide() {
    UIWindow::Hide();
    // Sits in Hide, not in the tap handler, so it also runs when other code hides the window. The
    // member is emptied first, so the callback may show the window again with a new one.
    std::exchange(mOnCloseCallback, {})();
}

WINDOW(UIReceiveItemsWindow, .layer = UILayerOrder::POP, .blurred = true)
