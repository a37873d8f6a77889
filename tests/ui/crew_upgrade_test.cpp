#include "config/crews_info_raw.h"
#include "items/item_kinds.h"
#include "sandbox/books/crews.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/owner_test.h"
#include "ui/crews/drop_tips_window.h"
#include "ui/crews/upgrade/crew_upgrade_window.h"

namespace {

// The admiral has a crew with one star at level 0: an attempt costs 50.
struct CrewUpgrade : OwnerTest {
    static constexpr int kSilver = 2;

    sandbox::Player& Admiral() { return *sandbox.FindPlayer("admiral"); }
    static int64_t Shown() { return Service<UniversalBagService>().Data().GetItemAmount(kSilver); }
    int64_t Booked() { return sandbox::CountOf(Admiral(), kSilver); }
    static uint32_t Level() { return Service<CrewService>().GetBagCrew(900)->CrewInfo().lv(); }

    void Open(int failures, int silver) {
        Do(fmt::format("let admiral fail {} times at each level", failures));
        Enter("admiral");
        sandbox.Do([&] {
            sandbox::Pay(Admiral(), {{kSilver, Booked() - silver}}, protocol::IcsGm);
            protocol::CrewInfo crew = Crew(900, 11011);
            crew.add_main_attrs_type(2);
            sandbox::PutInCrewBag(Admiral(), crew);
        });
        Settle();
        Show<UICrewUpgradeWindow>(Service<CrewService>().GetBagCrew(900));
    }
};

TEST_F(CrewUpgrade, InstantAttemptsStopWhenTheSilverRunsOut) {
    Open(3, 170);
    Do("tap UpgradeInstant/n116 \n tap Button_UpgradeCrewToLv \n see LackItem_Main");
    EXPECT_EQ(Level(), 0u);
    EXPECT_EQ(Shown(), 20);
    EXPECT_EQ(Booked(), 20);
    EXPECT_EQ(Service<CrewService>().GetLvFailInfo(1)->left_fail_times(), 0u);
}

TEST_F(CrewUpgrade, ARefusedUpgradeReturnsItsSilver) {
    Open(2, 1000);
    for (const char* lines :
         {"refuse next CrewLvUpFail \n tap Button_UpgradeCrew \n tap Component_MessageBox/Confirm",
          "refuse next CrewLvUp \n tap Button_UpgradeCrewToLv \n tap Component_MessageBox/Confirm"}) {
        Do(lines);
        Do("see Button_UpgradeCrewToLv");
        EXPECT_EQ(Shown(), 1000) << lines;
        EXPECT_EQ(Booked(), 1000) << lines;
    }
}

TEST_F(CrewUpgrade, AnUpgradeCountsAfterItsWindowIsClosed) {
    Open(0, 1000);
    Do("quickly tap Button_UpgradeCrew");
    UIWindowManager::Instance().HideWindow<UICrewUpgradeWindow>();
    Step(2);
    Settle();
    EXPECT_EQ(Level(), 1u);
    EXPECT_EQ(Shown(), 950);
    EXPECT_EQ(Booked(), 950);
}

TEST_F(CrewUpgrade, CancelledUpgradeShowsNoShortage) {
    Open(0, 60);
    Do(R"(tap Button_ChoiceLv
          tap LOC_CREW_UPGRADE_TO_4
          delay next CrewLvUp by 1
          quickly tap Button_UpgradeCrewToLv
          quickly wait 1.3
          quickly tap Button_UpgradeCancel
          see Button_UpgradeCrewToLv
          expect no LackItem_Main)");
    EXPECT_EQ(Level(), 1u);
    EXPECT_EQ(Booked(), 10);
}

TEST_F(CrewUpgrade, AnAccessoryOnAShipIsUpgradedAtItsOwnPrice) {
    Do("let admiral fail 1 times at each level");
    Enter("admiral");
    sandbox.Do(
        [&] { sandbox::PutAboard(Admiral(), 1, sandbox::NewCrew(Admiral(), *crews_info_raw::GetData(1501711))); });
    Settle();
    const auto accessory = Service<CrewService>().GetShipSlotCrew(1, 7);
    const int64_t silver = Booked();
    Show<UICrewUpgradeWindow>(accessory);
    Do("tap Button_UpgradeCrew \n see Button_UpgradeCrewToLv");  // this attempt fails
    EXPECT_EQ(Booked(), silver - 80);
    Do(R"(tap Button_ChoiceLv
          tap LOC_CREW_UPGRADE_TO_4
          tap Button_UpgradeCrewToLv
          see CrewSlot/"+4"
          expect no MinorAttrList/1/UnlockLv)");
    Shot("crew_upgrade_accessory");
    EXPECT_EQ(Shown(), silver - 2 * (80 + 160 + 240 + 320));
    EXPECT_EQ(Booked(), Shown());
    EXPECT_EQ(sandbox::CrewOrRefuse(Admiral(), 1, accessory->Id()).lv(), 4u);
}

TEST_F(CrewUpgrade, MultiLevelAndInstantUpgradesAreLockedForBeginners) {
    Enter();
    Server([](sandbox::Player& player) {
        sandbox::PutInCrewBag(player, sandbox::NewCrew(player, *crews_info_raw::GetData(11011)));
    });
    Show<UICrewUpgradeWindow>(Service<CrewService>().GetBagCrews().at(0));
    Do(R"(tap Button_ChoiceLv
          expect CrewUpgradeLvPanel_Main/list/1 is grey
          expect CrewUpgradeLvPanel_Main/list/2 is grey
          expect CrewUpgradeLvPanel_Main/list/3 is not grey)");
    Shot("crew_upgrade_locked");
    Do(R"(tap 300,500
          expect no CrewUpgradeLvPanel_Main
          quickly tap UpgradeInstant/Mask
          quickly see LOC_UPGRADE_LV25_UNLOCK_TIP)");
    EXPECT_FALSE(Service<CrewService>().CrewQuickLvUpSelection());
}

using CrewDropTips = GameTest;

TEST_F(CrewDropTips, ListPossibleDropsAndCloseByATapOutside) {
    EnterGame("admiral");
    auto* tips = Show<UIDropTipsMainWindow>();
    tips->SetAccessoryGenerate(nullptr, GenerationCrewItemData(5011, 1));  // 2 to 4 stars; one row has this rarity
    Do(R"(expect DropList has 1 rows
          expect star6 reads "2"
          expect Badge/Star has 3 rows
          expect AttrList/1/MaxLevel reads "Lv. 16")");
    Shot("drop_tips_accessories");

    tips->SetCrewItemList(1, 4, 3, 3, 6);  // leaves out the rarer one with two stars
    Do("expect DropList has 1 rows \n expect AttrList has 3 rows");
    tips->SetCrewItemList(1, 4, 6, 1, 2);
    Do("expect no DropList/1 \n tap SlotName \n see DropTips_Main \n tap 100,100 \n see no DropTips_Main");
}

}  // namespace
