// Sale of the battle pass. The normal one opens the paid rewards; the advanced one also gives all levels, and items.
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/features/battle_pass.h"
#include "sandbox/features/payments/products.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using Pass = protocol::BattlePassActivityInfoConfig;
using PassProgress = protocol::ActivityBattlePassPointDetail;

// Refuses a pass without levels, because OrderPass reads the first level and OrderLevels the last
// without checking again.
Pass PassOrRefuse(uint32_t activityId) {
    const PlannedActivity* plan = Published().Find(activityId);
    const auto pass = Published().Activity<protocol::BattlePassActivityInfoConfigs>(activityId);
    if (!pass || plan->type != protocol::AtBattlepass || pass->reward_data().empty())
        Refuse(protocol::RcActivityCfg, "there is no pass {}", activityId);
    return *pass;
}

PassProgress& ProgressOrRefuse(Player& player, uint32_t activityId) {
    return *ActivityOrRefuse(player, activityId)
                .mutable_activity_body()
                ->mutable_activity_battle_pass_detail()
                ->mutable_point_detail();
}

// Changes the battle pass of the season in which the order was placed. The client is only notified about the current
// season's pass.
void ChangePass(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice,
                const ChangeOfPass& change) {
    // If the season has ended, the change is made in the stored pass, the rewards go out by mail,
    // and the notice stays as it is.
    if (ChangeEndedPass(player, order.Id(), order.time, change)) return;
    PassProgress& progress = ProgressOrRefuse(player, order.Id());
    change(progress);
    *notice.mutable_activity_battle_pass_detail()->mutable_point_detail() = progress;
}

// Raises the points to the thresholds of the next levels, which must be listed in ascending order.
// With thresholds 100, 200 and 300, one level takes 150 points to 200, and ten levels take them to
// 300. Levels already reached do not use up the count, as the second condition is then not
// evaluated.
void RaiseLevels(PassProgress& progress, const Pass& pass, int levels) {
    for (const auto& level : pass.reward_data())
        if (level.need_score_num() > progress.points() && levels-- > 0) progress.set_points(level.need_score_num());
}

// --- The pass

uint32_t OrderPass(Player& player, Order& order) {
    const Pass pass = PassOrRefuse(order.Id());
    const PassProgress& progress = ProgressOrRefuse(player, order.Id());
    if (progress.pay_type() != protocol::AbpptNone) Refuse(protocol::RcAlready, "the player has the pass");
    // A closed pass is still sold to a player who has reached a level, because its paid rewards
    // can then be claimed. Below the first threshold, the purchase would open nothing.
    const bool isClosed = NowInSeconds() >= ActivityOrRefuse(player, order.Id()).activity_head().close_time();
    if (isClosed && progress.points() < pass.reward_data(0).need_score_num())
        Refuse(protocol::RcActivityExpired, "the pass has closed, and the player has reached no level");
    return pass.normal_pay_iap_id();
}

void HandOverPass(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice) {
    ChangePass(player, order, notice, [](PassProgress& progress) {
        // The player may have bought the advanced pass before this payment arrived.
        if (progress.pay_type() == protocol::AbpptNone) progress.set_pay_type(protocol::AbpptNormal);
    });
}

uint32_t OrderAdvancedPass(Player& player, Order& order) {
    const Pass pass = PassOrRefuse(order.Id());
    // Only the advanced pass is refused, so an owner of the normal one can still move up.
    if (ProgressOrRefuse(player, order.Id()).pay_type() == protocol::AbpptHigh)
        Refuse(protocol::RcAlready, "the player has the advanced pass");
    return pass.high_pay_iap_id();
}

void HandOverAdvancedPass(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice) {
    const Pass pass = PassOrRefuse(order.Id());
    ChangePass(player, order, notice, [&](PassProgress& progress) {
        progress.set_pay_type(protocol::AbpptHigh);
        // The number of levels is enough to reach the last one from any score.
        RaiseLevels(progress, pass, pass.reward_data_size());
    });
    Items extra;
    // The list alternates item ids and counts: 5, 2, 8, 1 means two of item 5 and one of item 8.
    // An id without a count at the end is ignored.
    for (int i = 0; i + 1 < pass.vip_extra_reward_size(); i += 2)
        extra.push_back({pass.vip_extra_reward(i), pass.vip_extra_reward(i + 1)});
    // Granted directly and not through ChangePass, so the player receives these items at once even
    // if the season is over.
    Grant(player, extra, protocol::IcsPayActivityBattlePass);
}

// --- Levels

template <uint32_t (Pass::*iapId)() const>
uint32_t OrderLevels(Player& player, Order& order) {
    const Pass pass = PassOrRefuse(order.Id());
    const PassProgress& progress = ProgressOrRefuse(player, order.Id());
    // Levels are sold only on top of a pass, normal or advanced.
    if (progress.pay_type() == protocol::AbpptNone)
        Refuse(protocol::RcActivityBattlePassNoPay, "the player has not bought the pass");
    // The last entry has the highest threshold. Beyond it, RaiseLevels would have nothing to
    // raise.
    if (progress.points() >= pass.reward_data().rbegin()->need_score_num())
        Refuse(protocol::RcAlready, "the player has all levels");
    // The template argument selects the column with the product's id, so one function serves the
    // three level products.
    return (pass.*iapId)();
}

// Buying more levels than are left is no error: RaiseLevels stops at the end of the list, and the
// surplus is dropped.
template <int levels>
void HandOverLevels(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice) {
    const Pass pass = PassOrRefuse(order.Id());
    ChangePass(player, order, notice, [&](PassProgress& progress) { RaiseLevels(progress, pass, levels); });
}

GATHERED(Products& products) {
    // Stands for all remaining levels. A template argument must be known at compile time, when the
    // length of the published list is not.
    constexpr int kAll = 1'000'000;
    products.Sell(protocol::ReBattlepassNormal, {OrderPass, HandOverPass});
    products.Sell(protocol::ReBattlepassHigh, {OrderAdvancedPass, HandOverAdvancedPass});
    products.Sell(protocol::ReBattlepassLvOne, {OrderLevels<&Pass::one_lv_pay_iap_id>, HandOverLevels<1>});
    products.Sell(protocol::ReBattlepassLvTen, {OrderLevels<&Pass::ten_lv_pay_iap_id>, HandOverLevels<10>});
    products.Sell(protocol::ReBattlepassLvMax, {OrderLevels<&Pass::max_lv_pay_iap_id>, HandOverLevels<kAll>});
}

}  // namespace
}  // namespace sandbox
