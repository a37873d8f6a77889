#include "config/forge_info_raw.h"
#include "protocol/crew/crew.pb.h"
#include "sandbox/books/crews.h"
#include "services/bag/temp_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/forge/forge_service.h"
#include "services/owner_test.h"
#include "ui/forge/forge_window.h"

namespace {

struct Forge : OwnerTest {
    static protocol::CrewForgeAckMsg Craft(int recipe, int times, const std::vector<uint32_t>& charms) {
        return *Finish(Service<ForgeService>().SendCrewForgeReqMsg(charms, recipe, times));
    }
    int64_t Held(int item) { return sandbox::CountOf(*sandbox.FindPlayer("admiral"), item); }
};

TEST_F(Forge, CharmsDecideWhichCrewsAreForged) {
    Enter("admiral");
    const auto answer = Craft(22, 10, {2, 21, 31, 43});  // four stars, higher rarity, a gunner, with speed
    EXPECT_EQ(answer.ret(), protocol::RcItemNotEnough);
    EXPECT_EQ(Held(370), 130);

    Do("let admiral get 10 of item 383");
    const auto made = Craft(22, 10, {2, 21, 31, 43});
    ASSERT_EQ(made.crews_size(), 10);
    for (const auto& crew : made.crews()) {
        EXPECT_EQ(crew.cfg_id(), 21045u);
        const auto kept = Service<CrewService>().GetBagCrew(crew.id());
        ASSERT_TRUE(kept);
        EXPECT_EQ(std::ranges::count(kept->MinorAttrList(), 4, &CrewAttribute::CrewAttrType), 1);
        EXPECT_EQ(kept->MinorAttrList().size(), 4u);
    }
    for (const auto& [item, left] : {std::pair(2, 380'000), {370, 30}, {372, 1}, {361, 0}, {362, 2}, {383, 0}})
        EXPECT_EQ(Held(item), left) << item;
}

TEST_F(Forge, RefusesCharmsThatTheRecipeDoesNotAllow) {
    Enter("admiral");
    EXPECT_EQ(Craft(11, 1, {3}).ret(), protocol::RcCrewForgeCharm);       // six stars with the cheapest recipe
    EXPECT_EQ(Craft(11, 1, {42}).ret(), protocol::RcCrewForgeCharm);      // the recipe has only three slots
    EXPECT_EQ(Craft(12, 1, {31, 35}).ret(), protocol::RcCrewForgeCharm);  // two posts
    EXPECT_EQ(Craft(11, 0, {}).ret(), protocol::RcErr);
    EXPECT_EQ(Craft(11, 11, {}).ret(), protocol::RcErr);
    EXPECT_EQ(Held(2), 420'000);
}

TEST_F(Forge, ReportsMissingCurrencyOfTheRecipe) {
    forge_info_raw& recipe = *forge_info_raw::GetData(11);
    const forge_info_raw before = recipe;
    recipe.price_type = 1;  // the player has 2,500 of it, and enough silver
    Enter("admiral");
    Show<UIForgeWindow>();
    Do("tap Button_CraftTen \n see LackItem_Main");
    EXPECT_EQ(Held(370), 130);
    recipe = before;
}

TEST_F(Forge, ACrewWithoutRoomWaitsInTheTemporaryBagAndCanBeSoldThere) {
    Do("let admiral hoard 300 of crew 11011");
    Enter("admiral");
    const auto waiting = [] { return Service<TempBagService>().Data().NewTempBagItemIdList.size(); };
    const size_t inBag = Service<CrewService>().GetBagCrews().size(), before = waiting();
    Show<UIForgeWindow>();
    Do("tap Button_CraftOnce \n see CrewSellTips \n tap Button_Keep");
    EXPECT_EQ(waiting(), before + 1);

    Do("tap Button_CraftOnce \n see CrewSellTips \n tap Button_Sell \n see no CrewSellTips \n see Button_CraftOnce");
    EXPECT_GT(Held(2), 418'000);
    EXPECT_EQ(Service<CrewService>().GetBagCrews().size(), inBag);
}

TEST_F(Forge, KeepsACharmOutOfALockedSlot) {
    Enter("admiral");
    Show<UIForgeWindow>();
    Do(R"(tap CharmItem01
          tap CharmPanel/List/"Charm of attack"
          expect no CharmItem05/Amount
          tap Button_CraftOnce
          see CrewSellTips)");
    EXPECT_EQ(Held(382), 10);
}

}  // namespace
