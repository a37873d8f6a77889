/*
 * Follows crews between bag and ships, with the sandbox as the server. The tests change the
 * server's records or answer requests with handlers of their own, wait for the client to catch up,
 * and then compare the crew service's bags, slots and listeners with the power of the ships.
 * Refused answers and unknown crews must leave the client's state as it was.
 */
#include "sandbox/books/crews.h"
#include "protocol/crew/crew.pb.h"

#include "services/crews/crew_service.h"
#include "services/owner_test.h"

namespace {

struct Crews : OwnerTest {};

TEST_F(Crews, EquippingCrewsRaisesTheShipsPower) {
    EnterWithShips({Ship(1, 101)});
    // The power without a crew is the baseline; it must come back exactly when the crews go
    // ashore.
    const float bare = Ships().GetShip(1)->TotalPower();
    Server([](sandbox::Player& player) {
        PutInCrewBag(player, Crew(71, 11011));
        PutInCrewBag(player, Crew(72, 12011));
    });
    // The argument chooses the bag: false asks for crews and true for accessories.
    EXPECT_TRUE(Service<CrewService>().HasNewCrew(false));
    EXPECT_FALSE(Service<CrewService>().HasNewCrew(true));
    // A ship without a crew has no list at all, so callers must expect null instead of an empty
    // one.
    EXPECT_EQ(Service<CrewService>().GetShipCrews(1), nullptr);

    int answers = 0;
    Service<CrewService>().OnEquipShipCrewAckMsgRsp.Add(&listener, [&] { ++answers; });
    // The first request is not waited for, so two are under way at once. Both answers must reach
    // the listener and both crews must leave the bag.
    Service<CrewService>().SendEquipShipCrewReqMsg(1, 1, 71).WithoutWaiting();
    Finish(Service<CrewService>().SendEquipShipCrewReqMsg(1, 2, 72));
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(Service<CrewService>().GetCrewBagMapCount(), 0);
    EXPECT_EQ(Service<CrewService>().GetShipSlotCrew(1, 2)->Id(), 72u);
    EXPECT_EQ(Service<CrewService>().GetCrewShip(71), 1u);
    EXPECT_GT(Ships().GetShip(1)->TotalPower(), bare + 30);  // they are a set

    Server([](sandbox::Player& player) { TakeCrewsAshore(player, 1); });
    EXPECT_EQ(Ships().GetShip(1)->TotalPower(), bare);
    EXPECT_FALSE(Service<CrewService>().GetBagCrew(71)->IsInstalled());
    // Crews that return from a ship do not count as new again.
    EXPECT_FALSE(Service<CrewService>().HasNewCrew(false));

    // A crew with an unknown configuration is ignored, so the bag still holds the two from before.
    protocol::UpdateCrewNtfMsg unknown;
    *unknown.mutable_update_crew() = Crew(73, 987'654);
    Tell(unknown);
    EXPECT_EQ(Service<CrewService>().GetCrewBagMapCount(), 2);
}

TEST_F(Crews, LeaveSeveralShipsAtOnce) {
    Enter("admiral");
    // Collects all crews of ships 1 and 2 in a single notice, each entry with the ship it leaves.
    protocol::RemoveShipCrewNtfMsg notice;
    for (const uint64_t shipId : {1, 2})
        for (const auto& crew : *Service<CrewService>().GetShipCrews(shipId)) {
            auto& entry = *notice.add_ship_crews();
            entry.set_ship_id(static_cast<uint32_t>(shipId));
            *entry.mutable_crew() = crew->CrewInfo();
        }
    // Swapping the first and the last entry breaks up the grouping by ship, so the client cannot
    // rely on one ship's crews standing together.
    notice.mutable_ship_crews()->SwapElements(0, notice.ship_crews_size() - 1);
    sandbox.Do([&] { sandbox.FindPlayer("admiral")->Send(notice); });
    Settle();
    for (const uint64_t shipId : {1, 2}) EXPECT_EQ(Ships().GetShip(shipId)->Powers()->Powers->ship_crew_power(), 0);
    // Ship 3 is not in the notice and must keep its crew's power.
    EXPECT_GT(Ships().GetShip(3)->Powers()->Powers->ship_crew_power(), 0);
}

TEST_F(Crews, CrewsAndAccessoriesHaveSeparateBags) {
    Handle(+[](sandbox::Player&, const protocol::CrewSellReqMsg& request, protocol::CrewSellAckMsg& answer) {
        *answer.mutable_del_ids() = request.ids();
        // The ids are filled in before the refusal, and the client must still remove nothing.
        if (request.is_auto()) sandbox::Refuse(protocol::RcErr, "not by itself");
    });
    Enter("hoarder");
    std::vector<bool> wasAccessory;
    Service<CrewService>().OnCrewSellAckMsgRsp.Add(&listener,
                                                   [&](const auto&, bool is) { wasAccessory.push_back(is); });
    const CrewList accessory{Service<CrewService>().GetBagCrews().back()};
    // The last argument asks for an automatic sale, which the handler refuses, so the bag stays
    // full. The same sale without it goes through.
    Finish(Service<CrewService>().SendCrewSellReqMsg(accessory, false, true));
    EXPECT_TRUE(Service<CrewService>().IsAccessoryBagFull());
    Finish(Service<CrewService>().SendCrewSellReqMsg(accessory, false, false));
    EXPECT_FALSE(Service<CrewService>().IsAccessoryBagFull());
    EXPECT_TRUE(Service<CrewService>().IsCrewBagFull());
    // The listener hears of both answers, and only the successful one is marked as an accessory
    // sale.
    EXPECT_EQ(wasAccessory, (std::vector{false, true}));
}

TEST_F(Crews, RememberTheFailuresOfEachLevel) {
    Handle(+[](sandbox::Player&, const protocol::CrewQuickLvUpReqMsg& request, protocol::CrewQuickLvUpAckMsg& answer) {
        // The answer echoes the request: the level comes back as it is, and the id returns as the
        // remaining failures. So the tests choose the number by passing it as the id.
        answer.add_fail_infos()->set_lv(request.lv());
        answer.mutable_fail_infos(0)->set_left_fail_times(request.id());
        if (request.ship_id() != 0) sandbox::Refuse(protocol::RcErr, "no such ship");
    });
    Enter();
    // Level 8 gets 3 and then 2, and the later answer wins. Level 9 gets 5; the 1 for ship 77
    // comes with a refusal and must not replace it.
    for (const auto& [times, shipId, level] : {std::tuple{3, 0, 8}, {5, 0, 9}, {2, 0, 8}, {1, 77, 9}})
        Finish(Service<CrewService>().SendCrewQuickLvUpReqMsg(times, shipId, level));
    EXPECT_EQ(Service<CrewService>().GetLvFailInfo(8)->left_fail_times(), 2u);
    EXPECT_EQ(Service<CrewService>().GetLvFailInfo(9)->left_fail_times(), 5u);
    EXPECT_EQ(Service<CrewService>().GetLvFailInfo(99), nullptr);
}

}  // namespace
