/*
 * Drives a series of battles: StartMultiBattle fills the slots and requests the first battle,
 * UpdateOnSingleBattleEnd books each result and decides whether to stop, and ContinueMultiBattle
 * swaps ships, refills energy and replays. InitSetting has to run first, because the start, the
 * energy rules and the saved options depend on the mode it sets. Totals gather in mResult until
 * Dispose clears them. A stop is recorded as a flag and a text key, and clears nothing by itself.
 */
#include "services/battle/multi_battle_service.h"

#include "config/campaign_level_raw.h"
#include "config/crew_price_raw.h"
#include "config/crews_info_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/localized_units.h"
#include "config/nation_war_level_raw.h"
#include "config/special_action_level_raw.h"
#include "config/system_config.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "protocol/item/temporary_bag.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/multi_battle_settings.h"
#include "services/campaign/campaign_service.h"
#include "services/crews/crew_service.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/nation_war/nation_war_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/shop/shop_service.h"
#include "services/special_action/special_action_service.h"

namespace {

// False for an empty slot as well as for a ship at the maximum level. Code that treats the two
// differently tests for null itself.
bool CanLearn(const std::shared_ptr<ShipItemData>& ship) { return ship && !ship->LevelRankAttribute().IsLevelMax; }

uint64_t OwnId() { return Service<UserService>().Data().UserInfo.player_id(); }

const crews_info_raw* KindOfCrew(const protocol::CrewInfo& crew) {
    return crews_info_raw::GetData(static_cast<int>(crew.cfg_id()));
}

}  // namespace

// --- The options

void MultiBattleSetting::FromSerializationData(const protocol::MultiBattleSettingSerialization& stored) {
    KeepPlayingWhenAllMax = stored.keep_playing_when_lv_max();
    KeepPlayingWhenLose = stored.keep_playing_when_lose();
    AutoRefillEnergy = stored.auto_refill_energy();
    AutoSellRankList.assign(stored.auto_sell_list().begin(), stored.auto_sell_list().end());
    // The options now equal the stored ones, so SaveSetting writes nothing until this flag is set
    // again.
    IsDirty = false;
}

void MultiBattleSetting::ToSerializationData(protocol::MultiBattleSettingSerialization& stored) const {
    stored.set_keep_playing_when_lv_max(KeepPlayingWhenAllMax);
    stored.set_keep_playing_when_lose(KeepPlayingWhenLose);
    stored.set_auto_refill_energy(AutoRefillEnergy);
    // Written as false on every save, whatever the message held before.
    stored.set_enable_super_raid(false);
    stored.mutable_auto_sell_list()->Assign(AutoSellRankList.begin(), AutoSellRankList.end());
}

// Loads from the device only when the mode has no entry in mSettingSaveData yet. Unsaved edits in
// mSetting are overwritten.
void MultiBattleService::InitSetting(protocol::BattleModeType mode) {
    mCurrentBattleMode = mode;
    const auto [stored, isNew] = mSettingSaveData.try_emplace(mode);
    if (isNew) stored->second = LoadMultiBattleSettings(OwnId(), mode);
    // This pointer stays valid when other modes are added, because std::map does not move its
    // elements. A container that moves them would break it.
    mCurrentSettingSerialization = &stored->second;
    mSetting.FromSerializationData(stored->second);
}

void MultiBattleService::SaveSetting() {
    // Clears the flag while testing it, so a second call without new edits writes nothing. Without
    // a current mode the flag is left alone.
    if (!mCurrentSettingSerialization || !std::exchange(mSetting.IsDirty, false)) return;
    mSetting.ToSerializationData(*mCurrentSettingSerialization);
    SaveMultiBattleSettings(OwnId(), mCurrentBattleMode, *mCurrentSettingSerialization);
}

// --- The ships

bool MultiBattleService::CanSetShipQueue(int maxSlots, const std::vector<FormationSlotModel>& slots) {
    // True if some position can take a replacement now or later. With maxSlots 5, four slots are
    // enough for true, while five ships at the maximum level give false.
    return std::ssize(slots) < maxSlots ||
           std::ranges::any_of(slots, [](const auto& slot) { return !slot.Ship || CanLearn(slot.Ship); });
}

void MultiBattleService::InitCurrentShipList(int maxSlots, const std::vector<FormationSlotModel>& slots) {
    // Compares ships by pointer, so a ship that is in both the formation and the queue gets one
    // entry.
    const auto enter = [this](const Ship& ship) {
        if (ship && !std::ranges::count(mResult.AllShipList, ship, &MultiBattleResult::ShipExperience::Ship))
            mResult.AllShipList.push_back({ship});
    };
    // An empty team makes UpdateCurrentShipList rebuild it even if no ship is swapped.
    mTeamInfoList.clear();
    mResult.AllShipList.clear();
    // Positions follow slot.Index, not the order of the slots. With maxSlots 3 and ships at 0 and
    // 2, position 1 stays empty, and an index of 3 is dropped.
    mCurrentShipList.assign(std::max(maxSlots, 0), {});
    for (const FormationSlotModel& slot : slots)
        if (slot.Ship && slot.Index >= 0 && slot.Index < maxSlots) mCurrentShipList[slot.Index].CurrentShip = slot.Ship;
    for (ShipSlotInfo& slot : mCurrentShipList) {
        // Decided once per start: a ship that begins at the maximum level keeps its place for the
        // whole series, while one that reaches it later can be replaced.
        slot.IsReplaceable = !slot.CurrentShip || CanLearn(slot.CurrentShip);
        enter(slot.CurrentShip);
    }
    // Restart the queue of replacement ships, because an earlier start that the server refused may have used some.
    mShipExtraQueue.CurrentIndex = 0;
    std::ranges::for_each(mShipExtraQueue.ShipQueue, enter);
}

void MultiBattleService::UpdateCurrentShipList() {
    bool hasChanged = false;
    std::vector<FormationSlotModel> slots;
    for (ShipSlotInfo& slot : mCurrentShipList) {
        // Each slot takes at most one ship per call, in queue order. Once the queue is used up, a
        // ship at the maximum level stays where it is.
        if (slot.IsReplaceable && !CanLearn(slot.CurrentShip) && !mShipExtraQueue.IsEmpty()) {
            slot.CurrentShip = mShipExtraQueue.Dequeue();
            hasChanged = true;
        }
        // The size before the push is the slot's own index. Empty slots are passed on too, so
        // later ships keep their positions.
        slots.push_back({static_cast<int>(slots.size()), slot.CurrentShip});
    }
    if (hasChanged || mTeamInfoList.empty()) mTeamInfoList = TeamOfSlots(slots);
}

void MultiBattleService::UpdateShipXP(const ShipItemData* ship, int xp) {
    if (!ship || ship->LevelRankAttribute().IsLevelMax) return;
    // Matches by id, so the caller may pass another object for the same ship. Experience of ships
    // outside the list is ignored.
    const auto entry =
        std::ranges::find_if(mResult.AllShipList, [&](const auto& each) { return each.Ship->Id() == ship->Id(); });
    if (entry != mResult.AllShipList.end()) entry->Xp += xp;
}

// --- The series

Task<> MultiBattleService::StartMultiBattle(int maxSlots, std::vector<FormationSlotModel> slots, Level level,
                                            Callback<void(protocol::RetCode)> onBattleStartAck) {
    // The first call resets the slots and the queue; the second fills gaps from the queue and
    // builds the team that SendFirstStart sends.
    InitCurrentShipList(maxSlots, slots);
    UpdateCurrentShipList();
    // Must precede the next two assignments, because it resets both of those flags.
    ClearFlags();
    mIsPlayingMultiBattle = true;
    // If the bags are already full at the start, the risk counts as accepted for this series.
    mRisksDeliveries = Service<TempBagService>().WarningOfFullBags() != nullptr;
    mEnergyCostRate = 1;
    const std::optional<protocol::RetCode> code = co_await SendFirstStart(level);
    if (!code) co_return;
    // Runs before the battle is counted, so the callback still sees the old number. It receives
    // RcTimeout if no answer came.
    onBattleStartAck(*code);
    CountStart(*code);
}

// Returns std::nullopt for modes that have no series of battles.
Task<std::optional<protocol::RetCode>> MultiBattleService::SendFirstStart(Level level) {
    // Records the price before the request goes out, for the later energy checks and for Book. The
    // level must hold the row type of the current mode, as std::get throws std::bad_variant_access
    // for another one.
    const auto costs = [this](int item, int count) {
        mEnergyCostItemType = item;
        mEnergyCostForSingleBattle = count;
    };
    if (mCurrentBattleMode == protocol::BattleModeCampaign) {
        const auto& row = *std::get<const campaign_level_raw*>(level);
        costs(row.energy_type, row.energy_cost);
        const auto answer = co_await Service<CampaignService>().SendCampaignBattleStart(row, mTeamInfoList, true);
        co_return answer ? answer->ret() : protocol::RcTimeout;
    } else if (mCurrentBattleMode == protocol::BattleModeSpecialAction) {
        const auto& row = *std::get<const special_action_level_raw*>(level);
        costs(row.energy_type, row.energy_cost);
        const auto answer =
            co_await Service<SpecialActionService>().SendChallengeSpecialActionStartReqMsg(row, mTeamInfoList, true);
        co_return answer ? answer->ret() : protocol::RcTimeout;
    } else if (mCurrentBattleMode == protocol::BattleModeNationWar) {
        const auto& row = *std::get<const nation_war_level_raw*>(level);
        costs(row.energy_item, row.energy_cost);
        const auto answer = co_await Service<NationWarService>().SendNationWarBattleStart(row, mTeamInfoList, true);
        co_return answer ? answer->ret() : protocol::RcTimeout;
    } else if (mCurrentBattleMode == protocol::BattleModeDoomTower) {
        const auto& row = *std::get<const doomtower_level_raw*>(level);
        costs(row.repeat_energy_type, row.repeat_energy_cost);
        const auto answer = co_await Service<DoomTowerService>().SendDoomTowerBattleStart(row, mTeamInfoList, true, 0);
        co_return answer ? answer->ret() : protocol::RcTimeout;
    }
    co_return std::nullopt;
}

void MultiBattleService::CountStart(protocol::RetCode code) {
    if (code == protocol::RcOk) ++mResult.MultiBattleCompleteNumber;
}

bool MultiBattleService::UsesOrders() const {
    // For modes outside this group, ReasonToStop looks only at defeat, and ContinueMultiBattle
    // skips the refill.
    return BattleModeTypeExtension::IsCampaignOrSpecialAction(mCurrentBattleMode);
}

int64_t MultiBattleService::Energy() const {
    return Service<UniversalBagService>().Data().GetItemAmount(mEnergyCostItemType);
}

// With a cost of 10 and a rate of 3, an amount of 30 is enough and 29 is not.
bool MultiBattleService::HasEnergy() const { return Energy() >= mEnergyCostForSingleBattle * mEnergyCostRate; }

// Adds the battle's cost and rewards to the totals, except for a lost nation war, which costs nothing.
void MultiBattleService::UpdateOnSingleBattleEnd(const CommonItemList& rewards, const CommonItemList& firstRewards,
                                                 const PveBattleLevelInfo& battle) {
    const bool isVictory = battle.BattleResult->IsPlayerVictory;
    if (isVictory || mCurrentBattleMode != protocol::BattleModeNationWar) Book(rewards, firstRewards);
    // Also runs when nothing was booked, so a lost nation war can still end the series.
    if (const char* reason = ReasonToStop(isVictory)) BreakMultiBattle(reason);
}

void MultiBattleService::Book(const CommonItemList& rewards, const CommonItemList& firstRewards) {
    mResult.TotalEnergyCost += mEnergyCostForSingleBattle * mEnergyCostRate;
    for (const auto& reward : rewards) {
        // Silver only raises the total: 200 silver and one other item add 200 to TotalSilver and
        // one entry to RewardList.
        if (reward->CfgId() == SystemConfig::MultiBattleSilverItemType) mResult.TotalSilver += reward->Amount;
        else mResult.RewardList.push_back(reward);
    }
    std::ranges::copy(firstRewards, std::back_inserter(mResult.FirstWinRewardList));
}

// Returns the text key of the reason to end the series, or null if it continues.
const char* MultiBattleService::ReasonToStop(bool isVictory) const {
    // The first reason that applies is the one shown, so a defeat hides a lack of energy.
    if (!isVictory && !mSetting.KeepPlayingWhenLose) return "LOC_MULTI_BATTLE_OVER_DEFEAT";
    if (!UsesOrders()) return nullptr;
    // With automatic refill, a shortage does not end the series yet; ContinueMultiBattle tries the
    // refill and then decides.
    if (!HasEnergy() && !mSetting.AutoRefillEnergy) return "LOC_MULTI_BATTLE_OVER_ORDERS";
    // AllShipList includes the queued ships, so the series goes on while a waiting ship can still
    // gain levels.
    const bool teaches = mSetting.KeepPlayingWhenAllMax ||
                         std::ranges::any_of(mResult.AllShipList, CanLearn, &MultiBattleResult::ShipExperience::Ship);
    return teaches ? nullptr : "LOC_MULTI_BATTLE_OVER_TOP_LEVEL";
}

void MultiBattleService::BreakMultiBattle(const char* reason) {
    mIsMultiBattleBreaked = true;
    // Replaces an earlier reason, even with null, which leads to the general title.
    mReasonOfBreak = reason;
}

Task<> MultiBattleService::ContinueMultiBattle(Callback<void(bool, protocol::RetCode)> onReplayStartAck) {
    UpdateCurrentShipList();
    if (UsesOrders() && !HasEnergy()) co_await RefillEnergy();
    // Checked again because the refill can fail or fall short.
    if (UsesOrders() && !HasEnergy()) {
        // Must come before onReplayStartAck, which opens the result window with this reason.
        BreakMultiBattle("LOC_MULTI_BATTLE_OVER_ORDERS");
        onReplayStartAck(false, protocol::RcEnergy);
        co_return;
    }
    const auto onStarted = [this, onReplayStartAck](protocol::RetCode code) {
        onReplayStartAck(true, code);
        CountStart(code);
    };
    BattleInfoManager::Instance().ReplayPveBattleLevel(Guard(this, onStarted), &mTeamInfoList, true);
}

// Uses energy packs from the temporary bag, then from the shop, until there is enough energy for the battle.
Task<> MultiBattleService::RefillEnergy() {
    const auto& services = ServiceManager::Instance();
    // Goes on only while the last pass raised the energy. With 5 of 30 and packs of 20, the passes
    // give 25 and then 45. If neither source helps, Energy() equals before and the loop ends.
    // Starting at -1 lets the first pass run with no energy at all.
    for (int64_t before = -1; !HasEnergy() && Energy() > before;) {
        before = Energy();
        co_await WaitFor<>([&](auto done) {
            const auto used = Unguarded([done](const protocol::GetTempBagItemAckMsg&) { done(); });
            // If the attempt returns false, done has to be called here, or nothing would end the
            // wait.
            if (!services.GetService<TempBagService>()->TryAutoUseEnergyRefillItem(mEnergyCostItemType, used)) done();
        });
        // The callbacks ignore what the answer says, so the amount shows whether a pack was used.
        // If so, the shop is skipped and the bag is tried again when needed.
        if (Energy() > before) continue;
        co_await WaitFor<>([&](auto done) {
            const auto bought = Unguarded([done](const protocol::BuyShopItemAckMsg&) { done(); });
            if (!services.GetService<ShopService>()->TryAutoBuyEnergyRefillItem(mEnergyCostItemType, bought)) done();
        });
    }
}

// --- Crews

bool MultiBattleService::CanAutoSellCrew(const protocol::CrewInfo& crew) const {
    const crews_info_raw* kind = KindOfCrew(crew);
    // Nothing qualifies outside a series, and neither does a crew of unknown kind.
    return mIsPlayingMultiBattle && kind && std::ranges::count(mSetting.AutoSellRankList, kind->star) > 0;
}

void MultiBattleService::AutoSellCrews(std::vector<protocol::CrewInfo> crews) {
    // Runs before the filter below, so crews without an id count towards the silver as well.
    for (const protocol::CrewInfo& crew : crews)
        mResult.TotalSilver += crew_price_raw::CalculateCrewSellPrice(Need(KindOfCrew(crew), "kind of a crew"));
    // The server refuses requests that contain crews from the temporary bag, which have no id yet.
    std::erase_if(crews, [](const auto& crew) { return crew.id() == 0; });
    if (crews.empty()) return;
    // The accessory flag covers the whole request but is read from the first crew, so the list
    // should hold one sort. The check for an empty list above protects this access.
    Service<CrewService>().SendCrewSellReqMsg(crews, !KindOfCrew(crews[0])->IsAccessory(), true).WithoutWaiting();
}

// --- The end

int MultiBattleResult::GetTotalXP() const {
    int total = 0;
    for (const ShipExperience& ship : AllShipList) total += ship.Xp;
    return total;
}

std::string MultiBattleService::GetCompleteStateStr() const {
    return fmt::format(" [color=#3DBBF5]{}[/color]/{}", mResult.MultiBattleCompleteNumber, mSetting.MultiBattleNumber);
}

std::string MultiBattleService::GetTotalEarnedXpStr() const {
    return fmt::format("[color=#3DBBF5]{}[/color]",
                       HotfixUtils::ToKiloOrMillion(mResult.GetTotalXP(), 100'000, 10'000'000));
}

const char* MultiBattleService::TitleOfResult() const {
    // A completed series outranks the reason: a defeat in battle 10 of 10 gives the general title,
    // one in battle 4 gives the defeat text.
    return mReasonOfBreak && !IsComplete() ? mReasonOfBreak : "LOC_MULTI_BATTLE_RESULT_TITLE";
}

void MultiBattleService::ClearFlags() {
    mIsPlayingMultiBattle = mIsMultiBattlePaused = mIsMultiBattleBreaked = mRisksDeliveries = false;
    mReasonOfBreak = nullptr;
}

void MultiBattleService::Dispose() {
    // Drops unsaved edits and sets MultiBattleNumber to 0, so SaveSetting has to be called
    // earlier.
    mSetting.Dispose();
    mResult.Dispose();
    mShipExtraQueue.Clear();
    mTeamInfoList.clear();
    mCurrentShipList.clear();
    // The entries in mSettingSaveData remain for the next InitSetting; until then SaveSetting does
    // nothing.
    mCurrentSettingSerialization = nullptr;
    mEnergyCostForSingleBattle = 0;
    mEnergyCostRate = 1;
    ClearFlags();
}

void MultiBattleService::ClearOnLogout() {
    // Drops the pointer into the map before the map is cleared. Its entries are keyed by mode
    // alone, so any left behind would be used for the next player who logs in.
    OnMultiBattleEnd();
    mSettingSaveData.clear();
}

SERVICE(MultiBattleService, 50)
