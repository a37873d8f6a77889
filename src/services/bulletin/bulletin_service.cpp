/*
 * Gathers the notices published under two activity types, keeps those whose activity is valid for
 * the player, and sorts them into two lists by type and a carousel. A refresh rebuilds everything
 * from nothing, so pointers taken from the lists must not be kept across it. Read ids come from a
 * record on the device; marking a notice updates that record, and the overload without arguments
 * then saves the whole preference group.
 */
#include "services/bulletin/bulletin_service.h"

#include <algorithm>

#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"
#include "protocol/player/read_marks.pb.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

enum BulletinType : uint32_t { ActivityBulletin = 1, SystemBulletin = 2, NotListed = 3 };

constexpr const char* kReadMarks = GlobalDefine::BULLETIN_READ_TAG;

PreferenceGroup& ReadMarks() { return PlayerPrefsManager::Instance().GetGroup(kReadMarks); }

// The key ends with the player id, so players who share a device keep separate marks. The user
// data must therefore be loaded before the first refresh.
std::string ReadMarksKey() {
    const auto& user = Service<UserService>().Data().UserInfo;
    return kReadMarks + std::to_string(user.player_id());
}

// Returns null if the player does not have the activity, or it is not valid now.
const ActivityInfo* FindValidActivity(uint32_t activityId) {
    for (const ActivityInfo& activity : Service<ActivityService>().ActivityInfos())
        if (activity.record.activity_head().activity_id() == activityId && activity.IsValid()) return &activity;
    return nullptr;
}

}  // namespace

// Clears only the memory; the record on the device stays. RefreshBulletinData also uses it to
// start empty.
void BulletinService::ClearOnLogout() {
    for (Bulletins* list : {&mActivityBulletins, &mSystemBulletins, &mCarousel}) list->clear();
    mPublished.clear();
    mReadIds.clear();
}

void BulletinService::RefreshBulletinData() {
    ClearOnLogout();
    LoadReadMarks();
    Bulletins bulletins;
    auto& activities = BackstageDataManager::Instance().GetData<ActivityBackstageData>();
    for (const auto type : {protocol::AtBulletin, protocol::AtNewBulletin})
        if (const auto published = activities.GetOneActivityConfig<protocol::BulletinConfigs>(type)) {
            for (const auto& bulletin : published->list()) bulletins.push_back(&bulletin);
            // Holds the config, because the lists keep bare pointers to the notices inside it.
            mPublished.push_back(published);
        }
    // Forgets the marks of notices that are no longer published, so the list cannot grow forever.
    // It runs before the validity check below, so a published notice whose activity is not valid
    // now keeps its mark. The device record shrinks only when the next notice is marked.
    std::erase_if(mReadIds, [&](uint32_t id) {
        return std::ranges::find(bulletins, id, &protocol::BulletinConfig::activity_id) == bulletins.end();
    });

    // The lists by type are filled in this order; notices with equal tab_order keep their
    // published order.
    std::ranges::stable_sort(bulletins, {}, &protocol::BulletinConfig::tab_order);
    for (const auto* bulletin : bulletins) {
        if (!IsValidActivity(bulletin->activity_id())) continue;
        if (bulletin->bulletin_type() == ActivityBulletin) mActivityBulletins.push_back(bulletin);
        if (bulletin->bulletin_type() == SystemBulletin) mSystemBulletins.push_back(bulletin);
        // A type other than the three known ones appears only in the carousel.
        if (bulletin->bulletin_type() != NotListed) mCarousel.push_back(bulletin);
    }
    // Sorts by start time, latest first. At equal times the higher type wins, so a system notice
    // (2) comes before an activity notice (1), and remaining ties keep the tab order.
    std::ranges::stable_sort(mCarousel, std::greater(), [this](const protocol::BulletinConfig* bulletin) {
        return std::pair(GetBulletinTime(bulletin->activity_id()), bulletin->bulletin_type());
    });
}

uint32_t BulletinService::GetBulletinTime(uint32_t activityId) const {
    const ActivityInfo* activity = FindValidActivity(activityId);
    return activity ? activity->record.activity_head().start_time() : 0;
}

void BulletinService::LoadReadMarks() {
    const auto marks = ReadMarks().GetRecord<protocol::BulletinSerialization>(ReadMarksKey());
    if (marks) mReadIds.assign(marks->bulletin_ids().begin(), marks->bulletin_ids().end());
}

bool BulletinService::IsValidActivity(uint32_t activityId) const { return FindValidActivity(activityId) != nullptr; }

bool BulletinService::IsReadBulletin(uint32_t activityId) const {
    return std::ranges::find(mReadIds, activityId) != mReadIds.end();
}

int BulletinService::CountUnread(const Bulletins& bulletins) const {
    return static_cast<int>(std::ranges::count_if(
        bulletins, [this](const auto* bulletin) { return !IsReadBulletin(bulletin->activity_id()); }));
}

void BulletinService::SaveBulletinReadTag(const protocol::BulletinConfig& bulletin) {
    // Keeps each id in the list once, and raises no event for a notice that was already read.
    if (IsReadBulletin(bulletin.activity_id())) return;
    mReadIds.push_back(bulletin.activity_id());
    protocol::BulletinSerialization marks;
    marks.mutable_bulletin_ids()->Add(mReadIds.begin(), mReadIds.end());
    ReadMarks().SetRecord(ReadMarksKey(), marks);
    OnBulletinChange.Raise();
}

void BulletinService::SaveBulletinReadTag() const { ReadMarks().Save(); }

SERVICE(BulletinService, 60)
