// The selected pool's guarantee and active offers.
#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/resident_backstage_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_must_gain_window.h"
#include "ui/gacha/gacha_pool_panel.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/lobby/UI_Gacha_ActivityTips.h"
#include "ui/lobby/UI_Gacha_MustGain.h"
#include "ui/lobby/UI_Gacha_Panel.h"

namespace {

// The one rarity in which GuaranteedShipOf looks for a colorful pool's ship.
constexpr uint32_t kMythicRarity = 6;

// Calls `show` for each config whose activity is present and valid. Both lists must have matching
// indexes, and `activities` must not be the shorter one, since only the size of `configs` is
// checked.
void ForEachRunning(const auto& configs, const GachaActivityList& activities, auto show) {
    for (size_t i = 0; i < configs.size(); ++i)
        if (activities[i] && activities[i]->IsValid()) show(configs[i], *activities[i]);
}

// Finds the pool's featured ship and returns a copy of its entry, or an empty entry if no ship is
// marked as main.
protocol::GachaPoolInfoRaw GuaranteedShipOf(const GachaItemModel& pool) {
    protocol::GachaPoolInfoRaw found;
    for (const auto& rarity : pool.GachaInfoRaw->raritys()) {
        if (pool.IsColorfulGacha && rarity.rarity() != kMythicRarity) continue;
        const auto& ships = PublishedGachas().GetGachaPoolInfoRaws(rarity.gacha_pool_id());
        const auto featured = std::ranges::find(ships, 1u, &protocol::GachaPoolInfoRaw::is_main);
        // The entries are pointers, hence the double dereference. In other than colorful pools the
        // search goes on, so the last rarity with a featured ship wins.
        if (featured != ships.end()) found = **featured;
        // A colorful pool ends the search at its first mythic group, whether or not that group has
        // a featured ship.
        if (pool.IsColorfulGacha) break;
    }
    return found;
}

}  // namespace

void GachaPoolPanel::UpdateActivityTipsList(const GachaItemModel& pool) {
    // The entries point to countdown labels in the rows recycled below, so they must go before
    // those rows are used for other offers.
    mOffers.clear();
    ui::List& tips = *mMain->m_ActivityTipsList;
    tips.RemoveChildrenToPool();
    // Adds a row and registers its countdown, which ShowOffersTimeLeft fills in.
    const auto addTip = [&](const auto& config, ActivityInfo& activity) {
        auto& tip = dynamic_cast<lobby::UI_Gacha_ActivityTips&>(*tips.AddItemFromPool());
        tip.m_title->SetText(FindPublishedText(config->desc()));
        mOffers.push_back({&activity, tip.m_CountDown});
    };
    ForEachRunning(pool.GachaActivityConfigs, pool.ActivityInfos, addTip);
    ForEachRunning(pool.GachaExtraSummonConfigs, pool.ExtraSummonActivityInfos, addTip);
    tips.ResizeToFit();

    auto& tenTimes = *mMain->m_ActivityTips_10Times;
    // This tip is one fixed element, not a list row, so it must be hidden first and shows up only
    // if an offer is running.
    tenTimes.SetVisible(false);
    ForEachRunning(pool.TenTimesGachaMustGetConfigs, pool.TenTimesGachaMustGetActivityInfos,
                   [&](const auto& config, ActivityInfo& activity) {
                       tenTimes.SetVisible(true);
                       // The comparison serves as the page index: rarity 4 gives page 0, and any
                       // other gives page 1.
                       tenTimes.m_TenTimesRarity->SetSelectedIndex(config->rarity() != 4);
                       mOffers.push_back({&activity, tenTimes.m_CountDown});
                   });
    // Adds to mOffers without clearing it, so it has to run after the clearing above.
    UpdateMustGainList(pool);
    // Fills in the countdowns at once, so that new rows do not wait for the next tick of the
    // timer.
    ShowOffersTimeLeft();
}

void GachaPoolPanel::UpdateMustGainList(const GachaItemModel& pool) {
    ui::List& list = *mMain->m_MustGainList;
    list.RemoveChildrenToPool();
    ForEachRunning(pool.GachaExtraShipConfigs, pool.ExtraShipActivityInfos, [&](auto config, ActivityInfo& activity) {
        // Without a limit or a ship there is no progress to show, so the offer gets neither a row
        // nor a countdown.
        if (config->max_times() == 0 || config->obtain_ship_id() == 0) return;
        auto& row = dynamic_cast<lobby::UI_Gacha_MustGain&>(*list.AddItemFromPool());
        // The limit comes from the config and the progress from the player's activity. With 3
        // draws of 10, the bar stands at 3 and the text reads 3/10.
        const int times = activity.Body().activity_gacha_extra_ship().draw_times();
        row.m_title->SetText(FindPublishedText(config->desc()));
        row.m_Progress->SetMax(config->max_times());
        row.m_Progress->SetValue(times);
        row.m_icon->SetUrl(pool.OneSummonCostItem->IconPath());
        row.m_Times->SetText(fmt::format("{}/{}", times, config->max_times()));
        row.m_Ship->SetCommonItemData(ShipOnShow(config->obtain_ship_id(), false));
        // The handler runs after this method has returned, so it holds the config and bag id by
        // value and not the reference to the pool.
        row.m_Button_Info->onClick.Add(this, [config, bag = pool.BagId] {
            UIWindowManager::Instance().ShowWindow<UIGachaMustGainWindow>(
                Unguarded([=](UIGachaMustGainWindow* window) { window->SetMustGain(bag, *config); }));
        });
        mOffers.push_back({&activity, row.m_CountDown});
    });
    list.ResizeToFit();
}

// Returns false at the first offer that has ended and leaves the remaining labels as they are. The
// timer then selects the pool again, which rebuilds the rows. Without offers the result is true.
bool GachaPoolPanel::ShowOffersTimeLeft() {
    for (const auto& [activity, timeLeft] : mOffers) {
        if (!activity || !activity->IsValid()) return false;
        timeLeft->SetText(HotfixUtils::TimeToLocString(activity->EndLeftTime()));
    }
    return true;
}

void GachaPoolPanel::ShowGuarantee(const GachaItemModel& pool) {
    const ActivityInfo* activity =
        FirstValidActivity(pool.IsColorfulGacha ? pool.ColorfulGachaActivityInfoList : pool.GoldGachaActivityInfoList);
    // Cleared before the check, so that a pool without a running activity does not keep the
    // previous pool's text.
    mMain->m_ColorfullyGacha->SetText("");
    if (!activity) return;
    const protocol::GachaPoolInfoRaw ship = GuaranteedShipOf(pool);
    const protocol::ActivityGoldGachaDetail& gold = activity->Body().activity_gold_gacha();
    const auto& counters =
        pool.IsColorfulGacha ? activity->Body().activity_color_gacha().ship_certain_infos() : gold.ship_certain_infos();
    const auto counter = std::ranges::find(counters, ship.ship_id(), &protocol::ActivityShipCertainInfo::ship_id);
    // Subtracts the summons already counted for this ship from the guaranteed number. With 200
    // guaranteed and 150 counted, 50 are left, and without a counter the full 200.
    const int left = static_cast<int>(ship.certain_count()) - (counter == counters.end() ? 0 : counter->gacha_cnt());
    mMain->m_ColorfullyGacha->SetText(
        Loc(pool.IsColorfulGacha ? "LOC_GACHA_COLORFUL_GAIN_TIP" : "LOC_GACHA_GOLDPOOL_GAIN_TIP", left));
    mMain->m_ptNum->SetText(ShortAmount(gold.gain_points()));
    // Starts the timer that leads to OnGachaExpired. OnGachaTabSelected has to stop the previous
    // pool's timer before a new one is wanted.
    StartGachaExpireCountdown(activity->EndLeftTime());
}
