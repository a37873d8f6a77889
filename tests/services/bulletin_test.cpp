/*
 * Checks which published bulletins the service lists, in which order, and how it remembers the
 * ones that were read. The fixture publishes the configurations through the sandbox's data host
 * and puts the matching activities into the player's stored data. Because that data is changed on
 * the server, Publish has to run before the player enters the game.
 */
#include "services/bulletin/bulletin_service.h"

#include "game_fixture.h"
#include "protocol/operator_data/activity_config.pb.h"
#include "sandbox/data_host.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/operator_data/backstage_data_manager.h"

namespace {

struct BulletinTest : GameTest {
    struct Bulletin {
        uint32_t activity, type, order, start;
        bool running;
    };

    // Publishes them, and gives the player their activities.
    void Publish(const std::vector<Bulletin>& bulletins) {
        protocol::BulletinConfigs configs;
        sandbox.Do([&] {
            auto& activities = *sandbox.FindPlayer("admiral")->data.mutable_player_assets()->mutable_activity_infos();
            for (const auto& bulletin : bulletins) {
                auto& config = *configs.add_list();
                config.set_activity_id(bulletin.activity);
                config.set_bulletin_type(bulletin.type);
                config.set_tab_order(bulletin.order);
                auto& head = *activities.add_activity_infos()->mutable_activity_head();
                head.set_activity_id(bulletin.activity);
                head.set_start_time(bulletin.start);
                // A running activity ends at 4,000,000,000 seconds, far in the future. Any other
                // ends one second after its start, so it is long over.
                head.set_end_time(bulletin.running ? 4'000'000'000 : bulletin.start + 1);
            }
        });
        protocol::ActivityConfigData data;
        data.add_data()->set_field_idx(protocol::AtBulletin);
        data.mutable_data(0)->set_data(configs.SerializeAsString());
        sandbox.dataHost.Publish("activity_ver", "activity_list_{}.data", "2", data);
        // The check is kept in a variable while RunUntil lets time pass until it is done.
        const auto check =
            BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1});
        EXPECT_TRUE(RunUntil([&] { return check.IsDone(); }));
    }

    static std::string Ids(const BulletinService::Bulletins& bulletins) {
        std::string ids;
        for (const auto* bulletin : bulletins) ids += std::to_string(bulletin->activity_id()) + " ";
        return ids;
    }
};

}  // namespace

TEST_F(BulletinTest, ShowsRunningBulletinsAndRemembersReadOnes) {
    Publish({{1, 1, 5, 100, true},
             {2, 1, 2, 200, true},
             {3, 2, 1, 100, true},
             {4, 3, 0, 300, true},
             {5, 2, 0, 400, false}});
    EnterGame("admiral");
    auto& bulletins = Service<BulletinService>();
    // Tab order 2 comes before 5, so bulletin 2 precedes 1. Bulletin 5 would come first among the
    // system ones, but its activity is over, and bulletin 4 of type 3 appears in none of the
    // lists.
    EXPECT_EQ(Ids(bulletins.ActivityBulletinList()), "2 1 ");
    EXPECT_EQ(Ids(bulletins.SystemBulletinList()), "3 ");
    // Both types are mixed here. Bulletin 2 started last; 3 and 1 started together, and 3 has the
    // lower tab order.
    EXPECT_EQ(Ids(bulletins.SortedCarouselBulletinList()), "2 3 1 ");

    int changes = 0;
    bulletins.OnBulletinChange.Add(this, [&] { ++changes; });
    // Marking the same bulletin twice must announce only one change.
    for (int i = 0; i < 2; ++i) bulletins.SaveBulletinReadTag(*bulletins.ActivityBulletinList()[0]);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(bulletins.ActivityBulletinNoreadNum(), 1);
    // A refresh must not forget what was read: one of the two activity bulletins stays unread.
    bulletins.RefreshBulletinData();
    EXPECT_EQ(bulletins.ActivityBulletinNoreadNum(), 1);
    bulletins.ClearOnLogout();
    EXPECT_EQ(Ids(bulletins.SortedCarouselBulletinList()), "");
}
