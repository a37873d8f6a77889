// What the operators publish today: the files of content/sandbox/published, dated from the sandbox's clock. The data
// host serves it, and handlers go by it.
#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "protocol/activity/activity_data.pb.h"

namespace sandbox {

// A row of an activities.csv. Its times are days.
struct PlannedActivity {
    uint32_t id = 0;
    protocol::ActivityType type = protocol::AtNone;
    uint32_t subType = 0;
    bool isFromPlayer = false;
    int notice = 0, start = 0, close = 0, end = 0, every = 0;
    int age = 0;  // of the captains who hear of it

    struct Round {
        uint32_t noticeTime;
        protocol::ActivityHead head;
    };
    // The first one that has not ended by now; or the only one. The time matters for one that counts from the player.
    Round CurrentRound(uint32_t playerCreateTime) const;
};

struct Publication {
    // The record of <name>.textproto, over all features: Record<protocol::RechargeConfig>("recharge_conf").
    template <class Type>
    Type Record(const std::string& name) const {
        Type record;
        if (const auto found = records.find(name); found != records.end()) record.ParseFromString(found->second);
        return record;
    }

    // What an activity is like, from the list of its type: Activity<protocol::BulletinConfigs>(8001).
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

    // As the data host has them, by their name in its list of versions.
    struct Kind {
        std::vector<std::string> fileNames;
        std::string bytes;
        uint32_t version = 0;  // clients keep what they have of a version, so other bytes have another
    };
    std::map<std::string, Kind> kinds;
};

const Publication& Published();  // good until the handler ends

// For tests: while one lives, its folder is read in place of content/sandbox/published, as the build leaves that.
struct OtherPublishedFolder {
    explicit OtherPublishedFolder(const std::filesystem::path& folder);
    ~OtherPublishedFolder();
};

}  // namespace sandbox
