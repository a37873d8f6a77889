// Bundles are activities that sell items.
#include "base/entries.h"
#include "items/recharge_bundle.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "protocol/shop/recharge_awards.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/payments/products.h"
#include "sandbox/features/shop/goods.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using Bundle = protocol::RechargeBundleShopActivityConfig;
using BundleRecord = protocol::RechargeBundleItemInfo;
using Choice = protocol::RechargeBundleItemPersonalDetailInfo;

// Copies the bundles of three published records into one list. Searches take the first match, so
// the order of the records decides if an id occurs twice.
std::vector<Bundle> AllBundles() {
    const Publication& published = Published();
    std::vector<Bundle> bundles;
    // A generic lambda, because the third record has a different message type with the same kind
    // of list.
    const auto add = [&](const auto& all) { bundles.insert(bundles.end(), all.list().begin(), all.list().end()); };
    add(published.Record<protocol::RechargeBundleShopActivityConfigs>("AtRechargeBundleShop"));
    add(published.Record<protocol::RechargeBundleShopActivityConfigs>("AtRechargeComboBundle"));
    add(published.Record<protocol::TriggerpackRechargeBundleShopActivityConfigs>("AtClientTriggerRechargeBundleShop"));
    return bundles;
}

// Finds a bundle by its activity only; ids of parts need OfferOrRefuse. Returns a copy, since the
// searched list is temporary.
std::optional<Bundle> FindBundle(uint32_t activityId) {
    for (const Bundle& bundle : AllBundles())
        if (bundle.activity_id() == activityId) return bundle;
    return std::nullopt;
}

// A whole bundle, or one part of a chain or a combo (bundles that are sold in parts).
struct Offer {
    // A copy, so an offer stays valid after the list it was found in is gone.
    Bundle bundle;
    // For a part, these are the part's own values and not those of its bundle. An iapId of 0 marks
    // a free offer, and limitTimes of 0 means no limit.
    uint32_t id = 0, iapId = 0, limitTimes = 0;
    // Index into the combo's parts if IsCombo, otherwise into the chain's; -1 for a whole bundle.
    int part = -1;

    bool IsCombo() const { return bundle.bundle_type() == protocol::BundleTypeComboRoot; }
};

// Accepts the id of an activity or of a part, so orders, free offers and awards can all name
// either with one number.
Offer OfferOrRefuse(uint32_t id) {
    for (const Bundle& bundle : AllBundles()) {
        if (bundle.activity_id() == id) return {bundle, id, bundle.iap_id(), bundle.limit_times()};
        for (int i = 0; i < bundle.sub_bundle_size(); ++i)
            if (const auto& part = bundle.sub_bundle(i); part.id() == id)
                return {bundle, id, part.iap_id(), part.limit_times(), i};
        for (int i = 0; i < bundle.combo_bundle_size(); ++i)
            if (const auto& part = bundle.combo_bundle(i); part.id() == id)
                return {bundle, id, part.iap_id(), part.limit_times(), i};
    }
    Refuse(protocol::RcRechargeItem, "there is no bundle {}", id);
}

// Creates the surrounding message if the player does not have it yet.
auto& RecordsOfBundles(Player& player) {
    return *player.Assets().mutable_recharge_bundle_info()->mutable_bundle_item_infos();
}

// Adds an empty record if there is none. Use TimesBought to ask about purchases without leaving
// such a record behind.
BundleRecord& RecordOfBundle(Player& player, uint32_t id) {
    auto& records = RecordsOfBundles(player);
    return FindOrAddEntry(records, id, &BundleRecord::bundle_item_id, &BundleRecord::set_bundle_item_id);
}

uint32_t TimesBought(Player& player, uint32_t id) {
    for (const BundleRecord& record : RecordsOfBundles(player))
        if (record.bundle_item_id() == id) return record.bought_times();
    return 0;
}

// --- Buying

void RefuseWhatIsNotOnSale(Player& player, const Offer& offer) {
    // Reads the closing time from the player's own activity, because offers with a trigger open at
    // a different time for each player. One that has not been triggered has the closing time 0 and
    // is refused as closed.
    const auto& head = ActivityOrRefuse(player, offer.bundle.activity_id()).activity_head();
    if (NowInSeconds() >= head.close_time()) Refuse(protocol::RcActivityExpired, "bundle {} is closed", offer.id);
    if (offer.limitTimes != 0 && TimesBought(player, offer.id) >= offer.limitTimes)
        Refuse(protocol::RcBuyLimit, "bundle {} is sold out", offer.id);
    // A chain is bought in order: for part 2, parts 0 and 1 must both have been bought up to their
    // limits. For a whole bundle, part is -1 and the loop does not run.
    if (offer.bundle.bundle_type() == protocol::BundleTypeChianRoot)
        for (int i = 0; i < offer.part; ++i)
            if (const auto& before = offer.bundle.sub_bundle(i);
                TimesBought(player, before.id()) < before.limit_times())
                Refuse(protocol::RcRechargeItem, "bundle {} comes before {}", before.id(), offer.id);
    const bool isWhole = offer.part < 0;
    if (isWhole && (offer.bundle.sub_bundle_size() != 0 || offer.bundle.combo_bundle_size() != 0))
        Refuse(protocol::RcRechargeItem, "bundle {} is bought part by part", offer.id);
    // The player must have chosen an item for each slot first. ChooseItems stores all slots or
    // none, so comparing the counts is enough.
    if (offer.bundle.bundle_type() == protocol::BundleTypePersonal &&
        RecordOfBundle(player, offer.id).personal_detail_info().item_infos_size() <
            offer.bundle.customized_items_size())
        Refuse(protocol::RcRechargeItem, "the player has not chosen what bundle {} shall hold", offer.id);
}

// The choice itself says which items go to the temporary bag; ChooseItems noted that when the
// player chose. An empty choice, as with bundles that are not personal, gives nothing.
void GrantChosen(Player& player, const Choice& choice, protocol::ItemChgSource source) {
    for (const auto& chosen : choice.item_infos())
        if (chosen.in_tmp_bag()) LeaveInTemporaryBag(player, Item{chosen.item_id(), chosen.item_cnt()});
        else Grant(player, {{chosen.item_id(), chosen.item_cnt()}}, source);
}

// Counts purchases for the whole combo in the player's activity, where ExtrasLeft reads them; the
// count in the bundle's record is for one part only. If the player no longer has the activity,
// nothing is counted or sent.
void CountForCombo(Player& player, uint32_t activityId) {
    for (auto& activity : ActivitiesOf(player)) {
        if (activity.activity_head().activity_id() != activityId) continue;
        auto& detail = *activity.mutable_activity_body()->mutable_activity_recharge_combo_bundle();
        detail.set_total_bought_times(detail.total_bought_times() + 1);
        protocol::UpdateActivityRechargeComboBundleNtfMsg notice;
        notice.set_activity_id(activityId);
        *notice.mutable_activity_recharge_combo_bundle() = detail;
        player.Send(notice);
    }
}

void GrantBundle(Player& player, const Offer& offer, const Choice& choice, protocol::ItemChgSource source) {
    // IsCombo has to be asked first, because the part number alone does not tell which of the two
    // lists it refers to.
    if (offer.IsCombo()) GrantGoods(player, offer.bundle.combo_bundle(offer.part), source);
    else if (offer.part >= 0) GrantGoods(player, offer.bundle.sub_bundle(offer.part), source);
    else GrantGoods(player, offer.bundle, source);
    GrantChosen(player, choice, source);
    if (offer.IsCombo()) CountForCombo(player, offer.bundle.activity_id());
}

// Counts the purchase and resets the progress of daily and level awards, so a bundle that is
// bought again gives them from the start.
const BundleRecord& CountPurchase(Player& player, const Offer& offer) {
    BundleRecord& record = RecordOfBundle(player, offer.id);
    record.set_bought_times(record.bought_times() + 1);
    record.set_last_bought_time(NowInSeconds());
    if (offer.bundle.sacred_dailys_size() != 0) record.mutable_sacred_daily_detail_info()->Clear();
    if (offer.bundle.sacred_levels_size() != 0) {
        record.mutable_sacred_level_detail_info()->Clear();
        // Adds an empty message. Without it, the client hides the bundle at its end, even if rewards are left.
        record.mutable_sacred_daily_detail_info();
    }
    return record;
}

void MailWhatIsLeft(Player& player, const Bundle& bundle, const Items& left) {
    if (!left.empty()) SendMail(player, letter::Unclaimed, left, {fmt::format("[l]{}[/l]", bundle.title())});
}

// Returns the free parts that follow this one in a chain, up to the next paid part.
Items FreePartsBehind(const Offer& offer) {
    Items free;
    // Stops at the first part that costs money. In a chain of paid, free, free, paid, free, buying
    // part 0 gives parts 1 and 2.
    for (int i = offer.part + 1; i < offer.bundle.sub_bundle_size() && offer.bundle.sub_bundle(i).iap_id() == 0; ++i)
        std::ranges::copy(ToItems(offer.bundle.sub_bundle(i).goods()), std::back_inserter(free));
    return free;
}

// Runs before the payment, so whatever can make an offer unavailable is checked here. The returned
// id tells the payment what to charge for.
uint32_t OrderBundle(Player& player, Order& order) {
    const Offer offer = OfferOrRefuse(order.Id());
    if (offer.iapId == 0) Refuse(protocol::RcEmptyIapId, "bundle {} costs nothing", offer.id);
    RefuseWhatIsNotOnSale(player, offer);
    // Stores the choice in the order, so that a later change of mind does not alter what was paid
    // for.
    order.chosen = RecordOfBundle(player, offer.id).personal_detail_info();
    return offer.iapId;
}

// Runs when the order is paid, so it does not check again whether the bundle is on sale: the goods
// are granted even if the offer has closed or sold out in the meantime.
void HandOverBundle(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice) {
    const Offer offer = OfferOrRefuse(order.Id());
    // Orders of earlier versions contain no choice: use the player's current one.
    const bool knowsChoice = order.chosen.item_infos_size() != 0;
    const Choice chosen = knowsChoice ? order.chosen : RecordOfBundle(player, offer.id).personal_detail_info();
    GrantBundle(player, offer, chosen, protocol::IcsRechargeRechargeBundle);
    // For a bundle whose purchases EndBundle forgets, an order that outlived its activity is not
    // counted, since it would use up the limit of a later sale. The free parts that it would have
    // unlocked can no longer be taken that way, so they are mailed.
    if (!IsSoldAnew(offer.bundle) || StillRuns(player, offer.bundle.activity_id(), order.time))
        CountPurchase(player, offer);
    else MailWhatIsLeft(player, offer.bundle, FreePartsBehind(offer));
    // Fetched after CountPurchase, so the notice below shows the new count. The record is created
    // here if the purchase was not counted.
    BundleRecord& record = RecordOfBundle(player, offer.id);
    // Added before the record is copied into the notice, so the client sees this order in it as
    // well. The choice that was delivered then replaces the one in the copy, while the record
    // keeps the player's current choice.
    record.add_order_ids(notice.recharge().order_id());
    *notice.mutable_bundle_item() = record;
    *notice.mutable_bundle_item()->mutable_personal_detail_info() = chosen;
}

void TakeFreeBundle(Player& player, const protocol::BuyRechargeBundleItemReqMsg& request,
                    protocol::BuyRechargeBundleItemAckMsg& answer) {
    const Offer offer = OfferOrRefuse(request.bundle_item_id());
    // Keeps paid offers from being taken through this request, just as OrderBundle refuses free
    // ones.
    if (offer.iapId != 0) Refuse(protocol::RcRechargeItem, "bundle {} is for money", offer.id);
    RefuseWhatIsNotOnSale(player, offer);
    GrantBundle(player, offer, RecordOfBundle(player, offer.id).personal_detail_info(), protocol::IcsBuyRechargeBundle);
    *answer.mutable_bundle_item() = CountPurchase(player, offer);
}

// --- Rewards after the purchase

BundleRecord& BoughtOrRefuse(Player& player, uint32_t id) {
    // Checked first, because RecordOfBundle would add a record for a bundle that was never bought.
    if (TimesBought(player, id) == 0) Refuse(protocol::RcRechargeItem, "the player has not bought bundle {}", id);
    return RecordOfBundle(player, id);
}

void TakeDailyAward(Player& player, const protocol::TakeRechargeBundleSacredDialyAwardReqMsg& request,
                    protocol::TakeRechargeBundleSacredDialyAwardAckMsg& answer) {
    answer.set_bundle_item_id(request.bundle_item_id());
    auto& taken = *BoughtOrRefuse(player, request.bundle_item_id()).mutable_sacred_daily_detail_info();
    // At most one award for each date, whichever day of the bundle it belongs to.
    if (IsOfThisDate(taken.last_taked_time())) Refuse(protocol::RcSameDay, "the player has taken today's");
    const Offer offer = OfferOrRefuse(request.bundle_item_id());
    for (const auto& day : offer.bundle.sacred_dailys()) {
        // Gives the first day beyond the last one taken: after day 3 comes day 4, even if the
        // player stayed away for a week. Missed dates therefore cost nothing, but the table must
        // list the days in rising order.
        if (day.progress() <= taken.last_taked_progress()) continue;
        answer.set_day(day.progress());
        // The progress is what moves the player to the next day, and the time is what blocks a
        // second award on the same date; both must be stored.
        taken.set_last_taked_progress(day.progress());
        taken.set_last_taked_time(NowInSeconds());
        return GrantGoods(player, day, protocol::IcsRechargeSacredDailyAward);
    }
    Refuse(protocol::RcActivityAwarded, "the player has taken all");
}

void TakeLevelAward(Player& player, const protocol::TakeRechargeBundleSacredLevelAwardReqMsg& request,
                    protocol::TakeRechargeBundleSacredLevelAwardAckMsg& answer) {
    answer.set_bundle_item_id(request.bundle_item_id());
    answer.set_level(request.level());
    if (static_cast<int>(request.level()) > player.Level())
        Refuse(protocol::RcPlayerLv, "the player's level is too low");
    // Levels can be taken in any order, so the record lists each level taken instead of only the
    // highest.
    auto& taken = *BoughtOrRefuse(player, request.bundle_item_id())
                       .mutable_sacred_level_detail_info()
                       ->mutable_last_taked_progresses();
    // The list is emptied by CountPurchase, so the same level can be taken again after another
    // purchase.
    if (std::ranges::count(taken, request.level())) Refuse(protocol::RcActivityAwarded, "the player has taken it");
    const Offer offer = OfferOrRefuse(request.bundle_item_id());
    for (const auto& level : offer.bundle.sacred_levels())
        if (level.progress() == request.level()) {
            // Noted only once the table is known to have an award for this level.
            taken.Add(request.level());
            return GrantGoods(player, level, protocol::IcsRechargeSacredLvAward);
        }
    Refuse(protocol::RcRechargeItem, "nothing is given at level {}", request.level());
}

// Stores the contents that the player has chosen: one index for each slot.
void ChooseItems(Player& player, const protocol::ChooseBundlePersonalItemReqMsg& request,
                 protocol::ChooseBundlePersonalItemAckMsg&) {
    const Bundle bundle = OfferOrRefuse(request.bundle_id()).bundle;
    // One index for each slot, in the order of the slots; a partial choice is refused.
    if (request.idx_size() != bundle.customized_items_size())
        Refuse(protocol::RcRechargeItem, "the player has not chosen one of each");
    // Collected apart from the record, so a bad index in a later slot leaves the earlier choice as
    // it was.
    protocol::RechargeBundleItemPersonalDetailInfo detail;
    for (int slot = 0; slot < request.idx_size(); ++slot) {
        // Both names refer to lists inside the local bundle, without copying them.
        const auto& [goods, inBag] =
            std::tie(bundle.customized_items(slot).goods(), bundle.customized_items(slot).goods_in_temp_bag());
        const int64_t index = request.idx(slot);
        // The index runs through the ordinary goods first and then through those for the temporary
        // bag. With 3 goods and 2 for the bag, 0 to 2 are goods, 4 is the second one for the bag,
        // and 5 is refused.
        if (index >= goods.size() + inBag.size()) Refuse(protocol::RcRechargeItem, "slot {} has no such item", slot);
        const bool isForTemporaryBag = index >= goods.size();
        const auto& item =
            isForTemporaryBag ? inBag[static_cast<int>(index) - goods.size()] : goods[static_cast<int>(index)];
        auto& chosen = *detail.add_item_infos();
        // Stores the item and its number rather than the index, so a change in the published
        // bundle does not alter a choice already made.
        chosen.set_item_id(item.goods_id());
        chosen.set_item_cnt(item.goods_num());
        chosen.set_in_tmp_bag(isForTemporaryBag);
    }
    *RecordOfBundle(player, request.bundle_id()).mutable_personal_detail_info() = detail;
}

// Returns how often the player can still take the combo's extra reward, which they earn with every few purchases.
int ExtrasLeft(const Bundle& bundle, const protocol::ActivityRechargeComboBundleDetail& detail) {
    // With a limit of 3, 7 purchases have earned 7 / 3 = 2 rewards; if 1 was taken, 1 is left. A
    // limit of 0 means that there is no extra reward, and is handled first to avoid dividing by
    // zero.
    const int parts = static_cast<int>(bundle.combo_bundle_extra_reward_limit());
    return parts == 0 ? 0 : detail.total_bought_times() / parts - detail.exchanged_times();
}

void TakeComboExtra(Player& player, const protocol::TakeActivityRechargeComboBundleExtraRewardReqMsg& request,
                    protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    const auto bundle = FindBundle(request.activity_id());
    if (!bundle || bundle->combo_bundle_extra_reward_limit() == 0)
        Refuse(protocol::RcActivityCfg, "bundle {} has nothing extra", request.activity_id());
    // A reference into the player's activity, so the new count is stored there and the answer
    // copies the same data.
    auto& detail = *ActivityOrRefuse(player, request.activity_id())
                        .mutable_activity_body()
                        ->mutable_activity_recharge_combo_bundle();
    if (ExtrasLeft(*bundle, detail) <= 0) Refuse(protocol::RcActivityUnfinished, "the player has not bought enough");
    // Each request takes one reward. EndBundle mails those that are still left when the activity
    // ends.
    detail.set_exchanged_times(detail.exchanged_times() + 1);
    Grant(player, ToItems(bundle->combo_bundle_extra_rewards()), protocol::IcsBuyRechargeBundle);
    *answer.mutable_activity_recharge_combo_bundle() = detail;
}

// --- Offers that open after an event in the game, which the client reports

bool WaitsForTrigger(const Bundle& bundle) { return bundle.triggerpack_last_time() != 0; }

// Runs when a player gets an activity. A closing time of 0 lies in the past, so
// RefuseWhatIsNotOnSale treats the offer as closed until OpenOffer sets a real time.
void KeepClosedUntilTriggered(Player&, const GotActivity& got) {
    const auto bundle = FindBundle(got.activity.activity_head().activity_id());
    if (bundle && WaitsForTrigger(*bundle)) got.activity.mutable_activity_head()->set_close_time(0);
}

// Combos keep this count in a different message from other bundles. The result includes the
// present trigger, so the first one returns 1.
uint32_t CountTrigger(protocol::ActivityBody& body, const Bundle& bundle) {
    if (bundle.bundle_type() == protocol::BundleTypeComboRoot) {
        auto& detail = *body.mutable_activity_recharge_combo_bundle();
        detail.set_triggerd_times(detail.triggerd_times() + 1);
        return detail.triggerd_times();
    }
    auto& detail = *body.mutable_activity_client_trigger_recharge_bundle_detail();
    detail.set_triggerd_times(detail.triggerd_times() + 1);
    return detail.triggerd_times();
}

// Erases whole records, so the player's choice, the awards taken and the order ids go along with
// the counts.
void ForgetPurchases(Player& player, const Bundle& bundle) {
    EraseEntriesIf(RecordsOfBundles(player),
                   [&](const BundleRecord& record) { return IsSoldIn(bundle, record.bundle_item_id()); });
}

void OpenOffer(Player& player, const protocol::ClientTriggerActivityReqMsg& request,
               protocol::ClientTriggerActivityAckMsg& answer) {
    const auto bundle = FindBundle(request.activity_id());
    if (!bundle || !WaitsForTrigger(*bundle))
        Refuse(protocol::RcActivityCfg, "activity {} waits for nothing", request.activity_id());
    protocol::ActivityInfo& activity = ActivityOrRefuse(player, request.activity_id());
    auto& head = *activity.mutable_activity_head();
    // A trigger during the sale neither prolongs it nor counts.
    if (NowInSeconds() < head.close_time()) Refuse(protocol::RcAlready, "it is open");
    // Read before the head gets its new closing time, because the pause is measured from the end
    // of the previous sale.
    const uint32_t closedAt = head.close_time();
    const uint32_t times = CountTrigger(*activity.mutable_activity_body(), *bundle);
    // The first trigger opens the offer in any case. Later ones need a bundle that repeats and a
    // pause longer than trigger_cd: with a pause of 3600 and a sale closed at 10000, 13600 is
    // still refused and 13601 opens it.
    if (times > 1 && (!bundle->if_trigger_repeat() || NowInSeconds() - closedAt <= bundle->trigger_cd()))
        Refuse(protocol::RcTime, "it does not open again yet");
    if (times > 1 && bundle->if_reset_purchaselimit()) ForgetPurchases(player, *bundle);
    // The sale never outlasts the activity itself, even if it is triggered shortly before the end.
    head.set_close_time(std::min(NowInSeconds() + bundle->triggerpack_last_time(), head.end_time()));
    *answer.mutable_activity_info() = activity;
}

// Returns the chain's free parts that the player has unlocked, but not taken.
Items FreePartsLeft(Player& player, const Bundle& chain) {
    Items left;
    // Tells whether the latest paid part so far was bought up to its limit. Free parts before the
    // first paid one are therefore not included.
    bool hasPaid = false;
    for (const auto& part : chain.sub_bundle()) {
        const bool isTaken = TimesBought(player, part.id()) >= part.limit_times();
        // Each paid part decides anew for the free parts behind it. In a chain of a bought part, a
        // free one not yet taken, an unbought part and another free one, only the first free part
        // is returned.
        if (part.iap_id() != 0) hasPaid = isTaken;
        else if (hasPaid && !isTaken) std::ranges::copy(ToItems(part.goods()), std::back_inserter(left));
    }
    return left;
}

void EndBundle(Player& player, const LostActivity& lost) {
    const auto bundle = FindBundle(lost.activity.activity_head().activity_id());
    if (!bundle) return;
    // The player's activity is already lost, so the counts come from the event and not from
    // ActivitiesOf.
    const int extras = ExtrasLeft(*bundle, lost.activity.activity_body().activity_recharge_combo_bundle());
    // Unclaimed extras are mailed all at once, multiplied by their number. Without any, the free
    // parts of a chain are looked up, and a bundle with neither gives an empty list, for which no
    // letter is sent.
    const Items left =
        extras > 0 ? ToItems(bundle->combo_bundle_extra_rewards(), extras) : FreePartsLeft(player, *bundle);
    MailWhatIsLeft(player, *bundle, left);
    // Must come after FreePartsLeft, which needs the counts that are erased here. Afterwards the
    // limits start from zero when the bundle is sold again.
    if (IsSoldAnew(*bundle)) ForgetPurchases(player, *bundle);
}

GATHERED(Handlers& handlers) {
    handlers.Add(TakeFreeBundle);
    handlers.Add(TakeDailyAward);
    handlers.Add(TakeLevelAward);
    handlers.Add(ChooseItems);
    handlers.Add(TakeComboExtra);
    handlers.Add(OpenOffer);
    handlers.AddListener(KeepClosedUntilTriggered);
    handlers.AddListener(EndBundle);
}

// The first method checks the order and names the price before the payment, the second delivers
// after it. A new condition for buying belongs in the first, because by the second the player has
// already paid.
GATHERED(Products& products) { products.Sell(protocol::ReBundle, {OrderBundle, HandOverBundle}); }

}  // namespace
}  // namespace sandbox
