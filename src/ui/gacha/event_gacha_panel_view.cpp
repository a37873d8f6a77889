/*
 * Runs the portal panel for the pools that are not ordinary ones, on top of GachaPoolPanel.
 * ShowPool fills the panel for the pool it is given, while the button handlers read Selected() at
 * the moment of the tap. A summon must pass the checks on its item and its price before it reaches
 * SummonIfThereIsRoom.
 */
#include "ui/gacha/event_gacha_panel_view.h"

#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "services/operator_data/resident_backstage_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/event_gacha_info_panel_window.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/gacha/gacha_shop_window.h"
#include "ui/gacha/summon_checks.h"
#include "ui/lobby/UI_Button_GachaTab.h"
#include "ui/lobby/UI_Gacha_Cost.h"
#include "ui/lobby/UI_Gacha_Panel.h"

namespace {

constexpr uint32_t kYearOfSeconds = 365 * 24 * 3600;

// Measures the activity's whole length, not the time left. A pool without an activity gives false,
// and so does a length of exactly 365 days.
bool EndsWithinAYear(const ActivityInfo* activity) {
    if (!activity) return false;
    const auto& head = activity->record.activity_head();
    return head.end_time() - head.start_time() < kYearOfSeconds;
}

bool HasCertainShip(const protocol::GachaInfoRaw& gacha) {
    for (const auto& rarity : gacha.raritys())
        for (const auto* ship : PublishedGachas().GetGachaPoolInfoRaws(rarity.gacha_pool_id()))
            if (ship->certain_count() != 0) return true;
    return false;
}

}  // namespace

void UIEventGachaPanelView::Init() {
    GachaPoolPanel::Init();
    mMain->m_Button_I->onClick.Add(this, &UIEventGachaPanelView::OnInfoButtonClick);
    // The selection is read at the tap, so the shop opens for the pool selected then. On a pool
    // that is not gold the tap does nothing.
    mMain->m_shopBtn->onClick.Add(this, [this] {
        if (Selected() && Selected()->IsGoldGacha)
            UIWindowManager::Instance().ShowWindow<UIGachaShopWindow>(*Selected()->GoldGachaConfig());
    });
}

bool UIEventGachaPanelView::IsListed(const GachaItemModel& pool) const {
    return pool.PoolType() != GachaPanelViewModel::kOrdinaryPools;
}

void UIEventGachaPanelView::OnUpdateActivityList() {
    GachaPoolPanel::OnUpdateActivityList();
    // The callback is deferred through After, so it does not run inside the list update itself.
    if (mPools.empty()) After(1, [this] { onNoPoolLeft(); });
}

void UIEventGachaPanelView::SelectByConsumeItemId(int itemId) {
    SelectFirstThat(Unguarded([=](const GachaItemModel& pool) { return pool.OneSummonCostItem->CfgId() == itemId; }));
}

void UIEventGachaPanelView::SelectByActivityId(int activityId) {
    SelectFirstThat(Unguarded([=](const GachaItemModel& pool) {
        // Either of the pool's two activities may match, but a matching id counts only while that
        // activity is valid.
        for (const ActivityInfo* activity : {pool.GoldGachaActivityInfo(), pool.ColorfulGachaActivityInfo()})
            if (activity && activity->Id() == activityId && activity->IsValid()) return true;
        return false;
    }));
}

void UIEventGachaPanelView::RefreshGachaTab(lobby::UI_Button_GachaTab& tab, const GachaItemModel& pool) {
    tab.m_Picture->SetUrl(pool.GachaInfoRaw->gacha_bg());
    tab.m_Num->SetVisible(false);
    tab.m_c2->SetSelectedIndex(pool.IsWelfareGacha || pool.IsColorfulGacha ||
                               EndsWithinAYear(pool.GoldGachaActivityInfo()));
}

void UIEventGachaPanelView::ShowPool(const GachaItemModel& pool) {
    const protocol::GachaInfoRaw& gacha = *pool.GachaInfoRaw;
    OnChangeBackGroundImg(gacha.window_bg_path(), PictureLanguage(pool));
    const bool hasShop = !gacha.shop_items().empty();
    mMain->m_c4->SetSelectedIndex(hasShop);
    // The shop takes precedence: a pool with shop items gets index 0 here even if it has a certain
    // ship.
    mMain->m_c2->SetSelectedIndex(!hasShop && HasCertainShip(gacha));
    ShowGuarantee(pool);

    const bool isLimited = pool.IsColorfulGacha || pool.IsGoldGacha;
    if (isLimited || pool.IsWelfareGacha)
        mMain->m_Cost_One->m_title->SetText(Utils::ToThousand(AmountHeld(*pool.OneSummonCostItem)));
    // Limited pools hide the cost of ten but keep both summon buttons. A welfare pool keeps only
    // the single one.
    mMain->m_Cost_Ten->SetVisible(!isLimited);
    mMain->m_Summons->SetSelectedPage(pool.IsWelfareGacha ? Layout::Page_Summons::one : Layout::Page_Summons::both);
    RefreshShipPreview(*mMain->m_PanelBG->m_ShipList, gacha.id(), FeaturedShips::AsRows);
}

void UIEventGachaPanelView::OnOneSummonButtonClick() {
    if (TryShowSummonItemLacking(*Selected(), Selected()->OneSummonCostItem, ColorfulItemHint::Ways)) return;
    if (!CommonWithValueButtonController::TryShowResNotEnoughTips(Selected()->OneSummonPrice)) SummonIfThereIsRoom(1);
}

void UIEventGachaPanelView::OnTenSummonButtonClick() {
    if (CommonWithValueButtonController::TryShowResNotEnoughTips(Selected()->TenSummonPrice)) return;
    // If the item is short, TryShowSummonItemLacking runs after the tip and its result is ignored,
    // as no summon follows either way.
    if (CommonWithValueButtonController::TryShowResNotEnoughTips(Selected()->TenSummonCostItem))
        TryShowSummonItemLacking(*Selected(), Selected()->TenSummonCostItem, ColorfulItemHint::Ways);
    else SummonIfThereIsRoom(10);
}

void UIEventGachaPanelView::OnInfoButtonClick() {
    if (!Selected() || !Selected()->IsGoldGacha) return OnButtonDetailClick();
    // The window receives the GachaInfoRaw itself, which is the type that its SetData casts to.
    UIWindowManager::Instance().ShowWindow<UIEventGachaInfoPanelWindow>(*Selected()->GachaInfoRaw);
}
