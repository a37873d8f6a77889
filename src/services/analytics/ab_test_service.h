// Puts each player into one of the cases of a test, for good, so that the operators can compare how they do.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "services/service_base.h"

// Which test this build takes part in.
struct ABTestPlan {
    int id = 0;                              // 0: none
    std::vector<uint32_t> weights = {1, 1};  // of its cases
    bool isPlayerRelative = true;            // else the whole device falls into one case
    bool useAccountId = true;                // the player's case follows from his account; else it is drawn

    // The share of an account on the scale from 0 to 32766, and the case that it falls into.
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

    // The stored share, which outlives logouts and runs. -1 when there is none.
    int GetABRandomNumber() const;
    void SetABRandomNumber(int number);

private:
    void InitABTest(std::string whose, int newNumber);

    const ABTestPlan mPlan;
    std::string mPrefKey;
    int mCurrentCase = -1;
};

// As analytics name it; nothing while no test runs.
struct ABTestLabel {
    int id;
    std::string caseName;  // "A", "B", …; "X" before the player has one
};
std::optional<ABTestLabel> RunningABTest();
