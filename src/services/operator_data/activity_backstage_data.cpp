#include "services/operator_data/activity_backstage_data.h"

#include <algorithm>
#include <ranges>

#include "base/entries.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"

namespace {

// Whether activities of this type contain a list of bundles.
bool HoldsBundles(uint32_t activityType) {
    return activityType == protocol::AtRechargeBundleShop ||
           activityType == protocol::AtClientTriggerRechargeBundleShop ||
           activityType == protocol::AtRechargeComboBundle;
}

void AppendBundles(protocol::OneActivityConfig& activity, const protocol::OneActivityConfig& more) {
    protocol::RechargeBundleShopActivityConfigs bundles;
    if (!bundles.ParseFromString(activity.data()) || !bundles.MergeFromString(more.data()))
        throw std::runtime_error("damaged bundles");
    activity.set_data(bundles.SerializeAsString());
}

}  // namespace

void ActivityBackstageData::OnDataLoaded() {
    mActivityCacheMap.clear();
    mProgressActivities.clear();
    for (const auto& digest : mData->progress_activity_digests()) {
        auto activity = std::make_unique<ProgressActivityBackstageData>(digest.activity_id());
        activity->Init(digest.md5(), Server());
        if (!mProgressActivities.emplace(digest.activity_id(), std::move(activity)).second)
            throw std::runtime_error(fmt::format("activity {} stands twice", digest.activity_id()));
    }
}

ActivityBackstageData::Body ActivityBackstageData::ParseBody(int activityType, Body empty) const {
    const auto found =
        std::ranges::find(mData->data(), static_cast<uint32_t>(activityType), &protocol::OneActivityConfig::field_idx);
    if (found == mData->data().end()) return nullptr;
    if (empty->ParseFromString(found->data())) return empty;
    LogError("Activity Type {} get body failed!", empty->GetTypeName());
    return nullptr;
}

const protocol::ActivityInfoMap* ActivityBackstageData::GetActivityInfo(uint32_t activityId) const {
    return FindEntry(mData->activity_infos(), activityId, &protocol::ActivityInfoMap::id);
}

std::vector<ProgressActivityBackstageData*> ActivityBackstageData::CheckNoMatchProgressActivity(
    const std::vector<uint32_t>& activityIds) {
    std::vector<ProgressActivityBackstageData*> activities;
    for (const auto& [id, activity] : mProgressActivities | std::views::reverse)
        if (std::ranges::count(activityIds, id)) activities.push_back(activity.get());
    return activities;
}

void ActivityBackstageData::AddActivityConfigData(const protocol::ActivityConfigData& data) {
    for (const auto& activity : data.data()) {
        if (!HoldsBundles(activity.field_idx())) continue;
        auto& own = *mData->mutable_data();
        const auto found = std::ranges::find(own, activity.field_idx(), &protocol::OneActivityConfig::field_idx);
        if (found == own.end()) *own.Add() = activity;
        else AppendBundles(*found, activity);
        mActivityCacheMap.erase(static_cast<int>(activity.field_idx()));
    }
    mData->mutable_activity_infos()->MergeFrom(data.activity_infos());
}
