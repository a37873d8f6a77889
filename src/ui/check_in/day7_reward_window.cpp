/*
 * Shows the gifts of one login activity, claims the due one, and queues itself as a pop-up.
 * SetData passes the activity type to SetRewardList, which reloads the activity, the published
 * config and the claimable gift together, then draws the list and the header. The listeners from
 * OnShow repeat that when the activity or the claim progress changes. Claim and Hide share
 * mAvaClaimReward: Hide starts a claim while it is set, and Claim clears it before sending, so
 * that the second Hide can close the window.
 */
#include "ui/check_in/day7_reward_window.h"

#include "config/item_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "protocol/activity/activity.pb.h"
#include "services/activities/activity_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/check_in/day7_reward_window_data.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/item_in_loader.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Day7Reward_Item.h"
#include "ui/lobby/UI_Day7Reward_Main.h"
#include "ui/lobby/UI_Day7Reward_Skill.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

std::shared_ptr<const protocol::LoginRewardActivityConfig> PublishedGifts(protocol::ActivityType type) {
    const auto& published = BackstageDataManager::Instance().GetData<ActivityBackstageData>();
    if (const auto all = ActivityService::GetOneActivityConfig<protocol::LoginRewardActivityConfigs>(type))
        for (const auto& config : all->list())
            if (published.GetActivityInfo(config.activity_id())) return {all, &config};
    return nullptr;
}

ActivityService::CheckIn GiftsOf(protocol::ActivityType type) {
    ActivityService& activities = Service<ActivityService>();
    // Any type other than AtNewLogin gets the day-7 activity.
    return type == protocol::AtNewLogin ? activities.GetLoginRewardCheckInActivity()
                                        : activities.GetLoginDay7CheckInActivity();
}

ItemStateType StateOf(int day, const ActivityService::CheckIn& gifts) {
    if (day <= gifts.lastReceivedDay) return ItemStateType::Received;
    // Gifts become due one at a time, in order. With day 2 received and 1 day elapsed, day 3 is
    // Hint and day 4 is Normal; with 5 days elapsed, still just day 3 is due, and with 0 none is.
    const bool isDue = gifts.elapsedDayAfterLastReceived > 0 && day == gifts.lastReceivedDay + 1;
    return isDue ? ItemStateType::Hint : ItemStateType::Normal;
}

}  // namespace

void UIDay7RewardWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Frame->m_Button_Close});
}

void UIDay7RewardWindow::OnShow() {
    UIWindow::OnShow();
    ActivityService& activities = Service<ActivityService>();
    Listen(activities.OnUpdateActivityNtfMsgRsp, [this](const ActivityInfo& activity) {
        // Updates of other activities are ignored, and mActivity may be null.
        if (mActivity && activity.Id() == mActivity->Id()) SetRewardList(mType);
    });
    Listen(activities.OnActivityInfoExpired, [this](const ActivityInfo& activity) {
        if (mActivity && activity.Id() == mActivity->Id()) Hide();
    });
    Every(1000, &UIDay7RewardWindow::UpdateCountDown);
    const auto progress = [this] {
        // mType is read on each check, so the watch follows a type that SetData sets later.
        const ActivityService::CheckIn gifts = GiftsOf(mType);
        return std::pair(gifts.lastReceivedDay, gifts.elapsedDayAfterLastReceived);
    };
    Watch(progress, [this] { SetRewardList(mType); });
}

void UIDay7RewardWindow::SetData(std::any data) {
    // The pointer form of any_cast gives null for an empty value or another type instead of
    // throwing.
    const auto* given = std::any_cast<Day7RewardWindowData>(&data);
    if (!given) return LogError("Day7RewardWindowData is null!");
    SetRewardList(given->Type);
}

// --- The gifts

void UIDay7RewardWindow::SetRewardList(protocol::ActivityType type) {
    const ActivityService::CheckIn gifts = GiftsOf(type);
    mType = type;
    mActivity = gifts.activity;
    mConfig = PublishedGifts(type);
    // Cleared first, because the new list may have no due gift, and Hide would then claim the old
    // one.
    mAvaClaimReward = nullptr;
    std::vector<Day7RewardItem> items;
    if (mConfig)
        for (const auto& reward : mConfig->rewards()) {
            const int day = static_cast<int>(reward.day());
            items.push_back({day,
                             CommonItemData::CreateCommonItemData(static_cast<int>(reward.item_id()),
                                                                  static_cast<int>(reward.item_num())),
                             StateOf(day, gifts)});
            if (items.back().State == ItemStateType::Hint) mAvaClaimReward = items.back().RewardItem;
        }
    mMain->m_Panel->m_RewardList->Fill<lobby::UI_Day7Reward_Item>(items,
                                                                  Guard(this, &UIDay7RewardWindow::SetRewardItem));
    ShowHeader();
}

void UIDay7RewardWindow::SetRewardItem(lobby::UI_Day7Reward_Item& item, const Day7RewardItem& model) {
    item.m_c1->SetSelectedPageNamedLike(model.State);
    item.m_Day->SetText(Loc("LOC_DAY_NUM", model.Day));
    item.m_title->SetText(model.RewardItem ? model.RewardItem->LocalizationName() : "");
    ShowRewardIn(*item.m_Item, model.RewardItem, model.State);
    // An unknown item stops here: the tips and the click both need a real reward.
    if (!model.RewardItem) return;
    dynamic_cast<ICommonItemView&>(*item.m_Item->Content())
        .AddShowCommonItemTipsListener(&UICommonItemBaseToast::StandAbove);
    // isDue is fixed when the row is filled; a change of progress fills the rows again.
    item.onClick.Add(this, [this, isDue = model.State == ItemStateType::Hint, reward = model.RewardItem] {
        if (isDue) Claim(reward, false);
    });
}

// --- The header

void UIDay7RewardWindow::ShowHeader() {
    lobby::UI_Day7Reward_Panel& panel = *mMain->m_Panel;
    const bool hasShip = mConfig && mConfig->ship_item_id() != 0;
    panel.m_c1->SetSelectedIndex(!hasShip);
    panel.m_Background->SetUrl(mConfig ? mConfig->bg_image() : "");
    panel.m_title->SetText(mConfig ? FindPublishedText(mConfig->activity_name()) : "");
    panel.m_Desc->SetText(mConfig ? FindPublishedText(mConfig->activity_desc()) : "");
    if (hasShip) ShowShip(static_cast<int>(mConfig->ship_item_id()));
    // Shows the time at once instead of waiting for the next tick of the timer.
    UpdateCountDown();
}

void UIDay7RewardWindow::ShowShip(int shipItemId) {
    const item_raw* item = item_raw::GetData(shipItemId);
    // The gift's item leads to the ship through relate_id. If either row is missing from the
    // config, the ship part is left as it is.
    ship_info_raw* kind = item ? ship_info_raw::GetData(item->relate_id) : nullptr;
    if (!kind) return;
    lobby::UI_Day7Reward_Panel& panel = *mMain->m_Panel;
    const ShipItemData ship(kind, false);
    panel.m_ShipInformation->SetShipInfo(ship);
    panel.m_ShipIcon->SetUrl(ship.IconPath());
    const auto skills = kind->GetSkills();
    // The loop below adds a row for each skill, so the rows of an earlier call would pile up
    // without this.
    panel.m_SkillList->RemoveChildrenToPool();
    for (int i = 0; i < mConfig->ship_skills_size(); ++i) {
        auto& row = dynamic_cast<lobby::UI_Day7Reward_Skill&>(*panel.m_SkillList->AddItemFromPool());
        row.m_title->SetText(FindPublishedText(mConfig->ship_skills(i).skill_name()));
        row.m_Desc->SetText(FindPublishedText(mConfig->ship_skills(i).skill_desc()));
        // The texts come from the published config and the icons from the ship's own skills,
        // matched by position. With 4 texts and 3 skills, the fourth row has no icon.
        row.m_icon->SetUrl(
            i < std::ssize(skills) ? fmt::format("{}ShipSkillIcon/{}", GlobalDefine::UI_PATH, skills[i]->icon) : "");
    }
}

void UIDay7RewardWindow::UpdateCountDown() {
    const bool isCounting = mActivity && !mActivity->IsLongTerm();
    mMain->m_Panel->m_EndsIn->SetVisible(isCounting);
    mMain->m_Panel->m_CountDown->SetText(isCounting ? HotfixUtils::TimeToLocString(mActivity->EndLeftTime()) : "");
}

// --- Claiming

Task<> UIDay7RewardWindow::Claim(std::shared_ptr<CommonItemData> reward, bool isClosing) {
    if (!mActivity || !mActivity->IsValid()) co_return;
    // Cleared before the wait, so that a Hide during it closes the window instead of sending a
    // second request.
    mAvaClaimReward = nullptr;
    if (co_await AskServer(Service<ActivityService>().SendTakeLoginActivityAwardReqMsg(mActivity->Id())))
        UIClaimItemsWindow::Show(reward);
    if (isClosing) Hide();
}

void UIDay7RewardWindow::Hide() {
    // Claim returns without closing when the activity is not valid, so test that here and close
    // directly.
    if (mAvaClaimReward && mActivity && mActivity->IsValid()) Claim(mAvaClaimReward, true);
    else UIWindow::Hide();
}

// --- Opened automatically by the lobby

namespace {

// Checks isDue again before showing the window, because the player may have claimed the gift.
void PlanGiftPopUp(bool (ActivityService::*isDue)(), NotiPopWindowOrderType order, protocol::ActivityType type,
                   protocol::SystemFunctionType system) {
    auto& queue = NotificationPopWindowManager::Instance();
    // A pop-up that was queued earlier is taken out when its gift is no longer due.
    if (!(Service<ActivityService>().*isDue)()) return queue.Remove(order);
    queue.Add({.OrderType = order,
               .Url = UIDay7RewardWindow::Layout::kUrl,
               .Data = Day7RewardWindowData{type},
               .ExtraCondition = Unguarded([isDue, system] {
                   return (Service<ActivityService>().*isDue)() &&
                          Service<SystemUnlockService>().IsSystemUnlocked(system);
               })},
              false);
}

}  // namespace

GATHERED(ServiceManager&) {
    using namespace protocol;
    auto& activities = Service<ActivityService>();
    activities.OnPopUpsDue.Add(&activities, [] {
        // The two kinds have different order types, so removing one leaves the other queued.
        PlanGiftPopUp(&ActivityService::IsHasNewPlayerLoginRewardReceive, NotiPopWindowOrderType::Day7Reward, AtLogin,
                      SysDay7Reward);
        PlanGiftPopUp(&ActivityService::IsHasLoginRewardReceive, NotiPopWindowOrderType::LoginReward, AtNewLogin,
                      SysLoginReward);
    });
}

WINDOW(UIDay7RewardWindow, .layer = UILayerOrder::POP, .blurred = true)
