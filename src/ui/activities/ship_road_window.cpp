/*
 * Shows a road of rewards on a scrolling map, where the player opens positions with points or
 * keys. SetActivity supplies the road, and Refresh redraws everything from its progress and
 * config; it runs again when points arrive and after each answer to an unlock. A tap on a position
 * leads to a confirmation in another window, whose callback comes back here to send the request.
 * The map items hold plain pointers into the config, so the config they were filled from must stay
 * alive while they or a pending confirmation use it.
 */
#include "ui/activities/ship_road_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/markup.h"
#include "engine/ui/packages.h"
#include "engine/ui/scroll_pane.h"
#include "items/common_item_data.h"
#include "items/ship_item_data.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "scenes/lobby_scene_view.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"
#include "ui/activities/numbered_pictures.h"
#include "ui/activities/ship_road_help_window.h"
#include "ui/activities/ship_road_story_window.h"
#include "ui/bag/get_item_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/common/widgets/public_ui_background.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_info_window.h"
#include "ui/lobby/UI_ShipRoad_Amount.h"
#include "ui/lobby/UI_ShipRoad_Main.h"
#include "ui/lobby/UI_ShipRoad_Map.h"
#include "ui/lobby/UI_ShipRoad_MapTile.h"
#include "ui/lobby/UI_ShipRoad_Rewards_Item.h"
#include "ui/lobby/UI_ShipRoad_Target.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/shop/bundles/bundle_advertise_window.h"

namespace {

using PositionItem = lobby::UI_ShipRoad_Rewards_Item;

constexpr float kDesignHeight = 864;  // map height on which the configured positions are based

const protocol::ActivityShipRoadDetail& ProgressOf(const ActivityInfo& road) { return road.Body().ship_road_detail(); }

const item_raw* RowOf(uint32_t itemId) { return item_raw::GetData(static_cast<int>(itemId)); }

std::string NameOf(uint32_t itemId) { return CommonItemData(0, static_cast<int>(itemId), 1).LocalizationName(); }

// An unknown item leaves the icon as it was, but the amount is still updated.
void ShowAmount(lobby::UI_ShipRoad_Amount& counter, uint32_t itemId, uint32_t amount) {
    if (const item_raw* row = RowOf(itemId)) counter.m_icon->SetUrl(row->IconPath());
    counter.m_title->SetText(LongAmount(amount));
}

// Takes the ids and the callback by value, as it goes on after the caller has returned. onAnswer
// receives false if the request fails.
Task<> AskToUnlock(Tracked&, uint32_t activityId, uint32_t position, Callback<void(bool)> onAnswer) {
    onAnswer((co_await AskServer(Service<ActivityService>().SendUnlockShipRoadActivityPosReqMsg(activityId, position)))
                 .has_value());
}

}  // namespace

void UIActivityEventInfoShipRoadWindows::Init() {
    UINavigationWindow::Init();
    mMain->m_Bg->Load();
    mTopBar.SetLocId("LOC_EVENTS", Guard(this, &UIActivityEventInfoShipRoadWindows::Back));
    UILobbyTopBarWindow::RegisterShowInfo(mUrl, Guard(this, &UIActivityEventInfoShipRoadWindows::ShowHelp));
    mMain->m_HasShipPointNum->onClick.Add(this, &UIActivityEventInfoShipRoadWindows::OnPointsClick);
}

void UIActivityEventInfoShipRoadWindows::OnShow() {
    UINavigationWindow::OnShow();
    Listen(Service<ActivityService>().UpdateShipRoadActivityPointsNtfMsgRsp,
           &UIActivityEventInfoShipRoadWindows::Refresh);
    Every(1000, &UIActivityEventInfoShipRoadWindows::OnTimerUpdate);
    // Does nothing until SetActivity has supplied a road; SetActivity then refreshes by itself.
    Refresh();
}

void UIActivityEventInfoShipRoadWindows::SetActivity(ActivityInfo& activityInfo) {
    mActivityInfo = &activityInfo;
    // Must come before the red dot is marked as read below, since the story is shown only while
    // the road still counts as new.
    TryShowStory();
    Service<ActivityService>().ReadActivityEventRedDotSerialization(activityInfo.Id());
    Refresh();
    // Needs the items and states that Refresh has just set.
    ScrollToNextPosition();
}

void UIActivityEventInfoShipRoadWindows::TryShowStory() {
    if (!Service<ActivityService>().IsHasNewActivityEventRedDot(*mActivityInfo)) return;
    const auto config = ActivityService::GetShipRoadActivityInfoConfig(mActivityInfo->Id());
    // A story needs both line counts and pictures; with either missing, the road opens without
    // one.
    if (!config || config->story_text_num().empty() || config->story_bg().empty()) return;
    UIWindowManager::Instance().ShowWindow<UIShipRoadStoryWindow>(mActivityInfo->Id());
}

void UIActivityEventInfoShipRoadWindows::ShowHelp() const {
    // The copy of mActivityConfig shares ownership, so the pointer given to the help window is
    // valid even if Refresh has replaced the config by then.
    UIWindowManager::Instance().ShowWindow<UIHelpShipRoadWindow>(
        Unguarded([config = mActivityConfig](UIHelpShipRoadWindow* help) { help->SetActivity(config.get()); }));
}

void UIActivityEventInfoShipRoadWindows::OnTimerUpdate() {
    ShowTimeLeft();
    // Leaves the window once less than one second remains until the end, which comes after the
    // close.
    if (mActivityInfo && mActivityInfo->EndLeftTime() < 1) Back();
}

// --- Content

void UIActivityEventInfoShipRoadWindows::ShowTimeLeft() {
    if (!mActivityInfo) return;
    // Two countdowns run here: to the close, after which points can no longer be earned, and to
    // the end, when the road disappears.
    mMain->m_EndCountDownTips->SetText(
        Loc("LOC_SHIPROAD_COUNTDOWN_END", HotfixUtils::TimeToLocString(mActivityInfo->CloseLeftTime())));
    mMain->m_CloseCountDown->SetText(HotfixUtils::TimeToLocString(mActivityInfo->EndLeftTime()));
    mMain->m_c1->SetSelectedIndex(mActivityInfo->IsClosedOrEnd());
}

void UIActivityEventInfoShipRoadWindows::Refresh() {
    if (!mActivityInfo) return;
    ShowTimeLeft();
    const auto config = ActivityService::GetShipRoadActivityInfoConfig(mActivityInfo->Id());
    // If the config is missing, the window keeps its previous content, and only the countdowns are
    // updated.
    if (!config) return;
    mActivityConfig = config;
    mTopBar.SetTitle(ui::WithoutMarkup(config->name()));
    mMain->m_Desc->SetText(config->desc());
    ShowAmounts();
    ShowTargets();
    ShowMap();
    ShowPositions();
}

void UIActivityEventInfoShipRoadWindows::ShowAmounts() {
    const auto& progress = ProgressOf(*mActivityInfo);
    ShowAmount(*mMain->m_HasKeyNum, mActivityConfig->need_key_id(), progress.left_key_num());
    ShowAmount(*mMain->m_HasShipPointNum, mActivityConfig->need_point_id(), progress.left_points());
    mMain->m_EndDesc->SetText(Loc("LOC_SHIP_ROAD_CLOSE_TIPS", NameOf(mActivityConfig->need_point_id())));
}

// Fills one row per kind of task that gives points. Target 2, for example, takes its text from
// LOC_SHIP_ROAD_TARGET_2, and a tap lists the ways to fulfil that target.
void UIActivityEventInfoShipRoadWindows::ShowTargets() {
    using Target = lobby::UI_ShipRoad_Target;
    mMain->m_TargetList->Fill<Target>(mActivityConfig->target(),
                                      Guard(this, [this](Target& row, const uint32_t& target) {
                                          row.SetText(Loc(fmt::format("LOC_SHIP_ROAD_TARGET_{}", target)));
                                          // Copies the target, because the reference is a
                                          // parameter of the fill callback and the tap comes
                                          // later.
                                          row.onClick.Add(this, [this, target] {
                                              UIWindowManager::Instance().ShowWindow<UIGetItemWindow>(
                                                  Unguarded([config = mActivityConfig, target](UIGetItemWindow* ways) {
                                                      ways->SetShipRoad(config.get(), target);
                                                  }));
                                          });
                                      }));
    mMain->m_TargetList->ResizeToFit();
}

void UIActivityEventInfoShipRoadWindows::ShowMap() {
    using Tile = lobby::UI_ShipRoad_MapTile;
    ui::List& tiles = *mMain->m_Map->m_MapList;
    // The config holds one address for the whole map, which is expanded into one tile per number.
    // Without a number in brackets, the map has no tiles.
    tiles.Fill<Tile>(NumberedPictures(mActivityConfig->map()),
                     Unguarded([](Tile& tile, const std::string& url) { tile.m_icon->SetUrl(url); }));
    tiles.ResizeToFit();
}

// Matches the number of items to the number of rewards and reuses those that exist: from 12
// rewards to 9, the last three items are removed, and from 9 to 12, three are added. Item i then
// shows reward i.
void UIActivityEventInfoShipRoadWindows::ShowPositions() {
    while (std::ssize(mPointRewardItems) > mActivityConfig->reward_data_size()) {  // the previous road had more rewards
        mPointRewardItems.back()->Dispose();
        mPointRewardItems.pop_back();
    }
    while (std::ssize(mPointRewardItems) < mActivityConfig->reward_data_size()) {
        mPointRewardItems.push_back(ui::CreateAs<PositionItem>(PositionItem::kUrl));
        mPointRewardItems.back()->SetPivot(0.5f, 0.5f, true);
        mMain->m_Map->AddChild(mPointRewardItems.back());
    }
    for (int i = 0; i < mActivityConfig->reward_data_size(); ++i)
        ShowPosition(*mPointRewardItems[i], mActivityConfig->reward_data(i));
}

void UIActivityEventInfoShipRoadWindows::ShowPosition(PositionItem& item, const Position& position) {
    const bool isForKeys = IsOpenedWithKeys(position);
    // A position opened with keys shows no reward. OnRewardPointClick relies on the null stored
    // here to choose the dialog for keys.
    const Item reward = isForKeys ? nullptr : RewardOf(position);
    // Points into mActivityConfig. Refresh replaces the config and then calls ShowPositions, which
    // renews this pointer in each item.
    item.data = &position;
    item.SetName(std::to_string(position.position_id()));
    // The configured y is for a map 864 high. Half of the difference is added to keep the road
    // centred: at a height of 1064, a y of 300 becomes 400.
    item.SetPosition(static_cast<float>(position.x()),
                     (mMain->Height() - kDesignHeight) * 0.5f + static_cast<float>(position.y()));
    // OnRewardPointClick converts the index of this page back to EPointState, so the pages must
    // have the same order as the values of the enum.
    item.m_c1->SetSelectedPageNamedLike(GetPointRewardState(position));
    item.m_PositionType->SetSelectedIndex(isForKeys);
    item.m_HasReward->SetSelectedIndex(reward != nullptr);
    const item_raw* cost = RowOf(isForKeys ? mActivityConfig->need_key_id() : mActivityConfig->need_point_id());
    item.m_CostIcon->SetUrl(cost ? cost->IconPath() : "");
    item.m_CostNum->SetText(LongAmount(isForKeys ? position.unlock_key_num() : position.need_points_num()));
    item.m_Reward->SetUrl(reward ? reward->CommonItemViewUrl() : "");
    item.m_Reward->data = reward;
    // The loaded content may be no item view, for example when the position has no reward.
    if (auto* view = dynamic_cast<ICommonItemView*>(item.m_Reward->Content())) {
        view->SetCommonItemData(reward);
        view->SetCommonItemTipsType(CommonItemTipsType::None);
    }
    item.onClick.Add(this, &UIActivityEventInfoShipRoadWindows::OnRewardPointClick);
}

// Takes the first source that is filled: the normal reward, then the one for the temporary bag,
// then keys. A pair holds an item id and an amount, so [501, 3] means three of item 501; a list of
// another length is skipped. Returns null if the position gives nothing.
UIActivityEventInfoShipRoadWindows::Item UIActivityEventInfoShipRoadWindows::RewardOf(const Position& position) const {
    for (const auto* pair : {&position.reward(), &position.reward_in_temp_bag()})
        if (pair->size() == 2)
            return CommonItemData::CreateCommonItemData(static_cast<int>((*pair)[0]), static_cast<int>((*pair)[1]));
    if (position.reward_key_num() == 0) return nullptr;
    return CommonItemData::CreateCommonItemData(static_cast<int>(mActivityConfig->need_key_id()),
                                                static_cast<int>(position.reward_key_num()));
}

void UIActivityEventInfoShipRoadWindows::ScrollToNextPosition() {
    // Takes the first position in config order that is neither locked nor purchased and puts it in
    // the middle: at x 1500 in a window 1200 wide, the map scrolls to 900. If there is none, the
    // map stays where it is.
    for (const PositionItem* item : mPointRewardItems)
        if (item->m_c1->SelectedPage() == PositionItem::Page_c1::NotEnoughTokens ||
            item->m_c1->SelectedPage() == PositionItem::Page_c1::EnoughTokens)
            return mMain->m_Map->GetScrollPane()->SetPosition({item->X() - mMain->Width() / 2, 0});
}

EPointState UIActivityEventInfoShipRoadWindows::GetPointRewardState(const Position& configReward) const {
    // The leading :: selects the free function; without it, the name would refer to this method.
    return ::GetPointRewardState(*mActivityInfo, configReward);
}

// --- Taps

void UIActivityEventInfoShipRoadWindows::OnRewardPointClick(ui::EventContext& context) {
    const auto* item = dynamic_cast<const PositionItem*>(context.sender);
    if (!item || !mActivityInfo) return;
    // This is the state as last drawn. The confirmations below determine it again before they act.
    const auto state = static_cast<EPointState>(item->m_c1->SelectedIndex());
    const Position& position = *std::any_cast<const Position*>(item->data);
    // This form of any_cast returns null instead of throwing if the data holds no Item.
    const auto* reward = std::any_cast<Item>(&item->m_Reward->data);
    if (state == EPointState::Purchased) return;
    // Comes before the check for locked positions, so the player can look at a ship that can't be
    // unlocked yet. Its confirmation then shows the message about the lock.
    if (reward && *reward && (*reward)->ItemType() == protocol::ITEM_TYPE_Ship)
        return HandleShipPointClicked(*reward, position, state);
    if (state == EPointState::Locked) return Toast::ShowLocId("LOC_SHIP_ROAD_LOCKED_TIPS");
    if (reward && *reward) HandlerNonShipItemPointClicked(*reward, position, state);
    else HandleNonItemPointClicked(position);
}

void UIActivityEventInfoShipRoadWindows::HandleShipPointClicked(const Item& item, const Position& configReward,
                                                                EPointState) {
    // Runs when the player confirms, perhaps long after the tap. The captured config is not used
    // directly: it keeps alive the object that configReward refers to, even if Refresh has loaded
    // another one.
    const auto confirm = Guard(this, [this, item, &configReward, config = mActivityConfig] {
        const auto closeShip = [] {
            if (auto* shown = UIWindowManager::Instance().GetWindow<UIShipInfoWindow>()) shown->CloseWindow();
        };
        // The state is read again, because points may have arrived or the position may have been
        // unlocked while the ship was on display.
        switch (GetPointRewardState(configReward)) {
            case EPointState::EnoughTokens:
                return Unlock(configReward, Unguarded([item, closeShip](bool isUnlocked) {
                                  // Closes the ship window after a failed request too; only the
                                  // claim window depends on success.
                                  closeShip();
                                  if (isUnlocked) UIClaimItemsWindow::Show(item);
                              }));
            // Here the ship window closes only when the player follows one of the ways to get
            // points.
            case EPointState::NotEnoughTokens: return OnMissingTokens(Unguarded(closeShip));
            case EPointState::Locked: return Toast::ShowLocId("LOC_SHIP_ROAD_LOCKED_TIPS");
            case EPointState::Purchased: return;
        }
    });
    // configReward stays valid in this callback because confirm, captured with it, holds the
    // config.
    UIShipInfoWindow::Show(std::dynamic_pointer_cast<ShipItemData>(item),
                           Guard(this, [this, &configReward, confirm](UIShipInfoWindow* window) {
                               if (!mActivityInfo) return;
                               window->SetShipInfoWindowShipRoad(*mActivityInfo, mActivityConfig, configReward,
                                                                 confirm);
                               UILayerManager::Instance().SetLayerVisible(UILayerOrder::POP, true);
                           }));
}

void UIActivityEventInfoShipRoadWindows::HandlerNonShipItemPointClicked(const Item& item, const Position& configReward,
                                                                        EPointState) {
    // Captures the config for the same reason as the confirmation for ships: configReward is a
    // reference into it.
    const auto confirm = Guard(this, [this, item, &configReward, config = mActivityConfig] {
        const auto closeTips = [] { UIWindowManager::Instance().HideWindow<UIItemBuyTipsWindow>(); };
        switch (GetPointRewardState(configReward)) {
            case EPointState::EnoughTokens:
                return Unlock(configReward, Unguarded([item, closeTips](bool isUnlocked) {
                                  closeTips();
                                  if (isUnlocked) UIClaimItemsWindow::Show(item);
                              }));
            case EPointState::NotEnoughTokens:
                OnMissingTokens({});
                // After the close, OnMissingTokens offers a bundle or shows a message, and the
                // tips stay open. Before it, they make way for the list of ways to get points.
                if (!mActivityInfo->IsCloseNotEnd()) closeTips();
                return;
            // The position has been purchased or locked since the tips opened, so there is nothing
            // to send.
            default: return;
        }
    });
    UIWindowManager::Instance().ShowWindow<UIItemBuyTipsWindow>(
        Guard(this, [this, item, &configReward, confirm](UIItemBuyTipsWindow* tips) {
            if (!mActivityInfo) return;
            tips->SetShipRoad(ProgressOf(*mActivityInfo), *mActivityConfig, configReward, item);
            tips->OnClickShipRoadListener = confirm;
        }));
}

// Handles positions for which ShowPosition stored no reward, such as those opened with keys. There
// is no item to present, so a message box asks for confirmation and success is reported by a
// toast.
void UIActivityEventInfoShipRoadWindows::HandleNonItemPointClicked(const Position& configReward) {
    const auto confirm = Guard(this, [this, &configReward, config = mActivityConfig] {
        Unlock(configReward, Unguarded([](bool isUnlocked) {
                   if (isUnlocked) Toast::ShowLocId("LOC_SHIP_ROAD_UNLOCK_TIPS");
               }));
    });
    const item_raw* key = RowOf(mActivityConfig->need_key_id());
    const auto needed = static_cast<int>(configReward.unlock_key_num());
    // Compares the keys left at the time of the tap: with 2 left and 3 needed, this is false.
    const bool isEnough = ProgressOf(*mActivityInfo).left_key_num() >= configReward.unlock_key_num();
    CommonMessageBoxData()
        .SetBuyMessageBox("LOC_SHIP_ROAD_UNLOCK_TITLE", "LOC_SHIP_ROAD_UNLOCK_DESC", confirm)
        .Show(Unguarded([key, needed, isEnough](UICommonMessageBox* box) {
            // Without a config row for the key, the button keeps the text it had.
            if (key) box->SetBuyConfirmButtonText("LOC_UNLOCK", *key, needed, isEnough);
        }));
}

// Shows how to get more points: while the road is active, the player can earn them; afterwards, only buy them.
void UIActivityEventInfoShipRoadWindows::OnMissingTokens(Callback<void()> beforeJump) {
    // This branch ignores beforeJump, as it doesn't open the list of ways.
    if (mActivityInfo->IsCloseNotEnd()) {
        if (!TryOfferBundle()) Toast::ShowLocId("LOC_EVENT_FINISHED_TIPS");
        return;
    }
    UIWindowManager::Instance().ShowWindow<UIGetItemWindow>(
        Unguarded([config = mActivityConfig, beforeJump](UIGetItemWindow* ways) {
            ways->SetShipRoad(config.get(), 0);
            ways->SetBeforeJumpListener(beforeJump);
        }));
}

// Returns false if no bundle is on offer, so that the caller can show its own message instead.
bool UIActivityEventInfoShipRoadWindows::TryOfferBundle() {
    const auto bundle = Service<ActivityService>().GetCurShipRoadBundleInfo();
    if (bundle) ShowBundleWindow(bundle);
    return bundle != nullptr;
}

void UIActivityEventInfoShipRoadWindows::OnPointsClick() {
    // The config supplies the name of the points for the message, so a tap before it is loaded
    // does nothing.
    if (!mActivityConfig || TryOfferBundle()) return;
    UIToast::ShowMessage(Loc("LOC_NO_SHIP_ROAD_BUNDLE_TIPS", NameOf(mActivityConfig->need_point_id())));
}

// Redraws the map before onAnswer runs, so the position is up to date when a claim window opens
// over it. Both happen after a failure too, with isUnlocked false. Only the id of the position is
// sent along, so the request doesn't depend on the reference.
void UIActivityEventInfoShipRoadWindows::Unlock(const Position& position, Callback<void(bool isUnlocked)> onAnswer) {
    AskToUnlock(mUnlocking, mActivityInfo->Id(), position.position_id(), Guard(this, [this, onAnswer](bool isUnlocked) {
                    Refresh();
                    onAnswer(isUnlocked);
                }));
}

GATHERED(ServiceManager&) {
    auto& activities = Service<ActivityService>();
    // The handler uses nothing from the window, so gained points are shown even while the road
    // isn't open. In the lobby the scene displays them; elsewhere the claim window does.
    activities.OnShipRoadPointsGained.Add(&activities, [](const std::shared_ptr<CommonItemData>& points) {
        if (auto* lobby = LobbySceneView::Current()) lobby->ShowGained(points);
        else UIClaimItemsWindow::Show(points);
    });
}

WINDOW(UIActivityEventInfoShipRoadWindows, .fullScreen = true)
