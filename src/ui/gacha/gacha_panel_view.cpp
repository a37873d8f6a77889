/*
 * Shows the pools that are not event pools and starts summons from them. GachaPoolPanel supplies
 * the shared behaviour, and the overrides here choose the pools, draw their tabs and background,
 * and check the costs. A summon goes ahead only after the price and the item checks pass, except
 * during the tutorial.
 */
#include "ui/gacha/gacha_panel_view.h"

#include "config/localized_units.h"
#include "items/item_kinds.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_info_panel_window.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/gacha/summon_checks.h"
#include "ui/lobby/UI_Button_GachaTab.h"
#include "ui/lobby/UI_Gacha_Panel.h"
#include "ui/tutorial/tutorial_manager.h"

void UIGachaPanelView::Init() {
    GachaPoolPanel::Init();
    mMain->m_Emblem->SetVisible(true);
    mMain->m_Button_I->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIGachaInfoPanelWindow>(); });
    mMain->m_Button_Featured->onClick.Add(this, [this] { OnButtonDetailClick(); });
}

bool UIGachaPanelView::IsListed(const GachaItemModel& pool) const {
    return pool.PoolType() != GachaPanelViewModel::kEventPools;
}

void UIGachaPanelView::SelectFirst() {
    // The choice of tab depends on the tutorial: until it is completed, the mystery shard's tab is
    // opened instead of the default.
    if (TutorialManager::Instance().IsTutorialCompleted(protocol::TutorialGacha)) SelectGachaTab(0);
    else SelectGachaTab(protocol::ItemSubMysteryShard);
}

void UIGachaPanelView::RefreshGachaTab(lobby::UI_Button_GachaTab& tab, const GachaItemModel& pool) {
    const UniversalItemData& cost = *pool.OneSummonCostItem;
    const bool countsSummons = cost.ItemType() == protocol::ITEM_TYPE_ActivityColorGacha;
    // Activity items are shown as the number of summons they pay for: 25 held at 10 each gives 2.
    // A cost of 0 gives 0, which avoids dividing by zero. Other items show the amount held.
    const int64_t count = !countsSummons ? AmountHeld(cost) : cost.Amount == 0 ? 0 : AmountHeld(cost) / cost.Amount;
    tab.m_Num->SetVisible(countsSummons || cost.ItemType() == protocol::ITEM_TYPE_Choukadaibi);
    tab.m_Num->SetText(ShortAmount(count));
    tab.m_Picture->SetUrl(pool.GachaInfoRaw->gacha_bg());
    tab.m_c2->SetSelectedIndex(pool.IsWelfareGacha || pool.IsColorfulGacha);
}

void UIGachaPanelView::ShowPool(const GachaItemModel& pool) {
    const std::string language = PictureLanguage(pool);
    // The language suffix is added only when PictureLanguage returns one. Otherwise the plain path
    // is used, without a trailing underscore.
    OnChangeBackGroundImg(pool.GachaInfoRaw->window_bg_path() + (language.empty() ? "" : "_" + language));
    mMain->m_Emblem->m_icon->SetUrl(pool.OneSummonCostItem->IconPath());
    mMain->m_c2->SetSelectedIndex(pool.IsColorfulGacha);
    if (pool.IsColorfulGacha) ShowGuarantee(pool);
    const bool hasPreview = pool.IsColorfulGacha || pool.IsWelfareGacha;
    mMain->m_Button_Featured->SetVisible(hasPreview);
    if (hasPreview) RefreshShipPreview(*mMain->m_PanelBG->m_ShipList, pool.GachaInfoRaw->id(), FeaturedShips::AsCards);
}

bool UIGachaPanelView::TryShowSummonConsumeItemNotEnoughTips(const GachaItemModel& pool) {
    return TryShowSummonItemLacking(pool, pool.OneSummonCostItem, ColorfulItemHint::Shop);
}

void UIGachaPanelView::OnOneSummonButtonClick() {
    // During the tutorial, skip the checks for missing items, because the tutorial would cover their message.
    if (GachaPanelViewProxy::IsPlayingGachaTutorial()) return (void)mProxy->OneSummonButtonClick();
    // The price is checked before the item, and each check returns true when something is lacking,
    // so at most one of them stops the summon.
    if (CommonWithValueButtonController::TryShowResNotEnoughTips(Selected()->OneSummonPrice)) return;
    if (!TryShowSummonConsumeItemNotEnoughTips(*Selected())) SummonIfThereIsRoom(1);
}

void UIGachaPanelView::OnTenSummonButtonClick() {
    if (CommonWithValueButtonController::TryShowResNotEnoughTips(Selected()->TenSummonPrice)) return;
    // The cost of ten summons decides whether to go on. The call below checks the cost of only
    // one, so its result is ignored: with one item per summon and 3 held, it finds nothing
    // lacking, yet no summon starts.
    if (CommonWithValueButtonController::TryShowResNotEnoughTips(Selected()->TenSummonCostItem))
        TryShowSummonConsumeItemNotEnoughTips(*Selected());
    else SummonIfThereIsRoom(10);
}
