/*
 * Holds the player's stackable items by cfgId, with their limits, refill times and "new" marks.
 * Init and InitItemRefill load the server's state, and later changes of amounts go through
 * ChangeItem, which also keeps the marks and the fragment lists in step. An item's Amount is the
 * stored number, while GetItemAmount adds what has refilled since, so reading an amount can differ
 * from the field and can even update it. Marks for enchants and the fragment amounts last shown
 * are kept in the preferences, under keys that contain mPlayerId.
 */
#include "services/bag/universal_bag_data.h"

#include <algorithm>

#include "base/entries.h"
#include "config/item_refill_raw.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "protocol/ship/ship_settings.pb.h"

namespace {

// The two types are handled differently: steady refills are computed at each reading and not
// stored, while a daily refill raises the stored Amount.
constexpr int kRefillsSteadily = 0, kRefillsDaily = 1;

// Returns null for ships, crews and others that have separate bags.
std::shared_ptr<UniversalItemData> CreateItem(int cfgId, int amount) {
    return std::dynamic_pointer_cast<UniversalItemData>(CommonItemData::CreateCommonItemData(cfgId, amount));
}

// Items that refill over time stay in the bag even if none are left.
bool StaysInBag(const UniversalItemData& item) {
    return item.Amount > 0 || item.ItemType() == protocol::ITEM_TYPE_Refill;
}

// Returns null if the item does not refill, or has another refill_time_type.
const item_refill_raw* RefillRule(const UniversalItemData& item, int timeType) {
    const item_refill_raw* rule =
        item.ItemType() == protocol::ITEM_TYPE_Refill ? item.ItemBaseData()->ItemRefillRaw() : nullptr;
    return rule && rule->refill_time_type == timeType ? rule : nullptr;
}

PreferenceGroup& EnchantGroup() { return PlayerPrefsManager::Instance().GetGroup(GlobalDefine::CREW_ENCHANT_RED_DOT); }
std::string EnchantKey(uint64_t playerId) { return GlobalDefine::CREW_ENCHANT_RED_DOT + std::to_string(playerId); }

PreferenceGroup& FragmentGroup() { return PlayerPrefsManager::Instance().GetGroup("FragmentConfigSerialization"); }
std::string FragmentKey(uint64_t playerId) { return "FragmentConfigSerialization_" + std::to_string(playerId); }

}  // namespace

void UniversalBagData::Init(const protocol::ItemBag& bag) {
    mItems.clear();
    for (const protocol::ItemInfo& info : bag.info()) {
        const int cfgId = static_cast<int>(info.cfg_id());
        auto item = CreateItem(cfgId, std::max(0, info.count()));
        if (!item) continue;
        // The limit is kept even if the item itself is dropped below, so
        // GetItemStockRemainingAmount also works for items the player has none of.
        mItemCountLimit[cfgId] = static_cast<int>(info.limit());
        if (StaysInBag(*item)) mItems[cfgId] = std::move(item);
    }
    LatestReceivedFragmentList.clear();
    mNewCrewEnchant.clear();
    // The marks are read from the preferences under the player's key, so mPlayerId must be set
    // before Init.
    if (const auto marks = EnchantGroup().GetRecord<protocol::CrewEnchantRedDotSerialization>(EnchantKey(mPlayerId)))
        mNewCrewEnchant.assign(marks->cfg_id_list().begin(), marks->cfg_id_list().end());
}

void UniversalBagData::InitItemRefill(const protocol::ItemRefill& refill) {
    for (const protocol::ItemRefillInfo& info : refill.refill_info())
        mItemRefill[static_cast<int>(info.item_cfg_id())] = static_cast<int64_t>(info.last_refill_time());
}

UniversalItemData* UniversalBagData::GetItem(int cfgId) const {
    const auto found = mItems.find(cfgId);
    return found == mItems.end() ? nullptr : found->second.get();
}

int64_t UniversalBagData::GetItemAmount(int cfgId) {
    UniversalItemData* item = GetItem(cfgId);
    if (!item) return 0;
    // A due daily refill fills up to the limit but takes nothing away: with a limit of 5, an
    // Amount of 2 becomes 5 and one of 8 stays 8. The time is stored along with it, so that the
    // next reading counts from now.
    if (IsNeedRefreshRefillTime(*item)) {
        mItemRefill[cfgId] = TimeManager::Instance().ServerMillisecondUtcTimestamp();
        item->Amount = std::max<int64_t>(item->Amount, GetItemLimit(cfgId));
    }
    // For a steady refill with 2 stored and 1 regained, this returns 3 while Amount stays 2.
    return item->Amount + GetItemFixRefillTimeTypeAmount(*item);
}

int UniversalBagData::GetItemLimit(int cfgId) const {
    const auto found = mItemCountLimit.find(cfgId);
    // A limit of 0 means unlimited, the same as no entry.
    return found == mItemCountLimit.end() || found->second == 0 ? INT32_MAX : found->second;
}

int UniversalBagData::GetItemStockRemainingAmount(int cfgId) {
    // Amounts above the limit give 0 and not a negative number.
    return static_cast<int>(std::max<int64_t>(0, GetItemLimit(cfgId) - GetItemAmount(cfgId)));
}

bool UniversalBagData::IsItemCostEnough(const UniversalItemData& cost) {
    return IsItemCostEnough(cost.CfgId(), cost.Amount);
}

bool UniversalBagData::IsItemsCostEnough(const UniversalItemList& costs) {
    return std::ranges::all_of(costs, [this](const auto& cost) { return IsItemCostEnough(*cost); });
}

template <class Condition>
const UniversalItemList& UniversalBagData::ItemsWhere(Condition condition) {
    // All the list queries share this one list. The returned reference shows other items after the
    // next query, so copy it to keep the result.
    mItemDataListTemp.clear();
    for (const auto& [cfgId, item] : mItems)
        if (condition(*item->ItemBaseData())) mItemDataListTemp.push_back(item);
    return mItemDataListTemp;
}

const UniversalItemList& UniversalBagData::GetItemsByTab(int tab) {
    return ItemsWhere([=](const item_raw& row) { return row.tab == tab; });
}

const UniversalItemList& UniversalBagData::GetItems(protocol::ITEM_TYPE type) {
    return ItemsWhere([=](const item_raw& row) { return row.type == type; });
}

const UniversalItemList& UniversalBagData::GetItems(protocol::ITEM_SUB_TYPE subType) {
    return ItemsWhere([=](const item_raw& row) { return row.subtype == subType; });
}

int64_t UniversalBagData::SecondsToNextRefill(const item_raw& item) const {
    const int interval = item.ItemRefillRaw() ? item.ItemRefillRaw()->refill_time : 0;
    const int64_t passed =
        (TimeManager::Instance().ServerMillisecondUtcTimestamp() - GetItemLastRecoveryTime(item.id)) / 1000;
    // With an interval of 300 and 700 seconds passed, 700 % 300 = 100, so 200 remain. Exactly on a
    // multiple the result is the full 300. Items without a refill interval give 0, and the test
    // also prevents a division by zero.
    return interval > 0 ? interval - passed % interval : 0;
}

int64_t UniversalBagData::GetItemLastRecoveryTime(int cfgId) const {
    const auto found = mItemRefill.find(cfgId);
    return found == mItemRefill.end() ? 0 : found->second;
}

int64_t UniversalBagData::GetItemFixRefillTimeTypeAmount(const UniversalItemData& item) const {
    const item_refill_raw* rule = RefillRule(item, kRefillsSteadily);
    const int64_t lastTime = GetItemLastRecoveryTime(item.CfgId());
    const int64_t missing = GetItemLimit(item.CfgId()) - item.Amount;
    // A last time of 0 means that none is known, so nothing is added. `missing` is what still fits
    // below the limit, and a full stack gains nothing.
    return rule && lastTime > 0 && missing > 0 ? rule->CalculateRefillAmount(missing, lastTime) : 0;
}

bool UniversalBagData::IsNeedRefreshRefillTime(const UniversalItemData& item) const {
    const item_refill_raw* rule = RefillRule(item, kRefillsDaily);
    // Asks for a single unit, since it matters only whether a refill is due and not how large it
    // is.
    return rule && rule->CalculateRefillAmount(1, GetItemLastRecoveryTime(item.CfgId())) > 0;
}

// Takes the new total and turns it into a difference: with 5 stored, a total of 3 calls ChangeItem
// with -2. It compares with the stored Amount, because GetItemAmount would mix in units that were
// refilled but not stored.
void UniversalBagData::UpdateItem(int cfgId, int amount) {
    const UniversalItemData* item = GetItem(cfgId);
    const int64_t stored = item ? item->Amount : 0;
    if (stored != amount) ChangeItem(cfgId, amount - stored);
}

// `amount` is a difference and may be negative. The result is null if the item isn't in the bag
// afterwards.
UniversalItemData* UniversalBagData::ChangeItem(int cfgId, int64_t amount) {
    // Only a gain creates an entry. It starts at 0, because the amount is added below for old and
    // new items alike.
    if (amount > 0 && !mItems.contains(cfgId))
        if (auto created = CreateItem(cfgId, 0)) mItems[cfgId] = std::move(created);
    if (!mItems.contains(cfgId)) return nullptr;

    const std::shared_ptr<UniversalItemData> item = mItems.at(cfgId);
    // Spending more than is stored ends at 0.
    item->Amount = std::max<int64_t>(0, item->Amount + amount);
    if (amount > 0 && item->ItemType() == protocol::ITEM_TYPE_CrewEnchant) RecordNewCrewEnchant(cfgId);
    // An item that is used up loses its marks. Refill items still stay in the map with an Amount
    // of 0, so GetItem finds them.
    if (item->Amount == 0) {
        ReadNewCrewEnchant(cfgId);
        RemoveLatestReceivedFragment(cfgId);
        if (!StaysInBag(*item)) mItems.erase(cfgId);
    } else if (item->ItemType() == protocol::ITEM_TYPE_Fragment) {
        // This is reached after a loss too, if some fragments are left. The item is shared and not
        // copied, so LatestFragmentItemData follows its later changes.
        LatestFragmentItemData = item;
        if (std::ranges::count(LatestReceivedFragmentList, cfgId) == 0) LatestReceivedFragmentList.push_back(cfgId);
    }
    return GetItem(cfgId);
}

void UniversalBagData::UpdateItemLimit(const protocol::ItemLimitChgInfo& change) {
    // Changes the limit alone; an Amount above the new limit isn't cut.
    mItemCountLimit[static_cast<int>(change.cfg_id())] = static_cast<int>(change.limit());
}

void UniversalBagData::UpdateItemRefillInfo(const protocol::LastRefillTimeChgNtfMsg& notice) {
    mItemRefill[static_cast<int>(notice.item_cfg_id())] = static_cast<int64_t>(notice.last_refill_time());
}

void UniversalBagData::RecordNewCrewEnchant(uint32_t cfgId) {
    // An item that is already marked isn't added or stored again.
    if (IsNewCrewEnchant(static_cast<int>(cfgId))) return;
    mNewCrewEnchant.push_back(static_cast<int>(cfgId));
    StoreNewCrewEnchant();
}

bool UniversalBagData::IsNewCrewEnchant(int cfgId) const { return std::ranges::count(mNewCrewEnchant, cfgId) > 0; }

void UniversalBagData::ReadAllNewCrewEnchant() {
    mNewCrewEnchant.clear();
    StoreNewCrewEnchant();
}

void UniversalBagData::StoreNewCrewEnchant() const {
    protocol::CrewEnchantRedDotSerialization marks;
    marks.mutable_cfg_id_list()->Add(mNewCrewEnchant.begin(), mNewCrewEnchant.end());
    // Writes the complete list each time, so an empty one also clears the stored marks.
    EnchantGroup().SetRecord(EnchantKey(mPlayerId), marks);
}

protocol::FragmentConfigSerialization& UniversalBagData::ShownFragments() {
    using Record = protocol::FragmentConfigSerialization;
    // Reads the record at the first use and keeps it from then on, so mPlayerId must be set
    // before. A player without a record starts with an empty one.
    if (!mFragmentConfigSerialization)
        mFragmentConfigSerialization =
            std::make_shared<Record>(FragmentGroup().GetRecord<Record>(FragmentKey(mPlayerId)).value_or(Record()));
    return *mFragmentConfigSerialization;
}

int UniversalBagData::GetLastFragmentAmount(int cfgId) {
    for (const protocol::ItemInfo& shown : ShownFragments().last_fragment_list())
        if (static_cast<int>(shown.cfg_id()) == cfgId) return shown.count();
    // A fragment that was never saved counts as 0, so its first pieces show up as a gain.
    return 0;
}

void UniversalBagData::SaveFragmentAmount(int cfgId) {
    const int amount = static_cast<int>(GetItemAmount(cfgId));
    // Skips the write if nothing changed. A fragment with 0 pieces and no entry therefore doesn't
    // get one.
    if (amount == GetLastFragmentAmount(cfgId)) return;
    FindOrAddEntry(*ShownFragments().mutable_last_fragment_list(), static_cast<uint32_t>(cfgId),
                   &protocol::ItemInfo::cfg_id, &protocol::ItemInfo::set_cfg_id)
        .set_count(amount);
    // The changed record must be put into its group before Save is called on that group.
    FragmentGroup().SetRecord(FragmentKey(mPlayerId), ShownFragments());
    FragmentGroup().Save();
}
