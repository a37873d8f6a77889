// Levels and ranks beyond content/scripts/hangar_levels.txt: automatic choices, rarer questions, and parts shared with
// other pages.
#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/item_raw.h"
#include "config/novice_expedition_raw.h"
#include "engine/ui/text.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "net/network_manager.h"
#include "protocol/battle/battle_settings.pb.h"
#include "protocol/player/custom_data.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/ships.h"
#include "services/account/custom_data_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/owner_test.h"
#include "services/profile/player_card_info_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/doom_tower/formation_window.h"
#include "ui/expedition/expedition_formation_window.h"
#include "ui/formation/team_presets.h"
#include "ui/hangar/upgrade/level_up_proxy.h"
#include "ui/hangar/upgrade/rank_up_plan.h"
#include "ui/hangar/upgrade/rank_up_proxy.h"
#include "ui/hangar/upgrade/ship_attr_change_effect.h"
#include "ui/hangar/upgrade/ship_use_questions.h"

namespace {

using Ids = std::vector<uint64_t>;

// Kinds 101 and 201 are common, 301 is uncommon, 203 epic. 201 is green, 101 red.
struct ShipUpgrade : OwnerTest {
    static constexpr int kSilver = 2, kRedLogbook = 201, kFirstCrest = 211;

    // Enters the game with exactly these ships and items. The server's side is prepared first, so
    // that the client receives the final amounts when it enters. A trainee of 0 means that no ship
    // is in training.
    void Own(std::vector<protocol::ShipInfo> ships, const sandbox::Items& items = {}, uint32_t trainee = 0) {
        Server([&](sandbox::Player& player) {
            // Pays away the silver a new player starts with; otherwise the amounts in the tests
            // would not be exact.
            sandbox::Pay(player, {{kSilver, sandbox::CountOf(player, kSilver)}}, protocol::IcsShipLvUp);
            sandbox::Grant(player, items, protocol::IcsShipLvUp);
            if (trainee) player.Assets().mutable_ships()->add_training_ships()->set_ship_id(trainee);
        });
        EnterWithShips(ships);
        Service<UserService>().PlayerCardInfo()->DefenceTeamData = {};  // the sandbox lets the best ships defend
    }

    // Returns the ids chosen automatically to level up this ship.
    static Ids PickedFor(ShipLvUpViewProxy& proxy, uint64_t ship) {
        proxy.SetShip(Ships().GetShip(ship));
        // Switching the mode on starts the choice, which may have to wait for the player's teams,
        // hence Settle. A test that wants a second choice for the same ship switches the mode off
        // first.
        proxy.SetIsOneKeyLvUp(true);
        Settle();
        return IdsOf(proxy.SelectedItems());
    }

    // Returns the ids of the ships and crests used up when all ships of this rank are ranked up at once.
    static Ids PlannedFood(int rank, const RankUpFilterOptions& options = {}) {
        Ids food;
        const ShipItemList eatable = FindEatableShips(options, *Finish(ShipsInTeams()));
        for (const PlannedRankUp& row : PlanRankUps(rank, FindCanRankUpShips(), eatable))
            std::ranges::copy(IdsOf(row.Food), std::back_inserter(food));
        return food;
    }

    static Ids IdsOf(const CommonItemList& items) {
        Ids ids;
        // Ships have an id of their own. Stacked items such as crests have 0 there and are listed
        // by their kind, so 211 can stand beside ship ids.
        for (const auto& item : items) ids.push_back(item->Id() ? item->Id() : item->CfgId());
        return ids;
    }
};

TEST_F(ShipUpgrade, AutomaticChoiceTakesNoMoreSpareShipsThanNeeded) {
    // Ship takes id, kind, rank and level. This one is at level 9 and lacks 200 experience for the
    // next.
    auto fed = Ship(1, 101, 1, 9);
    fed.set_exp(200);  // of 400
    Own({fed, Ship(2, 101), Ship(3, 101), Ship(4, 101), Ship(5, 101, 1, 2), Ship(6, 101, 3), Ship(7, 301, 2),
         Ship(8, 201), Ship(9, 201), Ship(10, 301, 2)},
        {{kSilver, 1000}}, 4);
    // Together with the trainee 4, the levelled ship 5 and ship 6 of rank 3, these two are not
    // available. That leaves 8, 9, 7 and 10.
    Ships().SetShipLock(2, true);
    Ships().SetShipLike(3, true);
    ShipLvUpViewProxy proxy("");
    // Ships 8 and 9 give 180, which is 20 short, so 7 joins and makes 320. Without 8 there are
    // still 230, enough for the 200, and so 8 is given back.
    EXPECT_EQ(PickedFor(proxy, 1), (Ids{9, 7}));  // 90 + 90 + 140; the first 90 are not needed
    EXPECT_EQ(proxy.GetLvUpItemCost()->Amount, 60);
    // Takes ship 7 out by hand. Sorting the list anew must keep that decision and not start
    // another automatic choice.
    proxy.SetItemSelected(proxy.SelectedEntries()[1], false);
    proxy.SetShipSortType(ShipsOrderType::POWER);
    Settle();
    EXPECT_EQ(IdsOf(proxy.SelectedItems()), Ids{9}) << "another order picks nobody again";
}

TEST_F(ShipUpgrade, AutomaticChoiceIsLimitedByTheSilver) {
    // Five ships must remain, which would allow three of these eight to be used. The 40 silver
    // pays for only two, so it is the silver that sets the limit.
    Own({Ship(1, 101), Ship(2, 201), Ship(3, 201), Ship(4, 201), Ship(5, 101, 3), Ship(6, 101, 3), Ship(7, 101, 3),
         Ship(8, 101, 3)},
        {{kSilver, 40}, {kRedLogbook, 1}});
    ShipLvUpViewProxy proxy("");
    EXPECT_EQ(PickedFor(proxy, 1), (Ids{2, 3}));
    EXPECT_EQ(proxy.Materials().size(), 3u);
    // Selecting another ship brings back the full list: the seven other ships and the logbook.
    proxy.SetShip(Ships().GetShip(2));
    EXPECT_EQ(proxy.Materials().size(), 8u);
}

// Until the server has sent the player's teams, any ship may belong to one.
TEST_F(ShipUpgrade, AutomaticChoiceTakesNoShipsUntilTheTeamsAreLoaded) {
    std::vector<protocol::ShipInfo> ships;
    for (uint32_t id = 1; id <= 8; ++id) ships.push_back(Ship(id, 201));
    Own(ships, {{kSilver, 1000}});
    auto& records = Service<CustomDataService>();
    ExpectError("cannot read a protocol.LoadCustomDataAckMsg");
    // The true answer is lost, and a damaged one is queued in its place. The single byte 0xFF is
    // no complete protobuf message, so reading it fails and the record is marked as missing.
    sandbox.DropNext("LoadCustomData");
    records.TryGet<protocol::FormationSerialization>(GlobalDefine::LAST_FORMATION_CONFIG, {});
    NetworkManager::Instance().LobbyServer()->received.Queue(kMessageId<protocol::LoadCustomDataAckMsg>, "\xFF");
    ASSERT_TRUE(RunUntil([&] { return records.IsMissing(GlobalDefine::LAST_FORMATION_CONFIG); }));
    ShipLvUpViewProxy proxy("");
    // An unknown team is treated as if it could hold any ship, so the choice stays empty and does
    // not risk one.
    EXPECT_EQ(PickedFor(proxy, 8), Ids{});
    ASSERT_TRUE(RunUntil([&] { return !records.IsMissing(GlobalDefine::LAST_FORMATION_CONFIG); }));
    proxy.SetIsOneKeyLvUp(false);
    // With the teams known, three of the eight ships may go and five remain.
    EXPECT_EQ(PickedFor(proxy, 8), (Ids{1, 2, 3}));
}

TEST_F(ShipUpgrade, AutomaticChoiceSparesTeamsAndTheLastFiveShips) {
    // Level 10 is the highest for rank 1, so this ship is ready to rank up. It gives PlannedFood
    // its only row, which needs one ship.
    std::vector ships{Ship(1, 101, 1, 10)};
    for (uint32_t id = 2; id <= 8; ++id) ships.push_back(Ship(id, 201));
    Own(ships, {{kSilver, 1000}});
    auto& records = Service<CustomDataService>();
    // Stores a team under the key of its game mode, as if the player had sailed with it.
    const auto sail = [&](const std::string& key, const Ids& team) {
        const auto record = std::make_shared<protocol::FormationSerialization>();
        for (const uint64_t ship : team) record->add_ships()->set_ship_id(ship);
        records.Set(key, record);
    };
    sail(KeyOfCampaignTeam(*campaign_level_raw::GetData(3101)), {1});  // not the last level played
    sail(KeyOfTowerTeam(*doomtower_level_raw::GetData(31)), {2});
    sail(KeyOfExpeditionTeam(*novice_expedition_raw::GetData(2)), {3});

    // By hand, a ship of a team can still be given up, but only after a question. The task is
    // started first and finished after the script, because it waits for the player's answer.
    // Cancelling returns an empty result.
    const auto given = PlayerGivesUpShip(Ships().GetShip(3));
    Do("see \"This ship belongs to a team of yours.*\" \n tap Cancel");
    EXPECT_FALSE(Finish(given));

    ShipLvUpViewProxy proxy("");
    // Ships 1 to 3 belong to teams and 8 is the one to be levelled. Of the free ships 4 to 7 only
    // three may go, since five have to remain.
    EXPECT_EQ(PickedFor(proxy, 8), (Ids{4, 5, 6}));
    EXPECT_EQ(PlannedFood(1), Ids{4});

    sandbox::ShipIds sold;
    for (const uint32_t ship : {4, 5, 6}) sold.Add(ship);
    // Five ships are left now. Although 7 is free, both automatic choices must leave it alone.
    Server([&](sandbox::Player& player) { sandbox::UseUpShips(player, sold); });
    proxy.SetIsOneKeyLvUp(false);
    EXPECT_EQ(PickedFor(proxy, 8), Ids{});
    EXPECT_EQ(PlannedFood(1), Ids{});
}

// Ships in which the player has invested, or which they need, are never picked automatically.
TEST_F(ShipUpgrade, AutomaticChoiceSparesValuableShips) {
    // Four ships that differ from a plain one in a single kind of investment each: skill,
    // ascension, blessing or nature. Each alone must be enough to spare the ship.
    auto skilled = Ship(13, 201), ascended = Ship(14, 201), blessed = Ship(15, 201), learned = Ship(16, 201);
    skilled.add_skill()->set_lv(2);
    ascended.set_ascension_lv(1);
    blessed.set_ship_blessing_lv_id(10101);
    learned.add_natures(1);
    learned.add_nature_scrolls();
    std::vector ships{Ship(1, 101, 1, 10), Ship(2, 101, 1, 10), skilled, ascended, blessed, learned};
    // Of these ten, 3 is in training, 4 locked, 5 liked, 6 has a crew, 7 defends and 8 stands in a
    // preset, all set below. Only 9 to 12 are free.
    for (uint32_t id = 3; id <= 12; ++id) ships.push_back(Ship(id, 201));
    Own(ships, {{kSilver, 10'000}}, 3);
    Ships().SetShipLock(4, true);
    Ships().SetShipLike(5, true);
    Server([](sandbox::Player& player) { sandbox::PutAboard(player, 6, Crew(1, 11011)); });
    // Own has emptied the defending team, so it is filled here with ship 7 alone.
    Service<UserService>().PlayerCardInfo()->DefenceTeamData.Formation = {{0, Ships().GetShip(7)}};
    TeamPresets presets;
    LoadTeamPresets(Guard(this, [&](TeamPresets loaded) { presets = std::move(loaded); }));
    AddToPreset(*presets->mutable_teams(2), *Ships().GetShip(8));

    ShipLvUpViewProxy proxy("");
    proxy.SetShip(Ships().GetShip(12));
    // Ship 12 is the one being levelled, which leaves 9, 10 and 11 for it. The two ships at level
    // 10 need one ship each to rank up, and so the plan uses 9 and 10.
    EXPECT_EQ(PickedFor(proxy, 12), (Ids{9, 10, 11}));
    EXPECT_EQ(PlannedFood(1), (Ids{9, 10}));
}

TEST_F(ShipUpgrade, TheMaximumOfLogbooksDependsOnTheirExperience) {
    Own({Ship(1, 201)});
    // Nine logbooks are more than any result below, so the stock is not what limits the amount.
    const auto books = MakeUpgradeItem(std::make_shared<UniversalItemData>(kRedLogbook, 9));
    const ShipLvUpViewProxy proxy("");
    EXPECT_EQ(proxy.CalculateMaxXpItemAmount(*Ships().GetShip(1), *books), 5);  // 2,161 / 500, rounded up
    item_raw::GetData(kRedLogbook)->p1 = 720;
    // Three times 720 is 2,160, one short of 2,161, so a fourth is needed.
    EXPECT_EQ(proxy.CalculateMaxXpItemAmount(*Ships().GetShip(1), *books), 4);
    item_raw::GetData(kRedLogbook)->p1 = 0;
    // A value of 0 must give 0 and not lead to a division by zero.
    EXPECT_EQ(proxy.CalculateMaxXpItemAmount(*Ships().GetShip(1), *books), 0);
}

TEST_F(ShipUpgrade, SelectingAnotherShipResetsTheMaterials) {
    Own({Ship(1, 101, 1, 10), Ship(2, 101, 1, 10), Ship(3, 201), Ship(4, 201)}, {}, 3);
    // Expects the three other ships as materials, with the training mark on ship 3 and no mark on
    // the others. A selection left over from the former ship would show as another state. A
    // failing ASSERT_EQ leaves only this lambda, not the test.
    const auto expectOnlyTheTrainee = [](const ShipMaterialProxy& proxy) {
        ASSERT_EQ(proxy.Materials().size(), 3u);
        for (const ShipUpgradeItem& entry : proxy.Materials())
            EXPECT_EQ(entry->State,
                      entry->Item->Id() == 3 ? ShipUpgradeItemModelState::Training : ShipUpgradeItemModelState::None);
    };
    ShipLvUpViewProxy level("");
    level.SetShip(Ships().GetShip(4));
    // Selects a material before the ship is changed; the selection must not be carried over to the
    // next ship.
    level.SetItemSelected(level.Materials()[0], true);
    level.SetShip(Ships().GetShip(1));
    expectOnlyTheTrainee(level);

    ShipRankUpViewProxy rank("");
    rank.SetShip(Ships().GetShip(1));
    rank.SetItemSelected(rank.Materials()[0], true);
    EXPECT_TRUE(rank.IsCanRankUp());
    // The same check in the other direction, from a ship at its highest level to one at its first.
    rank.SetShip(Ships().GetShip(4));
    expectOnlyTheTrainee(rank);
}

TEST_F(ShipUpgrade, MaterialsForRankUpsAreChosenInTheFiltersOrder) {
    auto ascended = Ship(20, 101);
    ascended.set_ascension_lv(1);
    // For rank 1 only 21, 22 and 23 are free, because 20 is ascended, 24 in training and 25
    // locked. Ship 27 is ready to leave rank 2, with 26 as its only possible food.
    std::vector ships{ascended,      Ship(21, 301), Ship(22, 201),    Ship(23, 101),
                      Ship(24, 101), Ship(25, 101), Ship(26, 101, 2), Ship(27, 101, 2, 20)};
    // Six ships are ready to rank up, more than there is food, so the plan shows everything that
    // may be eaten and in which order.
    for (uint32_t id = 1; id <= 6; ++id) ships.push_back(Ship(id, 101, 1, 10));
    Own(ships, {{kFirstCrest, 1}}, 24);
    Ships().SetShipLock(25, true);
    RankUpFilterOptions options;
    // The crest goes first, then the common ships, red before green, and the uncommon one last.
    EXPECT_EQ(PlannedFood(1, options), (Ids{kFirstCrest, 23, 22, 21}));
    EXPECT_EQ(PlannedFood(2, options), Ids{});  // one ship is not enough for two stars

    // Ascended ships are allowed now, which adds 20. The new order of rarities puts 21 in front,
    // and 22 drops out with its colour.
    options.IsDisableCheckAscend = true;
    options.RaritySortList = {RankUpFilterRarityType::Uncommon, RankUpFilterRarityType::Common};
    std::erase(options.ColorSortList, RankUpFilterColorType::Recon);
    EXPECT_EQ(PlannedFood(1, options), (Ids{21, 20, 23}));
}

// Moving an element onto an occupied place swaps the two: c to 0 gives "cba", not "cab". A new
// element is inserted, a place past the end means the end, and -1 removes. Removing something that
// is not in the list changes nothing.
TEST(ShipUpgradePriorities, AreSwappedInsertedAppendedAndRemoved) {
    const struct {
        char moved;
        int to;
        std::string after;
    } cases[] = {{'c', 0, "cba"}, {'x', 1, "axbc"}, {'x', 5, "abcx"},
                 {'a', 3, "bca"}, {'b', -1, "ac"},  {'x', -1, "abc"}};
    for (const auto& [moved, to, after] : cases) {
        std::vector list{'a', 'b', 'c'};
        ChangePriority(list, moved, to);
        EXPECT_EQ(std::string(list.begin(), list.end()), after);
    }
}

// The ship keeps lock, training and crews until the request that uses it up, and the lock also if that is refused.
TEST_F(ShipUpgrade, AShipKeepsLockAndCrewsUntilItIsUsedUp) {
    Own({Ship(1, 101), Ship(2, 201)}, {{kSilver, 1000}}, 2);
    Ships().SetShipLock(2, true);
    Server([](sandbox::Player& player) { sandbox::PutAboard(player, 2, Crew(1, 11011)); });
    const auto isAsBefore = [] {
        return Ships().IsShipLocked(2) && Service<ShipTrainingService>().IsTrainingShip(2) &&
               GetCrewsNum(*Ships().GetShip(2)) == 1;
    };
    // Asks for ship 2, checks that one question names both training and lock, and follows the
    // given taps. The result is empty if the player backs out at any point.
    const auto ask = [](const std::string& taps) {
        const auto answer = PlayerGivesUpShip(Ships().GetShip(2));
        Do("see \"*in training*locked*\" \n" + taps);
        return Finish(answer);
    };
    EXPECT_FALSE(ask("tap Cancel"));
    // Agreeing to the first question is not enough; closing the one about the crew also calls it
    // off.
    EXPECT_FALSE(ask("tap Confirm \n tap Crew_MessageBox_EatShip/Button_Close"));
    const auto given = ask("tap Confirm \n tap Button_RemoveAndPut");
    ASSERT_TRUE(given);
    // The agreement is only remembered. Lock, training and crew change when the ship is really
    // used.
    EXPECT_TRUE(isAsBefore());
    GivenUpShip pickedOnAFreeDay = *given;
    // Pretends that the ship was picked when saving its crew cost nothing. The price is 100 now,
    // so the player has to agree again before anything is changed, and cancelling leaves the ship
    // as it was.
    pickedOnAFreeDay.crewsPrice = 0;
    const auto locks = MakeReadyForUse({pickedOnAFreeDay});
    Do("see LOC_CREW_FREE_DAYS_OVER \n expect CostConfirm/Text_Amount reads \"100\" \n tap Cancel");
    EXPECT_FALSE(Finish(locks));
    EXPECT_TRUE(isAsBefore());

    ShipLvUpViewProxy proxy("");
    proxy.SetShip(Ships().GetShip(1));
    const ShipUpgradeItem entry = proxy.Materials().front();
    // The entry was not picked through the question, so the agreed price is filled in by hand.
    entry->CrewsPrice = given->crewsPrice;
    proxy.SetItemSelected(entry, true);
    EXPECT_EQ(PriceOfSavedCrews(proxy.SelectedShips())->Amount, 100);
    proxy.SetItemSelected(entry, false);
    EXPECT_TRUE(isAsBefore());

    proxy.SetItemSelected(entry, true);
    // The ship is made ready before the request goes out. After the refusal its lock is put back,
    // but the crew stays in the bag, where it was moved.
    Do("refuse next ShipLvUp");
    Finish(proxy.SendLvUpAck());
    EXPECT_TRUE(Ships().IsShipLocked(2));
    EXPECT_EQ(Service<CrewService>().GetCrewBagMapCount(), 1);
    // Takes the entry from the current list again, not the one held from before the refusal.
    proxy.SetItemSelected(proxy.Materials().front(), true);
    Finish(proxy.SendLvUpAck());
    EXPECT_FALSE(Ships().IsExist(2));
}

TEST_F(ShipUpgrade, AShipStaysLockedAfterAnUnansweredRequest) {
    Own({Ship(1, 101), Ship(2, 201)}, {{kSilver, 1000}});
    Ships().SetShipLock(2, true);
    ShipLvUpViewProxy proxy("");
    proxy.SetShip(Ships().GetShip(1));
    proxy.SetItemSelected(proxy.Materials().front(), true);
    // No answer will come, neither success nor refusal, so the lock cannot depend on one being
    // handled.
    sandbox.DropNext("ShipLvUp");
    const auto sent = proxy.SendLvUpAck();
    Step(2);
    NetworkManager::Instance().DisconnectAll(true, true);
    ServiceManager::Instance().ClearOnLogout();
    // Signs in again, so that the check looks at the state a returning player gets.
    Enter();
    EXPECT_TRUE(Ships().IsExist(2));
    EXPECT_TRUE(Ships().IsShipLocked(2));
}

TEST_F(ShipUpgrade, OneQuestionListsAllValuableShips) {
    // Epic, ascended and levelled up at once, so this ship can stand under several headings of the
    // same question.
    auto precious = Ship(1, 203, 4, 7);
    precious.set_ascension_lv(1);
    Own({precious, Ship(2, 201, 1, 2)});
    const GivenUpShips ships{{Ships().GetShip(1)}, {Ships().GetShip(2)}};
    const auto ask = [&](PickedBy pickedBy, const std::string& taps) {
        // The task is started before the taps and finished after them, since it waits on the open
        // question.
        const Task<bool> answer = PlayerGivesUpPreciousShips(ships, pickedBy);
        Do(taps);
        return Finish(answer);
    };
    EXPECT_TRUE(ask(PickedBy::Player, "see \"Epic or better: Heronwing.*Ascended: Heronwing.*\" \n tap Confirm"));
    // Ships picked by the game are also checked for levels, which the player may not have noticed:
    // Heronwing has 7 and Saltfinch 2.
    EXPECT_FALSE(ask(PickedBy::Game, "see \"*Levelled up: Heronwing, Saltfinch.*\" \n tap Cancel"));
}

// Vask has no ship of low rank, so the automatic choice empties the list.
struct ShipUpgradePage : ClientTest {
    ShipUpgradePage() {
        Do("player vask \n call steps/port");
        // Silver and logbook are set on the server before the page is opened, so the page starts
        // with no silver and one logbook.
        sandbox.Do([&] {
            sandbox::Player& vask = *sandbox.FindPlayer("vask");
            sandbox::Pay(vask, {{ShipUpgrade::kSilver, sandbox::CountOf(vask, ShipUpgrade::kSilver)}},
                         protocol::IcsShipLvUp);
            sandbox::Grant(vask, {{ShipUpgrade::kRedLogbook, 1}}, protocol::IcsShipLvUp);
        });
        Do(R"(call steps/develop "Dawnchaser" Btn_UpgradeLv)");
    }
};

TEST_F(ShipUpgradePage, MissingShipsAndMissingSilverAreReported) {
    // The automatic choice finds nobody and says so. A material tapped by hand then meets the
    // missing silver, which opens the page about lacking items. Back on the upgrade page, the
    // button is still usable, so the attempt can be repeated.
    Do(R"(tap Btn_OneKeyUpgrade
          see LOC_UPGRADE_ONE_KEY_NOBODY
          see LOC_UPGRADE_LEVEL_HINT
          tap List_Item/5
          tap Button_ShipUpgrade
          see LackItem_Main_Transition
          back
          expect Button_ShipUpgrade is not grey)");
}

TEST_F(ShipUpgrade, AChangedAttributeCountsToItsValueInGreenOrRed) {
    constexpr Color kWhite{1, 1, 1, 1};
    auto& text = *ui::Make<ui::Text>();
    Board().AddChild(&text);
    ShipAttrChangeEffect effect(kWhite);
    // Changes the attribute to a new value and returns text and colour halfway through. It then
    // runs the effect to its end, where the colour must be white again. The effect object is
    // shared between the calls and counts on from the last value.
    const auto change = [&](float value) {
        effect.Init({.Value = value}, text);
        effect.UpdateTextWithLerpValue(0.5f);
        const std::pair halfway(text.GetText(), text.GetColor());
        effect.UpdateTextWithLerpValue(1);
        effect.ResetTextColorWithLerpValue(1);
        EXPECT_EQ(text.GetColor(), kWhite);
        return halfway;
    };
    using Look = std::pair<std::string, Color>;
    // The first value has nothing to be compared with, so it counts up from 0 in white. From 100
    // to 200 the middle is 150 in green, and from 200 down to 40 it is 120 in red.
    EXPECT_EQ(change(100), Look("50", kWhite));
    EXPECT_EQ(change(200), Look("150", {0, 1, 0, 1}));
    EXPECT_EQ(change(40), Look("120", {1, 0, 0, 1}));
}

}  // namespace
