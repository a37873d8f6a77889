// Published events and other activities, with their configurations.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "protocol/activity/activity_types.pb.h"
#include "protocol/operator_data/activity_config.pb.h"
#include "services/operator_data/backstage_data.h"

// An activity whose data is published in a separate file, which only its participants download.
class ProgressActivityBackstageData : public BackstageData<protocol::ActivityConfigData> {
public:
    explicit ProgressActivityBackstageData(uint32_t activityId) : mActivityId(activityId) {}
    const protocol::ActivityConfigData& Data() const { return *mData; }

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return fmt::format("progress_activity_{}_{}.data", mActivityId, version);
    }
    std::string SerializationKey() const override {
        return fmt::format("{}_{}_{}", RecordName(), mActivityId, Server().ServerId);
    }
    std::string VersionOf(const protocol::BackstageDataSerialization& copy) const override {
        return copy.str_version();
    }
    void SetVersionOf(protocol::BackstageDataSerialization& copy, const std::string& version) const override {
        copy.set_str_version(version);
    }

private:
    const uint32_t mActivityId;
};

class ActivityBackstageData : public BackstageData<protocol::ActivityConfigData> {
public:
    std::string VersionJsonKey() const override { return "activity_ver"; }

    // T must be the message class for this `activityType`. Returns null if nothing is published for it.
    template <class T>
    std::shared_ptr<const T> GetOneActivityConfig(protocol::ActivityType activityType) {
        auto& body = mActivityCacheMap[activityType];
        if (!body) body = ParseBody(activityType, std::make_shared<T>());
        return std::dynamic_pointer_cast<const T>(body);
    }

    const protocol::ActivityInfoMap* GetActivityInfo(uint32_t activityId) const;

    std::vector<ProgressActivityBackstageData*> CheckNoMatchProgressActivity(const std::vector<uint32_t>& activityIds);
    void AddActivityConfigData(const protocol::ActivityConfigData& data);

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "activity_list_" + version + ".data";
    }
    void OnDataLoaded() override;

private:
    using Body = std::shared_ptr<google::protobuf::MessageLite>;

    Body ParseBody(int activityType, Body empty) const;

    std::map<int, Body> mActivityCacheMap;
    std::map<uint32_t, std::unique_ptr<ProgressActivityBackstageData>> mProgressActivities;
};
