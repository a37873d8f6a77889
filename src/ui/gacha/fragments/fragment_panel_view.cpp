/*
 * Lists the ships that can be built from fragments, shows the selected one's model and sends the
 * build request. TabSelected rebuilds the tabs and opens the first, so SetSelectedTab must come
 * after it. Selecting a tab makes it current and starts LoadShip, a task that may overlap with
 * another one, so after its waits it compares its tab with mCurrentFragmentTabInfo. A tab keeps
 * its model in Hull for the next visit. OnBuildClick passes that model to Launch, which plays on
 * while the page hides.
 */
#include "ui/gacha/fragments/fragment_panel_view.h"

#include <algorithm>

#include "config/fragment_info_raw.h"
#include "config/get_item_raw.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/activities/activity_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/get_item_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/fragments/fragment_hull.h"
#include "ui/gacha/gacha_summon_play.h"
#include "ui/gacha/portal_window.h"
#include "ui/gacha/summon_checks.h"
#include "ui/hangar/ship_red_points.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Fragment_Panel.h"
#include "ui/lobby/UI_Fragment_Tab.h"
#include "ui/pop_tips/pop_tips_manager.h"

namespace {

// A tournament or event way is open only while an active one rewards this item. A way of another
// type is open, and an unknown one (null) is closed.
bool IsWayToFragmentOpen(const get_item_raw* way, int itemId) {
    auto& activities = Service<ActivityService>();
    if (!way) return false;
    if (way->type == static_cast<int>(GetItemWay::Tournament))
        return std::ranges::any_of(activities.GetTournamentsActivityInfos(), [=](const ActivityInfo* tournament) {
            return tournament->IsActive() && ActivityService::IsTournamentActivityExistReward(*tournament, itemId);
        });
    if (way->type != static_cast<int>(GetItemWay::Event)) return true;
    return std::ranges::any_of(activities.GetEventsActivityInfos(), [=](const ActivityInfo* event) {
        return event->IsActive() && ActivityService::IsEventActivityExistReward(*event, itemId);
    });
}

}  // namespace

UIFragmentPanelView::UIFragmentPanelView() = default;

void UIFragmentPanelView::Init() {
    mMain->m_Button_Build->onClick.Add(this, [this] { OnBuildClick(); });
    mMain->m_Button_I_Get->onClick.Add(this, &UIFragmentPanelView::OnButtonInfoClick);
    mMain->m_Button_I->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIHelpFragmentWindow>(); });
}

void UIFragmentPanelView::OnShow() {
    Listen(Service<ShipBagService>().OnShipBuySlotAckMsgRsp, &UIFragmentPanelView::ShowBerths);
}

void UIFragmentPanelView::OnHide() {
    // With this cleared, the next tab list has no latest fragment to put first and sorts by amount
    // and id alone.
    Service<UniversalBagService>().Data().LatestFragmentItemData = nullptr;
    mIsShipLoaded = true;  // hiding the page stops LoadShip, so unblock the back button
}

void UIFragmentPanelView::TabSelected() {
    CreateFragmentTabList();
    ShowBerths();
    mMain->m_TabList->SetSelectedIndex(0);
    if (!mFragmentTabInfoList.empty()) OnFragmentTabItemClick(mFragmentTabInfoList.front());
}

void UIFragmentPanelView::SetSelectedTab(int itemId) {
    const auto tab = std::ranges::find(mFragmentTabInfoList, itemId, [](const Tab& one) { return one->ItemRaw->id; });
    // No tab may need this item, for example because its ship is built and cannot be repeated. The
    // selection then stays.
    if (tab == mFragmentTabInfoList.end()) return;
    mMain->m_TabList->SetSelectedIndex(static_cast<int>(tab - mFragmentTabInfoList.begin()));
    OnFragmentTabItemClick(*tab);
}

void UIFragmentPanelView::ShowBerths() const { mMain->m_ShipNumAndSlot->SetText(BerthsText()); }

// --- Tabs

// Lists the latest fragment first, the others by the amount owned.
void UIFragmentPanelView::CreateFragmentTabList() {
    // Click handlers and running tasks hold their own pointers to the tabs, so emptying the list
    // alone would keep the models alive. Each Hull is therefore released by hand.
    for (const Tab& tab : std::exchange(mFragmentTabInfoList, {})) tab->Hull = nullptr;
    mCurrentFragmentTabInfo = nullptr;
    for (const fragment_info_raw* row : fragment_info_raw::GetDataList()) {
        if (!row->if_repeat && Service<ShipBagService>().IsFragmentShipBuilt(row->ship_id)) continue;
        const Tab tab = mFragmentTabInfoList.emplace_back(std::make_shared<FragmentTabInfo>());
        tab->ItemRaw = &Need(item_raw::GetData(row->need_item), "a ship's fragment");
        tab->Amount = Service<UniversalBagService>().Data().GetItemAmount(row->need_item);
        tab->FragmentInfoRaw = row;
        tab->ShipItemData = std::make_shared<ShipItemData>(ship_info_raw::GetData(row->ship_id), false);
    }
    const int latest = Service<UniversalBagService>().Data().LatestFragmentItemData
                           ? Service<UniversalBagService>().Data().LatestFragmentItemData->CfgId()
                           : 0;
    // The tuples compare from left to right, and std::greater puts larger ones first. Of two tabs
    // with 30 and 12 fragments the 30 leads, unless the 12 is the latest. Equal amounts fall back
    // to the higher fragment id.
    std::ranges::sort(mFragmentTabInfoList, std::greater(), [=](const Tab& tab) {
        return std::tuple(tab->ItemRaw->id == latest, tab->Amount, tab->FragmentInfoRaw->id);
    });
    // The old red dots must go before the fill, because SetTab adds the new ones during it.
    mRedDotList.Clear();
    mMain->m_TabList->Fill<lobby::UI_Fragment_Tab>(mFragmentTabInfoList, Guard(this, &UIFragmentPanelView::SetTab));
}

void UIFragmentPanelView::SetTab(lobby::UI_Fragment_Tab& item, const Tab& tab) {
    item.m_ShipCard->SetCommonItemData(tab->ShipItemData);
    item.m_ShipName->SetText(tab->ShipItemData->LocalizationName());
    item.m_Tag->SetText(tab->ShipItemData->ShipInfoRaw()->LocalizationTag());
    item.m_Num->SetText(fmt::format("{}/{}", tab->Amount, tab->FragmentInfoRaw->need_num));
    mRedDotList.Add<FragmentTabPointController>(item.m_RedPoint, tab->ItemRaw->id);
    item.onClick.Set(this, [this, tab] { OnFragmentTabItemClick(tab); });
}

void UIFragmentPanelView::OnFragmentTabItemClick(const Tab& tab) {
    // The previous model is only hidden. It stays in its tab, so coming back needs no new load.
    if (mCurrentFragmentTabInfo && mCurrentFragmentTabInfo->Hull) mCurrentFragmentTabInfo->Hull->SetActive(false);
    mCurrentFragmentTabInfo = tab;
    const int needed = tab->FragmentInfoRaw->need_num;
    mMain->m_ShipName->SetText(tab->ShipItemData->LocalizationName());
    mMain->m_Num->SetText(fmt::format("{}/{}", tab->Amount, needed));
    // 5 of 20 gives 25, and 20 or more gives 100. Testing the amount first also avoids a division
    // by zero: if 0 are needed, the first branch is taken.
    mMain->m_Progress->SetValue(tab->Amount >= needed ? 100 : 100.0f * static_cast<float>(tab->Amount) / needed);
    mMain->m_c1->SetSelectedIndex(tab->Amount >= needed);
    mMain->m_Button_Build->SetEnabled(tab->Amount >= needed);

    // The fragment is removed from the latest ones before the red dots here and on the portal are
    // refreshed, so that both can take it into account.
    Service<UniversalBagService>().Data().RemoveLatestReceivedFragment(tab->ItemRaw->id);
    mRedDotList.Refresh();
    if (auto* portal = dynamic_cast<UIPortalWindow*>(Parent())) portal->FragmentPointController()->Refresh();
    LoadShip(tab);
}

// The tab is taken by value, so it stays alive over the waits even if the list is rebuilt
// meanwhile.
Task<> UIFragmentPanelView::LoadShip(Tab tab) {
    mIsShipLoaded = false;
    while (AdditiveSceneManager::Instance().IsLoadingScene()) co_await NextFrame();
    std::shared_ptr<FragmentHull> hull = tab->Hull;
    // A model whose load did not complete is replaced by a new one, so selecting the tab again
    // retries the load.
    if (!hull || !hull->IsThere()) {
        hull = std::make_shared<FragmentHull>();
        co_await hull->Load(tab->ShipItemData->ShipCfgId());
    }
    // The player may have moved to another tab during the waits. That tab's own LoadShip then sets
    // mIsShipLoaded, and a model just loaded here is dropped with the local pointer.
    if (tab != mCurrentFragmentTabInfo) co_return;
    mIsShipLoaded = true;
    tab->Hull = hull;
    if (!hull->IsThere()) co_return;

    hull->SetActive(true);
    hull->Frame();
    // At least 1, because both shares below are divided by it.
    const auto needed = static_cast<float>(std::max(1, tab->FragmentInfoRaw->need_num));
    // The earlier amount is read before the new one is saved, so the growth starts from what was
    // last shown. With 5 seen and 8 owned of 20, Grow runs from 0.25 to 0.4.
    const auto seen = static_cast<float>(Service<UniversalBagService>().Data().GetLastFragmentAmount(tab->ItemRaw->id));
    Service<UniversalBagService>().Data().SaveFragmentAmount(tab->ItemRaw->id);
    hull->Grow(seen / needed, static_cast<float>(tab->Amount) / needed);
}

// --- Buttons

namespace {

// A free function, because it must go on when the page is hidden, which stops the tasks of member functions.
Task<> Launch(GachaSceneManager& scene, std::shared_ptr<FragmentHull> hull, std::shared_ptr<ShipItemData> ship) {
    scene.PlayFragmentEffect(ship->Rarity());
    // The task holds the model itself, because a rebuilt tab list drops the tab's pointer while
    // the ship is still dissolving.
    co_await hull->Dissipate();
    scene.PlayFragmentEffect(0);
    GachaSummonPlay::Instance().Present({.fromType = ClaimShipFromType::Fragment, .ship = ship});
    scene.SetFragmentActive(false);
}

}  // namespace

Task<> UIFragmentPanelView::OnBuildClick() {
    // The copy keeps the tapped tab for use after the answer, even if another tab is current by
    // then.
    const Tab tab = mCurrentFragmentTabInfo;
    if (!tab || TryShowNoRoomForShips(1)) co_return;
    // A failed request and a build without a model both reach Resume below. The launch path
    // returns before it, with the tips still paused.
    PopTipsManager::Instance().Pause();
    const bool isBuilt =
        (co_await AskServer(Service<ShipBagService>().SendShipFragmentReqMsg(tab->FragmentInfoRaw->id))).has_value();
    // Without a model there is nothing to dissolve. The page then stays open and TabSelected
    // rebuilds the tabs, dropping the built ship unless it can be repeated.
    if (isBuilt && tab->Hull && tab->Hull->IsThere()) {
        Launch(*GachaSceneManager::Instance(), tab->Hull, tab->ShipItemData);
        co_return Parent()->TransitionHide();
    }
    PopTipsManager::Instance().Resume(true);
    if (isBuilt) TabSelected();
}

void UIFragmentPanelView::OnButtonInfoClick() const {
    const Tab tab = mCurrentFragmentTabInfo;
    if (!tab) return;
    const auto isOpen = [&](int way) { return IsWayToFragmentOpen(get_item_raw::GetData(way), tab->ItemRaw->id); };
    // none_of is true for an empty list, so an item without any ways also ends with the toast.
    if (std::ranges::none_of(tab->ItemRaw->get_item, isOpen)) return Toast::ShowLocId("LOC_NO_WAY_GAIN_FRAGMENT_TIPS");
    UIGetItemWindow::ShowWaysTo({tab->ItemRaw}, OPType::Fragment,
                                Unguarded([tab](UIGetItemWindow* ways) { ways->SetShipInfo(tab->ShipItemData, {}); }));
}
