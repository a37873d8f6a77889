// Tests the formation screen: its slots, the teams saved for levels, and the presets.
#include "config/campaign_level_raw.h"
#include "config/loc.h"
#include "config/novice_expedition_raw.h"
#include "config/ship_info_raw.h"
#include "config/skill_aura_raw.h"
#include "config/special_action_level_raw.h"
#include "config/system_config.h"
#include "framework/storage/storage_keys.h"
#include "framework/text/number_text.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/ships.h"
#include "services/account/custom_data_service.h"
#include "services/owner_test.h"
#include "services/special_action/special_action_service.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/expedition/expedition_formation_window.h"
#include "ui/formation/battle_test_formation_window.h"
#include "ui/formation/team_presets.h"
#include "ui/formation/team_summary.h"
#include "ui/special_action/formation_window.h"

namespace {

// Ships 1 to 4 are of nation 1, ship 5 is of nation 2.
struct FormationTest : OwnerTest {
    static constexpr char kKey[] = "test_formation";

    FormationTest() {
        std::vector<protocol::ShipInfo> ships;
        for (const int kind : {101, 102, 103, 104, 201}) {
            ships.push_back(sandbox::NewShip(*ship_info_raw::GetData(kind)));
            ships.back().set_id(static_cast<uint32_t>(ships.size()));
        }
        EnterWithShips(ships);
    }

    TeamPresets Presets() {
        TeamPresets presets;
        LoadTeamPresets(Guard(this, [&](TeamPresets loaded) { presets = std::move(loaded); }));
        return presets;
    }

    static void SaveTeam(const std::map<int, int>& shipOfSlot, const std::string& key = kKey) {
        const auto team = std::make_shared<protocol::FormationSerialization>();
        for (const auto& [slot, ship] : shipOfSlot) {
            protocol::BattleTeamInfo& entry = *team->add_ships();
            entry.set_idx(slot);
            entry.set_ship_id(ship);
        }
        Service<CustomDataService>().Set(key, team);
    }

    FormationProxyController& Load(int slots, const std::string& key = kKey) {
        proxy.Model.PlayerFormationMaxNum = slots;
        proxy.Model.FormationSaveConfigKey = key;
        FormationProxyController* controller = nullptr;
        const Tracked loading;
        proxy.OnInitFormationProxyController.Add(&loading, [&](FormationProxyController& made) { controller = &made; });
        proxy.SetFormationData();
        Settle();
        return Need(controller, "formation");
    }

    // Returns the slots' ships, then the state of each owned ship: placed (*), free (+), held back (-) or barred (x).
    std::string State() const {
        std::string slots, list = "?????";
        for (const FormationSlotModel& slot : proxy.Model.PlayerFormationSlotModels)
            slots += slot.Ship ? std::to_string(slot.ShipId()) : "_";
        for (const auto& entry : proxy.Model.AvailableShipItemModels)
            list[entry.Ship->Id() - 1] = "+-*"[static_cast<int>(entry.State)];
        for (const auto& entry : proxy.Model.DisabledShipItemModels) list[entry.Ship->Id() - 1] = 'x';
        return slots + " " + list;
    }

    void Sell(uint32_t ship) {
        sandbox::ShipIds sold;
        sold.Add(ship);
        Server([&](sandbox::Player& player) { sandbox::UseUpShips(player, sold); });
    }

    BattleFormationViewProxy proxy{"formation"};
};

}  // namespace

TEST_F(FormationTest, TheShipListMarksTheShipsInTheSlots) {
    FormationProxyController& team = Load(3);
    FormationSlots& slots = team.FormationSlots();
    EXPECT_EQ(State(), "___ +++++");
    EXPECT_FALSE(proxy.HasAnyShip());

    team.AddShipToFormationSlot(Ships().GetShip(4), slots[1]);
    for (const int ship : {2, 2, 1, 3}) team.SetShipSelect(Ships().GetShip(ship), true);
    EXPECT_EQ(State(), "241 **-*-");
    team.SetShipSelect(Ships().GetShip(2), false);
    EXPECT_EQ(State(), "_41 *++*+");
    team.AddShipToFormationSlot(Ships().GetShip(5), slots[2]);
    EXPECT_EQ(State(), "_45 +++**");
    team.SwapPlayerFormationSlotShip(slots[1], slots[0]);
    EXPECT_EQ(State(), "4_5 +++**");

    const BattleTeam sent = proxy.Model.GetTeamInfo();
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[1].idx(), 2u);
    EXPECT_EQ(sent[1].power(), Ships().GetShip(5)->TotalPowerInt());
}

TEST_F(FormationTest, LoadingASavedTeamSkipsUnavailableShips) {
    SaveTeam({{0, 1}, {1, 2}, {2, 5}, {4, 3}});
    Load(3);
    EXPECT_EQ(State(), "125 **--*");

    Sell(2);
    proxy.Model.SetShipLimitation(1);
    Load(3).SetShipSelect(Ships().GetShip(5), true);
    EXPECT_EQ(State(), "1__ *?++x");

    proxy.Model.ShipLimitation.reset();  // another level with the same team
    Load(3);
    EXPECT_EQ(State(), "1_5 *?++*");
}

TEST_F(FormationTest, StartingABattleSavesTheTeamWithItsPower) {
    FormationProxyController& team = Load(2);
    for (const int ship : {3, 1}) team.SetShipSelect(Ships().GetShip(ship), true);
    Load(2);
    EXPECT_EQ(State(), "__ +++++");

    for (const int ship : {3, 1}) team.SetShipSelect(Ships().GetShip(ship), true);
    proxy.StartBattleClick();
    Load(2);
    EXPECT_EQ(State(), "31 *-*--");

    auto& records = Service<CustomDataService>();
    const auto last = records.Get<protocol::FormationSerialization>(GlobalDefine::LAST_FORMATION_CONFIG);
    proxy.StartBattleClick();
    EXPECT_EQ(records.Get<protocol::FormationSerialization>(GlobalDefine::LAST_FORMATION_CONFIG), last)
        << "an unchanged team is not sent again";

    const uint32_t before = proxy.GetBattleTeamInfo(3)->power();
    Server([](sandbox::Player& player) { sandbox::AddShipExperience(player, 3, 1000); });
    proxy.StartBattleClick();
    EXPECT_GT(proxy.GetBattleTeamInfo(3)->power(), before);
}

TEST_F(FormationTest, ALevelWithoutASavedTeamStartsWithTheLastTeam) {
    FormationProxyController& team = Load(4);
    for (const int ship : {5, 2, 4, 1}) team.SetShipSelect(Ships().GetShip(ship), true);
    proxy.StartBattleClick();
    proxy.Model.SetShipLimitation(1);  // bars the flagship
    Load(3, "next_level");
    EXPECT_EQ(State(), "241 **-*x");
    proxy.StartBattleClick();
    SaveTeam({{0, 3}});
    Load(1);
    proxy.StartBattleClick();
    Load(3, "next_level");
    EXPECT_EQ(State(), "241 **-*x");
    proxy.StartBattleClick();  // without changes
    Load(3, "level_after_next");
    EXPECT_EQ(State(), "241 **-*x");
}

TEST_F(FormationTest, ALevelWithBarredShipsDoesNotChangeTheLastTeam) {
    FormationProxyController& team = Load(3);
    for (const int ship : {5, 2, 4}) team.SetShipSelect(Ships().GetShip(ship), true);
    proxy.StartBattleClick();
    proxy.Model.SetShipLimitation(1);
    Load(3, "next_level");
    proxy.StartBattleClick();
    proxy.Model.ShipLimitation.reset();
    Load(3, "level_after_next");
    EXPECT_EQ(State(), "524 -*-**");
}

TEST_F(FormationTest, APresetWorksWithoutASoldShip) {
    protocol::TeamSettingInfo preset = Presets()->teams(0);
    for (const int ship : {5, 2, 4, 3}) AddToPreset(preset, *Ships().GetShip(ship));
    const auto skillsOf = [&](uint32_t ship) {
        return std::ranges::count(preset.wave_infos(2).skills(), ship, &protocol::AutoBattleSkillInfo::ship_id);
    };
    Sell(2);
    uint64_t power = static_cast<int>(Ships().GetShip(5)->GetAuraAndFieldPower(protocol::BattleModeCampaign));
    for (const int ship : {5, 4, 3}) power += Ships().GetShip(ship)->TotalPowerInt();
    EXPECT_EQ(PowerTextOfPreset(preset), Loc("LOC_RAID_TEAM_POWER", Utils::ToThousand(power)));

    SaveTeam({{0, 1}, {1, 5}});
    FormationProxyController& team = Load(2);
    team.SetShipFormationSetting({}, 0);
    EXPECT_EQ(State(), "15 *?--*");
    team.SetShipFormationSetting(preset.ships(), 2);
    EXPECT_EQ(State(), "54 -?-**");
    EXPECT_EQ(proxy.Model.Formation->pre_setting_id(), 3u);
    team.AddShipToFormationSlot(Ships().GetShip(1), team.FormationSlots()[0]);
    EXPECT_EQ(proxy.Model.Formation->pre_setting_id(), 0u);

    EXPECT_GT(skillsOf(2), 0);
    RemoveFromPreset(preset, 2);
    EXPECT_EQ(skillsOf(2), 0);
    EXPECT_GT(skillsOf(4), 0);
}

TEST_F(FormationTest, ThePresetWindowsOmitASoldShip) {
    const TeamPresets presets = Presets();
    for (const int ship : {2, 3}) AddToPreset(*presets->mutable_teams(0), *Ships().GetShip(ship));
    SaveTeamPresets(presets);
    Sell(2);
    EXPECT_EQ(Presets()->teams(0).ships_size(), 1);  // the sold ship's place is free
    Show<UIBattleTestFormationWindow>();
    Do("tap Btn_Team_Setting \n tap Button_SetSkill \n expect ship_list has 1 rows \n tap ButtonUse");
    Do("tap Button_Use \n see Formation_MyTeam/1/Button_Ship_S \n expect no Formation_MyTeam/2/Button_Ship_S");
}

TEST_F(FormationTest, ADragRemovesAShipUnlessItEndsOffScreen) {
    Show<UIBattleTestFormationWindow>();
    Do("drag Ship_List/1 to Formation_MyTeam/4");
    const std::string card = "Formation_MyTeam/4/Button_Ship_S";
    Do("see " + card + "\n drag Formation_MyTeam/4 by -900,0 \n wait 1 \n see " + card);
    Do("drag Formation_MyTeam/4 to 1400,400 \n see no " + card);
}

TEST_F(FormationTest, AnAuraForNormalSpecialActionsIsOffInLimitedTimeActions) {
    using enum SpecialActionSubType;
    const auto aura = Ships().GetShip(3)->FindShipAuraSkills(0).at(0);
    const auto works = [&](SpecialActionSubType action, protocol::BattleModeType mode) {
        Service<SpecialActionService>().SetSpecialActionSubType(action);
        return IsAuraAvailable(*aura, 0, mode);
    };
    skill_aura_raw& row = *aura->RawData();
    row.mode_limit = {protocol::BattleModeSpecialAction};
    EXPECT_TRUE(works(Normal, protocol::BattleModeSpecialAction));
    EXPECT_FALSE(works(LimitTime, protocol::BattleModeSpecialAction));
    row.mode_sub_type = 2;
    EXPECT_TRUE(works(LimitTime, protocol::BattleModeSpecialAction));
    EXPECT_FALSE(works(LimitTime, protocol::BattleModeCampaign));
}

TEST_F(FormationTest, ChoosingATeamForANormalActionResetsTheActionType) {
    auto& actions = Service<SpecialActionService>();
    actions.SetSpecialActionSubType(SpecialActionSubType::LimitTime);
    const special_action_level_raw* level = special_action_level_raw::GetData(101);
    Show<UISpecialActionFormationWindow>(level);
    EXPECT_EQ(actions.SubType(), SpecialActionSubType::Normal);
    EXPECT_FALSE(actions.HasLimitTimeEnded());
}

TEST_F(FormationTest, TheExpeditionDoesNotLoadATeamOfTheDoomTower) {
    const novice_expedition_raw* level = novice_expedition_raw::GetData(10);
    const std::string floor = Format(GlobalDefine::EXPEDITION_FORMATION_KEY_FORMAT, level->id, level->formation_num);
    SaveTeam({{0, 5}}, floor);
    Show<UIExpeditionFormaitonWindow>(level);
    Do("see Ship_List/1 \n expect no Formation_MyTeam/1/Button_Ship_S");
}

TEST_F(FormationTest, ARefusedSeriesOfBattlesShowsAnErrorAndEnds) {
    const campaign_level_raw* level = campaign_level_raw::GetData(1101);
    auto& series = Service<MultiBattleService>();
    Server([](sandbox::Player& player) {
        sandbox::Grant(player, {{SystemConfig::MultiBattleItemIdForCampaignAndSpecialAction, 2}},
                       protocol::IcsChallengeCampaign);
    });
    protocol::ChallengeCampaignFinishAckMsg victory;
    victory.set_last_campaign_id(1102);
    victory.mutable_statistics_info()->set_campaign_id(level->id);
    victory.mutable_statistics_info()->set_best_time_sec(60);
    Tell(victory);
    AllowError("missing port");  // where the chapter's dialog would start
    Show<UICampaignFormationWindow>(level);
    Do("tap Ship_List/1 \n tap Btn_Multi_Battle \n refuse next ChallengeCampaignStart");
    Do("tap ButtonStartBattle \n see Component_MessageBox");
    UIWindowManager::Instance().HideAllPopWindows(UILayerOrder::POP, {});
    Step();
    EXPECT_FALSE(series.IsPlayingMultiBattle());
}
