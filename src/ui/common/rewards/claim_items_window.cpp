/*
 * Shows strips of items one at a time from a queue. The Show overloads open the window and turn
 * their argument into a list, which SetClaimItems appends to the queue. PlayNext takes the front
 * entry, fills the strip and plays its leave transition, whose end calls PlayNext again until the
 * queue is empty and the window hides. Meanwhile OnUpdate decides in each frame whether the strip
 * takes taps or lets them through.
 */
#include "ui/common/rewards/claim_items_window.h"

#include "base/clock.h"
#include "config/item_package_raw.h"
#include "config/ship_info_raw.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "items/item_packages.h"
#include "items/ship_item_data.h"
#include "protocol/item/items.pb.h"
#include "services/audio/audio_manager.h"
#include "ui/common/UI_ClaimItems.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float kLeastWidth = 480;
constexpr float kShownFor = 1;  // seconds
// Seconds added to kShownFor when a new strip appears under the last touch position.
constexpr float kLeaves = 1;
constexpr float kTapsThrough = 0.5;  // seconds

// Returns for how many seconds a new strip lets taps through, which are probably meant for the objects behind it.
float TapsThroughFor(const ui::Object& strip) {
    const ui::Touches& touches = ui::Touches::Instance();
    if (touches.Target() == &strip) return 0;
    // A strip under the touch position lets taps through for 1 + 1 = 2 seconds, one elsewhere for
    // half a second. A strip that is itself the touch target reacts at once.
    return strip.LocalToStage(strip.Bounds()).Contains(touches.Position()) ? kShownFor + kLeaves : kTapsThrough;
}

}  // namespace

UIClaimItemsWindow::UIClaimItemsWindow() {
    EnableTouchableOnPlayTransition = true;
    IsOverlay = true;
}

// The returned window may still be loading, so don't use its mMain.
UIClaimItemsWindow& UIClaimItemsWindow::Open(bool isCost) {
    UIWindowManager::Instance().ShowWindow<UIClaimItemsWindow>();
    UIClaimItemsWindow& window = Need(UIWindowManager::Instance().GetWindow<UIClaimItemsWindow>(), "window of rewards");
    // Must be set before items are queued, because SetClaimItems copies it into the new entry.
    // Entries already waiting keep their own flag.
    window.mIsCost = isCost;
    return window;
}

bool UIClaimItemsWindow::Show(CommonItemList items, bool isCost) {
    // Done before the test for emptiness, so a list of nothing but nulls returns false and opens
    // no window.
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
    // If the window is not visible yet, the entry waits for OnShow. If a strip is playing,
    // PlayNext returns at once and the end of that strip picks the entry up.
    if (VisibleInHierarchy()) PlayNext();
}

void UIClaimItemsWindow::SetItems(const CommonItemList& items) {
    ui::List& list = *mMain->m_Strip->m_List;
    FillItems(list, items, ItemStyleType::ClaimItem, CommonItemTipsType::None);

    // Scale the items down if they don't fit on the screen.
    float needed = list.Layout().gap;
    // Counts one gap more than there are buttons, for both outer edges: three buttons of 100 with
    // a gap of 10 need 10 + 3 * 110 = 340.
    for (const ui::Object* button : list.Children()) needed += button->Size().x + list.Layout().gap;
    const float scale = std::min(1.f, mMain->Size().x / needed);
    mMain->m_Strip->SetSize(std::max(kLeastWidth, needed * scale), mMain->m_Strip->Size().y);
    list.SetScale(scale, scale);
    // The list's width is measured before scaling, so it is divided by the scale to fill the
    // strip: if 1250 is needed and 1000 available, the scale is 0.8 and the list stays 1250 wide.
    list.SetSize(mMain->m_Strip->Size().x / scale, list.Size().y);
}

bool UIClaimItemsWindow::Show(int packageCfgId, bool isCost) {
    Open(isCost).SetItemPackage(packageCfgId);
    return true;
}

void UIClaimItemsWindow::SetItemPackage(int packageCfgId) {
    const auto* package = item_package_raw::GetData(packageCfgId);
    // Nothing is queued for an unknown package. If the window was opened just for it, the call
    // scheduled in OnShow finds the queue empty and hides the window.
    if (!package) return;
    CommonItemList items;
    CollectCommonItemsFromPackage(package, items);
    SetClaimItems(std::move(items));
}

bool UIClaimItemsWindow::Show(const google::protobuf::RepeatedPtrField<protocol::Items>& items,
                              const google::protobuf::RepeatedField<int>& ships, bool isCost) {
    CommonItemList all;
    for (const protocol::Items& item : items) all.push_back(CommonItemData::CreateCommonItemData(item));
    // Ids without a row in the ship table are skipped. If nothing remains in the combined list,
    // the overload called below returns false.
    for (const int ship : ships)
        if (ship_info_raw* row = ship_info_raw::GetData(ship))
            all.push_back(std::make_shared<ShipItemData>(row, false));
    return Show(std::move(all), isCost);
}

void UIClaimItemsWindow::OnShow() {
    UIWindow::OnShow();
    Listen(ui::Stage::Instance().onUpdate, &UIClaimItemsWindow::OnUpdate);
    mMain->m_Strip->takesOnlyTaps = true;
    After(0, &UIClaimItemsWindow::PlayNext);  // hides the window if the queue is empty
    // Starts without waiting for the scheduled call, which then finds mIsPlaying set and returns.
    if (!mClaimInfoQueue.empty()) PlayNext();
}

void UIClaimItemsWindow::OnUpdate() {
    mTapsThrough -= static_cast<float>(Clock::Instance().realFrameTime);
    // Taps pass through the strip once it is half transparent and no other rewards follow.
    const bool hides = mMain->m_Strip->Alpha() > 0.5f || !mClaimInfoQueue.empty();
    // Left unchanged while a finger is down, so a touch does not change its target halfway.
    if (!ui::Touches::Instance().IsAnyDown()) mMain->m_Strip->SetTouchable(hides && mTapsThrough <= 0);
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
    // The flag has to be cleared before PlayNext is called, or that call would return at once and
    // the queue would stop.
    mMain->m_Leave->Play(1, kShownFor, Guard(this, [this] {
                             mIsPlaying = false;
                             PlayNext();
                         }));
    // Measured after SetItems, when the strip has its final width.
    mTapsThrough = TapsThroughFor(*mMain->m_Strip);
}

WINDOW(UIClaimItemsWindow, .layer = UILayerOrder::MESSAGE_BOX)
