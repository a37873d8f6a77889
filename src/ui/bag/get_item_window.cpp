/*
 * Fills a window that lists the ways to get missing items, one row per way, with countdowns on the
 * timed ones. SetItemDatas or SetShipRoad rebuilds mGetItemRawList, and SetGetItems then turns it
 * into rows. While SetItemDatas gathers the ways, the ids of the wanted items are noted in
 * mFragmentItemId and mShipItemId; WantedRewards later uses them to find the running activities
 * that pay such an item. The setters for ship, crew, material and charm fill in details of the
 * item and leave the list alone.
 */
#include "ui/bag/get_item_window.h"

#include <algorithm>

#include "config/campaign_info_raw.h"
#include "config/crews_attr_type_raw.h"
#include "config/crews_info_raw.h"
#include "config/get_item_raw.h"
#include "config/item_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "config/ship_road_target_jump_raw.h"
#include "config/special_action_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "items/crew_attribute.h"
#include "items/ship_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "services/tasks/welfare_service.h"
#include "ui/crews/crew_texts.h"
#include "ui/forge/forge_window_model.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_GetItem_Main_Transition.h"
#include "ui/lobby/UI_JumpItem.h"

namespace {

using ItemPage = lobby::UI_GetItem_Main::Page_c2;

GetItemWay KindOf(const get_item_raw& way) { return static_cast<GetItemWay>(way.type); }
// Ways of these two kinds depend on activities that end, so their rows carry a countdown and
// disappear when no time is left.
bool IsTimed(const get_item_raw& way) {
    return KindOf(way) == GetItemWay::Event || KindOf(way) == GetItemWay::Tournament;
}
// The number of the enum value is part of the text key, so renumbering GetItemWay would change the
// names shown: Shop is 1 and gives LOC_GET_ITEM_WAY_NAME_1.
std::string WayName(GetItemWay kind) { return Loc(fmt::format("LOC_GET_ITEM_WAY_NAME_{}", static_cast<int>(kind))); }

// Gacha, None and ShipRoad get the plain page here; SetShipRoad selects its own page.
ItemPage PageFor(OPType type) {
    switch (type) {
        case OPType::Ship: return ItemPage::ship;
        case OPType::Crew: return ItemPage::crew;
        case OPType::Fragment: return ItemPage::fragment;
        case OPType::Material: return ItemPage::material;
        case OPType::Charm: return ItemPage::charm;
        default: return ItemPage::plain;
    }
}

}  // namespace

void UIGetItemWindow::ShowWaysTo(const std::vector<const item_raw*>& items, OPType type,
                                 Callback<void(UIGetItemWindow*)> addInfo) {
    // Captures by value, so that the items and addInfo are still there if the window runs this
    // after ShowWaysTo has returned.
    const auto setUp = [=](UIGetItemWindow* ways) {
        ways->SetItemDatas(items, type, false);
        addInfo(ways);
    };
    UIWindowManager::Instance().ShowWindow<UIGetItemWindow>(Unguarded(setUp));
}

void UIGetItemWindow::Init() {
    UIWindow::Init();
    mPanel = mMain->m_GetItem_Main;
    HideOnClick({mMain->m_Bg, mPanel->m_Bg->m_Button_Close});
}

// --- Available ways

void UIGetItemWindow::SetItemDatas(std::vector<const item_raw*> itemRaws, OPType type, bool isFusionPanel) {
    std::erase(itemRaws, nullptr);  // the server may send items that this client does not know
    // AddWay only appends, so the ways of an earlier call have to go first.
    mGetItemRawList.clear();
    mFragmentItemId = 0;
    // Must be set before the loop below, because AddWaysOf reads it to choose between the two
    // lists of ways.
    mIsShipFusion = isFusionPanel;
    mTargetItems = itemRaws;
    mPanel->m_c2->SetSelectedPage(PageFor(type));
    if (type == OPType::Fragment) Every(1000, &UIGetItemWindow::UpdateEventAndTournamentTime);
    // The nulls are already erased, so itemRaws[0] can be dereferenced here; a list that is empty
    // by now takes the general text.
    mPanel->m_Tips->SetText(type == OPType::Gacha && !itemRaws.empty()
                                ? Loc("LOC_GET_ITEM_TIPS", CommonItemData(0, itemRaws[0]->id, 1).LocalizationName())
                                : Loc("LOC_COLLECT_MORE_RESOURCES_TIPS"));
    for (const item_raw* item : itemRaws) AddWaysOf(*item);
    SetGetItems();
}

void UIGetItemWindow::AddWay(const get_item_raw* way) {
    // Several items can share a way, which then gets a single row at the place where it was first
    // found. A null way is dropped.
    if (way && std::ranges::count(mGetItemRawList, way) == 0) mGetItemRawList.push_back(way);
}

void UIGetItemWindow::AddWaysOf(const item_raw& item) {
    // Ways for fusion skip IsWayOpen, so they are listed even if the ship is already built. An
    // item without such ways falls back to its ordinary ones and their checks.
    const bool isForFusion = mIsShipFusion && !item.fusion_get_item.empty();
    for (const int id : isForFusion ? item.fusion_get_item : item.get_item) {
        const get_item_raw* way = get_item_raw::GetData(id);
        if (!way) continue;
        // Remembered for the countdown, where WantedRewards looks for activities that pay this
        // item.
        if (isForFusion && IsTimed(*way)) mShipItemId = item.id;
        if (isForFusion || IsWayOpen(*way, item)) AddWay(way);
    }
}

// Has a side effect: an item that passes the ship check is noted in mFragmentItemId, which the
// countdown needs later.
bool UIGetItemWindow::IsWayOpen(const get_item_raw& way, const item_raw& item) {
    if (IsTimed(way) || (KindOf(way) == GetItemWay::Fragments && item.type == protocol::ITEM_TYPE_Ship)) {
        // The id of the ship is in p1 for timed ways and in relate_id for the fragments of a ship.
        // Once that ship is built, the way is closed.
        const int ship = IsTimed(way) ? item.p1 : item.relate_id;
        if (Service<ShipBagService>().IsFragmentShipBuilt(ship)) return false;
        mFragmentItemId = item.id;
    }
    // From here on only welfare shards have conditions. Their Shop way needs a suitable activity,
    // where activityId 0 means none, and their Tasks way needs a welfare task that leads to this
    // item.
    if (item.subtype != protocol::ItemSubWelfareShard) return true;
    if (KindOf(way) == GetItemWay::Shop)
        return Service<ActivityService>().TryFindMostSuitableActivity(item.subtype).activityId != 0;
    return KindOf(way) != GetItemWay::Tasks || Service<WelfareService>().IsWayToItem(item.id);
}

void UIGetItemWindow::SetShipRoad(const protocol::ShipRoadActivityInfoConfig* shipRoadConfig, uint32_t targetId) {
    if (!shipRoadConfig) return;
    mPanel->m_c2->SetSelectedPage(ItemPage::ship_road);
    // Built only to look up the icon and the name; the amount of 1 is not shown.
    const CommonItemData point(0, static_cast<int>(shipRoadConfig->need_point_id()), 1);
    mPanel->m_icon->SetUrl(point.IconPath());
    mPanel->m_ShipRoadPointName->SetText(point.LocalizationName());
    mPanel->m_ShipRoadTargetTips->SetText(Loc("LOC_SHIP_ROAD_TARGET_TIPS", point.LocalizationName()));
    mGetItemRawList.clear();
    for (const uint32_t target : shipRoadConfig->target()) {
        const auto* jumps = ship_road_target_jump_raw::GetData(static_cast<int>(target));
        // With the targets 3, 5 and 8, a targetId of 5 adds only the ways of target 5, while 0
        // adds those of all three. Targets without an entry in the jump table are skipped.
        if (!jumps || (targetId != 0 && target != targetId)) continue;
        for (const int id : jumps->get_item_id) AddWay(get_item_raw::GetData(id));
    }
    SetGetItems();
}

// --- Rows of the ways

void UIGetItemWindow::SetGetItems() {
    // Index 1 is for three or more ways, index 0 for up to two.
    mPanel->m_c1->SetSelectedIndex(mGetItemRawList.size() > 2);
    // Both point to rows that are about to go back to the pool, so they are cleared first;
    // SetWayRow sets them again for the new rows.
    mActivityEventJumItem = mTournamentJumpItem = nullptr;
    mPanel->m_List->RemoveChildrenToPool();
    for (const get_item_raw* way : mGetItemRawList)
        SetWayRow(dynamic_cast<lobby::UI_JumpItem&>(*mPanel->m_List->AddItemFromPool()), *way);
    if (!mGetItemRawList.empty()) mPanel->m_List->ScrollToItem(0);
    // Fills in the countdowns at once and removes timed rows that have no running activity.
    UpdateEventAndTournamentTime();
}

void UIGetItemWindow::SetWayRow(lobby::UI_JumpItem& row, const get_item_raw& way) {
    using Detail = lobby::UI_JumpItem::Page_c1;
    const GetItemWay kind = KindOf(way);
    row.SetName(std::to_string(way.id));
    // The reference is to the config entry and not to an element of mGetItemRawList, so rebuilding
    // the list does not invalidate it.
    row.onClick.Add(this, [this, &way] { OnGetItemClick(way); });
    // A pooled row may still show the detail page of its previous way, so it is reset before the
    // cases below choose another.
    row.m_c1->SetSelectedPage(Detail::plain);
    row.m_IsShowCountDown->SetSelectedIndex(IsTimed(way));
    row.m_icon->SetUrl(fmt::format("{}GetItemWayIcon/{}", GlobalDefine::UI_PATH, way.icon));
    row.m_JumpTitle->SetText(WayName(kind));
    row.m_Go->SetText(Loc("LOC_GO"));

    if (kind == GetItemWay::Event) mActivityEventJumItem = &row;
    if (kind == GetItemWay::Tournament) mTournamentJumpItem = &row;
    if (kind == GetItemWay::Portal && mIsShipFusion) SetFusionPortalRow(row, way);
    // Campaign chapters and special actions go on to the crew part below; other kinds return at
    // the final else. If the config entry is missing, the title stays the general name of the way.
    if (kind == GetItemWay::CampaignChapter) {
        if (const auto* chapter = campaign_info_raw::GetData(way.p1))
            row.m_JumpTitle->SetText(Loc<l_levels_raw>(chapter->name));
        row.m_c1->SetSelectedPage(Detail::held);
        row.m_Held->SetText(Loc(fmt::format("LOC_CAMPAIGN_HARD_{}", way.p4)));
    } else if (kind == GetItemWay::SpecialAction) {
        if (const auto* action = special_action_info_raw::GetData(way.p1))
            row.m_JumpTitle->SetText(Loc<l_levels_raw>(action->name));
    } else return;

    if (mPanel->m_c2->SelectedPage() != ItemPage::crew) return;
    // Replaces the page chosen above, so the difficulty of a chapter moves from m_Held to the
    // button. With p2 = 3 and p3 = 5 the range reads "3-5".
    row.m_c1->SetSelectedPage(Detail::stars);
    row.m_StarRange->SetText(fmt::format("{}-{}", way.p2, way.p3));
    row.m_Go->SetText(kind == GetItemWay::SpecialAction ? WayName(kind)
                                                        : Loc(fmt::format("LOC_CAMPAIGN_HARD_{}", way.p4)));
}

bool UIGetItemWindow::MustBuyShard(const get_item_raw& way) {
    constexpr int kFirstShardOnSale = 21;
    // Ids below 21 give false even if the player holds none. For id 21, holding 0 gives true and
    // holding 4 gives false.
    return way.p2 >= kFirstShardOnSale && Service<UniversalBagService>().Data().GetItemAmount(way.p2) <= 0;
}

void UIGetItemWindow::SetFusionPortalRow(lobby::UI_JumpItem& row, const get_item_raw& way) {
    // Carries the amount that the player holds, which is shown in the row, and not an amount that
    // the way would give.
    const CommonItemData shard(0, way.p2, Service<UniversalBagService>().Data().GetItemAmount(way.p2));
    row.m_c1->SetSelectedPage(lobby::UI_JumpItem::Page_c1::held);
    row.m_Held->SetText(Utils::ToThousand(shard.Amount));
    row.m_icon->SetUrl(shard.IconPath());
    row.m_JumpTitle->SetText(shard.LocalizationName());
    row.m_Go->SetText(WayName(MustBuyShard(way) ? GetItemWay::Shop : GetItemWay::Portal));
}

// Returns the ids to look for among the rewards of activities. Some may be 0, which the caller
// skips. Two charm subtypes add a fixed second id: subtype 473 gives the charm itself and 801.
std::vector<int> UIGetItemWindow::WantedRewards() const {
    constexpr int kCharm = 47;
    const item_raw* item = item_raw::GetData(mFragmentItemId);
    if (!item || item->type != kCharm) return {mFragmentItemId, mShipItemId};
    if (item->subtype == 473) return {mFragmentItemId, 801};
    if (item->subtype == 474) return {mFragmentItemId, 802};
    return {mFragmentItemId};
}

void UIGetItemWindow::UpdateEventAndTournamentTime() {
    // Several activities can pay a wanted item, and the one that closes last counts: with 50 and
    // 300 seconds left the result is 300. It is 0 if no active one pays it, which makes
    // ShowTimeLeft remove the row.
    const auto timeOfLongest = [this](const ActivityService::Activities& activities, auto paysItem) {
        int64_t time = 0;
        for (const ActivityInfo* activity : activities)
            for (const int reward : WantedRewards())
                if (reward != 0 && activity->IsActive() && paysItem(*activity, reward))
                    time = std::max(time, activity->CloseLeftTime());
        return time;
    };
    auto& activities = Service<ActivityService>();
    ShowTimeLeft(mActivityEventJumItem,
                 timeOfLongest(activities.GetEventsActivityInfos(), ActivityService::IsEventActivityExistReward));
    ShowTimeLeft(mTournamentJumpItem, timeOfLongest(activities.GetTournamentsActivityInfos(),
                                                    ActivityService::IsTournamentActivityExistReward));
}

// Takes the member pointer by reference, so that removing the row also clears the member. The next
// update then returns at once instead of touching a row that is back in the pool.
void UIGetItemWindow::ShowTimeLeft(lobby::UI_JumpItem*& row, int64_t seconds) {
    if (!row) return;
    if (seconds != 0) row->m_CountDown->SetText(HotfixUtils::TimeToLocString(seconds));
    else mPanel->m_List->RemoveChildToPool(std::exchange(row, nullptr));
}

// --- The item

void UIGetItemWindow::SetShipInfo(const std::shared_ptr<ShipItemData>& ship, Callback<void()> jumpCallBack) {
    // Appended and not assigned, so callbacks registered earlier are kept.
    mOnJumpListener.push_back(std::move(jumpCallBack));
    mPanel->m_Button_Ship_S->SetCommonItemData(ship);
    mPanel->m_ShipName->SetText(ship->LocalizationName());
    mPanel->m_ShipTag->SetText(ship->ShipInfoRaw()->LocalizationTag());
}

void UIGetItemWindow::SetCrewInfo(const item_raw& itemRaw, const crews_info_raw* crewsInfoRaw,
                                  const crews_attr_type_raw* crewsAttrTypeRaw, Callback<void()> jumpCallBack) {
    mOnJumpListener.push_back(std::move(jumpCallBack));
    mPanel->m_Button_CrewItem_S->SetCommonItemData(CommonItemData::CreateCommonItemData(itemRaw.id, 1));
    if (crewsInfoRaw) {
        mPanel->m_SetName->SetText(CrewSetTitle(crewsInfoRaw->set_type));
        mPanel->m_SlotName->SetText(CrewSlotName(crewsInfoRaw->slot));
    }
    if (crewsAttrTypeRaw) mPanel->m_AfttrName->SetText(CrewAttribute::GetAttrTitle(crewsAttrTypeRaw->attr_type_id));
}

void UIGetItemWindow::SetMaterialInfo(const ForgeMaterialModel& materialModel) {
    // The model must have its itemInfoRaw set, as it is dereferenced without a check.
    const item_raw& material = *materialModel.itemInfoRaw;
    mPanel->m_Button_Materialtem_S->SetUrl(
        fmt::format("{}{}/{}", GlobalDefine::UI_ITEM_ICON_PATH, material.type, material.icon));
    mPanel->m_ItemName->SetText(CommonItemData(0, material.id, 1).LocalizationName());
}

void UIGetItemWindow::SetCharmInfo(const std::shared_ptr<CommonItemData>& charm) {
    mPanel->m_Button_Charmltem_S->SetCommonItemData(charm);
    // SetMaterialInfo writes to the same label, so the later of the two calls decides the name.
    mPanel->m_ItemName->SetText(charm->LocalizationName());
}

WINDOW(UIGetItemWindow, .layer = UILayerOrder::POP, .blurred = true)
