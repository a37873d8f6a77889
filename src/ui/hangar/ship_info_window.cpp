/*
 * Runs the page around one ship and the button that buys or summons it. SetShip fills the panels
 * and, if loading is wanted, puts the model on the stage; the setters for gacha, sale and ship
 * road choose the button and its data. With a gacha pool the window holds one or two ships, and
 * SelectShip switches between them through SetShip. What the setters chose lasts until OnHide,
 * which drops listeners, pool, ships and activity, so they must be called again for each showing.
 */
#include "ui/hangar/ship_info_window.h"

#include <algorithm>

#include "config/item_raw.h"
#include "config/localized_units.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "net/system_event_manager.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "scenes/scene_cameras.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/activities/activity_service.h"
#include "services/activities/ship_road_point_state.h"
#include "services/bag/universal_bag_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_panel_view_model.h"
#include "ui/gacha/portal_window.h"
#include "ui/gacha/summon_checks.h"
#include "ui/lobby/UI_ShipInfo_ExtraShip.h"
#include "ui/lobby/UI_ShipInfo_Main.h"
#include "ui/market/market_window.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// Copies the listener, because it may hide the window, which destroys the original during the call.
void RunCopy(Callback<void()> listener) { listener(); }

}  // namespace

UIShipInfoWindow::UIShipInfoWindow() = default;

void UIShipInfoWindow::Show(Ship ship, Callback<void(UIShipInfoWindow*)> onShown) {
    // Copies the ship and onShown, so the lambda does not depend on the arguments of Show. onShown
    // comes last and can therefore replace the button or the ship set here.
    const auto setUp = [=](UIShipInfoWindow* window) {
        window->SendPopUpsAside();
        window->SetShip(ship, true, false);
        onShown(window);
    };
    UIWindowManager::Instance().NavToShowWindow<UIShipInfoWindow>(Unguarded(setUp));
}

void UIShipInfoWindow::SendPopUpsAside() {
    for (UIWindow* popUp : UIWindowManager::Instance().GetVisiblePopWindows(UILayerOrder::POP)) {
        // A pop-up that something else already covered is not remembered, so OnHide uncovers only
        // those that this window covered.
        if (popUp->IsCovered()) continue;
        popUp->SetCovered(true);
        mStepAside.push_back(popUp);
    }
}

LobbyCommonTopBar UIShipInfoWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_PAGE_TITLE", Guard(this, &UIShipInfoWindow::Back));
}

lobby::UI_ShipInfoBase& UIShipInfoWindow::Panel() const { return *mMain->m_ShipInfo; }

void UIShipInfoWindow::Init() {
    UINavigationWindow::Init();
    Panel().BelongTo(*this);
    Panel().m_Buy->SetDisableShowNotEnoughTips(true);
    Panel().m_Buy->onClick.Add(this, [this] { RunCopy(OnClickMarketBuyButtonListener); });
    Panel().m_Summon->m_Button->onClick.Add(this, [this] {
        // A click is ignored while the ship or its scene is loading. If SetGacha was told not to
        // load the ship, mOnStage says nothing about it, and the click passes at once.
        if (!mWillLoadShip || !mOnStage.IsLoading()) RunCopy(OnClickSummonButtonListener);
    });
    Panel().m_Button_Left->onClick.Add(this, [this] { SelectShip(mShipSelectIndex - 1); });
    Panel().m_Button_Right->onClick.Add(this, [this] { SelectShip(mShipSelectIndex + 1); });
    Panel().ShowArrows(0, 0);
    mOnStage.onShipLoaded = Guard(this, &UIShipInfoWindow::OnShipLoaded);
    // Ends the pause that LoadShip may have started for ships from SetGacha.
    mOnStage.onSceneLoaded = [] { AutoCameraSwitcher::Pause = false; };
}

void UIShipInfoWindow::OnShow() {
    UINavigationWindow::OnShow();
    SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::SHOW_SHIPINFO_WINDOW});
    // Restores the defaults that SetGacha may have changed in an earlier showing. Otherwise a ship
    // shown later without a pool might not be loaded.
    mWillLoadShip = true;
    isGacha = false;
    ShipOnStage::LetPlayerTurnHer(true);
    if (auto* stage = LobbyShipCameraController::Instance()) stage->ResetCamera(0);
    // Both handlers may run in any showing: ShowSummonCost returns at once without a pool, and
    // RefreshShipRoadView without an activity.
    Listen(Service<UniversalBagService>().onChangedItemRsp, [this] { ShowSummonCost(true); });
    Listen(Service<ActivityService>().UpdateShipRoadActivityPointsNtfMsgRsp, &UIShipInfoWindow::RefreshShipRoadView);
}

void UIShipInfoWindow::OnHide() {
    UINavigationWindow::OnHide();
    if (auto* scene = GachaSceneManager::Instance()) scene->ClearShips();
    ShipOnStage::PutAway();
    ShipOnStage::LetPlayerTurnHer(false);
    // onClose is not cleared with the others, because OnFadeOutCompleted still has to take and
    // call it.
    OnClickMarketBuyButtonListener = OnClickSummonButtonListener = nullptr;
    OnShipUpdate = nullptr;
    ShowNoButton();
    Panel().ShowArrows(0, 0);
    ClaimShipFromType = ::ClaimShipFromType::None;
    mGachaShips.clear();
    gachaItemModel = nullptr;
    mActivityInfo = nullptr;
    // The exchange empties the list before the loop, so the next showing starts with none. Pop-ups
    // that have gone or were hidden in the meantime are skipped.
    for (UIWindow* popUp : std::exchange(mStepAside, {}))
        if (popUp && popUp->Visible()) popUp->SetCovered(false);
    SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::HIDE_SHIPINFO_WINDOW});
}

// The member is emptied before the call, so the callback runs once per assignment, and a new
// onClose that it sets is not lost.
void UIShipInfoWindow::OnFadeOutCompleted() { std::exchange(onClose, nullptr)(); }

void UIShipInfoWindow::Back() {
    // The origin is copied, because OnHide resets ClaimShipFromType. Fusion and Fragment matter
    // only if the page returned to is the portal; Market opens the market from whichever page that
    // is.
    const auto onBack = Unguarded([from = ClaimShipFromType](UINavigationWindow* page) {
        auto* portal = dynamic_cast<UIPortalWindow*>(page);
        if (portal && from == ::ClaimShipFromType::Fusion) portal->ShowFusion();
        if (portal && from == ::ClaimShipFromType::Fragment) portal->ShowByFragmentItemId(0);
        if (from == ::ClaimShipFromType::Market) UIWindowManager::Instance().NavToShowWindow<UIMarketWindow>();
    });
    UIWindowManager::Instance().NavBackShowWindowFromWindow(*this, onBack);
}

// --- The ship

void UIShipInfoWindow::SetShip(const Ship& shipItemData, bool showAttrTips, bool showAttrDetail) {
    mShipItemData = shipItemData;
    Panel().SetShip(shipItemData, showAttrTips, showAttrDetail);
    Panel().m_Lv->SetText(Loc("LOC_LV_WITH_NUM", shipItemData->LevelRankAttribute().Level()));
    // Without loading only the panels change, and the stage is left as it is.
    if (mWillLoadShip) LoadShip();
}

void UIShipInfoWindow::LoadShip() {
    if (auto* stage = LobbyShipCameraController::Instance()) stage->SetShipCameraPosition(ShipCameraPosType::Left);
    // mGachaShips is filled only between SetGacha and OnHide, so the automatic camera pauses for
    // those ships and runs for others.
    AutoCameraSwitcher::Pause = !mGachaShips.empty();
    mOnStage.Load(mShipItemData, isGacha);
}

void UIShipInfoWindow::OnShipLoaded(LobbyShipLoader& loader) const {
    // The selected index of the button's controller serves as the state here: ShowButton set it,
    // and only a ship with the summon button is framed by the gacha scene.
    const bool isSummoned = Panel().m_BuyController->SelectedIndex() == static_cast<int>(ShipBuyType::Summon);
    if (const auto* scene = GachaSceneManager::Instance(); scene && isSummoned) scene->FrameShip(loader);
}

// The enum's values are used as the controller's indices (None 0, Market 1, Summon 2, GachaShop
// 3), so reordering ShipBuyType would show the wrong button. The other controllers and the graying
// are reset too, so callers must set theirs after this call.
void UIShipInfoWindow::ShowButton(ShipBuyType buyType) const {
    Panel().m_BuyController->SetSelectedIndex(static_cast<int>(buyType));
    Panel().m_IsIndexView->SetSelectedIndex(0);
    Panel().m_IsSelectShip->SetSelectedIndex(0);
    Panel().m_IsSummonExtra->SetSelectedIndex(0);
    Panel().m_Buy->SetGrayed(false);
}

void UIShipInfoWindow::ShowNoButton() const { ShowButton(ShipBuyType::None); }

// --- Summoning

void UIShipInfoWindow::SetGacha(std::shared_ptr<GachaItemModel> pool, const Ship& ship, const Ship& extraShip,
                                bool willLoadShip) {
    gachaItemModel = std::move(pool);
    // Drops the listener of the previous pool, so the caller must set the new one after SetGacha.
    OnClickSummonButtonListener = nullptr;
    // Both flags must be set before SelectShip below, which reaches LoadShip through SetShip.
    mWillLoadShip = willLoadShip;
    isGacha = true;
    ShowButton(gachaItemModel ? ShipBuyType::Summon : ShipBuyType::None);
    // These two must follow ShowButton, which sets both controllers to 0. An extra ship selects
    // index 1.
    Panel().m_IsSummonExtra->SetSelectedIndex(extraShip != nullptr);
    Panel().m_IsSelectShip->SetSelectedIndex(extraShip != nullptr);
    ShowSummonCost(false);
    mGachaShips = {ship};
    if (gachaItemModel && extraShip) {
        mGachaShips.push_back(extraShip);
        ShowExtraShip();
    }
    // Selects the last ship: index 1, the extra ship, if there are two, otherwise index 0.
    SelectShip(static_cast<int>(mGachaShips.size()) - 1);
    Panel().m_MG->Play();
    TutorialManager::Instance().TryContinuePlayStep();
}

void UIShipInfoWindow::ShowSummonCost(bool isWelfareShardAToken) const {
    if (!gachaItemModel) return;
    const UniversalItemData& cost = *gachaItemModel->OneSummonCostItem;
    // A cost of the subtype WelfareShard is not shown as a token when SetGacha calls this with
    // false, but is after a change in the bag, which passes true. A cost of another item type
    // never shows the token.
    const bool isToken = cost.ItemType() == protocol::ITEM_TYPE_Choukadaibi &&
                         (isWelfareShardAToken || cost.ItemSubType() != protocol::ItemSubWelfareShard);
    auto& summon = *Panel().m_Summon;
    summon.m_Token->SetVisible(isToken);
    summon.m_TokenIcon->SetUrl(cost.IconPath());
    summon.m_TokenAmount->SetText(Utils::ToThousand(Service<UniversalBagService>().Data().GetItemAmount(cost.CfgId())));
    ShowSummonCosts(*summon.m_Button, gachaItemModel->OneSummonCostItem, gachaItemModel->OneSummonPrice);
}

void UIShipInfoWindow::ShowExtraShip() {
    auto& strip = *Panel().m_ExtraActivity;
    const auto& offer = gachaItemModel->ExtraSummonActivityConfigTemp;
    strip.m_ActivityName->SetText(offer ? FindPublishedText(offer->title()) : "");
    // Reads the static flag and clears it in one step, so index 0 appears only for the first strip
    // after the flag was set.
    strip.m_c1->SetSelectedIndex(std::exchange(GachaHasExtraActivity, false) ? 0 : 1);
    // The extra ship is the last in mGachaShips, so SetGacha must add it before calling this. The
    // two cards below use 0 and 1 as indices into the same list.
    strip.m_Tips->SetText(Loc("LOC_EXTRA_SHIP_TIPS", mGachaShips.back()->LocalizationName()));
    const auto fill = Guard(this, [this](lobby::UI_ShipInfo_ExtraShip& card, int index) {
        card.m_Card->SetCommonItemData(mGachaShips[index]);
        card.m_Card->SetCommonItemTipsType(CommonItemTipsType::None);
        card.onClick.Set(this, [this, index] { SelectShip(index); });
    });
    strip.m_List->Fill<lobby::UI_ShipInfo_ExtraShip>(std::array{0, 1}, fill);
}

void UIShipInfoWindow::SelectShip(int index) {
    const int count = static_cast<int>(mGachaShips.size());
    // Needs at least one ship, since a count of 0 would put the upper bound, -1, below the lower.
    // With 2 ships, index 2 becomes 1 and -1 becomes 0.
    mShipSelectIndex = std::clamp(index, 0, count - 1);
    // The strip is filled only when there is an extra ship, so a single ship has no card to
    // select.
    if (count > 1) Panel().m_ExtraActivity->m_List->SetSelectedIndex(mShipSelectIndex);
    Panel().ShowArrows(mShipSelectIndex, count);
    SetShip(mGachaShips[mShipSelectIndex], true, true);
    OnShipUpdate(mShipItemData->ShipCfgId());
}

// --- Sale

void UIShipInfoWindow::SetShipInfoWindowBuyType(ShipBuyType buyType, const std::shared_ptr<UniversalItemData>& price,
                                                Callback<void()> onClickButtonCallback) {
    ShowButton(buyType);
    // Price and callback are used only for Market; other types just change the button.
    if (buyType != ShipBuyType::Market) return;
    Panel().m_Buy->SetUniversalItem(price, true);
    Panel().m_Buy->CheckUniversalItemEnough();
    OnClickMarketBuyButtonListener = std::move(onClickButtonCallback);
}

void UIShipInfoWindow::SetGoldGachaShop(int activityId, int64_t costPt, Callback<void()> onClickButtonCallback) {
    ShowButton(ShipBuyType::GachaShop);
    const ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(activityId);
    auto& button = *Panel().m_Buy;
    button.SetAmountText(ShortAmount(costPt));
    button.m_currencyIcon->SetUrl("ui://LobbyRGBA/PT_Icon");
    button.m_currencyIcon->SetVisible(true);
    // Index 1 marks points that do not suffice. With a cost of 500, 499 points give 1 and 500 give
    // 0; an unknown activity also gives 1.
    button.m_cost_state->SetSelectedIndex(!activity || activity->Body().activity_gold_gacha().gain_points() < costPt);
    OnClickMarketBuyButtonListener = std::move(onClickButtonCallback);
}

// --- The event "ship road"

void UIShipInfoWindow::SetShipInfoWindowShipRoad(
    ActivityInfo& activityInfo, std::shared_ptr<const protocol::ShipRoadActivityInfoConfig> activityConfig,
    const protocol::ShipRoadActivityInfoRewardRaw& rewardRaw, Callback<void()> onClickButtonCallback) {
    mActivityInfo = &activityInfo;
    mActivityConfig = std::move(activityConfig);
    // Only the address is kept, so the reward must outlive its use here: RefreshShipRoadView reads
    // it again at each update of the points.
    mRewardRaw = &rewardRaw;
    OnClickMarketBuyButtonListener = std::move(onClickButtonCallback);
    RefreshShipRoadView();
}

void UIShipInfoWindow::RefreshShipRoadView() const {
    if (!mActivityInfo) return;
    auto& button = *Panel().m_Buy;
    // Must be read before ShowButton, which removes the graying. A purchased reward gets the old
    // value back and returns before the cost state is touched.
    const bool wasGrayed = button.Grayed();
    ShowButton(ShipBuyType::Market);
    button.SetAmountText(LongAmount(mRewardRaw->need_points_num()));
    if (const item_raw* point = item_raw::GetData(static_cast<int>(mActivityConfig->need_point_id())))
        button.m_currencyIcon->SetUrl(point->IconPath());
    button.m_currencyIcon->SetVisible(true);
    const EPointState state = GetPointRewardState(*mActivityInfo, *mRewardRaw);
    if (state == EPointState::Purchased) return button.SetGrayed(wasGrayed);
    // NotEnoughTokens gives index 1 and a gray button, EnoughTokens index 0 and an active one. Any
    // other state that gets here gives index 0 and a gray button.
    button.m_cost_state->SetSelectedIndex(state == EPointState::NotEnoughTokens);
    button.SetGrayed(state != EPointState::EnoughTokens);
}

WINDOW(UIShipInfoWindow)
