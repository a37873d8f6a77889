#include "ui/common/rewards/claim_items_window.h"

#include "config/item_package_raw.h"
#include "config/ship_info_raw.h"
#include "items/item_packages.h"
#include "items/ship_item_data.h"
#include "protocol/item/items.pb.h"
#include "services/audio/audio_manager.h"
#include "ui/common/UI_ClaimItems.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float kShownFor = 1;  // seconds

}  // namespace

UIClaimItemsWindow::UIClaimItemsWindow() {
    EnableTouchableOnPlayTransition = true;
    IsOverlay = true;
}

// It is there at once, though it may still have to load.
UIClaimItemsWindow& UIClaimItemsWindow::Open(bool isCost) {
    UIWindowManager::Instance().ShowWindow<UIClaimItemsWindow>();
    UIClaimItemsWindow& window = Need(UIWindowManager::Instance().GetWindow<UIClaimItemsWindow>(), "window of rewards");
    window.mIsCost = isCost;
    return window;
}

bool UIClaimItemsWindow::Show(CommonItemList items, bool isCost) {
    std::erase(items, nullptr);
    if (items.empty()) return false;
    Open(isCost).SetClaimItems(std::move(items));
    return true;
}

bool UIClaimItemsWindow::Show(const std::shared_ptr<CommonItemData>& item, bool isCost) {
    Open(isCost).SetClaimItem(item);
    return true;
}

void UIClaimItemsWindow::SetClaimItems(CommonItemList items) {
    std::erase(items, nullptr);
    mClaimInfoQueue.push_back({std::move(items), mIsCost});
    if (VisibleInHierarchy()) PlayNext();
}

void UIClaimItemsWindow::SetItems(const CommonItemList& items) {
    ui::List& list = *mMain->m_Strip->m_List;
    FillItems(list, items, ItemStyleType::ClaimItem, CommonItemTipsType::None);

    // More than the strip has room for are drawn smaller.
    float needed = list.Layout().gap;
    for (const ui::Object* button : list.Children()) needed += button->Size().x + list.Layout().gap;
    const float room = mMain->m_Strip->Size().x;
    const float scale = std::min(1.f, room / needed);
    list.SetScale(scale, scale);
    list.SetSize(room / scale, list.Size().y);
}

bool UIClaimItemsWindow::Show(int packageCfgId, bool isCost) {
    Open(isCost).SetItemPackage(packageCfgId);
    return true;
}

void UIClaimItemsWindow::SetItemPackage(int packageCfgId) {
    const auto* package = item_package_raw::GetData(packageCfgId);
    if (!package) return;
    CommonItemList items;
    CollectCommonItemsFromPackage(package, items);
    SetClaimItems(std::move(items));
}

bool UIClaimItemsWindow::Show(const google::protobuf::RepeatedPtrField<protocol::Items>& items,
                              const google::protobuf::RepeatedField<int>& ships, bool isCost) {
    CommonItemList all;
    for (const protocol::Items& item : items) all.push_back(CommonItemData::CreateCommonItemData(item));
    for (const int ship : ships)
        if (ship_info_raw* row = ship_info_raw::GetData(ship))
            all.push_back(std::make_shared<ShipItemData>(row, false));
    return Show(std::move(all), isCost);
}

void UIClaimItemsWindow::OnShow() {
    UIWindow::OnShow();
    After(0, &UIClaimItemsWindow::PlayNext);  // goes again if nothing has been queued
    if (!mClaimInfoQueue.empty()) PlayNext();
}

void UIClaimItemsWindow::PlayNext() {
    if (mIsPlaying) return;
    if (mClaimInfoQueue.empty()) return Hide();
    const ClaimInfo info = std::move(mClaimInfoQueue.front());
    mClaimInfoQueue.pop_front();
    mMain->m_Strip->m_c1->SetSelectedIndex(info.isCost);
    SetItems(info.items);
    AudioManager::Instance().PlayUIOneShotSound("reward");
    mIsPlaying = true;
    mMain->m_Leave->Play(1, kShownFor, Guard(this, [this] {
                             mIsPlaying = false;
                             PlayNext();
                         }));
}

WINDOW(UIClaimItemsWindow, .layer = UILayerOrder::MESSAGE_BOX)
