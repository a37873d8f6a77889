// The portal's label: the running summons event, and what the player could summon or build.
#include <algorithm>

#include "battle/presentation/game_pool_manager.h"
#include "config/item_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "items/activity_goods.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/gacha_event_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "scenes/buildings_manager.h"
#include "services/activities/activity_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/gacha/gacha_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/service_manager.h"
#include "services/tournaments/tournament_service.h"
#include "ui/gacha/portal_window.h"
#include "ui/lobby/UI_BuildingUI.h"
#include "ui/lobby/UI_Component_GachaTips.h"
#include "ui/lobby/building_ui_container_view.h"
#include "ui/lobby/lobby_ways.h"

namespace {

using TipKind = lobby::UI_Button_GachaTips::Page_c1;

// Highest number of tips at which more may still be added. The bag and the two gacha lists yield
// at most 4 tips, and then offers and fragment are left out. From 3 tips, two offers give 5, and
// the fragment is then skipped.
constexpr int kTipsWithRoomForOffers = 3;
constexpr int kGoldItem = 1;

const protocol::GachaInfoRaw* GachaOf(uint32_t gachaId) { return PublishedGachas().GetGachaInfoRaw(gachaId); }

std::string IconOf(uint32_t itemId) { return CommonItemData(0, static_cast<int>(itemId), 1).IconPath(); }

// The default value, with a null activity and gacha id 0, means that no event is running.
// nameNumber completes the text key of the event's name: boosts supply their own type, while extra
// ships use 3 and extra draws 4.
struct FeaturedSummons {
    ActivityInfo* activity = nullptr;
    uint32_t gachaId = 0;
    uint32_t nameNumber = 0;
};

// Returns the running summons event whose pool has the highest id.
FeaturedSummons FindFeaturedSummons() {
    FeaturedSummons best;
    // The strict comparison keeps the earlier candidate on equal ids and rejects id 0. A chosen
    // activity therefore comes with a nonzero gacha id.
    const auto consider = [&](const FeaturedSummons& other) {
        if (other.gachaId > best.gachaId) best = other;
    };
    auto boosts = Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaNewPlayerDraw);
    // A valid new-player draw replaces the ordinary boosts and, further down, also shuts out extra
    // ships and extra draws, whatever their ids.
    const bool isNewcomer = !boosts.empty();
    if (!isNewcomer) boosts = Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaBoost);
    for (ActivityInfo* activity : boosts)
        if (const auto boost = GachaService::GetGachaActivityConfig(activity->Id()))
            for (const auto& entry : boost->datas()) consider({activity, entry.gacha_id(), boost->type()});
    if (isNewcomer) return best;
    for (ActivityInfo* activity : Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaExtraShip))
        if (const auto offer = GachaService::GetGachaExtraShipActivityConfig(activity->Id()))
            consider({activity, offer->gacha_id(), 3});
    for (ActivityInfo* activity : Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaExtraDraw))
        if (const auto offer = GachaService::GetGachaExtraSummonActivityConfig(activity->Id()))
            consider({activity, offer->gacha_id(), 4});
    return best;
}

const char* EffectOf(const protocol::GachaInfoRaw* gacha) {  // light effect at the portal; null for none
    // A gacha that is not published is treated like item 0 and gets no effect.
    switch (gacha ? gacha->consume_item_id() : 0) {
        case 21: return "Fx_GachaActivity_Blue";
        case 22: return "Fx_GachaActivity_Purple";
        case 23: return "Fx_GachaActivity_Gold";
        default: return nullptr;
    }
}

// Finds the first entry, in list order, whose activity exists and is valid now. The result is
// empty if there is no configuration or no such entry.
template <class List>
auto FirstValidEntry(protocol::ActivityType type) {
    // The decayed type makes the optional hold its own copy of the entry, so the result does not
    // refer to the configuration, which is a local of this function.
    std::optional<std::decay_t<decltype(List().list(0))>> found;
    if (const auto all = ActivityService::GetOneActivityConfig<List>(type))
        for (const auto& entry : all->list()) {
            const ActivityInfo* activity =
                Service<ActivityService>().GetActivityInfo(static_cast<int>(entry.activity_id()));
            if (!found && activity && activity->IsValid()) found = entry;
        }
    return found;
}

// For a fragment, p1 is the value by which the ship bag tells whether the ship has been built.
// Fragments of built ships are not worth a tip.
bool IsFragmentOfUnbuiltShip(uint32_t itemId) {
    const item_raw* item = item_raw::GetData(static_cast<int>(itemId));
    return item && item->type == protocol::ITEM_TYPE_Fragment &&
           !Service<ShipBagService>().IsFragmentShipBuilt(item->p1);
}

uint32_t FragmentPaidBy(const ActivityInfo& event) {  // returns the id of a rewarded ship fragment, or 0
    if (const auto points = ActivityService::GetEventActivityInfoConfig(event.GetActivityType(), event.Id()))
        for (const auto& tier : points->datas()) {
            // The item in the temporary bag counts only if the tier has no direct reward item.
            const uint32_t item = tier.reward_item() != 0 ? tier.reward_item() : tier.in_temp_bag_reward_item();
            if (IsFragmentOfUnbuiltShip(item)) return item;
        }
    if (const auto road = ActivityService::GetShipRoadActivityInfoConfig(event.Id()))
        for (const auto& place : road->reward_data()) {
            // Same precedence as for the tiers above: the temporary bag is read only if the direct
            // reward is empty. Only the first element is tested.
            const auto& reward = place.reward().empty() ? place.reward_in_temp_bag() : place.reward();
            if (!reward.empty() && IsFragmentOfUnbuiltShip(reward[0])) return reward[0];
        }
    return 0;
}

uint32_t FragmentPaidByTournament(const ActivityInfo& activity) {  // returns the id of a rewarded ship fragment, or 0
    const auto tour = Service<TournamentService>().GetTourInfo(activity.Id());
    const auto* group = tour ? tour->Group() : nullptr;
    // Without tournament data or a group there are no reward tiers to search.
    if (!group) return 0;
    CommonItemList rewards;
    const auto add = [&](const CommonItemList& more) { rewards.insert(rewards.end(), more.begin(), more.end()); };
    // Points rewards go in before rank rewards, so a fragment among the points rewards is the one
    // returned if both contain one.
    for (const auto& tier : group->points_rewards()) add(GoodsRewards(tier.rewards(), tier.rewards_in_temp_bag()));
    for (const auto& tier : group->group_rank_rewards()) add(GoodsRewards(tier.rewards()));
    for (const auto& item : rewards)
        if (IsFragmentOfUnbuiltShip(item->CfgId())) return item->CfgId();
    return 0;
}

}  // namespace

// --- The running summons event

void UIBuildingUIContainerView::RefreshPortalActivity() {
    BuildingUIItem* portal = GetBuildingUIItem(BuildingType::BuildingPortal);
    if (!portal) return;
    // A locked portal is handled as if no event were running, so the code below also resets its
    // label and removes the light effect.
    const FeaturedSummons featured = portal->IsUnlock ? FindFeaturedSummons() : FeaturedSummons();
    lobby::UI_BuildingName& label = *portal->BuildingUI->m_BuildingName;
    // Kept so that RefreshPortalTimeCountDown can update the remaining time without searching the
    // activities again.
    mPortalGachaActivity = featured.activity;
    // The comparison gives index 0 without an event and 1 with one.
    label.m_c2->SetSelectedIndex(featured.activity != nullptr);
    if (!featured.activity) return DespawnGachaEffect();
    SpawnGachaEffect(featured.gachaId);
    label.m_ActivityName->SetText(Loc(fmt::format("LOC_GACHA_ACTIVITY_TYPE_{}", featured.nameNumber)));
    label.m_title->SetText(HotfixUtils::TimeToLocString(featured.activity->EndLeftTime()));
}

// Does the small recurring work: it rewrites the remaining time and starts a full refresh only
// when an event has run out.
void UIBuildingUIContainerView::RefreshPortalTimeCountDown() {
    BuildingUIItem* portal = GetBuildingUIItem(BuildingType::BuildingPortal);
    if (!portal) return;
    lobby::UI_BuildingName& label = *portal->BuildingUI->m_BuildingName;
    // Once the event has expired, the search for another runs only while the label is on its
    // activity page. A refresh that finds none leaves that page, so the search is not repeated on
    // later calls.
    if (mPortalGachaActivity && !mPortalGachaActivity->isExpired)
        label.m_title->SetText(HotfixUtils::TimeToLocString(mPortalGachaActivity->EndLeftTime()));
    else if (label.m_c2->SelectedPage() == lobby::UI_BuildingName::Page_c2::activity) RefreshPortalActivity();
    // The activity behind the fragment tip has closed, so the tips are built again and another
    // activity can take its place.
    if (portal->FragmentActivityInfo && portal->FragmentActivityInfo->CloseLeftTime() < 1) RefreshPortalTips();
}

// Spawning is asynchronous, so mGachaEffectGachaId records which effect is wanted and the callback
// compares against it. The portal's UI item must exist; RefreshPortalActivity checks that before
// calling.
void UIBuildingUIContainerView::SpawnGachaEffect(uint32_t gachaId) {
    // Each refresh of the label calls this method, and an unchanged id must not restart the
    // effect.
    if (gachaId == mGachaEffectGachaId) return;
    DespawnGachaEffect();
    // Set after DespawnGachaEffect, which resets it to 0. It is also set when no effect can be
    // shown, so the same id is not tried again.
    mGachaEffectGachaId = gachaId;
    const char* effect = EffectOf(GachaOf(gachaId));
    BuildingConfig* portal = GetBuildingUIItem(BuildingType::BuildingPortal)->Building->Config;
    if (!effect || !portal || !GamePoolManager::PortPool()) return;
    const auto show = [this, gachaId](SceneObject* spawned) {
        if (!spawned) return;
        // Returns late arrivals to the pool. If the id changes from 12 to 15 while 12 is loading,
        // the object for 12 no longer matches. If it changes back to 12, two requests for 12 may
        // arrive, and the second finds mGachaEffect already filled.
        if (gachaId != mGachaEffectGachaId || mGachaEffect)
            return GamePoolManager::PortPool()->Despawn(spawned, SpawnPoolType::Default, false);
        mGachaEffect = spawned;
        // Sets the whole local transform, so nothing remains of the one the object had in the
        // pool.
        spawned->SetLocalPosition(Vector3(0));
        spawned->SetLocalRotation(kNoRotation);
        spawned->SetLocalScale(Vector3(1));
    };
    GamePoolManager::PortPool()->SpawnAsync(std::string(GlobalDefine::GACHA_EFFECT_PATH) + effect, &portal->Owner(),
                                            SpawnPoolType::Default, Guard(this, show));
}

void UIBuildingUIContainerView::DespawnGachaEffect() {
    // Resetting the id also cancels a spawn still under way: its callback no longer finds its own
    // id and gives the object back.
    mGachaEffectGachaId = 0;
    if (GamePoolManager* pool = GamePoolManager::PortPool(); pool && mGachaEffect)
        pool->Despawn(mGachaEffect, SpawnPoolType::Default, false);
    mGachaEffect = nullptr;
}

// --- The tips

void UIBuildingUIContainerView::OnChangedItemRsp(const protocol::ItemChgNtfMsg& notice) {
    for (const auto& change : notice.count_change()) {
        const item_raw* item = item_raw::GetData(static_cast<int>(change.cfg_id()));
        // One match is enough, because RefreshPortalTips reads all shards from the bag again.
        if (item && item->type == protocol::ITEM_TYPE_Choukadaibi) return RefreshPortalTips();
    }
}

// Rebuilds the tips in order of priority: welfare shard, colorful gacha, gold gacha, best other
// shard, offers and fragment. tipsNum is both the number of tips so far and the index of the next
// free slot, so the helpers take it by reference.
void UIBuildingUIContainerView::RefreshPortalTips() {
    BuildingUIItem* portal = GetBuildingUIItem(BuildingType::BuildingPortal);
    if (!portal) return;
    int tipsNum = 0;
    if (portal->IsUnlock) {
        // The bubble is created on the first refresh with an unlocked portal and reused
        // afterwards.
        if (!portal->GachaTips)
            portal->GachaTips =
                &dynamic_cast<lobby::UI_Component_GachaTips&>(*AddBubble(*portal, lobby::UI_Component_GachaTips::kUrl));
        UniversalItemList shards = Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_Choukadaibi);
        const auto welfare = std::ranges::find(shards, protocol::ItemSubWelfareShard, &CommonItemData::ItemSubType);
        if (welfare != shards.end()) {
            if ((*welfare)->Amount > 0) AddItemTip(tipsNum, (*welfare)->CfgId(), (*welfare)->Amount);
            // Removed even when its amount is 0, so that it cannot be chosen again as the best
            // shard below.
            shards.erase(welfare);
        }
        if (const auto colorful = FirstValidEntry<protocol::ColorfulGachaActivityListConfig>(protocol::AtColorGacha))
            AddDrawsTip(tipsNum, static_cast<int>(colorful->gacha_item_id()), colorful->gacha_id());
        if (const auto gold = FirstValidEntry<protocol::GoldGachaActivityListConfig>(protocol::AtGoldGacha))
            AddDrawsTip(tipsNum, kGoldItem, gold->gacha_id());
        if (!shards.empty()) {
            // The best shard is the one with the highest item id, regardless of how many the
            // player has.
            const auto& best = *std::ranges::max_element(shards, {}, &CommonItemData::CfgId);
            AddItemTip(tipsNum, best->CfgId(), best->Amount);
        }
        if (tipsNum <= kTipsWithRoomForOffers) AddOfferTips(tipsNum);
        // Tests the count again, since AddOfferTips may have used the remaining room.
        if (tipsNum <= kTipsWithRoomForOffers) RefreshFragment(tipsNum);
    }
    // A portal that has been locked so far has no bubble to hide.
    if (!portal->GachaTips) return;
    portal->GachaTips->SetVisible(tipsNum > 0);
    // The pages count from 0, so 1 tip selects index 0 and 3 tips select index 2.
    if (tipsNum > 0) portal->GachaTips->m_c1->SetSelectedIndex(tipsNum - 1);
}

// Slots count from 0 but the child names from 1: num 0 is Component_GachaTips1. The portal's
// bubble must already exist.
lobby::UI_Button_GachaTips& UIBuildingUIContainerView::GetGachaTips(int num) {
    const ui::Component& row = *GetBuildingUIItem(BuildingType::BuildingPortal)->GachaTips;
    return dynamic_cast<lobby::UI_Button_GachaTips&>(*row.GetChild(fmt::format("Component_GachaTips{}", num + 1)));
}

// Takes the next slot and gives both loaders the item's icon. The caller must then select the page
// of m_c1, because the slot is reused and the click handler reads that page to choose its action.
lobby::UI_Button_GachaTips& UIBuildingUIContainerView::AddTip(int& tipsNum, int itemId) {
    lobby::UI_Button_GachaTips& tip = GetGachaTips(tipsNum++);
    tip.m_Loader->SetUrl(IconOf(itemId));
    tip.m_TokenIcon->SetUrl(IconOf(itemId));
    tip.onClick.Add(this, [this, &tip, itemId] {
        if (tip.m_c1->SelectedPage() == TipKind::fragment) OnFragmentItemClick(itemId);
        else OnGachaTipsShardItemClick(itemId);
    });
    return tip;
}

void UIBuildingUIContainerView::AddItemTip(int& tipsNum, int itemId, int64_t count) {
    lobby::UI_Button_GachaTips& tip = AddTip(tipsNum, itemId);
    tip.m_c1->SetSelectedPage(TipKind::item);
    tip.m_Num->SetText(Utils::ToThousand(count));
}

// Shows how many draws the player can pay for, not the amount of the item: 25 items at a cost of
// 10 give 2. With fewer than 10 no tip appears.
void UIBuildingUIContainerView::AddDrawsTip(int& tipsNum, int itemId, uint32_t gachaId) {
    const protocol::GachaInfoRaw* gacha = GachaOf(gachaId);
    // A cost of 0 would make the division below fail.
    if (!gacha || gacha->consume_item_cnt() == 0) return;
    const int64_t draws = Service<UniversalBagService>().Data().GetItemAmount(itemId) / gacha->consume_item_cnt();
    if (draws > 0) AddItemTip(tipsNum, itemId, draws);
}

// Adds at most one extra ship and one extra summon. Both are left out while a new-player draw is
// valid, the same rule as in FindFeaturedSummons.
void UIBuildingUIContainerView::AddOfferTips(int& tipsNum) {
    if (!Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaNewPlayerDraw).empty()) return;
    for (const ActivityInfo* activity : Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaExtraShip)) {
        const auto offer = GachaService::GetGachaExtraShipActivityConfig(activity->Id());
        const protocol::GachaInfoRaw* gacha = offer ? GachaOf(offer->gacha_id()) : nullptr;
        // An offer without a configuration or a published gacha takes no slot, and the next
        // activity is tried.
        if (!gacha) continue;
        lobby::UI_Button_GachaTips& tip = AddTip(tipsNum, static_cast<int>(gacha->consume_item_id()));
        tip.m_c1->SetSelectedPage(TipKind::extra_ship);
        // Replaces only the icon in m_Loader with the ship; m_TokenIcon still shows the item that
        // the draw costs.
        if (ship_info_raw* ship = ship_info_raw::GetData(static_cast<int>(offer->obtain_ship_id())))
            tip.m_Loader->SetUrl(ShipItemData(ship, false).IconPath());
        break;
    }
    for (const ActivityInfo* activity : Service<ActivityService>().GetValidActivityInfos(protocol::AtGachaExtraDraw)) {
        const auto offer = GachaService::GetGachaExtraSummonActivityConfig(activity->Id());
        const protocol::GachaInfoRaw* gacha = offer ? GachaOf(offer->gacha_id()) : nullptr;
        if (!gacha) continue;
        AddTip(tipsNum, static_cast<int>(gacha->consume_item_id())).m_c1->SetSelectedPage(TipKind::extra_summon);
        break;
    }
}

// Shows a fragment that an activity gives as a reward. Of several activities, selects the one that closes last.
void UIBuildingUIContainerView::RefreshFragment(int& tipsNum) {
    BuildingUIItem& portal = *GetBuildingUIItem(BuildingType::BuildingPortal);
    // Refers to the field in the portal's item, so the choice outlives this call and
    // RefreshPortalTimeCountDown can watch its closing time.
    Ref<ActivityInfo>& best = portal.FragmentActivityInfo;
    best = nullptr;
    uint32_t fragment = 0;
    // Both calls below share best and fragment, so events and tournaments compete with each other
    // by closing time.
    const auto look = [&](const ActivityService::Activities& activities, auto fragmentPaidBy) {
        for (ActivityInfo* activity : activities) {
            // Compares the time before searching the rewards. With closing times of 300, 500 and
            // 500, the second activity replaces the first and the third is skipped, provided they
            // all pay a fragment.
            if (!activity->IsActive() || (best && best->CloseLeftTime() >= activity->CloseLeftTime())) continue;
            if (const uint32_t paid = fragmentPaidBy(*activity)) {
                fragment = paid;
                best = activity;
            }
        }
    };
    const auto& unlocks = Service<SystemUnlockService>();
    auto& activities = Service<ActivityService>();
    if (unlocks.IsSystemUnlocked(protocol::SysEvents)) look(activities.GetEventsActivityInfos(), FragmentPaidBy);
    // Tournaments count only after the rookie tournament has ended.
    if (unlocks.IsSystemUnlocked(protocol::SysTournament) && Service<TournamentService>().IsRookieTourEnd())
        look(activities.GetTournamentsActivityInfos(), FragmentPaidByTournament);
    if (fragment != 0) AddTip(tipsNum, static_cast<int>(fragment)).m_c1->SetSelectedPage(TipKind::fragment);
}

// Opens the portal window at the gacha that uses the item, chosen by the item's type. Items of
// other types do nothing.
void UIBuildingUIContainerView::OnGachaTipsShardItemClick(int itemId) {
    const item_raw* item = item_raw::GetData(itemId);
    if (!canClick || !item) return;
    // The inner callback copies the method pointer and its argument, so it does not depend on the
    // locals of this click. The cast skips the call if the window shown is not the portal.
    const auto enter = [this](auto entry, auto argument) {
        Enter(LobbyWays::kPortal, Unguarded([=](UIWindow* shown) {
                  if (auto* portal = dynamic_cast<UIPortalWindow*>(shown)) (portal->*entry)(argument);
              }));
    };
    if (item->type == protocol::ITEM_TYPE_Money) enter(&UIPortalWindow::ShowEventGachaByConsumeItemId, itemId);
    else if (item->type == protocol::ITEM_TYPE_ActivityColorGacha) enter(&UIPortalWindow::ShowByColorfulItemId, itemId);
    else if (item->type == protocol::ITEM_TYPE_Choukadaibi)
        enter(&UIPortalWindow::ShowByShardItem, static_cast<protocol::ITEM_SUB_TYPE>(item->subtype));
}

void UIBuildingUIContainerView::OnFragmentItemClick(int itemId) { UIPortalWindow::ShowFragment(itemId); }
