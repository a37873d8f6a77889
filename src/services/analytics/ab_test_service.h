// Permanently assigns each player to one case of an A/B test.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "services/service_base.h"

struct ABTestPlan {
    int id = 0;                              // 0 if no test is running
    std::vector<uint32_t> weights = {1, 1};  // relative frequencies of the cases
    bool isPlayerRelative = true;            // false: all players on the device get the same case
    bool useAccountId = true;                // true: the account id decides the case; false: it is random

    // Returns a number from 0 to 32766, which CaseOfNumber converts into a test case.
    int NumberOfAccount(uint32_t accountId) const;
    int CaseOfNumber(int number) const;
};

class ABTestService : public ServiceBase {
public:
    explicit ABTestService(ABTestPlan plan = {});

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    const ABTestPlan& Plan() const { return mPlan; }
    int CurrentABTestCase() const { return mCurrentCase; }  // -1 without a test

    // The random number that decides the player's test case; -1 if there is none.
    int GetABRandomNumber() const;
    void SetABRandomNumber(int number);

private:
    void InitABTest(std::string whose, int newNumber);

    const ABTestPlan mPlan;
    std::string mPrefKey;
    int mCurrentCase = -1;
};

// The label of an A/B test in analytics.
struct ABTestLabel {
    int id;
    std::string caseName;  // "A", "B", …; "X" if the player has no case yet
};
std::optional<ABTestLabel> RunningABTest();
