// The steps of an order: ordered, paid at the store, checked, granted.
#include <nlohmann/json.hpp>

#include "base/json.h"
#include "framework/web/json_fields.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/payments/products.h"
#include "sandbox/features/payments/receipt_desk.h"
#include "sandbox/features/payments/store_ledger.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {

namespace {

// Takes a purchase from the order to the delivery of the goods. TakeOrder stores an order under a
// new id; later ReceiptDesk::Check follows a receipt to the purchase in the store's ledger and
// from there to the order, and answers with one of these codes. Valid purchases wait in a list
// until GrantChecked hands over the goods. The order remembers which purchases were granted, which
// keeps repeated receipts from delivering twice.
constexpr int kValid = 2000, kRefused = 148560, kDelivered = 148590;
// If more time passes between the order and the granting of the goods, the player also gets a mail.
constexpr uint32_t kMostSecondsAtTill = 120;

// Orders are never deleted, because the store may report a payment at any time.
struct Orders {
    static constexpr char kName[] = "orders";
    // The key is the order id as text. New ids are derived from the map's size, so removing an
    // entry would make an id come up again.
    std::map<std::string, Order> byId;
    FIELDS(byId)
};

// Refuses instead of returning 0, so no order is stored for a recharge without a published price.
uint32_t PriceOf(uint32_t rechargeId) {
    for (const auto all = Published().Record<protocol::RechargeConfig>("recharge_conf");
         const auto& row : all.recharge_info_raws())
        if (row.id() == rechargeId) return row.price();
    Refuse(protocol::RcEmptyIapId, "nothing is paid with recharge {}", rechargeId);
}

// Finds the order by the id that the store keeps with the purchase. Returns null for an unknown order.
Order* FindOrder(World& world, const Purchase& purchase) {
    auto& orders = world.Record<Orders>().byId;
    const auto found = orders.find(TextOf(TryParseJson(purchase.payload), "orderId"));
    return found == orders.end() ? nullptr : &found->second;
}

void TakeOrder(Player& player, const protocol::RechargeOrderReqMsg& request, protocol::RechargeOrderAckMsg& answer) {
    protocol::RechargeInfo& info = *answer.mutable_info();
    info.set_entrance(request.entrance());
    info.set_entrance_cfg_id(request.entrance_cfg_id());
    info.set_player_id(player.Id());
    Order order{info, NowInSeconds(), {}, {}};
    // The product sold at this entrance chooses the recharge and may refuse. Nothing has been
    // stored by then, so no id is used up.
    info.set_recharge_money(PriceOf(Products::Of(request.entrance()).order(player, order)));
    auto& orders = player.world.Record<Orders>().byId;
    // With 41 stored orders this one gets id 42 and the order id SANDBOX-000042.
    info.set_id(orders.size() + 1);
    info.set_order_id(fmt::format("SANDBOX-{:06}", info.id()));
    // The order was created before its price and ids were known, so the completed info is copied
    // into it again.
    order.info = info;
    orders[info.order_id()] = order;
}

// Grants no goods, because only the receipt proves the payment.
void HearOfPayment(Player& player, const protocol::RechargeFinishReqMsg& request,
                   protocol::RechargeFinishAckMsg& answer) {
    const auto& orders = player.world.Record<Orders>().byId;
    const auto order = orders.find(request.order_id());
    // An order of another player gets the same refusal as an unknown one.
    if (order == orders.end() || order->second.info.player_id() != player.Id())
        Refuse(protocol::RcRechargeItem, "the player has not ordered {}", request.order_id());
    answer.set_entrance(order->second.info.entrance());
    const auto& assets = player.data.player_assets();
    const uint32_t id = order->second.info.entrance_cfg_id();
    // Shows the current record of the bought item. If the player has none, the field stays unset.
    for (const auto& record : assets.recharge_shop_info().shop_item_infos())
        if (answer.entrance() == protocol::ReShop && record.shop_item_id() == id) *answer.mutable_shop_item() = record;
    for (const auto& record : assets.recharge_bundle_info().bundle_item_infos())
        if (answer.entrance() == protocol::ReBundle && record.bundle_item_id() == id)
            *answer.mutable_bundle_item() = record;
}

// May be called repeatedly with the same purchase: only the first successful call delivers. It
// looks everything up again by id, because it runs separately from the check.
void GrantGoods(World& world, const std::string& purchaseId) {
    const Purchase* purchase = world.Record<StoreLedger>().Find(purchaseId);
    Order* order = purchase ? FindOrder(world, *purchase) : nullptr;
    if (!order || order->IsGranted(purchaseId)) return;  // unknown order, or already granted
    Player* player = world.FindPlayer(order->info.player_id());
    if (!player) return LogError("Nobody has ordered {}.", order->info.order_id());
    // Stored by purchase and not as a flag, so that another purchase for the same order can still
    // be granted.
    order->granted.push_back(purchaseId);
    world.handlers.onTime.Run(*player);  // ends expired activities before granting the goods
    protocol::RechargeSuccessNtfMsg notice;
    *notice.mutable_recharge() = order->info;
    notice.mutable_recharge()->set_google_purchase_token(purchaseId);
    Products::Of(order->info.entrance()).handOver(*player, *order, notice);
    player->Role().set_total_recharge_times(player->Role().total_recharge_times() + 1);
    player->Send(notice);
    // For an order made at second 1000, goods granted at 1120 bring no mail, but at 1121 they do.
    if (NowInSeconds() > order->time + kMostSecondsAtTill) SendMail(*player, letter::LatePayment);
    Did(*player, PaidMoney{order->info, order->time});
}

GATHERED(Handlers& handlers) {
    handlers.Add(TakeOrder);
    handlers.Add(HearOfPayment);
}

}  // namespace

const Product& Products::Of(protocol::RechargeEntrance entrance) {
    // Built once, on the first call, from what the gathered functions register. It lives until the
    // program ends, so the returned reference stays valid.
    static const Products all = [] {
        Products products;
        RunGathered(products);
        return products;
    }();
    const auto found = all.mProducts.find(entrance);
    if (found == all.mProducts.end())
        Refuse(protocol::RcRechargeEntrance, "nobody sells at entrance {}", static_cast<int>(entrance));
    return found->second;
}

// The receipt is JSON text inside the JSON of the form field, so it is parsed twice to reach the
// purchase token. A missing or unreadable part finds no purchase and leads to a refusal.
int ReceiptDesk::Check(const std::map<std::string, std::string>& form, int64_t now) {
    const auto data = form.find("datastr");
    const std::string receipt = data == form.end() ? "" : TextOf(TryParseJson(data->second), "receipt");
    const std::string id = TextOf(TryParseJson(receipt), "purchaseToken");
    const Purchase* purchase = mWorld.Record<StoreLedger>().Find(id);
    const Order* order = purchase ? FindOrder(mWorld, *purchase) : nullptr;
    if (!order || !purchase->IsPaid(now)) return kRefused;
    if (order->IsGranted(id)) return kDelivered;
    // Only puts the purchase on the list; the goods follow when GrantChecked is called.
    mChecked.push_back(id);
    return kValid;
}

void ReceiptDesk::GrantChecked() {
    // Empties the list before granting, so each entry is tried once. Errors are caught per
    // purchase, so one failure doesn't hold up the others. A purchase that was checked twice is on
    // the list twice, and GrantGoods ignores the second.
    for (const std::string& id : std::exchange(mChecked, {}))
        RunAndLogErrors([&] { mWorld.Do([&] { GrantGoods(mWorld, id); }); });
}

}  // namespace sandbox
