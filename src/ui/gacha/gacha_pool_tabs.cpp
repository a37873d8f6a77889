/*
 * Builds the list of pool tabs and refreshes their marks and countdowns. OnUpdateActivityList
 * filters the proxy's pools through IsListed into mPools, fills one tab per pool, refreshes the
 * changeable parts and then restores the selection. The refresh methods pair a tab with its pool
 * by index alone, so mPools must not be reordered or shortened without filling the list again.
 */
#include "config/ads_info_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "items/item_kinds.h"
#include "services/adverts/ad_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/tasks/welfare_service.h"
#include "ui/gacha/gacha_pool_panel.h"
#include "ui/lobby/UI_Button_GachaTab.h"
#include "ui/lobby/UI_Gacha_Panel.h"

namespace {

using GachaTag = lobby::UI_Button_GachaTab::Page_c1;

// Picks one tag by priority: several offers, extra ship, extra summon, ten-summon guarantee,
// boost, none. The first match returns. One boost activity and one extra-ship activity make offers
// 2, so the tab shows the number 2 instead of either offer's own tag.
void ShowOfferTag(lobby::UI_Button_GachaTab& tab, const GachaItemModel& pool) {
    const auto show = [&](GachaTag tag, const std::string& words = "") {
        tab.m_c1->SetSelectedPage(tag);
        tab.m_Tag->SetText(words);
    };
    const int offers =
        static_cast<int>(pool.ActivityInfos.size() + pool.ExtraShipActivityInfos.size() +
                         pool.ExtraSummonActivityInfos.size() + pool.TenTimesGachaMustGetActivityInfos.size());
    if (offers > 1) return show(GachaTag::several, Loc("LOC_GACHA_ACTIVITY_MULTI_TAB_TIPS", offers));
    if (!pool.GachaExtraShipConfigs.empty()) return show(GachaTag::extra_ship, Loc("LOC_GACHA_ACTIVITY_TYPE_3"));
    if (!pool.GachaExtraSummonConfigs.empty()) return show(GachaTag::extra_summon, Loc("LOC_GACHA_ACTIVITY_TYPE_4"));
    // Returns in its first pass, so the first guarantee decides the tag: rarity 4 gets the text
    // for 4, and other rarities get the text for 5.
    for (const auto& guarantee : pool.TenTimesGachaMustGetConfigs)
        return show(GachaTag::ten_times,
                    Loc(guarantee->rarity() == 4 ? "LOC_GACHA_TEN_TIMES_TAG_4" : "LOC_GACHA_TEN_TIMES_TAG_5"));
    // Takes the first row with a nonzero value. Within a row the multiple goes before the
    // probability; rows with neither are passed over.
    for (const auto& boost : pool.GachaActivityConfigs)
        for (const auto& row : boost->datas()) {
            if (row.multiple() != 0)
                return show(GachaTag::boost, Loc("LOC_GACHA_ACTIVITY_RARITY_TAB_TIPS", row.multiple()));
            if (row.probability() != 0) return show(GachaTag::boost, Loc("LOC_GACHA_TARGETED_BOOSTS_TAG"));
        }
    show(GachaTag::none);
}

// A missing activity and an expired one give the same "finished" text, so callers need not check
// for null. Welfare pools have their own wording.
std::string PoolTimeLeft(const GachaItemModel& pool) {
    const WelfareActivityData* welfare = Service<WelfareService>().ActivityData();
    const ActivityInfo* activity = pool.IsWelfareGacha
                                       ? (welfare ? static_cast<ActivityInfo*>(welfare->ActivityInfo) : nullptr)
                                   : pool.IsColorfulGacha ? FirstValidActivity(pool.ColorfulGachaActivityInfoList)
                                                          : FirstValidActivity(pool.GoldGachaActivityInfoList);
    if (!activity || activity->isExpired)
        return Loc(pool.IsWelfareGacha ? "LOC_NOVICE_END_TIP" : "LOC_EVENT_FINISHED_TIPS");
    return Loc("LOC_TIME_LEFT", HotfixUtils::TimeToLocString(activity->EndLeftTime()));
}

}  // namespace

void GachaPoolPanel::OnUpdateActivityList() {
    mPools = mProxy->Model.GachaItemModels;
    std::erase_if(mPools, [this](const Pool& pool) { return !IsListed(*pool); });
    mMain->m_TabList->Fill<lobby::UI_Button_GachaTab>(mPools, [](lobby::UI_Button_GachaTab& tab, const Pool& pool) {
        tab.SetName(std::to_string(pool->BagId));
        tab.SetText(FindPublishedText(pool->GachaInfoRaw->tab_name()));
        tab.m_Desc->SetText(FindPublishedText(pool->GachaInfoRaw->tab_desc()));
        tab.SetIcon(pool->OneSummonCostItem->IconPath());
        ShowOfferTag(tab, *pool);
    });
    RefreshTabList();
    // Comes after RefreshTabList because it reads the page of m_c2, which a derived class may
    // change in RefreshGachaTab.
    RefreshCountDown();
    if (Selected()) SelectGachaTab(Selected()->TabIndex);
    else SelectFirst();
}

// The index must be that of an existing tab. The cast to a reference throws std::bad_cast if the
// item is of another type.
lobby::UI_Button_GachaTab& GachaPoolPanel::TabAt(int index) const {
    return dynamic_cast<lobby::UI_Button_GachaTab&>(*mMain->m_TabList->ItemAt(index));
}

void GachaPoolPanel::RefreshTabList() {
    for (int index = 0; index < std::ssize(mPools); ++index) {
        const bool hasAdvert = TakesGreenAdvert(*mPools[index]) && Service<AdService>().IsShowGachaGreenHint();
        TabAt(index).m_ShowRedPoint->SetSelectedIndex(hasAdvert);
        RefreshGachaTab(TabAt(index), *mPools[index]);
    }
}

// True if the advert's first parameter is the id of the item that one summon costs. A missing
// advert or an empty parameter list gives false.
bool GachaPoolPanel::TakesGreenAdvert(const GachaItemModel& pool) {
    const ads_info_raw* advert = ads_info_raw::GetData(static_cast<int>(EAdType::Gacha_Green));
    return advert && !advert->ads_params.empty() && advert->ads_params[0] == pool.OneSummonCostItem->CfgId();
}

void GachaPoolPanel::RefreshCountDown() {
    for (int index = 0; index < std::ssize(mPools); ++index)
        if (TabAt(index).m_c2->SelectedPage() == lobby::UI_Button_GachaTab::Page_c2::limited)
            TabAt(index).m_CountDown->SetText(PoolTimeLeft(*mPools[index]));
}
