// Puts each player into one of the cases of a test, for good, so that the operators can compare how they do.
#pragma once

#include <cstdint>
#include <vector>

#include "services/service_base.h"

struct ABTestPlan {
    int id = 0;  // 0: no test is running
    std::vector<uint32_t> weights = {1, 1};

    // The share of an account on the scale from 0 to 32766, and the case that it falls into.
    int NumberOfAccount(uint32_t accountId) const;
    int CaseOfNumber(int number) const;
};

class ABTestService : public ServiceBase {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override;
    void ClearOnLogout() override { mCurrentCase = -1; }

    const ABTestPlan& Plan() const { return mPlan; }
    int CurrentABTestCase() const { return mCurrentCase; }  // -1 without a test

private:
    const ABTestPlan mPlan;
    int mCurrentCase = -1;
};
