#include "ui/common/rewards/claim_items_window.h"

#include <deque>

#include "config/item_package_raw.h"
#include "config/ship_info_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/stage.h"
#include "engine/ui/transition.h"
#include "items/item_packages.h"
#include "items/ship_item_data.h"
#include "protocol/item/items.pb.h"
#include "ui/common/UI_ClaimItems.h"
#include "ui/common/UI_ClaimItems_Strip.h"
#include "ui/common/items/common_item_view.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float kShownFor = 1;  // seconds

struct ClaimInfo {
    CommonItemList items;
    bool isCost;
};

// Filled also while the window is still on its way.
struct ClaimQueue : Singleton<ClaimQueue> {
    std::deque<ClaimInfo> waiting;
};

}  // namespace

UIClaimItemsWindow::UIClaimItemsWindow(std::string url) : UIWindow(std::move(url)) {
    EnableTouchableOnPlayTransition = true;
    DeviceBackButtonEnabled = false;
}

bool UIClaimItemsWindow::Show(CommonItemList items, bool isCost) {
    std::erase(items, nullptr);
    if (items.empty()) return false;
    ClaimQueue::Instance().waiting.push_back({std::move(items), isCost});
    UIWindowManager::Instance().ShowWindow<UIClaimItemsWindow>(
        {}, Unguarded([](UIClaimItemsWindow* window) { window->PlayNext(); }));
    return true;
}

bool UIClaimItemsWindow::Show(int packageCfgId, bool isCost) {
    CommonItemList items;
    if (const auto* package = item_package_raw::GetData(packageCfgId)) CollectCommonItemsFromPackage(package, items);
    return Show(std::move(items), isCost);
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

void UIClaimItemsWindow::Init() {
    UIWindow::Init();
    mMain = GetComponent<common::UI_ClaimItems>();
}

void UIClaimItemsWindow::OnShow() {
    UIWindow::OnShow();
    PlayNext();
}

void UIClaimItemsWindow::PlayNext() {
    if (mIsPlaying) return;
    auto& waiting = ClaimQueue::Instance().waiting;
    if (waiting.empty()) return Hide();
    const ClaimInfo info = std::move(waiting.front());
    waiting.pop_front();

    common::UI_ClaimItems_Strip& strip = *mMain->m_Strip;
    strip.m_c1->SetSelectedIndex(info.isCost);
    strip.m_List->RemoveChildrenToPool();
    for (const auto& item : info.items)
        if (auto* view = dynamic_cast<ICommonItemView*>(strip.m_List->AddItemFromPool(item->CommonItemViewUrl()))) {
            view->SetCommonItemData(item);
            view->SetStyleType(ItemStyleType::ClaimItem);
            view->SetCommonItemTipsType(CommonItemTipsType::None);
        }
    ui::Stage::Instance().PlaySound("ui://SFX/reward");
    mIsPlaying = true;
    mMain->m_Leave->Play(1, kShownFor, Guard(this, [this] {
                             mIsPlaying = false;
                             PlayNext();
                         }));
}
