// The mail window's first tab: what waits in the temporary bag, filtered and sorted, and whether there is room for it.
#include <algorithm>

#include "config/loc.h"
#include "config/system_config.h"
#include "config/temp_bag_raw.h"
#include "engine/ui/scroll_pane.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_team.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/item_over_limit_tips_window.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/items/item_texts.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/buy_ship_window.h"
#include "ui/lobby/UI_Mail_Main.h"
#include "ui/lobby/UI_TempBagItem.h"
#include "ui/mail/mail_red_points.h"
#include "ui/mail/mail_window.h"
#include "ui/mail/mail_window_proxy.h"

// --- Rules

namespace {

using TempBagType = MailWindowModel::TempBagType;

// Enough claims at once and ForSomePoints asks the player first. With the other values nothing is
// claimed: the player gets a message or, for BerthToBuy, the window that sells ships.
enum class Room { Enough, ForSomePoints, NoPoints, NoQuarters, NoBerth, BerthToBuy };

// The full check comes first, so ForSomePoints means that at least a part fits. With 30 points of
// room left, an amount of 30 gives Enough and 31 gives ForSomePoints. A full stock gives NoPoints
// whatever the amount.
Room RoomForPoints(int itemId, int64_t amount) {
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    if (bag.IsItemFull(itemId)) return Room::NoPoints;
    return bag.GetItemStockRemainingAmount(itemId) >= amount ? Room::Enough : Room::ForSomePoints;
}

// Accessories and crew members fill two separate bags, so a full crew bag does not stop an
// accessory.
Room RoomForCrew(bool isAccessory) {
    const CrewService& crews = Service<CrewService>();
    return (isAccessory ? crews.IsAccessoryBagFull() : crews.IsCrewBagFull()) ? Room::NoQuarters : Room::Enough;
}

// Whether another slot can be bought matters only once the slots are full. It separates
// BerthToBuy, which leads to a purchase, from NoBerth, which ends in a message.
Room RoomForShip() {
    const ShipBagService& ships = Service<ShipBagService>();
    return !ships.IsSlotFull() ? Room::Enough : ships.IsShipSlotAvaBuy() ? Room::BerthToBuy : Room::NoBerth;
}

// Crew is recognised by its class and the rest by item type. The two crew classes are cast
// separately, but both end in the same bag check. Items that match no branch count as having room.
Room RoomFor(const CommonItemData& item) {
    if (const auto* crew = dynamic_cast<const CrewItemData*>(&item)) return RoomForCrew(crew->IsAccessory());
    if (const auto* crew = dynamic_cast<const GenerationCrewItemData*>(&item)) return RoomForCrew(crew->IsAccessory());
    if (item.ItemType() == protocol::ITEM_TYPE_Ship) return RoomForShip();
    if (item.ItemType() == protocol::ITEM_TYPE_Refill && item.ItemSubType() == protocol::ItemSubRaidPoint)
        return RoomForPoints(item.CfgId(), item.Amount);
    // A package is judged by what it contains: p1 is the id of the content and p2 its amount. A
    // package with p1 naming a point item and p2 = 50 is checked like 50 of those points. If the
    // content has no row or is not a point item, the result is Enough.
    if (item.ItemType() == protocol::ITEM_TYPE_ResPkg) {
        const item_raw& package = *item.ItemBaseData();
        const item_raw* content = item_raw::GetData(package.p1);
        if (content && UISupplyTipsWindow::IsPointItem(content->subtype)) return RoomForPoints(content->id, package.p2);
    }
    return Room::Enough;
}

// A few words beside its picture tell all there is to say.
bool HasShortTips(const CommonItemData& item) {
    constexpr int kSubTypes[] = {protocol::ItemSubGold, protocol::ItemSubOperationPoint, protocol::ItemSubRaidPoint,
                                 protocol::ItemSubSilver, protocol::ItemSubBlessingFragSpecified};
    // Crew is ruled out before the type and subtype are compared, so it does not count as short
    // even if its subtype is in the list.
    return !IsCrewOrRandomCrew(item) &&
           (item.ItemType() == protocol::ITEM_TYPE_Ship || std::ranges::count(kSubTypes, item.ItemSubType()) > 0);
}

// Handles the taps that need a window of their own. Items with short tips are left to the tooltip
// of their view, which TempBagItemRenderer switches on by the same HasShortTips check. A missing
// item and crew do nothing here.
void OnTempBagItemItemClick(const std::shared_ptr<CommonItemData>& item) {
    if (!item || IsCrewOrRandomCrew(*item) || HasShortTips(*item)) return;
    UIItemBuyTipsWindow::ShowFor(item);
}

// What an entry of items has turned into.
CommonItemList RewardsOf(const protocol::GetTempBagItemAckMsg& answer) {
    // Gathers the three places where the answer can carry rewards: the item list, a crew member
    // and a ship. Whatever yields a null item is left out, so the list can be empty but holds no
    // null.
    CommonItemList rewards;
    for (const protocol::Items& reward : answer.reward_items())
        if (auto item = CommonItemData::CreateCommonItemData(reward)) rewards.push_back(std::move(item));
    if (auto crew = CrewItemData::FromServer(answer.crew())) rewards.push_back(std::move(crew));
    if (auto ship = ShipItemData::FromServer(answer.ship())) rewards.push_back(std::move(ship));
    // Runs last, because it has to see the items from all three sources together.
    CommonItemData::DistinctCommonItemList(rewards);
    return rewards;
}

}  // namespace

// The leading :: is needed: inside the class the plain name finds this method, which takes no
// argument, and hides the free function.
bool TempBagItemModel::IsExpired() const { return ::IsExpired(TempBagItem); }

// --- The proxy's share

void MailWindowProxy::UpdateTempBagList() {
    // Rebuilds the full list from the service. The filtered list that the window shows stays as it
    // was until SelectTempBag runs.
    mModel.TempBagItemModelList.clear();
    for (const protocol::TempBagItem& entry : mTempBagService.Data().TempBagInfo.bag_items()) {
        const temp_bag_raw* row = temp_bag_raw::GetData(static_cast<int>(entry.cfg_id()));
        // Later code reads TempBagRaw without a check, so an entry without a table row must not
        // enter the list.
        if (!row || IsExpired(entry)) continue;
        const CommonItemList contents = mTempBagService.GetItemsByTemBagId(entry.id());
        // The entry stands for its first item, or for null if it has no contents. The time of
        // arrival is worked out backwards: an entry that expires at 10000 with a count_down of
        // 3600 came in at 6400.
        mModel.TempBagItemModelList.push_back({.TempBagItem = entry,
                                               .TempBagRaw = row,
                                               .ItemData = contents.empty() ? nullptr : contents.front(),
                                               .Title = Loc(fmt::format("LOC_TEMP_BAG_TYPE_{}", row->type)),
                                               .EnterBagTime = int64_t{entry.expire_time()} - row->count_down,
                                               .IsNew = mTempBagService.IsNewTempBagItem(entry.id())});
    }
}

// The index is cast straight to a tag, so the filters in the combo box must stand in the order of
// the enum values. The choice is kept in the model, which lets OnUpdateTempBag apply it again.
void MailWindowProxy::SelectTempBag(int selectedIndex) {
    const TempBagType tag = mModel.CurrentTempBagTag = TempBagType(selectedIndex);
    mModel.CurrentBagItemModelList.clear();
    // Expiry is tested again because time may have passed since the full list was built. This is
    // how an entry disappears without news from the server.
    for (const TempBagItemModel& model : mModel.TempBagItemModelList)
        if (!model.IsExpired() && (tag == TempBagType::All || tag == TempBagType(model.TempBagRaw->tag_type)))
            mModel.CurrentBagItemModelList.push_back(model);
    // Sorts the new selection in the order in use. It also raises the event that redraws the
    // window, so callers need not do so.
    OrderTempBag(mModel.IsNewestFirst);
}

void MailWindowProxy::OrderTempBag(bool newestFirst) {
    SetTempBagOrder(newestFirst);
    // Negating the time turns the order round: arrivals at 100 and 200 get the keys -100 and -200,
    // so 200 comes first. Entries with the same time go by rising id in both orders, which keeps
    // their places stable between updates.
    std::ranges::sort(mModel.CurrentBagItemModelList, {}, [=](const TempBagItemModel& model) {
        return std::pair(newestFirst ? -model.EnterBagTime : model.EnterBagTime, model.TempBagItem.id());
    });
    OnTempBagUpdate.Raise();
}

// The full list must be rebuilt before it is filtered. The player's current filter stays in force.
void MailWindowProxy::OnUpdateTempBag() {
    UpdateTempBagList();
    SelectTempBag(static_cast<int>(mModel.CurrentTempBagTag));
}

Task<> MailWindowProxy::CollectTempBagItem(TempBagItemModel model) {
    // The id is noted before the request goes out, so that OnGetTempBagItemAckMsgRsp can tell this
    // window's claims from those of others.
    mModel.ClaimedTempBagIds.insert(model.TempBagItem.id());
    co_await AskServer(mTempBagService.SendGetTempBagItemReqMsg(model.TempBagItem.id()));
}

// It comes before OnUpdateTempBag, while the entry is still shown. What another window has taken, that one shows.
void MailWindowProxy::OnGetTempBagItemAckMsgRsp(const protocol::GetTempBagItemAckMsg& answer) {
    // The erase stands first so that the id is forgotten even if the server refused. An id that
    // was not noted here erases nothing, and the answer is ignored.
    if (!mModel.ClaimedTempBagIds.erase(answer.id()) || answer.ret() != protocol::RcOk) return;
    // The answer is matched to a shown entry by id. An entry with item_item gets its rewards from
    // the answer, while for others the item already shown is what the player receives.
    for (const TempBagItemModel& model : CurrentTempBagItemList())
        if (model.TempBagItem.id() == answer.id() && model.ItemData)
            UIClaimItemsWindow::Show(model.TempBagItem.item_detail().has_item_item() ? RewardsOf(answer)
                                                                                     : CommonItemList{model.ItemData});
}

// --- The window's share

void UIMailWindow::InitTempBag() {
    lobby::UI_TempBag& bag = *mMain->m_BagLoader;
    bag.m_ComboBox_ChooseHard->onChanged.Add(this, &UIMailWindow::OnTempBagItemTypeChooseChanged);
    bag.m_Button_Order->onClick.Add(this, &UIMailWindow::OnTempBagOrderButtonClick);
}

// Position and tag value are the same number, which SelectTempBag relies on. The loop stops at
// OnlineReward, so a tag with a higher value would not be offered.
void UIMailWindow::FillTempBagFilter() {
    std::vector<std::string> filters;
    for (int tag = 0; tag <= static_cast<int>(TempBagType::OnlineReward); ++tag)
        filters.push_back(Loc(fmt::format("LOC_TEMP_BAG_TAG_{}", tag)));
    mMain->m_BagLoader->m_ComboBox_ChooseHard->SetItems(std::move(filters));
}

// Opens the tab in a fixed state: no filter, newest first. The combo box and the order must be set
// before the last call, which reads the index and then filters and sorts.
void UIMailWindow::ShowTempBag() {
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::temp_bag);
    mMain->m_MailboxStatus->SetSelectedPage(Layout::Page_MailboxStatus::temp_bag);
    lobby::UI_TempBag& bag = *mMain->m_BagLoader;
    bag.m_ComboBox_ChooseHard->SetSelectedIndex(static_cast<int>(TempBagType::All));
    bag.m_Button_Order->SetSelected(true);
    bag.m_list->GetScrollPane()->SetShareY(0);
    mProxy->SetTempBagOrder(true);
    OnTempBagItemTypeChooseChanged();
}

// Also runs when the countdown of a row ends. Selecting the same filter again then drops the
// expired entry.
void UIMailWindow::OnTempBagItemTypeChooseChanged() {
    mProxy->SelectTempBag(mMain->m_BagLoader->m_ComboBox_ChooseHard->SelectedIndex());
}

// Sorts the current selection again without filtering it anew.
void UIMailWindow::OnTempBagOrderButtonClick() { mProxy->OrderTempBag(mMain->m_BagLoader->m_Button_Order->Selected()); }

// Draws what the proxy has already filtered and sorted. It changes neither list, so it can run
// again without harm.
void UIMailWindow::OnTempBagUpdate() {
    using Bag = lobby::UI_TempBag;
    Bag& bag = *mMain->m_BagLoader;
    const std::vector<TempBagItemModel>& models = mProxy->CurrentTempBagItemList();
    bag.m_list->Fill<lobby::UI_TempBagItem>(models, Guard(this, &UIMailWindow::TempBagItemRenderer));
    bag.m_c1->SetSelectedPage(models.empty() ? Bag::Page_c1::empty : Bag::Page_c1::list);
    bag.m_BagSlot->SetText(fmt::format("{}/{}", models.size(), SystemConfig::TempBagMaxCount));
    mTempBagRedPointController->OnUpdateTempBag();
}

// Rows are used again, so all of one is set each time.
void UIMailWindow::TempBagItemRenderer(lobby::UI_TempBagItem& row, const TempBagItemModel& model) {
    using Row = lobby::UI_TempBagItem;
    const std::shared_ptr<CommonItemData>& item = model.ItemData;
    row.m_c1->SetSelectedPage(model.IsNew ? Row::Page_c1::fresh : Row::Page_c1::seen);
    row.m_Icon->SetUrl(GlobalDefine::UI_TEMP_BAG_ICON_PATH + std::to_string(model.TempBagRaw->type));
    row.m_title->SetText(model.Title);
    // Without an item the name, number and picture are emptied, or the row would keep those of the
    // entry it showed before.
    row.m_ItemName->SetText(item ? item->LocalizationName() : "");
    row.m_ItemNum->SetText(item ? "x" + Utils::ToThousand(item->Amount) : "");
    row.m_ItemLoader->SetUrl(item ? item->CommonItemViewUrl() : "");
    if (auto* view = dynamic_cast<ICommonItemView*>(row.m_ItemLoader->Content())) {
        view->SetCommonItemData(item);
        // The number is hidden in the picture because m_ItemNum already shows it.
        view->SetStyleType(ItemStyleType::NoNum);
        // The view gets its own tooltip just for items with short tips. For the others
        // OnTempBagItemItemClick decides, so one tap does not open both.
        view->SetCommonItemTipsType(HasShortTips(*item) ? CommonItemTipsType::Default : CommonItemTipsType::None);
    }
    row.m_ItemLoader->onClick.Add(this, [item] { OnTempBagItemItemClick(item); });
    // The handler holds a copy of the model, because the list behind the reference is cleared and
    // filled again while the row is on screen.
    row.m_Button_Claim->onClick.Add(this, [this, model] { OnTempBagItemClaimButtonClick(model); });
    CountDown(*row.m_CountDown, {.until = model.TempBagItem.expire_time(),
                                 .key = "LOC_MAIL_TIME_LEFT",
                                 .onOver = Guard(this, &UIMailWindow::OnTempBagItemTypeChooseChanged)});
}

// An entry whose item is unknown counts as having room, so it can still be claimed. After
// BerthToBuy nothing is claimed by itself: the player has to press the button again.
void UIMailWindow::OnTempBagItemClaimButtonClick(const TempBagItemModel& model) {
    switch (model.ItemData ? RoomFor(*model.ItemData) : Room::Enough) {
        case Room::Enough: mProxy->CollectTempBagItem(model); break;
        case Room::ForSomePoints: AskOverLimit(model); break;
        case Room::NoPoints: Toast::ShowLocId("LOC_SUPPLY_RAID_POINT_TIPS"); break;
        case Room::NoQuarters: Toast::ShowLocId("LOC_CREW_BAG_FULL_TIPS"); break;
        case Room::NoBerth: Toast::ShowLocId("LOC_NO_SHIP_SLOT"); break;
        case Room::BerthToBuy: UIWindowManager::Instance().ShowWindow<UIBuyShipWindow>(); break;
    }
}

// Lets the player decide when just a part of the points fits. The claim is sent only from the
// confirm callback. Both callbacks copy the model, since the answer may come after the list has
// been rebuilt.
void UIMailWindow::AskOverLimit(const TempBagItemModel& model) {
    const auto confirm = Guard(this, [this, model] {
        mProxy->CollectTempBagItem(model);
        UIWindowManager::Instance().HideWindow<UIItemOverLimitTipsWindow>();
    });
    UIWindowManager::Instance().ShowWindow<UIItemOverLimitTipsWindow>(
        {}, Unguarded([=](UIItemOverLimitTipsWindow* window) { window->SetTempBag(model.TempBagItem, confirm); }));
}
