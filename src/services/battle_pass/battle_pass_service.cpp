/*
 * Keeps a model of each battle pass the player has and updates it in place from server messages.
 * Models are created from the valid activities at login and on activity updates, and from then on
 * point notices, award answers and purchases change them. When an activity expires, its model
 * moves from the current list to the list of ended passes, which the handlers no longer touch.
 * Claimable rewards are not stored but worked out from the points, the claimed lists and the
 * published levels.
 */
#include "services/battle_pass/battle_pass_service.h"

#include <algorithm>

#include "base/entries.h"
#include "protocol/activity/battle_pass.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/activities/activity_service.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/player_waits.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

namespace {

BattlePassActivityModel* Find(BattlePassService::Models& models, int activityId) {
    return FindEntry(models, activityId, &BattlePassActivityModel::activityId);
}

bool HasRewardToClaim(const BattlePassActivityModel& model) {
    // Compares counts, not levels, so a claimed list must hold each level only once. With 5 levels
    // reached, 5 free and 3 paid rewards claimed, the result is true only if the player has paid.
    const auto reached =
        std::ranges::count_if(model.Levels(), [&](const auto& level) { return model.HasReached(level); });
    return std::ssize(model.claimedFreeRewards) < reached ||
           (model.hasPaid && std::ssize(model.claimedPayRewards) < reached);
}

// A pass without a config gets the largest order, so it sorts to the end.
uint32_t OrderOf(const BattlePassActivityModel& model) { return model.config ? model.config->order() : UINT32_MAX; }

void TakeProgress(BattlePassActivityModel& model, const protocol::ActivityBattlePassPointDetail& detail) {
    model.points = static_cast<int>(detail.points());
    model.payType = detail.pay_type();
    // hasPaid follows from payType; whoever changes one must change the other, as
    // OnBattlePassPurchaseSuccess does.
    model.hasPaid = detail.pay_type() != protocol::AbpptNone;
    // The claimed lists hold the points that a level needs, not its index, just as OnAward adds
    // them.
    model.claimedFreeRewards.assign(detail.awards_free().begin(), detail.awards_free().end());
    model.claimedPayRewards.assign(detail.awards_pay().begin(), detail.awards_pay().end());
}

}  // namespace

// --- One pass

const google::protobuf::RepeatedPtrField<protocol::BattlePassActivityInfoRewardRaw>& BattlePassActivityModel::Levels()
    const {
    // The default instance has no levels and lives as long as the program, so the returned
    // reference stays valid without a config.
    return (config ? *config : protocol::BattlePassActivityInfoConfig::default_instance()).reward_data();
}

bool BattlePassActivityModel::HasReached(const protocol::BattlePassActivityInfoRewardRaw& level) const {
    // Compares the true values even if one side is signed and the other is not; a plain <= could
    // turn a negative number into a huge one.
    return std::cmp_less_equal(level.need_score_num(), points);
}

// Looks only at the last level, so the levels must be published in rising order of points. A pass
// without levels counts as complete.
bool BattlePassActivityModel::HasAllLevels() const { return Levels().empty() || HasReached(*Levels().rbegin()); }

// Walks up the levels and stops at the first one not reached. If the levels need 100, 250 and 450
// points and the player has 300, the first two are passed, and the third gives level 2, needed 450
// - 250 = 200 and value 300 - 250 = 50. If all are reached, the figures of the last level remain,
// with value capped at needed. Without levels everything is 0, so check needed before dividing by
// it.
BattlePassActivityModel::Progress BattlePassActivityModel::CurrentProgress() const {
    Progress progress;
    int before = 0;
    for (const auto& level : Levels()) {
        const auto end = static_cast<int>(level.need_score_num());
        progress.needed = end - before;
        progress.value = std::min(points - before, progress.needed);
        if (!HasReached(level)) break;
        before = end;
        ++progress.level;
    }
    return progress;
}

// --- All passes

void BattlePassService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&BattlePassService::OnPoints);
    RegisterOnMessageReceived(&BattlePassService::OnAward);
}

void BattlePassService::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    // Listens to purchases before any window does, so that windows see the updated pass.
    Service<RechargeService>().OnRechargeSuccessNtfMsgRsp.Add(this, &BattlePassService::OnPurchase);
    // Moves the model instead of deleting it, so it can still be read through
    // GetEndBattlePassModel.
    Service<ActivityService>().OnActivityInfoExpired.Add(
        this, [this](const ActivityInfo& activity) { RemoveEndBattlePassActivity(activity.Id()); });
    Service<ActivityService>().OnUpdateActivityNtfMsgRsp.Add(this, &BattlePassService::RefreshBattlePassModelList);
    RefreshBattlePassModelList();
}

void BattlePassService::ClearOnLogout() {
    mBattlePassActivityModelList.clear();
    mBattlePassActivityEndModelList.clear();
}

void BattlePassService::RefreshBattlePassModelList() {
    for (const ActivityInfo* activity : GetValidBattlePassActivities()) {
        // Known passes are skipped, so a refresh neither duplicates a model nor overwrites the
        // progress that messages have brought since. Their config is not fetched again either.
        if (GetBattlePassModel(activity->Id())) continue;
        BattlePassActivityModel& model = mBattlePassActivityModelList.emplace_back();
        model.activityId = activity->Id();
        model.config = GetBattlePassActivityConfig(activity->Id());
        TakeProgress(model, activity->Body().activity_battle_pass_detail().point_detail());
    }
    // Sorting a std::list relinks its nodes, so pointers from GetBattlePassModel stay valid.
    mBattlePassActivityModelList.sort([](const auto& a, const auto& b) { return OrderOf(a) < OrderOf(b); });
}

std::vector<ActivityInfo*> BattlePassService::GetValidBattlePassActivities() {
    return Service<ActivityService>().GetValidActivityInfos(protocol::AtBattlepass);
}

BattlePassService::Config BattlePassService::GetBattlePassActivityConfig(int activityId) {
    return ActivityService::FindConfig<protocol::BattlePassActivityInfoConfigs>(protocol::AtBattlepass, activityId);
}

BattlePassActivityModel* BattlePassService::GetBattlePassModel(int activityId) {
    return Find(mBattlePassActivityModelList, activityId);
}

BattlePassActivityModel* BattlePassService::GetEndBattlePassModel(int activityId) {
    return Find(mBattlePassActivityEndModelList, activityId);
}

// Splicing moves the node itself, so pointers to the model stay valid. An id that is not in the
// current list does nothing.
void BattlePassService::RemoveEndBattlePassActivity(int activityId) {
    auto& models = mBattlePassActivityModelList;
    if (const auto found = std::ranges::find(models, activityId, &BattlePassActivityModel::activityId);
        found != models.end())
        mBattlePassActivityEndModelList.splice(mBattlePassActivityEndModelList.end(), models, found);
}

void BattlePassService::OnPoints(const protocol::UpdateBattlePassActivityPointsNtfMsg& notice) {
    for (const auto& info : notice.infos())
        if (BattlePassActivityModel* model = GetBattlePassModel(static_cast<int>(info.activity_id()))) {
            const auto total = static_cast<int>(info.total_points());
            // Must run before the points are stored, because the change is taken from the old
            // value: 120 points and a new total of 150 report 30.
            TrackAnalysisManager::Instance().TrackBattlePassPointChange(model->activityId, total - model->points, total,
                                                                        model->payType);
            model->points = total;
            // Raised once for each pass found. Listeners see this pass updated, but passes later
            // in the same notice still have their old points.
            OnUpdateBattlePassActivityPointsNtf.Raise();
        }
}

// --- Claims and purchases

Task<> BattlePassService::SendTakeActivityBattlePassPointAwardReqMsg(int activityId,
                                                                     protocol::ActivityBattlePassPointAwardType type,
                                                                     int points) {
    protocol::TakeActivityBattlePassPointAwardReqMsg request;
    request.set_activity_id(activityId);
    request.set_award_type(type);
    request.set_points(points);
    // The model is not changed here. OnAward receives the same answer and records the claim.
    const auto answer = co_await WhilePlayerWaits(Send<protocol::TakeActivityBattlePassPointAwardAckMsg>(request));
    if (answer) TellRefusal(*answer);
}

void BattlePassService::OnAward(const protocol::TakeActivityBattlePassPointAwardAckMsg& answer) {
    BattlePassActivityModel* model = GetBattlePassModel(static_cast<int>(answer.activity_id()));
    if (answer.ret() != protocol::RcOk || !model) return;
    // The points must match a level's need exactly. Any other value in a claimed list would upset
    // the counts in HasRewardToClaim.
    if (std::ranges::count(model->Levels(), answer.points(),
                           &protocol::BattlePassActivityInfoRewardRaw::need_score_num) == 0)
        return;
    if (answer.award_type() == protocol::AbpatPay) model->claimedPayRewards.push_back(answer.points());
    if (answer.award_type() == protocol::AbpatFree) model->claimedFreeRewards.push_back(answer.points());
    // Raised after the claim is stored, so listeners that ask for remaining rewards get the new
    // state.
    OnTakeActivityBattlePassPointAwardAckMsgRsp.Raise(answer.award_type(), static_cast<int>(answer.points()));
}

void BattlePassService::OnPurchase(const protocol::RechargeSuccessNtfMsg& notice) {
    if (!notice.has_activity_battle_pass_detail()) return;
    // For battle pass purchases, the entrance config id is used as the activity id.
    const auto activityId = static_cast<int>(notice.recharge().entrance_cfg_id());
    const auto points = static_cast<int>(notice.activity_battle_pass_detail().point_detail().points());
    switch (notice.recharge().entrance()) {
        case protocol::ReBattlepassNormal:
            return OnBattlePassPurchaseSuccess(activityId, protocol::AbpptNormal, points);
        case protocol::ReBattlepassHigh: return OnBattlePassPurchaseSuccess(activityId, protocol::AbpptHigh, points);
        // The three level purchases need no separate handling, because the notice carries the
        // resulting points and not the number of levels bought.
        case protocol::ReBattlepassLvOne:
        case protocol::ReBattlepassLvTen:
        case protocol::ReBattlepassLvMax: return OnBattlePassPurchaseLevelSuccess(activityId, points);
        default: return;
    }
}

void BattlePassService::OnBattlePassPurchaseSuccess(int activityId, protocol::ActivityBattlePassPayType payType,
                                                    int points) {
    BattlePassActivityModel* model = GetBattlePassModel(activityId);
    if (!model) return;
    model->points = points;
    // From here on, HasRewardToClaim also counts the paid rewards of levels reached before the
    // purchase.
    model->hasPaid = true;
    model->payType = payType;
}

void BattlePassService::OnBattlePassPurchaseLevelSuccess(int activityId, int points) {
    // Buying levels changes only the points; hasPaid and payType stay as they are.
    if (BattlePassActivityModel* model = GetBattlePassModel(activityId)) model->points = points;
}

bool BattlePassService::IsExistBattlePassRewardNotReceive() const {
    return std::ranges::any_of(mBattlePassActivityModelList, HasRewardToClaim);
}

bool BattlePassService::IsExistBattlePassRewardNotReceive(int activityId) const {
    // An unknown id gives false, and so does a pass that has ended, because only the current list
    // is searched.
    return std::ranges::any_of(mBattlePassActivityModelList, [=](const BattlePassActivityModel& model) {
        return model.activityId == activityId && HasRewardToClaim(model);
    });
}

SERVICE(BattlePassService, 50)
