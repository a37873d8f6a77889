/*
 * Shows the selected pool with its prices, texts and offers, and passes the player's taps on to
 * the proxy. A tap on a tab goes through SelectGachaTab to the proxy, whose event comes back to
 * OnGachaTabSelected and redraws the panel, so redrawing takes the same path whoever selects the
 * pool. Once a second a timer looks for pools and offers that have started or ended. Init connects
 * the buttons, and SetProxyCallback needs the proxy to be set before it connects the events and
 * timers.
 */
#include "ui/gacha/gacha_pool_panel.h"

#include "base/text.h"
#include "config/loc.h"
#include "engine/ui/stage.h"
#include "engine/ui/tap_rest.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/adverts/ad_rewarded_view.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_preview_window.h"
#include "ui/gacha/gacha_summon_play.h"
#include "ui/gacha/summon_checks.h"
#include "ui/lobby/UI_Gacha_Panel.h"

GachaPoolPanel::GachaPoolPanel() = default;

void GachaPoolPanel::Init() {
    mMain->m_TabList->onItemClick.Add(this, [this] { SelectGachaTab(mMain->m_TabList->SelectedIndex()); });
    // This and the next two buttons do nothing without a selection, which can be null after an
    // update of the list.
    mMain->m_Button_One->onClick.Add(this, [this] {
        if (Selected()) OnOneSummonButtonClick();
    });
    mMain->m_Button_Ten->onClick.Add(this, [this] {
        if (Selected()) OnTenSummonButtonClick();
    });
    mMain->m_Button_Preview->onClick.Add(this, [this] {
        if (Selected()) UIWindowManager::Instance().ShowWindow<UIGachaPreviewWindow>(Selected()->GachaInfoRaw->id());
    });
    mMain->m_PanelBG->m_Button_Close->onClick.Add(this,
                                                  [this] { mMain->m_c3->SetSelectedPage(Layout::Page_c3::closed); });
    mAdvert = &UIViewManager::Instance().CreateView<UIAdRewardedView>(mMain->m_Button_Ad);
    mAdvert->SetParent(*this, true);
    mAdvert->SetVisible(false);
}

void GachaPoolPanel::OnHideInWindow() {
    ClosePreview();
    EndShowing(*this);
}

// Begins with the steps for hiding, so that connecting again starts from the same state as the
// first time.
void GachaPoolPanel::SetProxyCallback() {
    OnHideInWindow();
    Listen(mProxy->OnGachaSuccess, &GachaPoolPanel::UpdateGachaSlotNum);
    Listen(mProxy->OnUpdateShipSlot, &GachaPoolPanel::UpdateGachaSlotNum);
    Listen(mProxy->OnItemChanged, &GachaPoolPanel::RefreshTabList);
    Listen(mProxy->OnUpdateActivityList, &GachaPoolPanel::OnUpdateActivityList);
    Listen(mProxy->OnGachaTabSelected, &GachaPoolPanel::OnGachaTabSelected);
    Listen(mProxy->OnNeedReselect, &GachaPoolPanel::SelectAnother);
    Every(1000, &GachaPoolPanel::OnTimerUpdate);
    After(1, &GachaPoolPanel::PlaceGachaScene);
}

// The list is updated first, and its event reaches this panel only if SetProxyCallback has run.
void GachaPoolPanel::TabSelect() {
    mProxy->UpdateGachaList();
    UpdateGachaSlotNum();
}

void GachaPoolPanel::UpdateGachaSlotNum() { mMain->m_ShipNumAndSlot->SetText(BerthsText()); }

void GachaPoolPanel::OnTimerUpdate() {
    // The welfare pool is exempt because its last item may be spent while the result is still on
    // show. The proxy asks for another selection once the result closes.
    if (Selected() && !Selected()->IsWelfareGacha && !mProxy->IsOnOffer(*Selected())) OnGachaExpired();
    if (mProxy->IsListOutdated()) mProxy->UpdateGachaList();
    // Reads the selection again, because the steps above may have replaced or cleared it.
    if (Selected() && !ShowOffersTimeLeft()) {
        // An offer has ended. Ignore taps for a moment, because they may be meant for this offer.
        ui::TapRest::Instance().LetRest(*mMain);
        // Selecting the same pool again rebuilds the offers, which drops the one that has ended.
        mProxy->SelectGacha(Selected());
    }
    RefreshCountDown();
}

// --- The scene

void GachaPoolPanel::OnGachaSceneLoaded() {
    if (!Selected()) return;
    GachaSummonPlay::PlaySummonIdle(Selected()->BagId);
    PlaceGachaScene();
}

void GachaPoolPanel::PlaceGachaScene() {
    // Converts the marker's corner to stage units and then applies the content scale. A place of
    // (100, 50) at scale 2 becomes (200, 100).
    const Vector2 place = mMain->m_WorldBagPos->LocalToStage(Vector2(0)) * ui::Stage::Instance().ContentScale();
    if (const auto* scene = GachaSceneManager::Instance()) scene->SetRootPositionByUI(place.x, place.y);
}

// --- The selected pool

void GachaPoolPanel::SelectGachaTab(int index) {
    // An index outside the list is ignored, so a list without a selected tab changes nothing.
    if (index < 0 || index >= std::ssize(mPools)) return;
    const Pool pool = mPools[index];
    // The tab must be set before the pool is selected, because OnGachaTabSelected scrolls to the
    // tab that is selected at that moment.
    mMain->m_TabList->SetSelectedIndex(index);
    mProxy->SelectGacha(pool);
    mMain->m_c1->SetSelectedIndex(pool->IsHasNewPlayerGachaActivity);
}

// Takes the first match in tab order. If no pool matches, the selection stays as it is.
void GachaPoolPanel::SelectFirstThat(Callback<bool(const GachaItemModel&)> isMeant) {
    for (int index = 0; index < std::ssize(mPools); ++index)
        if (isMeant(*mPools[index])) return SelectGachaTab(index);
}

// Compares the kind of item that a single summon costs, so the first of several pools with the
// same kind is selected.
void GachaPoolPanel::SelectGachaTab(protocol::ITEM_SUB_TYPE itemSubType) {
    SelectFirstThat(
        Unguarded([=](const GachaItemModel& pool) { return pool.OneSummonCostItem->ItemSubType() == itemSubType; }));
}

void GachaPoolPanel::SelectColorfulGachaTab(int itemId) {
    SelectFirstThat(Unguarded(
        [=](const GachaItemModel& pool) { return pool.IsColorfulGacha && pool.OneSummonCostItem->CfgId() == itemId; }));
}

void GachaPoolPanel::OnGachaTabSelected(const Pool& pool) {
    // The former pool's timer would otherwise announce the end of a pool that is no longer
    // selected.
    StopTimer(&GachaPoolPanel::OnGachaExpired);
    // The preview closes only when the id changes. Selecting the same pool again, as after a
    // change of items, leaves it open.
    if (std::exchange(mShownPool, pool->Id()) != pool->Id()) ClosePreview();
    ShowPrices(*pool);
    mMain->m_Name->SetText(FindPublishedText(pool->GachaInfoRaw->name()));
    mMain->m_Desc->SetText(FindPublishedText(pool->GachaInfoRaw->desc()));
    UpdateActivityTipsList(*pool);
    ShowPool(*pool);
    if (const int tab = mMain->m_TabList->SelectedIndex(); tab >= 0) mMain->m_TabList->ScrollToItem(tab, true);
    GachaSummonPlay::PlaySummonIdle(pool->BagId);
    onShowColorful(pool->IsColorfulGacha);
    mAdvert->SetAdInfo(TakesGreenAdvert(*pool) ? EAdType::Gacha_Green : EAdType::None, mProxy);
}

void GachaPoolPanel::ShowPrices(const GachaItemModel& pool) {
    // Writes the amount held and the amount needed, for example 3 / 10. The comparison picks page
    // 1 when too few are held, and page 0 when there are enough.
    const auto show = [](auto& button, lobby::UI_Gacha_Cost& line, const auto& price, const auto& item) {
        ShowSummonCosts(button, item, price);
        line.m_icon->SetUrl(item->IconPath());
        line.m_title->SetText(
            fmt::format("{} / {}", Utils::ToThousand(AmountHeld(*item)), Utils::ToThousand(item->Amount)));
        line.m_c1->SetSelectedIndex(AmountHeld(*item) < item->Amount);
    };
    show(*mMain->m_Button_One, *mMain->m_Cost_One, pool.OneSummonPrice, pool.OneSummonCostItem);
    show(*mMain->m_Button_Ten, *mMain->m_Cost_Ten, pool.TenSummonPrice, pool.TenSummonCostItem);
}

// Returns the player's language if the pool's comma-separated list names it, ignoring case, and
// otherwise an empty string.
std::string GachaPoolPanel::PictureLanguage(const GachaItemModel& pool) {
    const std::string own = LocalizationManager::Instance().CurrentLanguageStrLower();
    for (const std::string_view language : Split(pool.GachaInfoRaw->window_bg_lang(), ','))
        if (Lower(std::string(language)) == own) return own;
    return "";
}

void GachaPoolPanel::OnButtonDetailClick() {
    using Page = Layout::Page_c3;
    mMain->m_c3->SetSelectedPage(mMain->m_c3->SelectedPage() == Page::open ? Page::closed : Page::open);
}

// Tells the caller whether the preview was open, and so whether the call had any effect.
bool GachaPoolPanel::ClosePreview() {
    if (mMain->m_c3->SelectedPage() == Layout::Page_c3::closed) return false;
    mMain->m_c3->SetSelectedPage(Layout::Page_c3::closed);
    return true;
}

void GachaPoolPanel::StartGachaExpireCountdown(int64_t seconds) {
    // The timer counts in milliseconds, so 90 seconds become 90000.
    After(seconds * 1000, &GachaPoolPanel::OnGachaExpired);
}

// After selecting another pool, ignores taps for a moment, because they may be meant for the pool that has ended.
void GachaPoolPanel::SelectAnother() {
    SelectFirst();
    ui::TapRest::Instance().LetRest(*mMain);
}

void GachaPoolPanel::OnGachaExpired() {
    // The list must be updated first, so that another pool is chosen from those still on offer.
    mProxy->UpdateGachaList();
    SelectAnother();
    Toast::ShowLocId("LOC_EVENT_FINISHED_TIPS");
}

Task<> GachaPoolPanel::SummonIfThereIsRoom(int count) {
    // Holds on to the pool, since the selection may change while the player is being asked.
    const Pool pool = Selected();
    // Room is checked first, so a player without enough berths is not asked about the extra ship.
    if (TryShowNoRoomForShips(count) || !co_await PlayerRisksExtraShip(pool, count)) co_return;
    // Compares ids, not pointers, because an update of the list replaces the models even if the
    // pool goes on.
    if (!Selected() || Selected()->Id() != pool->Id()) co_return;  // the pool has ended before the player answered
    if (count == 1) mProxy->OneSummonButtonClick();
    else mProxy->TenSummonButtonClick();
}
