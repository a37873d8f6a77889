// What the portal's label tells: the summons that runs now, and what the player could summon or build.
#include <algorithm>

#include "config/item_raw.h"
#include "framework/number_text.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "scenes/buildings_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/lobby/UI_BuildingUI.h"
#include "ui/lobby/UI_Component_GachaTips.h"
#include "ui/lobby/building_ui_container_view.h"
#include "ui/lobby/lobby_ways.h"

namespace {

using TipKind = lobby::UI_Button_GachaTips::Page_c1;

constexpr int kTipsWithRoomForOffers = 3;

}  // namespace

void UIBuildingUIContainerView::RefreshPortalActivity() {
    // TODO(GachaService): an unlocked portal shows the activity with the highest gacha id on the label's page
    // "activity", with ActivityName and the time to its end, and its effect (SpawnGachaEffect, DespawnGachaEffect).
}

void UIBuildingUIContainerView::RefreshPortalTimeCountDown() {
    // TODO(GachaService): that activity's time is written anew, and another is chosen once it has expired.
}

void UIBuildingUIContainerView::OnChangedItemRsp(const protocol::ItemChgNtfMsg& notice) {
    for (const auto& change : notice.count_change()) {
        const item_raw* item = item_raw::GetData(static_cast<int>(change.cfg_id()));
        if (item && item->type == protocol::ITEM_TYPE_Choukadaibi) return RefreshPortalTips();
    }
}

void UIBuildingUIContainerView::RefreshPortalTips() {
    BuildingUIItem* portal = GetBuildingUIItem(BuildingType::BuildingPortal);
    if (!portal) return;
    int tipsNum = 0;
    if (portal->IsUnlock) {
        if (!portal->GachaTips)
            portal->GachaTips =
                &dynamic_cast<lobby::UI_Component_GachaTips&>(*AddBubble(*portal, lobby::UI_Component_GachaTips::kUrl));
        UniversalItemList shards = ServiceManager::Instance().GetService<UniversalBagService>()->Data().GetItems(
            protocol::ITEM_TYPE_Choukadaibi);
        const auto welfare = std::ranges::find(shards, protocol::ItemSubWelfareShard, &CommonItemData::ItemSubType);
        if (welfare != shards.end()) {
            if ((*welfare)->Amount > 0) AddItemTip(tipsNum, **welfare, (*welfare)->Amount);
            shards.erase(welfare);
        }
        // TODO(GachaService): AddItemTip with the draws that he can pay of the first valid AtColorGacha, then of the
        // first valid AtGoldGacha.
        if (!shards.empty()) {
            const auto& best = *std::ranges::max_element(shards, {}, &CommonItemData::CfgId);
            AddItemTip(tipsNum, *best, best->Amount);
        }
        // TODO(GachaService): with room for offers and no valid AtGachaNewPlayerDraw, a tip extra_ship and a tip
        // extra_summon.
        if (tipsNum <= kTipsWithRoomForOffers) RefreshFragment(tipsNum);
    }
    if (!portal->GachaTips) return;
    portal->GachaTips->SetVisible(tipsNum > 0);
    if (tipsNum > 0) portal->GachaTips->m_c1->SetSelectedIndex(tipsNum - 1);
}

lobby::UI_Button_GachaTips& UIBuildingUIContainerView::GetGachaTips(int num) {
    const ui::Component& row = *GetBuildingUIItem(BuildingType::BuildingPortal)->GachaTips;
    return dynamic_cast<lobby::UI_Button_GachaTips&>(*row.GetChild(fmt::format("Component_GachaTips{}", num + 1)));
}

void UIBuildingUIContainerView::AddItemTip(int& tipsNum, const CommonItemData& item, int64_t count) {
    lobby::UI_Button_GachaTips& tip = GetGachaTips(tipsNum++);
    tip.m_c1->SetSelectedPage(TipKind::item);
    tip.m_Loader->SetUrl(item.IconPath());
    tip.m_Num->SetText(Utils::ToThousand(count));
    tip.onClick.Clear();
    tip.onClick.Add(this, [this, id = item.CfgId()] { OnGachaTipsShardItemClick(id); });
}

void UIBuildingUIContainerView::RefreshFragment(int&) {
    BuildingUIItem& portal = *GetBuildingUIItem(BuildingType::BuildingPortal);
    portal.BuildingUI->m_BuildingName->m_c1->SetSelectedIndex(
        ServiceManager::Instance().GetService<ShipBagService>()->IsFragmentRedDotShow());
}

void UIBuildingUIContainerView::OnGachaTipsShardItemClick(int itemId) {
    const item_raw* item = item_raw::GetData(itemId);
    if (!canClick || !item) return;
    // TODO(UIPortalWindow): for money ShowEventGachaByConsumeItemId, for a shard Show with its subtype, for the
    // colourful item ShowColorful.
    if (item->type == protocol::ITEM_TYPE_Money || item->type == protocol::ITEM_TYPE_Choukadaibi ||
        item->type == protocol::ITEM_TYPE_ActivityColorGacha)
        Enter(LobbyWays::kPortal);
}

void UIBuildingUIContainerView::OnFragmentItemClick(int) {
    // TODO(UIPortalWindow): ShowFragment with the item.
    LobbyWays::Open(LobbyWays::kPortal);
}
