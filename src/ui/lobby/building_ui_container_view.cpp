/*
 * Builds a label for each configured building of the port, keeps it over the building as the
 * camera moves, and turns taps on it into windows, rewards or hints. Init creates the labels;
 * OnShow subscribes to the events and brings every state up to date once; a timer then repeats the
 * parts that change as time passes. The handlers share the BuildingUIItem list, whose elements
 * they hold by address, and the canClick flag, which turns taps away while a window loads. Bubbles
 * are children of their label, so they move with it.
 */
#include "ui/lobby/building_ui_container_view.h"

#include "base/entries.h"
#include "config/building_entrance_raw.h"
#include "config/l_buildings_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/mine_info_raw.h"
#include "config/pre_condition_raw.h"
#include "config/system_unlock_raw.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "items/common_item_data.h"
#include "protocol/item/item_bag_data.pb.h"
#include "scenes/buildings_manager.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/lobby_scene_view.h"
#include "services/adverts/ad_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/market/refresh_shop_service.h"
#include "services/mine/building_service.h"
#include "services/service_manager.h"
#include "services/tournaments/tournament_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/world_to_ui.h"
#include "ui/gacha/portal_window.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/lobby/UI_BuildingUI.h"
#include "ui/lobby/UI_Button_ADTips.h"
#include "ui/lobby/UI_Component_GachaTips.h"
#include "ui/lobby/UI_Component_Resources.h"
#include "ui/lobby/lobby_ways.h"
#include "ui/mine/mine_windows.h"

namespace {

using LabelState = lobby::UI_BuildingName::Page_c1;

// Goes through two tables: the row of system_unlock_raw with the entrance's system id, then the
// condition that row refers to. The result is null when the system has no unlock row, so callers
// must check it.
const pre_condition_raw* UnlockConditionOf(const building_entrance_raw& entrance) {
    const auto* unlock = system_unlock_raw::GetFirstDataIf(
        [&](const system_unlock_raw& row) { return row.system_id == entrance.sys_function_type; });
    return unlock ? pre_condition_raw::GetData(unlock->pre_condition) : nullptr;
}

AdRuntimeInfo* BillboardAdvert() { return Service<AdService>().GetAdRuntimeInfo(EAdType::AdBuilding); }

// Decides between the news and the plain page of an unlocked building. Buildings without a case,
// such as the mine, never have news. The billboard's tap handler asks this too: without news, a
// tap there does nothing.
bool HasNews(BuildingType building) {
    switch (building) {
        case BuildingType::BuildingTrain: return Service<ShipTrainingService>().IsShowTrainHint();
        case BuildingType::BuildingMarket: return Service<RefreshShopService>().CanAutoRefresh();
        case BuildingType::BuildingPortal:
            return Service<AdService>().IsShowGachaAdHint() || Service<ShipBagService>().IsFragmentRedDotShow();
        case BuildingType::BuildingAd: return BillboardAdvert() && BillboardAdvert()->IsShowHint();
        default: return false;
    }
}

// Sets the text first, because its width decides the plate's. With a label of 200, an icon of 30
// and a text of 82, the plate is 30 + 82 + 28 = 140 wide and starts at (200 - 140) / 2 = 30. A dot
// of 20 goes to (200 + 140 - 20) / 2 = 160, which centres it on the plate's right edge at 170.
void SetLabelName(lobby::UI_BuildingName& label, const std::string& name) {
    constexpr float kMargins = 28;
    label.m_Name->SetText(name);
    const float width = label.m_icon->Width() + label.m_Name->Width() + kMargins;
    label.m_Plate->SetWidth(width);
    label.m_Plate->SetX((label.Width() - width) / 2);
    label.m_Dot->SetX((label.Width() + width - label.m_Dot->Width()) / 2);
}

}  // namespace

// Depends on the ids in building_entrance_raw being equal to the values of BuildingType. A new
// building needs the same number in both.
BuildingType UIBuildingUIContainerView::BuildingUIItem::Type() const {
    return static_cast<BuildingType>(Building->BuildingEntranceRaw->id);
}

UIBuildingUIContainerView::BuildingUIItem* UIBuildingUIContainerView::GetBuildingUIItem(BuildingType buildingType) {
    return FindEntry(mBuildingUIItems, buildingType, &BuildingUIItem::Type);
}

void UIBuildingUIContainerView::Init() {
    mComponent->takesOnlyTaps = true;
    CreateBuildingNameList();
}

void UIBuildingUIContainerView::OnShow() {
    // Taps are accepted on every show, in whatever state canClick was left.
    OpenGate();
    // Without a current lobby scene there is no late update to listen to, and the direct call to
    // FollowBuildings below places the labels just once.
    if (LobbySceneView* port = LobbySceneView::Current())
        Listen(port->OnLateUpdate, &UIBuildingUIContainerView::FollowBuildings);
    Listen(Service<SystemUnlockService>().OnSystemFunctionUnlock,
           &UIBuildingUIContainerView::RefreshBuildingListUIUnlock);
    Listen(Service<UniversalBagService>().onChangedItemRsp, &UIBuildingUIContainerView::OnChangedItemRsp);
    Listen(Service<TournamentService>().OnLoadTourInfoAckMsgRsp, [this](const TournamentService::Tour& tour) {
        if (tour) RefreshPortalTips();
    });
    FollowBuildings();
    RefreshBuildingListUIUnlock();
    RefreshPortalActivity();
    RefreshPortalTips();
    RefreshMineTips();
    RefreshAdTips();
    Every(1000, &UIBuildingUIContainerView::OnTimerUpdate);
    // Listens for the end of touches in general and not on the pressed button, so the highlight
    // also goes when the finger is lifted somewhere else.
    Listen(ui::Touches::Instance().onEnd, &UIBuildingUIContainerView::OnPressedUp);
}

void UIBuildingUIContainerView::OnHide() {
    OpenGate();
    // The finger may still be down when the view hides, so the highlight is removed here without
    // waiting for the touch to end.
    OnPressedUp();
}

void UIBuildingUIContainerView::OnTimerUpdate() {
    RefreshPortalTimeCountDown();
    RefreshMineTips();
    RefreshAdTips();
    // The billboard is not in this list because RefreshAdTips already ends by refreshing its dot.
    for (const BuildingType type :
         {BuildingType::BuildingMarket, BuildingType::BuildingTrain, BuildingType::BuildingPortal})
        if (BuildingUIItem* item = GetBuildingUIItem(type)) RefreshBuildingRedDot(*item);
}

// --- Labels

void UIBuildingUIContainerView::CreateBuildingNameList() {
    for (const BuildingData& building : BuildingsManager::Instance().BuildingList()) {
        // Buildings without a Config get no label, so GetBuildingUIItem returns null for them.
        // Later uses still check Config again before they read it.
        if (!building.Config) continue;
        const building_entrance_raw& entrance = *building.BuildingEntranceRaw;
        BuildingUIItem& item = mBuildingUIItems.emplace_back();
        item.Building = &building;
        item.BuildingUI = &Need(ui::CreateAs<lobby::UI_BuildingUI>(lobby::UI_BuildingUI::kUrl), "label");
        item.BuildingUI->SetName(std::to_string(entrance.id));
        mComponent->AddChild(item.BuildingUI);
        item.BuildingUI->m_BuildingName->m_icon->SetUrl(fmt::format("ui://LobbyRGBA/BuildingIcon_{}", entrance.id));

        ui::Object& area = *item.BuildingUI->m_BuildingButton;
        area.SetSize(entrance.button_width, entrance.button_hieght);
        area.onClick.Add(this, [this, &item] { OnBuildingButtonClick(item); });
        area.onTouchBegin.Add(this, [this, &item] { OnBuildingPressDown(item); });
    }
    FillTexts(Guard(this, [this] {
        for (BuildingUIItem& item : mBuildingUIItems) {
            const building_entrance_raw& entrance = *item.Building->BuildingEntranceRaw;
            // Without a condition, UnlockLv stays 0 and the tip stays empty.
            if (const pre_condition_raw* condition = UnlockConditionOf(entrance)) {
                item.UnlockLv = condition->p1;
                item.UnlockTips = UnlockButtonController::GetUnlockTips(
                    static_cast<protocol::SystemFunctionType>(entrance.sys_function_type));
            }
            lobby::UI_BuildingName& label = *item.BuildingUI->m_BuildingName;
            SetLabelName(label, Loc<l_buildings_raw>(entrance.name));
            // The mine counts as unlocked once it has a level of its own, not at a player level,
            // so its label shows a fixed word in place of a number.
            label.m_UnlockLv->SetText(entrance.sys_function_type == protocol::SysMine
                                          ? Loc("LOC_UNLOCK")
                                          : fmt::format("{} {}", Loc("LOC_LEVEL"), item.UnlockLv));
        }
    }));
}

// Puts the bubble above the label's origin: y grows downwards, so a tips_height of 120 gives y =
// -120. Each call creates another bubble, so callers keep the pointer and call this only while
// theirs is null.
ui::Component* UIBuildingUIContainerView::AddBubble(const BuildingUIItem& item, const std::string& url) {
    auto& bubble = Need(ui::CreateAs<ui::Component>(url), "bubble");
    bubble.SetPosition(0, -item.Building->BuildingEntranceRaw->tips_height);
    item.BuildingUI->AddChild(&bubble);
    return &bubble;
}

void UIBuildingUIContainerView::FollowBuildings() {
    LobbyBuildings* buildings = LobbyBuildings::Instance();
    if (!buildings) return;
    // Must come before the loop, which reads the UIScreenPosition values that this brings up to
    // date.
    buildings->UpdateBuildingsScreenPosition();
    for (const BuildingUIItem& item : mBuildingUIItems) {
        if (!item.Building->Config) continue;
        const Vector2 place = mComponent->Parent()->StageToLocal(
            ui::Stage::Instance().FromPixels(item.Building->Config->UIScreenPosition));
        // Overwrites the shift that KeepClearOfButtons added last time. Without this reset, the
        // shifts would add up from one update to the next.
        item.BuildingUI->SetPosition(std::rint(place.x), std::rint(place.y));
        KeepClearOfButtons(item);
        KeepSummonsOnScreen(item);
    }
}

// Moves the bubbles that offer summons inwards if they would leave the screen, but not so far that they cover the
// shipyard's name.
void UIBuildingUIContainerView::KeepSummonsOnScreen(const BuildingUIItem& item) const {
    constexpr float kMargin = 4, kMostInwards = 28;
    if (!item.GachaTips) return;
    const float end = item.BuildingUI->X() + item.GachaTips->m_Summons->Width() / 2 + kMargin;
    // Only the right edge is checked. In a container 1080 wide, a label at x = 1000 with summons
    // 200 wide ends at 1000 + 100 + 4 = 1104, so the bubble moves by -24. An end at 1120 would
    // need -40 and is held at -28; an end within the container gives 0.
    item.GachaTips->SetX(std::clamp(mComponent->Width() - end, -kMostInwards, 0.0f));
}

// Moves a building's label down if it would leave the screen or touch the buttons at the top. Fades it out when it
// would get below its building.
void UIBuildingUIContainerView::KeepClearOfButtons(const BuildingUIItem& item) const {
    constexpr float kFade = 40, kNameTop = 78, kBubbleTop = 160;
    const auto isShown = [](const ui::Object* bubble) { return bubble && bubble->Visible(); };
    const bool hasBubble = isShown(item.GachaTips) || isShown(item.MineTips) || isShown(item.ADTips);
    lobby::UI_BuildingUI& label = *item.BuildingUI;
    const float top = hasBubble ? kBubbleTop : kNameTop;
    float width = label.m_BuildingName->m_Plate->Width();
    if (isShown(item.GachaTips)) width = std::max(width, item.GachaTips->m_Summons->Width());
    // The space the label takes up: centred on its x, and reaching from its y upwards by 78 units,
    // or by 160 when a bubble is visible.
    const Rect place{label.X() - width / 2, label.Y() - top, width, top};

    // A negative y means the label sticks out at the top. With a bubble and a label at y = 100,
    // the place starts at -60, so the drop is at least 60.
    float drop = std::max(0.0f, -place.y);
    for (const ui::Object* button : mComponent->Parent()->Children()) {
        // Only what ends in the upper half counts as being at the top. Each such element is
        // compared with the place before any drop, and the largest drop wins.
        const bool isAtTop = button->Place().Bottom() < mComponent->Height() / 2;
        if (button != mComponent && isAtTop && button->IsShownInParent())
            drop = std::max(drop, Utils::WayBelow(button->Place(), place));
    }
    const auto* lobby = LobbyCameraController::Instance();
    // Undoes the last line of this method, which may have turned touches off in an earlier update.
    label.SetTouchable(true);
    if (drop == 0 || !lobby) return label.SetAlpha(1);
    const Vector3 foot = item.Building->Config->Owner().Position();
    const Vector2 onScreen = Utils::WorldToUIPosition(*mComponent->Parent(), foot, lobby->MainCamera()).position;
    // The distance from the label down to the building's foot on the screen. It must be taken
    // before the label is moved, because it reads the label's y.
    const float reach = onScreen.y - label.Y();
    label.SetY(label.Y() + std::rint(drop));
    // The label stays opaque while the drop is no larger than the reach, then fades over 40 units.
    // With a reach of 40, a drop of 60 gives 1 - 20 / 40 = 0.5, and a drop of 80 or more gives 0.
    label.SetAlpha(std::clamp(1 - (drop - reach) / kFade, 0.0f, 1.0f));
    label.SetTouchable(label.Alpha() > 0);
}

void UIBuildingUIContainerView::RefreshBuildingListUIUnlock() {
    for (BuildingUIItem& item : mBuildingUIItems) RefreshBuildingUIUnlock(item);
}

// The mine is unlocked when its own level is not 0; every other building asks SystemUnlockService.
// IsUnlock must be set before RefreshBuildingRedDot is called, which does nothing for a locked
// building.
void UIBuildingUIContainerView::RefreshBuildingUIUnlock(BuildingUIItem& item) {
    const int feature = item.Building->BuildingEntranceRaw->sys_function_type;
    const bool isMine = feature == protocol::SysMine;
    item.IsUnlock = isMine ? Service<BuildingService>().BuildingMineInfo().lv() != 0
                           : Service<SystemUnlockService>().IsSystemUnlocked(feature);
    if (item.IsUnlock) RefreshBuildingRedDot(item);
    else item.BuildingUI->m_BuildingName->m_c1->SetSelectedPage(isMine ? LabelState::unbuilt : LabelState::locked);
}

void UIBuildingUIContainerView::RefreshBuildingRedDot(BuildingUIItem& item) {
    // The lock and the news are pages of the same controller, so going on here would replace the
    // lock of a locked building.
    if (!item.IsUnlock) return;
    item.BuildingUI->m_BuildingName->m_c1->SetSelectedPage(HasNews(item.Type()) ? LabelState::news : LabelState::plain);
}

// --- Taps

void UIBuildingUIContainerView::OnBuildingPressDown(BuildingUIItem& item) {
    mLastPressedBuilding = &item;
    if (item.Building->Config) item.Building->Config->AddPressedHighlightEffect();
}

void UIBuildingUIContainerView::OnPressedUp() {
    // The pointer is not cleared on release, so this runs again on later touch ends and on hide.
    // Removing a highlight that is already gone must therefore stay harmless.
    if (mLastPressedBuilding && mLastPressedBuilding->Building->Config)
        mLastPressedBuilding->Building->Config->RemovePressedHighlightEffect();
}

void UIBuildingUIContainerView::OnBuildingButtonClick(BuildingUIItem& item) {
    if (!canClick || TryShowLockedTips(item)) return;
    // While there is something to collect, a tap on the mine collects it and does not open the
    // window.
    if (item.Type() == BuildingType::BuildingMine && Service<BuildingService>().GetMineProducedNum() > 0) {
        SendMineCollectItem();
        return;
    }
    if (item.Type() == BuildingType::BuildingAd && !HasNews(item.Type())) return;
    Enter(item.Building->BuildingEntranceRaw->url, [](UIWindow* window) {
        // One callback serves all buildings. The casts give null for other kinds of window, which
        // then stay as they opened.
        if (auto* portal = dynamic_cast<UIPortalWindow*>(window)) portal->ShowFirst();
        if (auto* shipyard = dynamic_cast<UIShipDevelopMainWindow*>(window))
            shipyard->SetShipAndResetTab(nullptr, true);
    });
}

// Returns true when the building is locked and the tap has been used up. A locked mine still leads
// to its window, without going through Enter, so canClick is not touched; other buildings show
// their unlock tip.
bool UIBuildingUIContainerView::TryShowLockedTips(const BuildingUIItem& item) {
    if (item.IsUnlock) return false;
    if (item.Type() == BuildingType::BuildingMine) UIWindowManager::Instance().NavToShowWindow<UIMineWindow>();
    else Toast().Set(item.UnlockTips).Show();
    return true;
}

// Ignores further taps until the window is shown, or for three seconds if it fails to load.
void UIBuildingUIContainerView::Enter(const std::string& url, Callback<void(UIWindow*)> onShown) {
    // Closed before Open is called, because onOpened might run during that call. Closing
    // afterwards would then shut the gate again behind a window that is already shown.
    canClick = false;
    After(3000, &UIBuildingUIContainerView::OpenGate);
    const auto onOpened = [this, onShown](UIWindow* window) {
        OpenGate();
        onShown(window);
    };
    const bool isOnItsWay = LobbyWays::Open(url, Guard(this, onOpened));
    // Nothing will call onOpened in this case, so the next tap need not wait for the timer.
    if (!isOnItsWay) OpenGate();
}

// --- The mine

void UIBuildingUIContainerView::RefreshMineTips() {
    BuildingUIItem* mine = GetBuildingUIItem(BuildingType::BuildingMine);
    if (!mine) return;
    const int produced = Service<BuildingService>().GetMineProducedNum();
    if (produced > 0) {
        // Relies on the mine having a level row whenever it has produced something.
        const mine_info_raw& level = *Service<BuildingService>().CurrentMineInfoRaw();
        // The bubble is created the first time there is something to collect and is only hidden
        // later, so the click handler is added once.
        if (!mine->MineTips) {
            mine->MineTips =
                &dynamic_cast<lobby::UI_Component_Resources&>(*AddBubble(*mine, lobby::UI_Component_Resources::kUrl));
            mine->MineTips->m_Button_Resources->onClick.Add(this, [this] { SendMineCollectItem(); });
            mine->MineTips->m_Button_Resources->m_Loader->SetUrl(CommonItemData(0, level.product_item, 1).IconPath());
        }
        lobby::UI_Button_ReceiveResTips& bubble = *mine->MineTips->m_Button_Resources;
        // At capacity the number is left alone and the other page is selected. With a capacity of
        // 500, 499 sets the text and page 0, while 500 selects page 1.
        if (produced < level.capacity) bubble.m_Num->SetText(Utils::ToThousand(produced));
        bubble.m_c1->SetSelectedIndex(produced >= level.capacity);
    }
    if (mine->MineTips) mine->MineTips->SetVisible(produced > 0);
}

Task<> UIBuildingUIContainerView::SendMineCollectItem() {
    const auto answer = co_await AskServer(Service<BuildingService>().SendBuildingMineCollectReqMsg());
    // Read after the wait, so that it is the mine's level at the time of the answer. Without an
    // answer or a level, no reward is shown.
    const mine_info_raw* level = Service<BuildingService>().CurrentMineInfoRaw();
    if (!answer || !level) co_return;
    UIClaimItemsWindow::Show(
        CommonItemData::CreateCommonItemData(level->product_item, static_cast<int>(answer->collect_num())));
    // Updates the bubble at once, without waiting for the next tick of the timer.
    RefreshMineTips();
}

// --- The billboard

void UIBuildingUIContainerView::RefreshAdTips() {
    using Page = lobby::UI_Button_ADTips::Page_c1;
    BuildingUIItem* billboard = GetBuildingUIItem(BuildingType::BuildingAd);
    AdRuntimeInfo* advert = BillboardAdvert();
    if (!billboard || !advert) return;
    if (!billboard->ADTips) {
        billboard->ADTips =
            &dynamic_cast<lobby::UI_Button_ADTips&>(*AddBubble(*billboard, lobby::UI_Button_ADTips::kUrl));
        // Centres the bubble and lifts it by its own height plus 8. With a tips_height of 100 and
        // a size of 120 by 60, it goes from y = -100 to (-60, -168). This belongs in the creation
        // block: it starts from the bubble's current y, so repeating it would lift the bubble
        // further each time.
        billboard->ADTips->SetPosition(-billboard->ADTips->Width() / 2,
                                       billboard->ADTips->Y() - billboard->ADTips->Height() - 8);
        // Uses the same handler as the label, so the lock, the gate and the check for news apply
        // here too.
        billboard->ADTips->onClick.Add(this, [this, billboard] { OnBuildingButtonClick(*billboard); });
    }
    // Being used up takes precedence over cooling down, so no countdown is shown for an advert
    // that is not available.
    const Page state = !advert->IsAdAvailable() ? Page::used_up : advert->IsInCD() ? Page::cooling : Page::ready;
    billboard->ADTips->m_c1->SetSelectedPage(state);
    if (state == Page::cooling)
        billboard->ADTips->m_CD_CountDown->SetText(
            Loc("LOC_AD_COUNTDOWN_TIPS", HotfixUtils::TimeToLocString(advert->GetLeftCDTime())));
    RefreshBuildingRedDot(*billboard);
}
