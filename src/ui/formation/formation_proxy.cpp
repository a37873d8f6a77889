/*
 * Prepares both teams and the ship lists for a formation screen, and stores the player's team.
 * SetFormationData fills the enemy slots, waits for the saved records, then derives the player's
 * slots from Model.Formation and the ship lists from those slots; listeners learn of the slots
 * through events. Model is shared with the formation controller, which changes the slots when the
 * player moves ships. mStoredSlots keeps the last loaded or stored state, so that KeepFormation
 * can tell whether there is something to store.
 */
#include "ui/formation/formation_proxy.h"

#include "base/entries.h"
#include "config/battle_npc_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_limitation.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "items/ship_power.h"
#include "services/account/custom_data_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/super_raid_service.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_bag_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/common/ui_loading.h"
#include "ui/formation/formation_view_controller.h"

namespace {

// Returns null before the team is loaded. The result points into Model.Formation, so it must not
// be kept after that team is replaced or reassigned.
template <class Value>
const protocol::BattleTeamInfo* FindSaved(const BattleFormationViewModel& model, Value value,
                                          Value (protocol::BattleTeamInfo::*field)() const) {
    if (!model.Formation) return nullptr;
    return FindEntry(model.Formation->ships(), value, field);
}

}  // namespace

FormationSlots ShownEnemies(const std::vector<int32_t>& npcIds, int levelId, protocol::BattleModeType mode) {
    FormationSlots slots;
    const auto add = [&](int index, battle_npc_raw* npc) {
        if (!npc || !ship_info_raw::GetData(npc->ship)) return;
        const auto ship = std::make_shared<ShipItemData>(*npc, item_raw::GetShipItem(npc->ship));
        ship->NeedPowers().SetTotalPower(PowerOfEnemy(*npc));
        slots.push_back({index, ship});
    };
    // The index advances for skipped ids too: if the second of three ids is unknown, the others
    // get 0 and 2.
    for (int index = 0; const int id : npcIds) add(index++, battle_npc_raw::GetData(id));
    // The level's last wave is also used when ids were given but none of them could be resolved.
    if (!slots.empty()) return slots;
    for (battle_npc_raw* npc : battle_npc_raw::GetLastRoundNPCs(levelId, mode)) add(npc->formation_slot, npc);
    // Here the index comes from the table, so the enemies are put in slot order; those with equal
    // slots keep their order.
    std::ranges::stable_sort(slots, {}, &FormationSlotModel::Index);
    return slots;
}

// --- Loading

Task<> BattleFormationViewProxy::SetFormationData() {
    // Runs before the first wait, so the enemies appear at once, and even for a level without a
    // key for a saved team.
    BuildEnemySlots();
    // A copy, because Model may be set to another level while the records load; the comparison
    // after the waits depends on it.
    const std::string key = Model.FormationSaveConfigKey;
    if (key.empty()) co_return;
    const BusyIndicator busy;
    auto& records = Service<CustomDataService>();
    // Start the requests now, so that all records load in parallel.
    records.TryGet<protocol::FormationSerialization>(GlobalDefine::LAST_FORMATION_CONFIG, {});
    records.TryGet<protocol::SortTypeDataSerialization>(ShipsOrderKey(), {});
    const auto saved = co_await records.TryGet<protocol::FormationSerialization>(key);
    const auto last = co_await records.TryGet<protocol::FormationSerialization>(GlobalDefine::LAST_FORMATION_CONFIG);
    if (key != Model.FormationSaveConfigKey) co_return;  // the player has chosen another level
    // A copy, because the loop below changes it.
    Model.Formation = std::make_shared<protocol::FormationSerialization>(*saved);
    // A ship that is gone or not admitted leaves an entry with id 0 instead of being erased, so
    // the others keep their slots.
    for (protocol::BattleTeamInfo& entry : *Model.Formation->mutable_ships())
        if (const auto ship = Service<ShipBagService>().GetShip(entry.ship_id()); !ship || !Admits(*ship))
            entry.set_ship_id(0);
    // Looks at the record as saved. A team whose ships were all cleared above still counts as
    // saved, and nothing is borrowed for it.
    mIsTeamBorrowed = saved->ships().empty();
    if (mIsTeamBorrowed) BorrowLastTeam(*last);
    // The slots must come before the ship lists, which mark the placed ships and check whether the
    // slots are full.
    BuildPlayerSlots();
    BuildShipLists();
    mFormationProxyController.OnUpdateFormationSlot.Add(
        this, [this] { OnPlayerFormationSlotsUpdate.Raise(Model.PlayerFormationSlotModels); });
    OnInitFormationProxyController.Raise(mFormationProxyController);
    mStoredSlots = Model.PlayerFormationSlotModels;
}

// A ship must pass both the model's function and the limitation; a condition that isn't set admits
// every ship.
bool BattleFormationViewProxy::Admits(const ShipItemData& ship) const {
    if (Model.IsShipAdmitted && !Model.IsShipAdmitted(ship)) return false;
    return !Model.ShipLimitation || AdmitsShip(*Model.ShipLimitation, *ship.ShipInfoRaw());
}

void BattleFormationViewProxy::BuildEnemySlots() {
    if (const auto& raids = Service<PvpService>().PlayerSaveDataInfo;
        Model.BattleModeType == protocol::BattleModePvpRaid && raids && raids->OpponentInfoData) {
        const PvpDefenceTeamData& defence = raids->OpponentInfoData->OpponentPlayerInfo->DefenceTeamData;
        Model.EnemyFormationSlotModels = defence.BattleFormation;
        // The opponent's team power is already known, so it is passed on instead of the 0 that
        // asks listeners to calculate it.
        return OnEnemyFormationSlotsUpdate.Raise(Model.EnemyFormationSlotModels, defence.TeamPower);
    }
    Model.EnemyFormationSlotModels = ShownEnemies(Model.ShowEnemyFormation, Model.LevelId, Model.BattleModeType);
    OnEnemyFormationSlotsUpdate.Raise(Model.EnemyFormationSlotModels, 0);
}

// Puts the last team's ships into the first slots, without gaps, because the first slot is the flagship's.
void BattleFormationViewProxy::BorrowLastTeam(const protocol::FormationSerialization& last) {
    for (const protocol::BattleTeamInfo& entry : last.ships()) {
        const auto ship = Service<ShipBagService>().GetShip(entry.ship_id());
        if (!ship || !Admits(*ship)) continue;
        // The current size is the next free index. If the last team was A, B, C and B isn't
        // admitted, A gets 0 and C gets 1.
        const int index = Model.Formation->ships_size();
        protocol::BattleTeamInfo& borrowed = *Model.Formation->add_ships();
        borrowed = entry;
        borrowed.set_idx(index);
    }
}

void BattleFormationViewProxy::BuildPlayerSlots() {
    Model.PlayerFormationSlotModels.clear();
    // Creates a slot for each index, with a null ship where nothing is saved. Saved entries with
    // an index from PlayerFormationMaxNum upwards get no slot, so a longer borrowed team is cut
    // here.
    for (int index = 0; index < Model.PlayerFormationMaxNum; ++index) {
        const protocol::BattleTeamInfo* saved = GetBattleTeamInfoByIndex(index);
        Model.PlayerFormationSlotModels.push_back(
            {index, saved ? Service<ShipBagService>().GetShip(saved->ship_id()) : nullptr});
    }
    OnPlayerFormationSlotsUpdate.Raise(Model.PlayerFormationSlotModels);
}

void BattleFormationViewProxy::BuildShipLists() {
    using enum FormationShipItemModel::StateType;
    // Once the slots are full, ships outside the team can't be selected, but placed ones keep
    // their own state.
    const auto ofOthers = mFormationProxyController.IsFormationSlotFull() ? DisableSelect : EnableSelect;
    Model.AvailableShipItemModels.clear();
    Model.DisabledShipItemModels.clear();
    for (const auto& ship : Service<ShipBagService>().GetAllShip()) {
        // Compares pointers, so the slots must hold the same objects that GetAllShip lists, not
        // copies of them.
        const bool isPlaced = std::ranges::count(Model.PlayerFormationSlotModels, ship, &FormationSlotModel::Ship) > 0;
        if (Admits(*ship)) Model.AvailableShipItemModels.push_back({ship, isPlaced ? InSideFormation : ofOthers});
        else Model.DisabledShipItemModels.push_back({ship, DisableSelect});
    }
}

// --- Saving

bool BattleFormationViewProxy::HasFormationChanged() const {
    // Compares slot by slot, and a different length counts as a change. Power is included: a ship
    // saved with 1000 that now has 1200 makes the team be stored again.
    return !std::ranges::equal(Model.PlayerFormationSlotModels, Model.Formation->ships(),
                               [](const FormationSlotModel& slot, const protocol::BattleTeamInfo& saved) {
                                   return slot.Ship && slot.ShipId() == saved.ship_id() &&
                                          slot.Ship->TotalPowerInt() == saved.power();
                               });
}

void BattleFormationViewProxy::StoreFormation() {
    using Team = protocol::FormationSerialization;
    auto& records = Service<CustomDataService>();
    const BattleTeam team = Model.GetTeamInfo();
    // A borrowed team is stored even if the player left it alone, because this level has no team
    // of its own yet.
    if (mIsTeamBorrowed || HasFormationChanged()) {
        Model.Formation->mutable_ships()->Assign(team.begin(), team.end());
        records.Set(Model.FormationSaveConfigKey, Model.Formation);
        mIsTeamBorrowed = false;
    }
    const auto last = records.Get<Team>(GlobalDefine::LAST_FORMATION_CONFIG);
    // Must follow the update above, so that the last team is compared with the new one. A missing
    // record counts as different.
    const bool isAnother = !last || last->SerializeAsString() != Model.Formation->SerializeAsString();
    // This team becomes the default for new levels, so do not save it if the current level excludes ships.
    if (isAnother && Model.DisabledShipItemModels.empty())
        records.Set(GlobalDefine::LAST_FORMATION_CONFIG, std::make_shared<Team>(*Model.Formation));
    records.Save();
    // Without this, KeepFormation would store the same team again when the player leaves.
    mStoredSlots = Model.PlayerFormationSlotModels;
}

// Saves the team if the player has moved ships.
void BattleFormationViewProxy::KeepFormation() {
    // Only the ships are compared, not their power, so swapping two ships and swapping them back
    // stores nothing. A team without ships isn't stored here either.
    const auto shipOf = &FormationSlotModel::Ship;
    if (HasAnyShip() && !std::ranges::equal(Model.PlayerFormationSlotModels, mStoredSlots, {}, shipOf, shipOf))
        StoreFormation();
}

void BattleFormationViewProxy::SaveFormation() {
    // The team is null until loading has finished, and StoreFormation would dereference it.
    if (!Model.Formation) return;
    StoreFormation();
    for (const auto& ship : Model.GetTeamInfo())
        Service<ShipBagService>().SaveShipServiceTime(static_cast<uint32_t>(ship.ship_id()));
    Service<ShipBagService>().SaveShipServiceTime();
}

void BattleFormationViewProxy::StartBattleClick() {
    // The team is stored before the callback, which receives the model and may leave the screen.
    SaveFormation();
    Model.OnStartBattleClick(Model);
}

bool BattleFormationViewProxy::IsExtraCostEnough(const UniversalItemData& cost) {
    return Service<UniversalBagService>().Data().IsItemCostEnough(cost);
}

// The raid's rate applies only if the level allows it, something is selected and the activity is
// open.
int BattleFormationViewProxy::CostRate() const {
    const auto& raid = Service<SuperRaidService>();
    return Model.CanUseSuperRaid && raid.Selection() && raid.IsSuperRaidActivityOpen() ? static_cast<int>(raid.Rate())
                                                                                       : 1;
}

bool BattleFormationViewProxy::TryShowSupplyTips() const {
    if (!Model.NeedRes || !UISupplyTipsWindow::IsPointItem(Model.NeedRes->ItemSubType())) return false;
    // The whole multiplied cost must be covered: an amount of 10 at rate 3 needs 30.
    if (IsExtraCostEnough({Model.NeedRes->CfgId(), Model.NeedRes->Amount * CostRate()})) return false;
    UISupplyTipsWindow::ShowFor(*Model.NeedRes->ItemBaseData());
    return true;
}

bool BattleFormationViewProxy::IsCaptainHasHalo() const {
    const FormationSlots& slots = Model.PlayerFormationSlotModels;
    // Only the first slot, the flagship's, counts; an aura on another ship doesn't matter.
    return !slots.empty() && slots[0].Ship &&
           std::ranges::any_of(slots[0].Ship->Skills(), &ShipSkillData::IsUnlockedAuraSkill);
}

const protocol::BattleTeamInfo* BattleFormationViewProxy::GetBattleTeamInfo(uint64_t shipId) const {
    return FindSaved(Model, shipId, &protocol::BattleTeamInfo::ship_id);
}

const protocol::BattleTeamInfo* BattleFormationViewProxy::GetBattleTeamInfoByIndex(int index) const {
    // The cast gives the value the same type as the idx field, which the template needs to deduce
    // a single Value.
    return FindSaved(Model, static_cast<uint32_t>(index), &protocol::BattleTeamInfo::idx);
}
