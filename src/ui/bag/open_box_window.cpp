/*
 * Fills a reward window from one of three sources: a raid season award, a fleet boss reward or a
 * set of fragments. Each setter picks a page of the layout, gathers its rewards into a common item
 * list and passes that to SetItemList, which rebuilds the visible cells and records the crews
 * among them. While the window is open, an answer that crews were sold removes their cells through
 * that record, and FitList then adjusts the row. Crew cells are kept as raw pointers, so the
 * record must be cleared whenever the list is rebuilt or the window hides.
 */
#include "ui/bag/open_box_window.h"

#include "config/fleet_boss_reward_raw.h"
#include "config/loc.h"
#include "config/raid_rank_info_raw.h"
#include "config/system_config.h"
#include "items/crew_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/raid/raid_season.pb.h"
#include "services/crews/crew_service.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/items/common_item_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_OpenBox_Main.h"

namespace {

void AddToBox(CommonItemList& box, const google::protobuf::RepeatedPtrField<protocol::Items>& items) {
    for (const protocol::Items& item : items) box.push_back(CommonItemData::CreateCommonItemData(item));
}

// Crews need a conversion from the server's form first. The converted list is a temporary, so its
// elements can be moved into the box instead of copied.
void AddToBox(CommonItemList& box, const google::protobuf::RepeatedPtrField<protocol::CrewInfo>& crews) {
    for (auto& crew : CrewsFromServer(crews)) box.push_back(std::move(crew));
}

}  // namespace

void UIOpenBoxWindow::Init() {
    UIWindow::Init();
    mMain->m_bg->onClick.Add(this, [this] {
        // A click during the fade-in is ignored, so an impatient tap can't close the window before
        // the rewards are readable.
        if (!mMain->m_FadeIn->IsPlaying()) Hide();
    });
}

void UIOpenBoxWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Service<CrewService>().OnCrewSellAckMsgRsp,
           [this](const protocol::CrewSellAckMsg& answer, bool) { OnCrewSold(answer); });
}

void UIOpenBoxWindow::OnHide() {
    UIWindow::OnHide();
    // A sale answer handled after this finds no entry and so touches no cell.
    mCrewList.clear();
}

// The listener is swapped out before it is called. It therefore runs once per assignment, and a
// new listener set from inside the call is kept.
void UIOpenBoxWindow::OnFadeOutCompleted() { std::exchange(OnCloseListener, {})(); }

void UIOpenBoxWindow::SetBoxData(const protocol::TakePvpSeasonAwardAckMsg& ackMsg) {
    CommonItemList items;
    // An id of 0 or less means that there is no such reward. The avatar and its frame come first
    // in the list, each with an amount of 1.
    for (const int id : {ackMsg.avatar(), ackMsg.avatar_frame_item_id()})
        if (id > 0) items.push_back(CommonItemData::CreateCommonItemData(id, 1));
    AddToBox(items, ackMsg.items());
    AddToBox(items, ackMsg.crew_infos());
    SetItemList(items);

    const raid_rank_info_raw& top = *raid_rank_info_raw::GetDataList().back();
    // The last row of the rank table is taken as the top rank, so the table must not be empty and
    // must end with the highest rank.
    const bool isAtTop = ackMsg.score() >= top.cup_num;
    // Only the best players of the top rank get the best box.
    const bool isPlaced = isAtTop && ackMsg.rank() >= 1 && ackMsg.rank() <= SystemConfig::PvpRankMemberNum;
    mMain->m_c1->SetSelectedPage(isPlaced ? Layout::Page_c1::placed : Layout::Page_c1::box);
    mMain->m_Tips->SetText(isPlaced ? Loc("LOC_RAID_PLATINUM_RANK_TIPS", ackMsg.rank()) : "");
    const raid_rank_info_raw* rank = isAtTop ? &top : raid_rank_info_raw::GetDataByCupScore(ackMsg.score());
    // A top score alone is not enough for the top box. With a limit of 100 places, a player at 101
    // gets the icon and name of the row whose id is one below the top.
    if (isAtTop && ackMsg.rank() > SystemConfig::PvpRankMemberNum) rank = raid_rank_info_raw::GetData(top.id - 1);
    if (!rank) return;
    mMain->m_Icon->SetUrl(GlobalDefine::UI_RAID_RANK_POOL_ICON_PATH + rank->pool_icon);
    mMain->m_ReceiveText->SetText(Loc(rank->box_name));
}

void UIOpenBoxWindow::SetBoxData(const protocol::FleetBossRewardAckMsg& ackMsg) {
    const int difficulty = ackMsg.boss_difficulty();
    auto& bosses = Service<FleetService>().FleetBossDataManager();
    // Without a positive difficulty or matching boss data the count stays 0, which selects the
    // plain box page. The page for several boxes needs a count of at least 2.
    const auto* boss = difficulty > 0 ? bosses.GetFleetBossDifficultyData(difficulty) : nullptr;
    const size_t count = boss ? boss->LastBossRewards.size() : 0;
    mMain->m_c1->SetSelectedPage(count > 1 ? Layout::Page_c1::several : Layout::Page_c1::box);
    mMain->m_Num->SetText(fmt::format("x{}", count));
    if (const auto* reward = fleet_boss_reward_raw::GetData(ackMsg.boss_reward_cfg_id()))
        mMain->m_Icon->SetUrl(GlobalDefine::UI_FLEET_BOSS_REWARD_ICON_PATH + reward->box_icon);
    CommonItemList items;
    AddToBox(items, ackMsg.rewards());
    AddToBox(items, ackMsg.crew_infos());
    if (!items.empty()) SetItemList(items);
}

void UIOpenBoxWindow::SetFragmentReward(const google::protobuf::RepeatedPtrField<protocol::Items>& rewardItems) {
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::fragments);
    CommonItemList items;
    AddToBox(items, rewardItems);
    SetItemList(items);
}

// Rebuilds the row from pooled cells. The old cells go back to the pool first, and the crew record
// is emptied with them because it points at those cells.
void UIOpenBoxWindow::SetItemList(const CommonItemList& items) {
    ui::List& list = *mMain->m_GotItemList;
    list.RemoveChildrenToPool();
    mCrewList.clear();
    for (const auto& item : items) {
        // Skipped items get no cell, so the row can be shorter than the list passed in.
        if (!item || item->ItemType() == protocol::ITEM_TYPE_CrewGeneration) continue;
        ui::Object* cell = list.AddItemFromPool(item->CommonItemViewUrl());
        const bool isCrew = item->ItemType() == protocol::ITEM_TYPE_Crew;
        // A crew with id 0 is still shown but not recorded, so a sale can't remove its cell.
        if (isCrew && item->Id() != 0) mCrewList[item->Id()] = cell;
        // The cast to a reference throws if the cell's class lacks this interface, so each view
        // URL must lead to a class that implements it.
        auto& view = dynamic_cast<ICommonItemView&>(*cell);
        view.SetCommonItemData(item);
        view.SetCommonItemTipsType(isCrew ? CommonItemTipsType::PvpReward : CommonItemTipsType::None);
        view.SetStyleType(item->ItemType() == protocol::ITEM_TYPE_Avatar ? ItemStyleType::NoNum
                                                                         : ItemStyleType::Normal);
    }
    FitList();
}

// Centres the list. If the screen is too narrow for it, the list scrolls.
void UIOpenBoxWindow::FitList() {
    ui::List& list = *mMain->m_GotItemList;
    list.SetWidth(0);
    list.ResizeToFit();
    // Keeps a total of 200 units free at the sides. On a window 1000 wide, a list of 900 is cut to
    // 800 and then placed at x = 100.
    list.SetWidth(std::min(list.Width(), mMain->Width() - 200));
    list.SetX((mMain->Width() - list.Width()) / 2);
}

void UIOpenBoxWindow::OnCrewSold(const protocol::CrewSellAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    for (const uint32_t id : answer.del_ids())
        if (const auto sold = mCrewList.extract(id)) mMain->m_GotItemList->RemoveChildToPool(sold.mapped());
    FitList();
}

WINDOW(UIOpenBoxWindow, .layer = UILayerOrder::POP)
