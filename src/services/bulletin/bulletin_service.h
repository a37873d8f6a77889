// Notices that the operators publish as activities, and which of them the player has read.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/event.h"
#include "protocol/operator_data/event_config.pb.h"
#include "services/service_base.h"

class BulletinService : public ServiceBase {
public:
    using Bulletins = std::vector<const protocol::BulletinConfig*>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override { RefreshBulletinData(); }
    void ClearOnLogout() override;

    // Call it before showing notices, because the lists below may contain expired ones.
    void RefreshBulletinData();
    const Bulletins& ActivityBulletinList() const { return mActivityBulletins; }
    const Bulletins& SystemBulletinList() const { return mSystemBulletins; }
    const Bulletins& SortedCarouselBulletinList() const { return mCarousel; }  // the latest first
    int ActivityBulletinNoreadNum() const { return CountUnread(mActivityBulletins); }
    int SystemBulletinNoreadNum() const { return CountUnread(mSystemBulletins); }

    bool IsReadBulletin(uint32_t activityId) const;
    void SaveBulletinReadTag(const protocol::BulletinConfig& bulletin);  // marks the notice as read
    void SaveBulletinReadTag() const;                                    // stores the ids of read notices on the device
    Event<> OnBulletinChange;

    bool IsValidActivity(uint32_t activityId) const;
    uint32_t GetBulletinTime(uint32_t activityId) const;  // start time of the activity; 0 if it is not valid now

private:
    int CountUnread(const Bulletins& bulletins) const;
    void LoadReadMarks();

    std::vector<std::shared_ptr<const protocol::BulletinConfigs>> mPublished;  // owns the notices in the lists below
    Bulletins mActivityBulletins, mSystemBulletins, mCarousel;
    std::vector<uint32_t> mReadIds;
};
