// The data that the game's operators publish, such as events. It comes from content/sandbox/published.
#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "protocol/activity/activity_data.pb.h"

namespace sandbox {

// A row of an activities.csv. Its times are days after a fixed date, or after the player's registration if isFromPlayer
// is set.
struct PlannedActivity {
    uint32_t id = 0;
    protocol::ActivityType type = protocol::AtNone;
    uint32_t subType = 0;
    bool isFromPlayer = false;
    int notice = 0, start = 0, close = 0, end = 0, every = 0;
    int age = 0;  // minimum days since the player's registration

    struct Round {
        uint32_t noticeTime;
        protocol::ActivityHead head;
    };
    // Returns the first round that has not ended yet, or the only round of an activity that does not repeat.
    // playerCreateTime only matters if the activity's times count from the player's registration.
    Round CurrentRound(uint32_t playerCreateTime) const;
};

struct Publication {
    // Returns the merged content of all published files with this name, such as
    // Record<protocol::RechargeConfig>("recharge_conf").
    template <class Type>
    Type Record(const std::string& name) const {
        Type record;
        if (const auto found = records.find(name); found != records.end()) record.ParseFromString(found->second);
        return record;
    }

    // Returns an activity's configuration from the list of its type: Activity<protocol::BulletinConfigs>(8001).
    template <class List>
    auto Activity(uint32_t id) const -> std::optional<std::decay_t<decltype(List().list(0))>> {
        if (const PlannedActivity* planned = Find(id))
            for (const List all = Record<List>(protocol::ActivityType_Name(planned->type));
                 const auto& one : all.list())
                if (one.activity_id() == id) return one;
        return std::nullopt;
    }

    const PlannedActivity* Find(uint32_t id) const;

    std::vector<PlannedActivity> activities;
    std::map<std::string, std::string> records;

    struct Kind {
        std::vector<std::string> fileNames;  // clients may request `bytes` by any of these names
        std::string bytes;
        uint32_t version = 0;  // changes whenever `bytes` change, because clients cache each version
    };
    std::map<std::string, Kind> kinds;  // by name, e.g. "activity"
};

const Publication& Published();  // the reference is valid until the handler ends

// For tests: replaces content/sandbox/published as long as the object exists.
struct OtherPublishedFolder {
    explicit OtherPublishedFolder(const std::filesystem::path& folder);
    ~OtherPublishedFolder();
};

}  // namespace sandbox
