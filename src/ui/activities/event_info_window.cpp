/*
 * Shows one event's points, reward tiers and countdown, and lets the player claim the tiers.
 * SetActivity supplies the event and its config; until then the timer and the text code do
 * nothing. A click on a tier goes through OnRewardItemClick to Claim, which picks the request by
 * the event's type, and a success redraws the rewards. The config may be null, in which case
 * limits count as 0 and the reward list is empty.
 */
#include "ui/activities/event_info_window.h"

#include <algorithm>

#include "config/item_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/scroll_pane.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"
#include "ui/activities/nation_month_rules.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/common/toast.h"
#include "ui/common/widgets/public_ui_background.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_EventRewardItem.h"
#include "ui/lobby/UI_Events_Info_Main.h"
#include "ui/lobby/UI_Events_Info_Main_Layout.h"

namespace {

using TierRow = lobby::UI_EventRewardItem;
using Tier = protocol::PointsActivityConfigReward;

// The player's points in an event.
struct EarnedPoints {
    uint32_t total, today;
    // A reference to the list inside the event's message, which avoids a copy for each row. Use
    // the struct at once and do not keep it, because it is only good while that message lives.
    const google::protobuf::RepeatedField<uint32_t>& taken;
};

EarnedPoints PointsOf(const ActivityInfo& event) {
    // Generic because the two kinds of event store their progress in different message types whose
    // accessors have the same names.
    const auto read = [](const auto& detail) {
        return EarnedPoints{detail.total_get_points(), GetTodayPoint(detail), detail.taked_reward_points()};
    };
    return event.GetActivityType() == protocol::AtNationMonth ? read(event.Body().activity_nation_month())
                                                              : read(event.Body().activity_points_detail());
}

int PageOf(protocol::ActivityType type) {
    // The other types are numbered from AtPointsSecialActionDivers, which is page 0; the type with
    // the next value is page 1. A new type therefore needs a page at the matching position.
    return type == protocol::AtNationMonth ? 4 : type - protocol::AtPointsSecialActionDivers;
}

std::shared_ptr<CommonItemData> ItemOf(const Tier& tier) {  // null if the tier has no item
    // The flag picks the id and the amount together, so they come from the same pair of fields. If
    // reward_item is 0, both are taken from the in_temp_bag fields.
    const bool isForBag = tier.reward_item() != 0;
    return CommonItemData::CreateCommonItemData(
        static_cast<int>(isForBag ? tier.reward_item() : tier.in_temp_bag_reward_item()),
        static_cast<int>(isForBag ? tier.reward_num() : tier.in_temp_bag_reward_num()));
}

void ShowPicture(ui::Loader& loader, const std::shared_ptr<CommonItemData>& item) {
    if (!item) return loader.SetUrl("");
    if (item->ItemType() != protocol::ITEM_TYPE_Fragment) return loader.SetUrl(item->IconPath());
    loader.SetUrl(item->CommonItemViewUrl());
    // The loader has content only after SetUrl, and that content need not be a ship card. The cast
    // then gives null, and there is nothing to fill in.
    if (auto* card = dynamic_cast<common::UI_Button_Ship_S*>(loader.Content())) {
        card->SetCommonItemData(item);
        card->m_c1->SetSelectedIndex(21);
    }
}

}  // namespace

void UIActivityEventInfoMainWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_Bg->Load();
}

void UIActivityEventInfoMainWindow::OnShow() {
    UINavigationWindow::OnShow();
    Page().GetScrollPane()->SetShareY(0);
    Every(1000, &UIActivityEventInfoMainWindow::OnTimerUpdate);
}

LobbyCommonTopBar UIActivityEventInfoMainWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_EVENTS", Guard(this, &UIActivityEventInfoMainWindow::Back));
}

lobby::UI_Events_Info_Main& UIActivityEventInfoMainWindow::Page() const { return *mMain->m_Events_Info_Main; }

void UIActivityEventInfoMainWindow::SetActivity(ActivityInfo& activity) {
    mActivityInfo = &activity;
    Service<ActivityService>().ReadActivityEventRedDotSerialization(activity.Id());
    mActivityConfig = ActivityService::GetEventActivityInfoConfig(activity.GetActivityType(), activity.Id());
    Page().m_c1->SetSelectedIndex(PageOf(activity.GetActivityType()));
    Page().m_BgLoader->SetUrl(mActivityConfig ? mActivityConfig->bg() : "");
    // Must follow the assignments of the event and the config, because ShowTexts reads both.
    FillTexts(Guard(this, &UIActivityEventInfoMainWindow::ShowTexts));
    // Sets the countdown at once, so that it does not wait for the next tick of the timer.
    OnTimerUpdate();
}

void UIActivityEventInfoMainWindow::ShowTexts() {
    if (!mActivityInfo) return;
    const int type = mActivityInfo->GetActivityType();
    const auto& head = mActivityInfo->record.activity_head();
    // The nation is known only from the config, so without one the title is the plain name of the
    // activity.
    const bool isOfNation = type == protocol::AtNationMonth && mActivityConfig;
    Page().m_EventsName->SetText(
        Loc(fmt::format("LOC_ACTIVITY_NAME_{}", type)) +
        (isOfNation ? " · " + Loc(fmt::format("LOC_NATION_{}", mActivityConfig->nation())) : ""));
    Page().m_EventsDesc->SetText(Loc(fmt::format("LOC_ACTIVITY_DESC_{}", type)));
    Page().m_EventTime->SetText(Loc("LOC_ACTIVITY_TIME", HotfixUtils::ServerDateText(head.start_time()),
                                    HotfixUtils::ServerDateText(head.close_time())));
    ShowPoints();
    ShowRewards();
    if (type == protocol::AtNationMonth) RefreshNationMonthInfo(*Page().m_NationMonth);
}

void UIActivityEventInfoMainWindow::ShowPoints() {
    const EarnedPoints points = PointsOf(*mActivityInfo);
    const uint32_t cap = mActivityConfig ? mActivityConfig->everyday_max_num() : 0;
    // The last tier's points serve as the goal of the whole event, which relies on tiers in
    // ascending order. Tiers at 100, 300 and 900 give 900.
    const uint32_t last =
        mActivityConfig && !mActivityConfig->datas().empty() ? mActivityConfig->datas().rbegin()->point() : 0;
    Page().m_c3->SetSelectedIndex(cap != 0);
    Page().m_TodayHasPoints->SetText(fmt::format("{}/{}", Utils::ToThousand(points.today), Utils::ToThousand(cap)));
    Page().m_HasPoints->SetText(Utils::ToThousand(points.total));
    // This text sets the event's total against the last tier, such as 500 of 900. The points of
    // today are in m_TodayHasPoints.
    Page().m_TodayEarnedPoint->SetText(fmt::format("{}/{}", Utils::ToThousand(points.total), Utils::ToThousand(last)));
    ShowProgress(*Page().m_ProgressBar_Blue, points.total, last);
}

// --- Rewards

void UIActivityEventInfoMainWindow::ShowRewards() {
    // Each tier is paired with its predecessor so that its bar can cover just its own stretch.
    // Tiers at 100, 300 and 900 become (100, 0), (300, 100) and (900, 300).
    std::vector<std::pair<Tier, uint32_t>> tiers;  // second: the points needed for the previous tier
    if (mActivityConfig)
        for (const Tier& tier : mActivityConfig->datas())
            tiers.emplace_back(tier, tiers.empty() ? 0 : tiers.back().first.point());
    Page().m_RewardList->Fill<TierRow>(
        tiers, Guard(this, [this](TierRow& row, const auto& tier) { ShowReward(row, tier.first, tier.second); }));
    Page().m_RewardList->ResizeToFit();
    ShowPicture(*Page().m_LastRewardIconLoader, tiers.empty() ? nullptr : ItemOf(tiers.back().first));
}

void UIActivityEventInfoMainWindow::ShowReward(TierRow& row, const Tier& tier, uint32_t before) {
    const EarnedPoints points = PointsOf(*mActivityInfo);
    row.SetName(std::to_string(tier.point()));
    row.m_NeedPoints->SetText(Utils::ToThousand(tier.point()));
    // With 400 points, the tier at 900 that follows 300 shows 100 of 600. The comparison is needed
    // because the values are unsigned: with 200 points, 200 - 300 would wrap around to a huge
    // number instead of giving an empty bar.
    ShowProgress(*row.m_ProgressBar_Blue, points.total > before ? points.total - before : 0, tier.point() - before);
    // Claimed is tested first, since a claimed tier has normally been reached too and would
    // otherwise look claimable.
    row.m_c1->SetSelectedPage(std::ranges::count(points.taken, tier.point()) > 0 ? TierRow::Page_c1::claimed
                              : points.total >= tier.point()                     ? TierRow::Page_c1::claimable
                                                                                 : TierRow::Page_c1::short_);
    const auto item = ItemOf(tier);
    ShowPicture(*row.m_Icon, item);
    row.m_ItemNameAndNum->SetText(
        item ? Loc("LOC_ACTIVITY_REWARD_INFO", item->LocalizationName(), Utils::ToThousand(item->Amount)) : "");
    // Captures a copy of the tier, because the vector built in ShowRewards no longer exists when
    // the click comes.
    row.onClick.Add(this, [this, tier] { OnRewardItemClick(tier); });
}

// Takes the tier by value, so the coroutine owns it while it waits for the server and can still
// show the item afterwards.
Task<> UIActivityEventInfoMainWindow::OnRewardItemClick(Tier tier) {
    if (!mActivityInfo) co_return;
    // Read again at the click, because the player may have earned points or claimed the tier since
    // the row was drawn.
    const EarnedPoints points = PointsOf(*mActivityInfo);
    if (std::ranges::count(points.taken, tier.point()) > 0) co_return;
    if (points.total < tier.point()) {
        Toast::ShowLocId("LOC_ACTIVITY_POINT_NOT_ENOUGH");
        co_return;
    }
    // After a failed request the rows stay as they are, so the player can click again.
    if (!co_await Claim(tier.point())) co_return;
    ShowRewards();
    UIClaimItemsWindow::Show(ItemOf(tier));
}

// The server is told the tier by its points, the same value that the list of taken rewards holds.
// The result only says whether an answer arrived; its content is not used here.
Task<bool> UIActivityEventInfoMainWindow::Claim(uint32_t points) {
    auto& service = Service<ActivityService>();
    const uint32_t id = mActivityInfo->Id();
    if (mActivityInfo->GetActivityType() == protocol::AtNationMonth)
        co_return (co_await AskServer(service.SendTakeNationMonthRewards(id, points))).has_value();
    co_return (co_await AskServer(service.SendTakePointsActivityRewardAckMsg(id, points))).has_value();
}

void UIActivityEventInfoMainWindow::OnTimerUpdate() {
    if (!mActivityInfo) return;
    const bool isClosed = mActivityInfo->IsClosedOrEnd();
    Page().m_c2->SetSelectedIndex(isClosed);
    // A closed event counts down to the end of its rewards, an open one to its closing.
    const int64_t left = isClosed ? mActivityInfo->EndLeftTime() : mActivityInfo->CloseLeftTime();
    Page().m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
    // Once the rewards have expired, nothing is left to claim, so the window leaves. The test of
    // isClosed matters: an open event that reaches 0 should first change to the countdown for its
    // rewards.
    if (isClosed && left < 1) Back();
}

WINDOW(UIActivityEventInfoMainWindow, .fullScreen = true)
