/*
 * Turns the account id into a number in proportion to the weights, stores it on the device at the
 * first login during a test, and derives the player's case from the stored number.
 */
#include "services/ab_test_service.h"

#include <numeric>

#include "engine/preferences.h"
#include "services/login_service.h"
#include "services/service_manager.h"

namespace {
constexpr int64_t kScale = 32767;
}

int ABTestPlan::NumberOfAccount(uint32_t accountId) const {
    const auto sum = std::accumulate(weights.begin(), weights.end(), int64_t{0});
    // With weights 1 and 1, account 4 gets 32767 / 2 - 1 = 16382, and account 7 gets 65534 / 2 - 1
    // = 32766.
    return static_cast<int>((accountId % sum * kScale + kScale) / sum - 1);
}

int ABTestPlan::CaseOfNumber(int number) const {
    const auto sum = std::accumulate(weights.begin(), weights.end(), int64_t{0});
    int64_t total = 0;
    // With weights 1 and 1, 16382 * 2 = 32764 is below 32767, which gives case 0. 32766 * 2 =
    // 65532 is only below 65534, which gives case 1.
    for (size_t i = 0; i < weights.size(); ++i)
        if (total += weights[i]; number * sum < total * kScale) return static_cast<int>(i);
    return -1;
}

void ABTestService::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    if (mPlan.id == 0) return;
    const uint32_t accountId = ServiceManager::Instance().GetService<LoginService>()->LoginAuth().acct_id();
    const std::string key = fmt::format("ABTEST_KEY_{}_ACCOUNT_ID_{}", mPlan.id, accountId);
    auto& preferences = Preferences::Instance();
    // A stored number is kept, so changed weights move the limits of the cases but not the number.
    if (!preferences.HasKey(key)) {
        preferences.SetInt(key, mPlan.NumberOfAccount(accountId));
        preferences.Save();
    }
    mCurrentCase = mPlan.CaseOfNumber(preferences.GetInt(key));
}
