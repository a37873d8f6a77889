/*
 * Looks up the activities behind a pool, returning null when there is none.
 */
#include "ui/gacha/gacha_panel_view_model.h"

// Returns the first match in list order, skipping null entries and activities that are no longer
// valid.
ActivityInfo* FirstValidActivity(const GachaActivityList& activities) {
    for (ActivityInfo* activity : activities)
        if (activity && activity->IsValid()) return activity;
    return nullptr;
}

ActivityInfo* GachaItemModel::ColorfulGachaActivityInfo() const {
    // The flag must be set only when the list has an entry, because front() on an empty vector is
    // undefined. The entry itself may still be null.
    return IsColorfulGacha ? static_cast<ActivityInfo*>(ColorfulGachaActivityInfoList.front()) : nullptr;
}

GachaService::Config<protocol::GoldGachaActivityConfig> GachaItemModel::GoldGachaConfig() const {
    return IsGoldGacha ? GoldGachaActivityConfigList.front() : nullptr;
}

ActivityInfo* GachaItemModel::GoldGachaActivityInfo() const {
    return IsGoldGacha ? static_cast<ActivityInfo*>(GoldGachaActivityInfoList.front()) : nullptr;
}
