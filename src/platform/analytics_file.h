// Stores analytics only on the device, in analytics.jsonl. A full file is renamed to analytics.old.jsonl. Receipts and
// purchase tokens are left out.
#pragma once

#include <filesystem>

#include "platform/outside_sdks.h"

class AnalyticsFile : public AnalyticsSdk {
public:
    static constexpr uintmax_t kLargestFile = 512 * 1024;  // bytes
    static std::filesystem::path Path();

    void Track(const std::string& event, const Values& fields) override;
    void SetProfile(const Values& properties) override { Append("profile_set", properties); }
    void Login(const std::string& userId) override { mUserId = userId; }
    void Logout() override { mUserId.clear(); }
    std::string DistinctId() const override { return mUserId.empty() ? AnonymousId() : mUserId; }
    std::string AnonymousId() const override;
    std::string Version() const override { return "file 1"; }

private:
    void Append(const std::string& event, const Values& fields);

    std::string mUserId;
    bool mHasFailed = false;
};
