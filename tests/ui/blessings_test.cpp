// Cases of blessings and masteries that the scripts do not test.
#include "config/change_attributes_raw.h"
#include "config/ship_blessing_info_raw.h"
#include "config/system_config.h"
#include "game_fixture.h"
#include "items/common_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/hangar/mastery_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/hangar/blessings/blessing_up_view_proxy.h"
#include "ui/hangar/mastery/mastery_reset_window.h"
#include "ui/lobby/UI_MasteryReset_Main_Transition.h"

namespace {

struct Blessings : GameTest {
    ShipBlessingUpViewProxy proxy{"blessings"};
};

}  // namespace

TEST_F(Blessings, FragmentsAreListedOnlyIfALevelCostsSome) {
    EnterGame("admiral");
    proxy.SetShip(Service<ShipBagService>().GetShip(1));
    std::vector<int64_t> bundles;
    for (const ShipUpgradeItem& entry : proxy.Materials())
        if (entry->Item->CfgId() == SystemConfig::EpicBlessingFragId) bundles.push_back(entry->Item->Amount);
    EXPECT_EQ(bundles, (std::vector<int64_t>{5, 5, 2}));

    const int usual = std::exchange(SystemConfig::EpicBlessingFragNeedAmount, 0);
    proxy.SetShip(proxy.Ship());
    SystemConfig::EpicBlessingFragNeedAmount = usual;
    EXPECT_TRUE(proxy.Materials().empty());
}

TEST_F(Blessings, BlessingLevelIsLimitedByAscension) {
    EnterGame("collector");
    const auto ship = Service<ShipBagService>().GetShip(1);  // one of twenty, ascended three times
    proxy.SetShip(ship);
    ASSERT_EQ(proxy.Materials().size(), 19u);
    proxy.SetSelectedBlessingLvId(302);
    for (size_t i = 0; proxy.CheckCanSelectMoreItem(); ++i) proxy.SetItemSelected(proxy.Materials().at(i), true);
    EXPECT_TRUE(proxy.NeedsHigherAscensionLevel());

    proxy.SendShipBlessingUpgradeReq();
    EXPECT_TRUE(RunUntil([&] { return ship->BlessingLvId() == 30203; }));
    EXPECT_EQ(proxy.Materials().size(), 16u);
    EXPECT_EQ(proxy.SelectedCount(), 0);
}

using BlessingPage = ClientTest;

TEST_F(BlessingPage, ShowsPercentagesAndGreysDisabledBlessings) {
    Do("player admiral \n call steps/port");
    auto &attack = *change_attributes_raw::GetData(20001),
         &bonus = *change_attributes_raw::GetData(20002);  // of the blessing Ember
    const auto usual = std::pair(attack, bonus);
    attack.Initialize(attack.attributes_id, true, 0.04f);
    bonus.Initialize(bonus.attributes_id, true, 0.01f);
    const auto enable = [](int enabled) {
        for (const int id : {102, 201, 202}) ship_blessing_info_raw::GetData(id)->enabled = enabled;
    };
    enable(0);
    Service<ShipBagService>().GetShip(1)->OnUpgrade(10102);
    Do(R"(call steps/develop "Stormhold" Btn_UpgradeBlessing
          see blessingSkillDetails/"Attack+4%"
          see blessingSkillDetails/"*epic bonus: 1%*"
          tap btnChangeBlessing
          see Detail/"+10%"
          expect TabList/2 is grey
          expect skillList/2 is grey
          expect skillInfo/SkillName reads "Ember"
          shot blessing_closed)");
    enable(1);
    std::tie(attack, bonus) = usual;
}

using MasteryReset = GameTest;

TEST_F(MasteryReset, IsSentOnceForTwoTapsInOneFrame) {
    EnterGame("admiral");
    Service<MasteryService>().SendShipMasteryUnlockReqMsg(1, 112).WithoutWaiting();
    Step();
    int answers = 0;
    Service<MasteryService>().OnShipNatureResetAckMsg.Add(this, [&](const auto&) { ++answers; });
    const auto* window = Show<UIShipMasteryResetWindow>(
        Service<MasteryService>().GetShipMasteryData(Service<ShipBagService>().GetShip(1)));
    ui::Button& reset = *window->GetComponent<lobby::UI_MasteryReset_Main_Transition>()->m_Main->m_Button_ResetFree;
    reset.FireClick();
    reset.FireClick();
    Step(2);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(Service<ShipBagService>().GetShip(1)->MasteryInfoData()->RestTimes(), 1);
}
