/*
 * Maps a number from 0 to 32766 onto the plan's weights to choose a case, and stores the number in
 * the preferences so that later starts give the same case. Plans for the whole device are resolved
 * in the constructor, plans for a player at login. Logout forgets only the player's current case,
 * not the stored number.
 */
#include "services/analytics/ab_test_service.h"

#include <algorithm>
#include <numeric>

#include "base/log.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"
#include "services/account/login_service.h"
#include "services/service_manager.h"

namespace {

constexpr int kScale = 32767;

int DrawNumber() { return Random::Instance().Range(0, kScale); }

}  // namespace

// With weights {1, 1}, even account ids give 16382, which CaseOfNumber maps to case 0, and odd
// ones 32766, which gives case 1. The sum of the weights is a divisor and must not be 0.
int ABTestPlan::NumberOfAccount(uint32_t accountId) const {
    const auto sum = std::accumulate(weights.begin(), weights.end(), int64_t{0});
    return static_cast<int>((accountId % sum * kScale + kScale) / sum - 1);
}

int ABTestPlan::CaseOfNumber(int number) const {
    const auto sum = std::accumulate(weights.begin(), weights.end(), int64_t{0});
    // Compares products instead of quotients to avoid rounding. With weights {1, 3}, 8191 gives
    // 32764 < 32767 and thus case 0, while 8192 falls into case 1.
    int64_t total = 0;
    for (size_t i = 0; i < weights.size(); ++i)
        if (total += weights[i]; number * sum < total * kScale) return static_cast<int>(i);
    return -1;
}

ABTestService::ABTestService(ABTestPlan plan) : mPlan(std::move(plan)) {
    if (mPlan.id >= 1 && !mPlan.isPlayerRelative) InitABTest("DEVICE", DrawNumber());
}

void ABTestService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    if (mPlan.id < 1 || !mPlan.isPlayerRelative) return;
    if (mPlan.useAccountId) {
        const uint32_t accountId = Service<LoginService>().LoginAuth().acct_id();
        InitABTest(fmt::format("ACCOUNT_ID_{}", accountId), mPlan.NumberOfAccount(accountId));
    } else {
        InitABTest(fmt::format("PLAYER_ID_{}", answer.base_info().player_id()), DrawNumber());
    }
}

void ABTestService::ClearOnLogout() {
    if (!mPlan.isPlayerRelative) return;
    mPrefKey.clear();
    mCurrentCase = -1;
}

void ABTestService::InitABTest(std::string whose, int newNumber) {
    mPrefKey = fmt::format("ABTEST_KEY_{}_{}", mPlan.id, whose);
    LogInfo("[ABTestService] PrefKey: {}", mPrefKey);
    // A stored number wins over the new one. Since the case itself is not stored, changing the
    // weights under the same id can move players to another case.
    if (GetABRandomNumber() < 0) SetABRandomNumber(newNumber);
    mCurrentCase = mPlan.CaseOfNumber(GetABRandomNumber());
    LogInfo("[ABTestService] CurrentABTestCase: {}", mCurrentCase);
}

int ABTestService::GetABRandomNumber() const {
    return mPrefKey.empty() ? -1 : Preferences::Instance().GetInt(mPrefKey, -1);
}

void ABTestService::SetABRandomNumber(int number) {
    if (mPrefKey.empty()) return;
    // Keeps the number in the range that CaseOfNumber can map. The current case changes only when
    // InitABTest runs again.
    Preferences::Instance().SetInt(mPrefKey, std::clamp(number, 0, kScale - 1));
    Preferences::Instance().Save();
    LogInfo("[ABTestService] SetABRandomNumber: {}", GetABRandomNumber());
}

std::optional<ABTestLabel> RunningABTest() {
    const auto* service = ServiceManager::Instance().GetService<ABTestService>();
    const int id = service ? service->Plan().id : ABTestPlan().id;
    if (id < 1) return std::nullopt;
    const int index = service ? service->CurrentABTestCase() : -1;
    return ABTestLabel{id, {index < 0 ? 'X' : static_cast<char>('A' + index)}};
}

SERVICE(ABTestService, 50)
