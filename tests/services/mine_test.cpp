#include "config/mine_info_raw.h"
#include "protocol/item/mine.pb.h"
#include "services/mine/building_service.h"
#include "services/owner_test.h"

namespace {

using Mine = OwnerTest;

TEST_F(Mine, ProducesFromTheLastCollectionUpToItsCapacity) {
    static int64_t sSecondsAgo;
    Handle(
        +[](sandbox::Player&, const protocol::BuildingMineCollectReqMsg&, protocol::BuildingMineCollectAckMsg& answer) {
            answer.set_calc_begin_time(static_cast<uint32_t>(sandbox::NowInSeconds() - sSecondsAgo));
        });
    Handle(+[](sandbox::Player&, const protocol::BuildingMineLvUpReqMsg&, protocol::BuildingMineLvUpAckMsg& answer) {
        answer.mutable_mine_info()->set_lv(1);  // one in 3,400 seconds, 15 at most
    });
    Enter();
    auto& mine = Service<BuildingService>();
    EXPECT_EQ(mine.GetMineProducedNum(), 0);
    Finish(mine.SendBuildingMineLvUpReqMsg());
    for (const auto& [secondsAgo, count] : {std::pair{3'390, 0}, {999'999, 15}, {-9'000, 0}, {8'000, 2}}) {
        sSecondsAgo = secondsAgo;
        Finish(mine.SendBuildingMineCollectReqMsg());
        EXPECT_EQ(mine.GetMineProducedNum(), count) << secondsAgo;
    }
    sandbox.RefuseNext("BuildingMineCollect");
    Finish(mine.SendBuildingMineCollectReqMsg());
    EXPECT_EQ(mine.GetMineProducedNum(), 2);

    int& production = mine_info_raw::GetData(1)->production;
    const int proper = std::exchange(production, 0);
    EXPECT_EQ(mine.GetMineProducedNum(), 0);
    production = proper;
}

}  // namespace
