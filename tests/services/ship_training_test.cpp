// Parts of the training service that content/scripts/hangar_training.txt cannot test: its calculations, and refusals.
#include "config/ship_train_raw.h"
#include "framework/time_manager.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/hangar/ship_training_service.h"
#include "services/owner_test.h"
#include "services/service_manager.h"

namespace {

// The admiral's ships 8 and 9 are new ones of rank 1: they need 80 experience for level 2, and gain 80 per hour.
struct Training : OwnerTest {
    // Ship 8 is already training in slot 0 when a test body starts, so the tests can end, swap or
    // inspect that training at once.
    Training() {
        Enter("admiral");
        Finish(Service<ShipTrainingService>().SendShipTrainBeginReq(8, 0));
    }

    // Moves the start of the training in the client's data, so that its calculations can be tested
    // without letting time pass. A negative number puts the start in the future. The caller may
    // read the returned trainee straight away.
    static TrainingShipData& TraineeSince(int seconds) {
        TrainingShipData& trainee = *Service<ShipTrainingService>().GetTrainingShipBySlot(0);
        trainee.StartTime = static_cast<int>(TimeManager::Instance().ServerSecondUtcTimestamp()) - seconds;
        return trainee;
    }
};

TEST_F(Training, AShipGainsAtMostTheExperienceForItsNextLevel) {
    // With 20 of the 80 experience already there, 60 can still be gained, which takes 60 / 80 of
    // an hour, or 2700 seconds. After 1800 seconds 40 are gained and 900 seconds are left. A start
    // five seconds ahead counts as no time at all, and 90,000 seconds still give no more than 60.
    Ships().GetShip(8)->AddExp(20);
    const struct {
        int seconds, gained, left;
        bool isReady;
    } cases[] = {{-5, 0, 2700, false}, {1800, 40, 900, false}, {2700, 60, 0, true}, {90'000, 60, 0, true}};
    for (const auto& [seconds, gained, left, isReady] : cases) {
        TrainingShipData& trainee = TraineeSince(seconds);
        EXPECT_EQ(trainee.GetTrainExp(), gained) << seconds;
        EXPECT_EQ(trainee.GetLeftTime(), left) << seconds;
        EXPECT_EQ(Service<ShipTrainingService>().IsShowTrainHint(), isReady) << seconds;
    }
}

TEST_F(Training, TheTrainingRateDependsOnRankAndSlot) {
    Finish(Service<ShipTrainingService>().SendTrainSlotLvupReq(0, 2));
    Ships().GetShip(8)->SetRank(3);
    EXPECT_EQ(TraineeSince(60).AddExpPerHour(), 240);
    // A rate of zero must give no time left instead of a division by zero.
    ship_train_raw::GetData(2)->rank3_exp = 0;
    EXPECT_EQ(TraineeSince(60).GetLeftTime(), 0);
}

TEST_F(Training, ARefusedSlotIsNotBuilt) {
    // The slot has level 1, so this request skips level 2. The next one skips a slot: it asks for
    // slot 2 while slot 0 is the only one.
    Finish(Service<ShipTrainingService>().SendTrainSlotLvupReq(0, 3));
    Finish(Service<ShipTrainingService>().SendTrainSlotLvupReq(2, 1));
    ASSERT_EQ(Service<ShipTrainingService>().TrainSlotInfoList().size(), 1u);
    EXPECT_EQ(Service<ShipTrainingService>().GetTrainSlotInfoByIndex(0)->SlotLevel, 1);
}

// A swap ends the old ship's training before the new ship begins. If the new ship is refused, the
// old one does not come back and the slot stays empty, but listeners still hear about the change
// once.
TEST_F(Training, ASwapOfShipsNotifiesOnceEvenIfTheNewShipIsRefused) {
    int changes = 0;
    Service<ShipTrainingService>().OnShipTrainingChange.Add(&listener, [&] { ++changes; });
    Finish(Service<ShipTrainingService>().SendChangeTrainShip(8, 9, 0));
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(Service<ShipTrainingService>().IsTrainingShip(8));
    EXPECT_TRUE(Service<ShipTrainingService>().IsTrainingShip(9));

    Finish(Service<ShipTrainingService>().SendChangeTrainShip(9, 7, 0));  // this ship has reached its limit
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(Service<ShipTrainingService>().IsNoShipTraining());
}

TEST_F(Training, TheCallbackIsDroppedAfterARefusalOrLogout) {
    int calls = 0;
    // The same callback is passed to several requests, and a call at the wrong moment shows up in
    // the shared counter.
    const ShipTrainingService::EndCallback count =
        Guard(this, [&](const protocol::ShipTrainingEndAckMsg&) { ++calls; });
    // Ends the training of ship 8 successfully without a callback and starts it again. A callback
    // left over from an earlier request would be called here.
    const auto endAndBegin = [] {
        Finish(Service<ShipTrainingService>().SendShipTrainEndReq(8, true));
        Finish(Service<ShipTrainingService>().SendShipTrainBeginReq(8, 0));
    };
    Finish(Service<ShipTrainingService>().SendShipTrainEndReq(9, count, true));  // this ship is not in training
    endAndBegin();
    // This request does not lead to a call either, and after the logout nothing may remain that
    // the next end of training could call.
    Finish(Service<ShipTrainingService>().SendShipTrainEndReq(8, count, false));
    Service<ShipTrainingService>().ClearOnLogout();
    endAndBegin();
    EXPECT_EQ(calls, 0);

    // A successful end does call it, so the zero above is not due to a callback that can never
    // run.
    Finish(Service<ShipTrainingService>().SendShipTrainEndReq(8, count, true));
    EXPECT_EQ(calls, 1);
}

TEST_F(Training, TheServerGivesExperienceForTheElapsedTime) {
    sandbox.PassTime(std::chrono::minutes(30));
    // The three refusals cover a level-up of the training ship, a second ship for its occupied
    // slot, and its use in the level-up of another ship.
    EXPECT_EQ(Finish(Service<ShipTrainingService>().SendShipTrainingLvupReq(8))->ret(), protocol::RcTraining);
    EXPECT_EQ(Finish(Service<ShipTrainingService>().SendShipTrainBeginReq(9, 0))->ret(), protocol::RcTraining);
    EXPECT_EQ(Finish(Ships().SendShipLvUpReqMsg(*Ships().GetShip(9), {{Ships().GetShip(8)}}))->ret(),
              protocol::RcTraining);
    // Half an hour at 80 per hour gives 40. The second request follows at once and must not pay
    // for the same time again, which would make 80. With false the ship stays in training.
    for (int twice = 0; twice < 2; ++twice) Finish(Service<ShipTrainingService>().SendShipTrainEndReq(8, false));
    EXPECT_EQ(Ships().GetShip(8)->Exp(), 40);
    EXPECT_TRUE(Service<ShipTrainingService>().IsTrainingShip(8));
}

}  // namespace
