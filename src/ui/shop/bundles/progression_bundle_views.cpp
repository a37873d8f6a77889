/*
 * Draws two kinds of reward lists and sends the player's claims to the server: one row for each
 * level, or one row for each day. Both views take the rewards from mBundle and look up the
 * player's progress through RecordOf whenever they need it, so they keep no copy of what is
 * claimed. A claim waits for the server and then redraws with Refresh. When
 * IsRechargeBundleShopRewardAllClaim finds nothing left, the view leaves through ReturnToShop. The
 * daily view also runs a timer that counts down to the next reward.
 */
#include "ui/shop/bundles/progression_bundle_views.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "protocol/shop/recharge_awards.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/toast.h"
#include "ui/lobby/UI_BundleLevel_Item.h"
#include "ui/lobby/UI_DailyProgreeionItem.h"
#include "ui/lobby/UI_DailyProgressionBundle_Main.h"
#include "ui/lobby/UI_LevelProgressionBundle_Main.h"
#include "ui/shop/bundles/bundle_shop_main_view.h"

namespace {

// The callers accept a null record and treat it as a bundle that is not bought and has nothing
// claimed.
const protocol::RechargeBundleItemInfo* RecordOf(const protocol::RechargeBundleShopActivityConfig& bundle) {
    return Service<RechargeService>().GetRechargeBundleItemInfo(static_cast<int>(bundle.activity_id()));
}

}  // namespace

// --- Rewards for levels

UILevelProgressionBundleShopSubView::UILevelProgressionBundleShopSubView() = default;

void UILevelProgressionBundleShopSubView::Init() { SellThrough(*mMain->m_Offer); }

void UILevelProgressionBundleShopSubView::OnShow() {
    BundleView::OnShow();
    mMain->m_list->ScrollToItem(0);
}

void UILevelProgressionBundleShopSubView::Refresh() {
    mMain->m_Icon->SetUrl(mConfig->bg());
    mMain->m_title->SetText(FindPublishedText(mConfig->title()));
    mMain->m_Desc->SetText(FindPublishedText(mConfig->desc1()));
    const bool isBought = TimesBought(static_cast<int>(mConfig->activity_id())) > 0;
    mMain->m_c1->SetSelectedPage(isBought ? Layout::Page_c1::bought : Layout::Page_c1::on_sale);
    mMain->m_list->Fill<lobby::UI_BundleLevel_Item>(mBundle->LevelProgressConfigs,
                                                    Guard(this, &UILevelProgressionBundleShopSubView::ItemRenderer));
    ShowOffer();
}

void UILevelProgressionBundleShopSubView::ItemRenderer(lobby::UI_BundleLevel_Item& row,
                                                       const RechargeBundle::ProgressConfig& level) {
    using Row = lobby::UI_BundleLevel_Item;
    const auto* record = RecordOf(*mConfig);
    const bool isBought = record && record->bought_times() > 0;
    // Levels are claimed one by one, so the record holds a list and not just the highest level.
    // With 5 and 15 taken, level 10 still counts as unclaimed.
    const bool isClaimed =
        record && std::ranges::count(record->sacred_level_detail_info().last_taked_progresses(), level.Progress) > 0;
    const bool isReached = static_cast<int>(Service<UserService>().Data().UserInfo.role().lv()) >= level.Progress;
    row.SetName(std::to_string(level.Progress));
    row.m_Lv->SetText(Loc("LOC_LVL", level.Progress));
    FillItems(*row.m_list, level.Rewards);
    // Claimed is tested before reached, because a claimed level would otherwise show as reached
    // again. For a player of level 12 who has claimed 5, the rows 5, 10 and 15 show claimed,
    // reached and ahead.
    row.m_c1->SetSelectedPage(isClaimed   ? Row::Page_c1::claimed
                              : isReached ? Row::Page_c1::reached
                                          : Row::Page_c1::ahead);
    // The purchase has its own controller, so a level can show as reached while the bundle is
    // still on sale.
    row.m_c2->SetSelectedPage(isBought ? Row::Page_c2::bought : Row::Page_c2::on_sale);
    row.m_Button_Claim->onClick.Add(this, [this, level] { ClaimLevel(level); });
}

// Takes level by value, because the coroutine still reads the rewards after the wait, when a
// reference from the row might be gone. If the request fails, the view stays as it is.
Task<> UILevelProgressionBundleShopSubView::ClaimLevel(RechargeBundle::ProgressConfig level) {
    const int id = static_cast<int>(mConfig->activity_id());
    RechargeService& shop = Service<RechargeService>();
    if (!co_await AskServer(shop.SendTakeRechargeBundleSacredLevelAwardReqMsg(id, level.Progress))) co_return;
    ShowRewards(level.Rewards, false);
    Refresh();
    if (shop.IsRechargeBundleShopRewardAllClaim(*mConfig)) ReturnToShop(id);
}

// Purchases of other bundles are ignored. After a purchase of this one, Refresh switches the page
// and its rows from on_sale to bought.
void UILevelProgressionBundleShopSubView::OnBought(const protocol::RechargeBundleItemInfo& record) {
    if (record.bundle_item_id() == mConfig->activity_id()) Refresh();
}

// --- Rewards for days

UIDailyProgressionBundleShopSubView::UIDailyProgressionBundleShopSubView() = default;

void UIDailyProgressionBundleShopSubView::OnShow() {
    BundleView::OnShow();
    mMain->m_list->ScrollToItem(0);
}

// Days are claimed in order, so one number is enough: 3 means that days 1 to 3 are claimed. 0
// means none, which needs the configured days to start at 1.
int UIDailyProgressionBundleShopSubView::LastDay() const {
    const auto* record = RecordOf(*mConfig);
    return record ? static_cast<int>(record->sacred_daily_detail_info().last_taked_progress()) : 0;
}

// Tells whether at least one daily refresh time has passed since the last claim. Without a record,
// or without daily details in it, the answer is false, so no day becomes ready.
bool UIDailyProgressionBundleShopSubView::HasNewPeriodBegun() const {
    const auto* record = RecordOf(*mConfig);
    return record && record->has_sacred_daily_detail_info() &&
           TimeManager::Instance().ElapsedDaysBySec(record->sacred_daily_detail_info().last_taked_time(),
                                                    mConfig->sacred_daily_refresh_take_time()) > 0;
}

void UIDailyProgressionBundleShopSubView::Refresh() {
    using Day = lobby::UI_DailyProgreeionItem;
    mMain->m_title->SetText(FindPublishedText(mConfig->title()));
    // The rows are filled again below, so the old pointer could lead to a row that now shows
    // another day. ShowDay sets it again if there is a day to wait for.
    mNextRewardItem = nullptr;
    const auto& days = mBundle->DailyProgressConfigs;
    // Takes the first day above the last claimed one, so the config must list the days in
    // ascending order. With days 1 to 7 and LastDay() at 3, nextDay is 4. After day 7 it is 0,
    // which matches no row.
    const auto next = std::ranges::find_if(days, [this](const auto& day) { return day.Progress > LastDay(); });
    const int nextDay = next == days.end() ? 0 : next->Progress;
    mMain->m_list->Fill<Day>(days,
                             Guard(this, [this, nextDay](Day& row, const auto& day) { ShowDay(row, day, nextDay); }));
    Every(1000, &UIDailyProgressionBundleShopSubView::RefreshNextRewardItem);
}

void UIDailyProgressionBundleShopSubView::ShowDay(lobby::UI_DailyProgreeionItem& row,
                                                  const RechargeBundle::ProgressConfig& day, int nextDay) {
    using Page = lobby::UI_DailyProgreeionItem::Page_c1;
    const bool isNext = day.Progress == nextDay;
    row.SetName(std::to_string(day.Progress));
    row.m_DayTips->SetText(Loc("LOC_DAY_NUM", day.Progress));
    FillItems(*row.m_list, day.Rewards);
    // With LastDay() at 3, days 1 to 3 are claimed and days from 5 on are ahead. Day 4 is ready if
    // a new period has begun, and next if the player must still wait.
    row.m_c1->SetSelectedPage(day.Progress <= LastDay() ? Page::claimed
                              : !isNext                 ? Page::ahead
                              : HasNewPeriodBegun()     ? Page::ready
                                                        : Page::next);
    // Only a day that must still wait gets a countdown. If it is ready, the pointer stays null and
    // the timer has nothing to do.
    if (isNext && !HasNewPeriodBegun()) mNextRewardItem = &row;
    row.m_Button_Claim->onClick.Add(this, [this] { ClaimDay(); });
}

// While the player waits, this rewrites only one text. When the new period begins, Refresh
// rebuilds the list and ShowDay no longer sets mNextRewardItem, so the rebuild is not repeated
// every second.
void UIDailyProgressionBundleShopSubView::RefreshNextRewardItem() {
    if (!mNextRewardItem) return;
    if (!HasNewPeriodBegun()) {
        const int64_t left = TimeManager::Instance().GetTodayLeftSec(mConfig->sacred_daily_refresh_take_time());
        mNextRewardItem->m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
        return;
    }
    Refresh();
    // The cast gives null under any other kind of parent, and the red dot is then left alone.
    if (auto* host = dynamic_cast<UIRechargeBundleShopMainView*>(Parent())) host->RefreshTabRedDot();
}

// The request carries only the bundle's id and no day, so the buttons of all rows send the same
// request and the server's record decides what LastDay() becomes.
Task<> UIDailyProgressionBundleShopSubView::ClaimDay() {
    const int id = static_cast<int>(mConfig->activity_id());
    RechargeService& shop = Service<RechargeService>();
    if (!co_await AskServer(shop.SendTakeRechargeBundleSacredDailyAwardReqMsg(id))) co_return;
    Toast::ShowLocId("LOC_SHOP_BUNDLEPURCHASE_TIP");
    Refresh();
    if (shop.IsRechargeBundleShopRewardAllClaim(*mConfig)) ReturnToShop(id);
}
