// The gains of a battle: stars, experience, scrolls and loot.
#include "battle/battle.h"
#include "framework/text/number_text.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/item/temporary_bag.pb.h"
#include "rules/battle_experience.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/multi_battle_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/battle/UI_BattleResult_Shipcard_withData.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"
#include "ui/battle/result/reward_view.h"
#include "ui/common/items/crew_button_wrappers.h"

namespace {

void ShowScroll(battle::UI_BattleResult_Shipcard_withData& card, const ShipItemData* ship,
                const protocol::BattleDropsShowInfo::DropNatureScorll& drop) {
    card.m_c2->SetSelectedPage(battle::UI_BattleResult_Shipcard_withData::Page_c2::scroll);
    const auto& kinds = SystemConfig::ScrollIdArray;
    // The index is checked against the array first: with four kinds, an index of 4 gives null and
    // the card gets no icon or numbers.
    const item_raw* scroll = drop.scroll_idx() < kinds.size() ? item_raw::GetData(kinds[drop.scroll_idx()]) : nullptr;
    if (!scroll || !ship) return;
    card.m_GotHammer->Play();
    card.m_MasteryIcon->SetUrl(scroll->IconPath());
    card.m_DropNum->SetText(std::to_string(drop.scroll_cnt()));
    card.m_Stock->SetText(Utils::ToThousand(ship->GetNatureScrollCount(static_cast<int>(drop.scroll_idx()))));
}

}  // namespace

// --- Ships

void PveResultView::InitShipCard() {
    using Look = battle::UI_BattleResult_Shipcard_withData::Page_c2;
    // AddExpToShip and ShowShipScrollDrop find their cards in this list, so it must be filled
    // before either runs.
    mShipRootCards = FillShipCards(*mMain->m_shiplist, *Battle().PlayerShipGroup(),
                                   mInfo->Statistics->BattleStatisticsInfoInfo().PlayerTeamRecords);
    // The mode is tested first, so a tower battle gets the tower page even if its level gives
    // experience.
    const Look look = mInfo->ModeType == protocol::BattleModeDoomTower ? Look::tower
                      : mInfo->LevelData().ship_exp > 0                ? Look::normal
                                                                       : Look::boss_or_raid;  // has no experience bar
    for (const ResultShipCard& entry : mShipRootCards) entry.card->m_c2->SetSelectedPage(look);
}

// Starts from the alpha of 0 that InitializeBattleResult sets, and fades in over 0.4 after a delay
// of 0.6. Naming this view as the target lets OnHide kill the tween.
void PveResultView::ShowShipCardList() {
    TweenValue(0.0f, 1.0f, 0.4f, Guard(this, [this](float alpha) { mMain->m_shiplist->SetAlpha(alpha); }))
        .SetDelay(0.6f)
        .SetTarget(this);
}

// Adds the stars one by one: a count of 3 selects the indexes 1, 2 and 3 after about 0.4, 0.6 and
// 0.8 seconds. Higher counts are cut to 3, and a count of 0 changes nothing.
Task<> PveResultView::ShowCampaignStar(int starCount) {
    for (int star = 1; star <= std::min(starCount, 3); ++star) {
        co_await Seconds(star == 1 ? 0.4f : 0.2f);
        mMain->m_Stars->m_c1->SetSelectedIndex(star);
    }
}

// A defeat still earns a share that follows the enemies destroyed: at a rate of 0.5, a level worth
// 200 gives 100.
float PveResultView::GetExpBase(bool success) const {
    const auto ofLevel = static_cast<float>(mInfo->LevelData().ship_exp);
    return success ? ofLevel : mInfo->KilledEnemyRate() * ofLevel;
}

// Only the base depends on the outcome. The raid card and the boosts are read at the time of the
// call and count after a defeat too.
int PveResultView::ExperienceOfEachShip(bool isVictory) {
    return ExperienceForEachShip(GetExpBase(isVictory), mInfo->PlayerShipCountInBattle,
                                 {.hasRaidCard = Service<RechargeService>().IsRaidCardActive(),
                                  .isBoosted = mShipBagService->IsExistXpBoostsBuff(),
                                  .superRaidRate = static_cast<float>(mInfo->SuperRaidRate),
                                  .expGoldFactor = mShipBagService->GetCurrentExpGoldBuff()});
}

// Books the experience in a running series, then animates it on the cards. The caller passes an
// empty `onFinished` after a defeat, so that no scrolls follow.
void PveResultView::AddExpToShip(int addExp, Callback<void()> onFinished) {
    // UpdateShipXP ignores ships of the highest level, so call it before AnimateExperience raises their levels.
    if (mMultiBattleService->IsPlayingMultiBattle())
        for (const ResultShipCard& entry : mShipRootCards) mMultiBattleService->UpdateShipXP(entry.ship.get(), addExp);
    AnimateExperience(mShipRootCards, addExp, *this, std::move(onFinished));
}

// An ordinary drop and a first-win drop may both be present. The first-win one comes second, so if
// both belong to the same ship, its values replace the other's on the card. A drop for a ship
// without a card is skipped.
void PveResultView::ShowShipScrollDrop() {
    const auto& drops = mInfo->BattleResult->BattleRewardsInfo;
    const auto show = [this](const protocol::BattleDropsShowInfo::DropNatureScorll& drop) {
        const auto entry =
            std::ranges::find_if(mShipRootCards, [&](const auto& each) { return each.ship->Id() == drop.ship_id(); });
        if (entry != mShipRootCards.end())
            ShowScroll(*entry->card, mShipBagService->GetShip(drop.ship_id()).get(), drop);
    };
    if (drops && drops->has_drop_nature_scroll()) show(drops->drop_nature_scroll());
    if (drops && drops->has_first_drop_nature_scroll()) show(drops->first_drop_nature_scroll());
}

// --- Loot

void PveResultView::CollectDroppedItems(bool isPlayerWin) {
    mInfo->BattleResult->TryCollectDropItems(mInfo->ModeType, isPlayerWin, mMultiBattleService->IsPlayingMultiBattle(),
                                             mRewardItems, mAutoSellCrewList, mFirstWinItems);
}

// After a victory the items start after 0.4 seconds and follow each other at intervals of 0.1;
// after a defeat both times are 0. The page is set before the early return, so that an empty
// result also gets its own look.
Task<> PveResultView::ShowRewardItems(bool isPlayerWin) {
    const bool hasRewards = !mRewardItems.empty() || !mFirstWinItems.empty();
    mMain->m_HasRewards->SetSelectedPage(hasRewards ? Layout::Page_HasRewards::some : Layout::Page_HasRewards::none);
    if (!hasRewards) co_return;
    mReward02TransitionController->AutoPlayItemTransition = isPlayerWin;
    mReward02TransitionController->SetIntervalTime(isPlayerWin ? 0.1f : 0);
    co_await Seconds(isPlayerWin ? 0.4f : 0);
    for (const auto& item : mRewardItems) CreateItemView(item, item->Amount, ItemStyleType::Normal, false);
    for (const auto& item : mFirstWinItems) CreateItemView(item, item->Amount, ItemStyleType::Normal, true);
}

void PveResultView::CreateItemView(const std::shared_ptr<CommonItemData>& item, int64_t count, ItemStyleType style,
                                   bool isFirstWin) {
    constexpr int64_t kMostViews = 100;  // limits the number of items, which comes from the server
    if (!item || item->ItemType() == protocol::ITEM_TYPE_CrewGeneration) return;
    // `count` was copied from the amount before this line changes it. An unstackable item with an
    // amount of 3 therefore still gets three views, each for an amount of 1, while a stackable one
    // gets a single view for its whole amount. A count of 0 gives an unstackable item no view.
    if (!item->CanStack()) item->Amount = 1;
    for (int64_t views = item->CanStack() ? 1 : std::min(count, kMostViews); views > 0; --views)
        ShowBattleReward(*mReward02TransitionController->AddItemFromPool(item->CommonTransitionItemViewUrl()), item,
                         style, isFirstWin);
}

// Returns a separate list, so that callers can remove items from the two members while they walk
// it.
CommonItemList PveResultView::AllLoot() const {
    CommonItemList loot = mRewardItems;
    loot.insert(loot.end(), mFirstWinItems.begin(), mFirstWinItems.end());
    return loot;
}

// Ids in the answer that match no crew in this loot are ignored, since crews can also be sold
// elsewhere.
void PveResultView::OnCrewSellAckMsgRsp(const protocol::CrewSellAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    for (const auto& item : AllLoot())
        if (item && item->ItemType() == protocol::ITEM_TYPE_Crew &&
            std::ranges::count(answer.del_ids(), item->Id()) > 0)
            RemoveCrewReward(item);
}

void PveResultView::OnTempBagSellItemAckMsgRsp(const protocol::TempBagSellItemAckMsg&, const CommonItemList& sold) {
    if (const auto crew = FindSoldLoot(AllLoot(), sold)) RemoveCrewReward(crew);
}

// Takes the crew out of the list on screen and out of both reward lists, all by pointer. `crew`
// must not refer to an element of those lists, because erasing moves their elements while they are
// still being compared with it.
void PveResultView::RemoveCrewReward(const std::shared_ptr<CommonItemData>& crew) {
    ui::List& list = *mMain->m_RewardsList02;
    for (int i = 0; i < list.ChildCount(); ++i) {
        const auto* view = dynamic_cast<common::UI_Button_CrewItem_Transition*>(list.GetChildAt(i));
        if (!view || view->m_Item->Crew() != crew) continue;
        // Removal shifts the later children down by one, so the loop must stop here or it would
        // skip one.
        list.RemoveChildToPoolAt(i);
        break;
    }
    std::erase(mRewardItems, crew);
    std::erase(mFirstWinItems, crew);
}
