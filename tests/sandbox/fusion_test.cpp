// The server's checks for fusions and for ships built from fragments.
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "protocol/ship/ship_training.pb.h"
#include "sandbox/books/ships.h"
#include "sandbox/sandbox_test.h"

namespace {

struct Fusions : SandboxTest {
    protocol::RetCode Fuse(int recipe, int root, const std::vector<uint32_t>& ships) {
        protocol::ShipFusionReqMsg request;
        request.set_fusion_id(recipe);
        request.set_root_fusion_id(root);
        request.mutable_eat_ship_ids()->Assign(ships.begin(), ships.end());
        return static_cast<protocol::RetCode>(Ask<protocol::ShipFusionAckMsg>(request).ret());
    }

    uint32_t ShipOf(uint32_t kind, uint32_t level) {
        for (const auto& ship : Player().Assets().ships().ships())
            if (ship.cfg_id() == kind && ship.lv() == level) return ship.id();
        return 0;
    }

    void Lock(uint32_t ship, bool isLocked) {
        protocol::ShipLockNtfMsg notice;
        notice.set_ship_id(ship);
        notice.set_lock(isLocked);
        Tell(notice);
    }
};

TEST_F(Fusions, TakeAllOrNothing) {
    LogIn("sunniva");
    const uint32_t escort = ShipOf(102, 20), weak = ShipOf(102, 15), wall = ShipOf(302, 30);
    const std::vector<uint32_t> forOnce{ShipOf(202, 30), ShipOf(305, 40)};
    protocol::ShipTrainingBeginReqMsg training;
    training.set_ship_id(forOnce[0]);
    ASSERT_EQ(Ask<protocol::ShipTrainingBeginAckMsg>(training).ret(), protocol::RcOk);
    Lock(wall, true);
    Poll();
    const std::string before = Player().Assets().ships().SerializeAsString();

    EXPECT_EQ(Fuse(2, 2, {weak, wall}), protocol::RcShipNotMatch);
    EXPECT_EQ(Fuse(2, 2, {wall, escort}), protocol::RcShipNotMatch);
    EXPECT_EQ(Fuse(2, 2, {escort}), protocol::RcShipNotMatch);
    EXPECT_EQ(Fuse(2, 2, {escort, wall}), protocol::RcShipCondition);
    EXPECT_EQ(Fuse(1, 1, forOnce), protocol::RcTraining);
    EXPECT_EQ(Fuse(1, 2, forOnce), protocol::RcNoChildFusion);
    EXPECT_EQ(Player().Assets().ships().SerializeAsString(), before);
    EXPECT_EQ(Count(kSilver), 100'000);

    protocol::ShipTrainingEndReqMsg end;
    end.set_ship_id(forOnce[0]);
    end.set_is_leave(true);
    Ask<protocol::ShipTrainingEndAckMsg>(end);
    EXPECT_EQ(Fuse(1, 1, forOnce), protocol::RcOk);
    EXPECT_NE(ShipOf(204, 1), 0u);
    EXPECT_EQ(ShipOf(202, 30) + ShipOf(305, 40), 0u);
    RestartAndLogIn();
    EXPECT_EQ(Fuse(1, 1, forOnce), protocol::RcAlready);

    Lock(wall, false);
    Do([](sandbox::Player& player) { sandbox::Pay(player, {{kSilver, 20'001}}, protocol::IcsFusionShip); });
    EXPECT_EQ(Fuse(2, 2, {escort, wall}), protocol::RcItemNotEnough);
    Give({{kSilver, 1}});
    EXPECT_EQ(Fuse(2, 2, {escort, wall}), protocol::RcOk);
    EXPECT_EQ(Count(kSilver), 0);
}

}  // namespace
