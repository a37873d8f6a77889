/*
 * Shows the entries of the temporary bag that have not expired, filtered and sorted by arrival,
 * and lets the player claim them. A change of filter or order, an update from the service and a
 * countdown that ends all lead to one rebuild, which reads the service afresh and takes filter and
 * order from the controls. A claim first goes through RoomFor, whose result leads to the request,
 * a question, a message or the window that sells ships. The claim does not change the list itself:
 * that waits for the service's update event. Callbacks hold copies of their entry, because a
 * rebuild replaces the list.
 */
#include "ui/mail/temp_bag_view.h"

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
#include "protocol/item/item_types.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/item_over_limit_tips_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/items/item_texts.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/buy_ship_window.h"
#include "ui/lobby/UI_TempBag.h"
#include "ui/lobby/UI_TempBagItem.h"
#include "ui/mail/temp_bag_room.h"

namespace {

// Values of tag_type in the table temp_bag. The list of filters has the same order.
enum class TempBagType { All, Ship, Crew, Shop, FreeBundle, TaskReward, OnlineReward };

// Reads the service on each call and keeps nothing between calls. The entries come in the
// service's order, so the caller has to sort them.
std::vector<TempBagItemModel> EntriesOf(TempBagType type) {
    const TempBagService& bag = Service<TempBagService>();
    std::vector<TempBagItemModel> entries;
    for (const protocol::TempBagItem& entry : bag.Data().TempBagInfo.bag_items()) {
        const temp_bag_raw* row = temp_bag_raw::GetData(static_cast<int>(entry.cfg_id()));
        // The row is tested first because the filter reads its tag_type. Entries that pass have a
        // row, which the rest of the view uses without a check.
        if (!row || IsExpired(entry) || (type != TempBagType::All && type != TempBagType(row->tag_type))) continue;
        const CommonItemList contents = bag.GetItemsByTemBagId(entry.id());
        // The first item stands for the whole entry. Empty contents give a null item, which the
        // row and the claim both allow for.
        entries.push_back({entry, row, contents.empty() ? nullptr : contents.front()});
    }
    return entries;
}

// Returns true if a tap on the item shows a tooltip instead of a window.
bool HasShortTips(const CommonItemData& item) {
    constexpr int kSubTypes[] = {protocol::ItemSubGold, protocol::ItemSubOperationPoint, protocol::ItemSubRaidPoint,
                                 protocol::ItemSubSilver, protocol::ItemSubBlessingFragSpecified};
    return !IsCrewOrRandomCrew(item) &&
           (item.ItemType() == protocol::ITEM_TYPE_Ship || std::ranges::count(kSubTypes, item.ItemSubType()) > 0);
}

// Opens a window just for items that have no tooltip. Crew gets neither of the two.
void OnTempBagItemItemClick(const std::shared_ptr<CommonItemData>& item) {
    if (!item || IsCrewOrRandomCrew(*item) || HasShortTips(*item)) return;
    UIItemBuyTipsWindow::ShowFor(item);
}

// Collects items, crew member and ship from the answer, skipping what cannot be turned into an
// item. The duplicates are handled at the end, once the list is complete.
CommonItemList RewardsOf(const protocol::GetTempBagItemAckMsg& answer) {
    CommonItemList rewards;
    for (const protocol::Items& reward : answer.reward_items())
        if (auto item = CommonItemData::CreateCommonItemData(reward)) rewards.push_back(std::move(item));
    if (auto crew = CrewItemData::FromServer(answer.crew())) rewards.push_back(std::move(crew));
    if (auto ship = ShipItemData::FromServer(answer.ship())) rewards.push_back(std::move(ship));
    CommonItemData::DistinctCommonItemList(rewards);
    return rewards;
}

}  // namespace

// Counts back from the expiry: with expire_time 5000 and count_down 1800 the entry came in at
// 3200. TempBagRaw must be set, which EntriesOf ensures.
int64_t TempBagItemModel::EnterBagTime() const { return int64_t{TempBagItem.expire_time()} - TempBagRaw->count_down; }

void UITempBagView::Init() {
    mMain->m_ComboBox_ChooseHard->onChanged.Add(this, &UITempBagView::UpdateTempBagList);
    // Filter and order share one handler, since the rebuild reads both controls anyway.
    mMain->m_Button_Order->onClick.Add(this, &UITempBagView::UpdateTempBagList);
    FillTexts(Guard(this, [this] {
        std::vector<std::string> filters;
        // The index of a filter has to equal its TempBagType value, because UpdateTempBagList
        // casts the selected index back.
        for (int type = 0; type <= static_cast<int>(TempBagType::OnlineReward); ++type)
            filters.push_back(Loc(fmt::format("LOC_TEMP_BAG_TAG_{}", type)));
        mMain->m_ComboBox_ChooseHard->SetItems(std::move(filters));
    }));
}

void UITempBagView::OnShow() { Listen(Service<TempBagService>().OnUpdateTempBag, &UITempBagView::UpdateTempBagList); }

// The marks for new entries are cleared on closing, not on opening, so that rows drawn while the
// view is open can still show them.
void UITempBagView::OnHide() { Service<TempBagService>().ClearNewTempBagItemList(); }

// --- The list

void UITempBagView::ShowTempBag() {
    mMain->m_ComboBox_ChooseHard->SetSelectedIndex(static_cast<int>(TempBagType::All));
    mMain->m_Button_Order->SetSelected(true);
    mMain->m_list->GetScrollPane()->SetShareY(0);
    UpdateTempBagList();
}

void UITempBagView::UpdateTempBagList() {
    const TempBagType filter{mMain->m_ComboBox_ChooseHard->SelectedIndex()};
    mTempBagItemModelList = EntriesOf(filter);
    const bool newestFirst = mMain->m_Button_Order->Selected();
    // Newest first is reached by negating the time: 3200 and 5000 become -3200 and -5000, so 5000
    // leads. The id settles equal times, in rising order either way.
    std::ranges::sort(mTempBagItemModelList, {}, [=](const TempBagItemModel& model) {
        return std::pair(newestFirst ? -model.EnterBagTime() : model.EnterBagTime(), model.TempBagItem.id());
    });
    mMain->m_list->Fill<lobby::UI_TempBagItem>(mTempBagItemModelList, Guard(this, &UITempBagView::TempBagItemRenderer));
    // An empty result means an empty page only without a filter. With one, entries of other kinds
    // may still be waiting, so a different page is shown.
    mMain->m_c1->SetSelectedPage(!mTempBagItemModelList.empty() ? Layout::Page_c1::list
                                 : filter == TempBagType::All   ? Layout::Page_c1::empty
                                                                : Layout::Page_c1::none_of_kind);
    mMain->m_BagSlot->SetText(fmt::format("{}/{}", mTempBagItemModelList.size(), SystemConfig::TempBagMaxCount));
}

// Sets every element, because the row may have shown another entry.
void UITempBagView::TempBagItemRenderer(lobby::UI_TempBagItem& row, const TempBagItemModel& model) {
    using Row = lobby::UI_TempBagItem;
    const std::shared_ptr<CommonItemData>& item = model.ItemData;
    // Asked at drawing time, so a redraw follows the current state of the service.
    const bool isNew = Service<TempBagService>().IsNewTempBagItem(static_cast<int>(model.TempBagItem.id()));
    row.m_c1->SetSelectedPage(isNew ? Row::Page_c1::fresh : Row::Page_c1::seen);
    row.m_Icon->SetUrl(GlobalDefine::UI_TEMP_BAG_ICON_PATH + std::to_string(model.TempBagRaw->type));
    row.m_title->SetText(Loc(fmt::format("LOC_TEMP_BAG_TYPE_{}", model.TempBagRaw->type)));
    row.m_ItemName->SetText(item ? item->LocalizationName() : "");
    // The number stands here, which is why the view below is set to NoNum.
    row.m_ItemNum->SetText(item ? "x" + Utils::ToThousand(item->Amount) : "");
    row.m_ItemLoader->SetUrl(item ? item->CommonItemViewUrl() : "");
    if (auto* view = dynamic_cast<ICommonItemView*>(row.m_ItemLoader->Content())) {
        view->SetCommonItemData(item);
        view->SetStyleType(ItemStyleType::NoNum);
        // Has to use the same check as OnTempBagItemItemClick, so that a tap gives a tooltip or a
        // window but not both.
        view->SetCommonItemTipsType(HasShortTips(*item) ? CommonItemTipsType::Default : CommonItemTipsType::None);
    }
    row.m_ItemLoader->onClick.Add(this, [item] { OnTempBagItemItemClick(item); });
    row.m_Button_Claim->onClick.Add(this, [this, model] { OnTempBagItemClaimButtonClick(model); });
    // When the time runs out the list is rebuilt, and EntriesOf then leaves the expired entry out.
    CountDown(*row.m_CountDown, {.until = model.TempBagItem.expire_time(),
                                 .key = "LOC_MAIL_TIME_LEFT",
                                 .onOver = Guard(this, &UITempBagView::UpdateTempBagList)});
}

// --- Claiming an entry

void UITempBagView::OnTempBagItemClaimButtonClick(const TempBagItemModel& model) {
    // Entries with an unknown item skip the room check and can be claimed. The cases with a
    // message or the ship window send no request, so the player has to press the button again
    // after making room.
    switch (model.ItemData ? RoomFor(*model.ItemData) : TempBagRoom::Enough) {
        case TempBagRoom::Enough: CollectTempBagItem(model); break;
        case TempBagRoom::ForSomePoints: AskOverLimit(model); break;
        case TempBagRoom::NoPoints: Toast::ShowLocId("LOC_SUPPLY_RAID_POINT_TIPS"); break;
        case TempBagRoom::NoQuarters: Toast::ShowLocId("LOC_CREW_BAG_FULL_TIPS"); break;
        case TempBagRoom::NoBerth: Toast::ShowLocId("LOC_NO_SHIP_SLOT"); break;
        case TempBagRoom::BerthToBuy: UIWindowManager::Instance().ShowWindow<UIBuyShipWindow>(); break;
    }
}

// Nothing is sent unless the player confirms. The callbacks own copies of the model, because the
// list may be rebuilt while the question is open.
void UITempBagView::AskOverLimit(const TempBagItemModel& model) {
    const auto confirm = Guard(this, [this, model] {
        CollectTempBagItem(model);
        UIWindowManager::Instance().HideWindow<UIItemOverLimitTipsWindow>();
    });
    UIWindowManager::Instance().ShowWindow<UIItemOverLimitTipsWindow>(
        Unguarded([=](UIItemOverLimitTipsWindow* window) { window->SetTempBag(model.TempBagItem, confirm); }));
}

// Takes the model by value: it is read again after the wait, and by then an update may have
// replaced the list it came from.
Task<> UITempBagView::CollectTempBagItem(TempBagItemModel model) {
    const auto answer = co_await AskServer(
        Service<TempBagService>().SendGetTempBagItemReqMsg(static_cast<int>(model.TempBagItem.id())));
    // Without an answer no rewards are shown. Entries with item_item take them from the answer,
    // others show the item the player saw in the row.
    if (answer && model.ItemData)
        UIClaimItemsWindow::Show(model.TempBagItem.item_detail().has_item_item() ? RewardsOf(*answer)
                                                                                 : CommonItemList{model.ItemData});
}
