// Cases of the lobby with activities that the sandbox does not publish, or that a script cannot produce.
#include "client/script/things.h"
#include "config/building_entrance_raw.h"
#include "config/campaign_level_raw.h"
#include "config/item_raw.h"
#include "config/system_unlock_tips_raw.h"
#include "framework/time_manager.h"
#include "framework/web/opened_addresses.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/gacha_event_config.pb.h"
#include "protocol/operator_data/gacha_pool_config.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "protocol/player/client_info.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "scenes/buildings_manager.h"
#include "services/activities/activity_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/multi_battle_service.h"
#include "services/bulletin/bulletin_service.h"
#include "services/crews/crew_service.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/published_test.h"
#include "services/settings/system_config_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/bag/get_item_window.h"
#include "ui/bag/strengthen_tips_window.h"
#include "ui/lobby/app_rate_window.h"
#include "ui/lobby/level_up_windows.h"
#include "ui/lobby/lobby_window.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

struct Lobby : PublishedTest {
    void EnterLobby(const std::string& player) {
        Enter(player);
        NotificationPopWindowManager::Instance().Clear();
        UIWindowManager::Instance().NavToShowWindow<UILobbyWindow>();
        Do("see Button_Mail");
    }

    // Creates a port with a single building in the middle of the screen.
    void BuildOnly(BuildingType type) {
        SceneObject& place = SceneObject::Create("Building");
        auto& building = place.AddComponent<BuildingConfig>();
        building.CfgId = static_cast<int>(type);
        place.AddComponent<LobbyBuildings>().Buildings = {&building};
        BuildingsManager::Instance().Init();
    }
    static void CentreLabel() { Thing("BuildingUI").WaitUntilSeen().SetPosition(960, 500); }
};

}  // namespace

TEST_F(Lobby, TheCarouselDropsExpiredBulletins) {
    protocol::BulletinConfigs bulletins;
    for (const uint32_t id : {8001, 8002, 8003}) {
        auto& bulletin = *bulletins.add_list();
        bulletin.set_activity_id(id);
        bulletin.set_bulletin_type(protocol::BtSystem);
        bulletin.set_tab_order(id);
        bulletin.set_bulletin_title(fmt::format("News {}", id));
    }
    Describe("AtBulletin", bulletins);
    Publish("8001,AtBulletin,,,0,0,4,4\n8002,AtBulletin,,,0,0,3,3\n8003,AtBulletin,,,0,0,3,3");
    EnterLobby("admiral");
    Do(R"(see title0/"News 8002"
          see title0/"News 8003"
          pass 1 day)");
    Service<BulletinService>().RefreshBulletinData();
    Do(R"(tap Button_Bulletin
          expect TopTabs has 1 rows
          see TopTabs/LOC_TAB_NAME_BULLETIN_TYPE_2
          see Bulletin_Text/"News 8001"
          tap Button_Close
          wait 6
          see title0/"News 8001"
          expect BarList has 1 rows
          pass 1 day)");
    Service<BulletinService>().RefreshBulletinData();
    Do("tap Button_Bulletin \n expect no Bulletin_Main");
    Service<BulletinService>().OnBulletinChange.Raise();
    Do("expect no Button_Bulletin");
}

TEST_F(Lobby, BuildingsStayUsableAfterAWindowFailedToOpen) {
    BuildOnly(BuildingType::BuildingGreatHall);
    auto& entrance = *building_entrance_raw::GetData(static_cast<int>(BuildingType::BuildingGreatHall));
    const std::string usual = std::exchange(entrance.url, "ui://jazmt9m8nowhere");
    EnterLobby("admiral");
    CentreLabel();
    Do("quickly tap BuildingButton \n quickly see LOC_TIP_FUNCTION_COMING_SOON");

    struct WithoutLayout : UIWindow {
        using UIWindow::UIWindow;
    };
    UIWindowManager::Instance().AddWindow<WithoutLayout>(UIWindowAttribute(entrance.url));
    ExpectError("There is no UI component");
    ExpectError("cannot be made");
    Do("quickly tap BuildingButton \n wait 3.5");

    entrance.url = UIWindowManager::Instance().GetUrl<UIGetItemWindow>();
    Do("quickly tap BuildingButton \n within 1 see GetItem_Main");
    entrance.url = usual;
}

TEST_F(Lobby, TheLabelOfThePortalShowsPossibleSummons) {
    protocol::ResidentConfig gachas;
    for (const auto& [id, item, count] : {std::tuple{1, 21, 1}, {2, 2203, 1}, {3, 1, 600}}) {
        auto& gacha = *gachas.add_gacha_info_raws();
        gacha.set_id(id);
        gacha.set_consume_item_id(item);
        gacha.set_consume_item_cnt(count);
    }
    Describe("resident_config", gachas);
    protocol::GachaActivityListConfig boosts;
    boosts.add_list()->set_activity_id(11001);
    boosts.mutable_list(0)->set_type(1);
    boosts.mutable_list(0)->add_datas()->set_gacha_id(1);
    Describe("AtGachaBoost", boosts);
    protocol::GachaGainGiveActivityInfoConfigs extras;
    extras.add_list()->set_activity_id(13001);
    extras.mutable_list(0)->set_gacha_id(2);
    Describe("AtGachaExtraDraw", extras);
    protocol::GoldGachaActivityListConfig gold;
    gold.add_list()->set_activity_id(41001);
    gold.mutable_list(0)->set_gacha_id(3);
    Describe("AtGoldGacha", gold);
    protocol::PointsActivityListConfig events;
    events.add_list()->set_activity_id(16001);
    events.mutable_list(0)->add_datas()->set_reward_item(2203);
    Describe("AtPointsGacha", events);
    Publish(
        "11001,AtGachaBoost,,,0,0,9,9\n13001,AtGachaExtraDraw,,,0,0,3,3\n41001,AtGoldGacha\n16001,AtPointsGacha,,,0,0,"
        "3,9");

    BuildOnly(BuildingType::BuildingPortal);
    EnterLobby("admiral");
    CentreLabel();
    Do(R"(see LOC_GACHA_ACTIVITY_TYPE_4
          see Component_GachaTips1/"4"  # 2,500 gold
          see Component_GachaTips2/"6"  # of his best shard
          see Component_GachaTips3/TokenIcon
          see Component_GachaTips4
          expect no Component_GachaTips5)");
    Shot("lobby_portal");

    // The price of this offer is not found on any tab of the portal, which must not block the buildings.
    auto& entrance = *building_entrance_raw::GetData(static_cast<int>(BuildingType::BuildingPortal));
    const std::string usual = std::exchange(entrance.url, UIWindowManager::Instance().GetUrl<UIGetItemWindow>());
    Do(R"(quickly tap Component_GachaTips3
          quickly tap BuildingButton
          within 1 see GetItem_Main
          tap Button_Close)");
    entrance.url = usual;

    Do(R"(pass 1 day
          see LOC_GACHA_ACTIVITY_TYPE_1
          see no Component_GachaTips3)");
}

TEST_F(Lobby, ActivityButtonsDisappearWithTheirActivities) {
    ExpectError("there is no gold card");  // this card is not published
    protocol::PointsActivityListConfig months;
    months.add_list()->set_activity_id(42001);
    months.mutable_list(0)->set_nation(2);
    months.mutable_list(0)->add_datas()->set_point(0);
    Describe("AtNationMonth", months);
    protocol::LoginRewardActivityConfigs gifts;
    gifts.add_list()->set_activity_id(24001);
    gifts.mutable_list(0)->set_activity_name("Harvest");
    gifts.mutable_list(0)->set_activity_icon("ui://Lobby/menu_login");
    Describe("AtNewLogin", gifts);
    Publish("42001,AtNationMonth,,,0,0,3,3\n24001,AtNewLogin,,,0,0,3,3\n44001,AtGoldCard");
    EnterLobby("admiral");
    Do(R"(see Button_NM/RedPoint
          see Button_NM/"13h 59*"
          see Button_LoginReward/"Harvest"
          see Button_GoldCard)");

    const auto ownCardFor = [](int days) {
        const auto now = static_cast<uint32_t>(TimeManager::Instance().ServerSecondUtcTimestamp());
        auto& card = *Service<ActivityService>()
                          .GetActivityInfo(44001)
                          ->record.mutable_activity_body()
                          ->mutable_activity_gold_card();
        card.set_buy_time(now);
        card.set_last_taked_day_award_time(now);
        card.set_expired_time(now + days * 86'400);
        protocol::RechargeSuccessNtfMsg purchase;
        purchase.mutable_recharge()->set_entrance(protocol::ReGoldCard);
        Service<RechargeService>().OnRechargeSuccessNtfMsgRsp.Raise(purchase);
    };
    ownCardFor(9);  // today's reward is claimed
    Do("expect no Button_GoldCard");
    ownCardFor(8);
    Do(R"(see Button_GoldCard/"*7")");
    Shot("lobby_activities");
    Do("pass 1 day \n see no Button_NM \n see no Button_LoginReward");
}

TEST_F(Lobby, MaintenanceNoticesAppearOverAnyWindow) {
    EnterLobby(kPlayer);
    protocol::MaintenacneInfoUpdateNtfMsg notice;
    notice.mutable_info()->set_show_time(sandbox::NowInSeconds() + 5);
    notice.mutable_info()->set_start_time(sandbox::NowInSeconds() + 600);
    Tell(notice);
    Do("tap Button_Mail \n see Mail_Main \n expect no Server_Maintenance_Notify");
    Do("within 8 see Server_Maintenance_Notify");

    // The same applies to a maintenance that was announced at the login.
    Do("tap Btn02 \n see no Server_Maintenance_Notify");
    notice.mutable_info()->set_show_time(sandbox::NowInSeconds() + 5);
    Service<UserService>().MaintenanceInfo() = notice.info();
    UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
    Do("see Button_Mail \n expect no Server_Maintenance_Notify");
    Do("within 8 see Server_Maintenance_Notify");
}

TEST_F(Lobby, TheLegendsButtonComesWithItsItem) {
    EnterLobby(kPlayer);
    Do("expect no Button_LegendExtra");
    Server([](sandbox::Player& player) { sandbox::Grant(player, {{5, 3}}, protocol::IcsLevelReward); });
    Do(R"(tap Button_LegendExtra
          tap LegendExtraPanel_Main/Desc
          see LegendExtraPanel_Main/"3")");
    Shot("lobby_legend");
    Do("tap 960,700 \n see no LegendExtraPanel_Main");
}

TEST_F(Lobby, AMandatoryUnlockTipOnlyClosesByItsButton) {
    EnterLobby(kPlayer);
    system_unlock_tips_raw tip = *system_unlock_tips_raw::GetData(1);
    tip.must_go = true;
    Show<UISystemUnlockTipsWindow>(static_cast<const system_unlock_tips_raw*>(&tip));
    EXPECT_TRUE(Service<MultiBattleService>().IsMultiBattlePaused());
    UIWindow::UnlockDeviceBackButton();
    Do("tap 50,50 \n back \n expect no Button_Skip \n tap Button_Go \n see no Button_Go");
    EXPECT_FALSE(Service<MultiBattleService>().IsMultiBattlePaused());
    EXPECT_FALSE(NotificationPopWindowManager::Instance().CanPopWindow);
}

TEST_F(Lobby, ALevelUpPausesASeriesOfBattlesBriefly) {
    EnterLobby("admiral");
    auto& series = Service<MultiBattleService>();
    series.InitSetting(protocol::BattleModeCampaign);
    series.Setting().MultiBattleNumber = 2;
    const campaign_level_raw* level = campaign_level_raw::GetData(1101);
    Finish(series.StartMultiBattle(1, {{0, Ships().GetAllShip()[0]}}, level, {}));
    ASSERT_TRUE(series.IsPlayingMultiBattle());

    QueueLevelUpPopUps(11, 12);
    NotificationPopWindowManager::Instance().TryShow(NotiPopWindowTriggerType::LevelUp);
    Do("quickly see UserLvUp_Main");
    EXPECT_TRUE(series.IsMultiBattlePaused());
    Do("within 5 see LOC_UNLOCK_RAIDS \n expect Button_Go is grey");
    EXPECT_TRUE(series.IsMultiBattlePaused());
    Do("within 3 see no SystemUnlockTips_Main");
    EXPECT_FALSE(series.IsMultiBattlePaused());
}

TEST_F(Lobby, AdviceAfterADefeatNamesTheRarestShipThatLacksCrews) {
    EnterLobby("admiral");
    const auto battle = std::make_shared<CampaignPveBattleInfo>(*campaign_level_raw::GetData(1101));
    battle->PlayerTeam.emplace_back();  // an empty slot
    std::shared_ptr<ShipItemData> rarest;
    for (const auto& ship : Ships().GetAllShip()) {
        if (Service<CrewService>().GetShipCrews(ship->Id())) continue;
        battle->PlayerTeam.emplace_back().set_ship_id(ship->Id());
        if (!rarest || ship->Rarity() > rarest->Rarity()) rarest = ship;
    }
    BattleInfoManager::Instance().LatestBattleInfo = battle;
    auto& tips = PopTipsManager::Instance();

    battle->BattleResult->IsPlayerVictory = true;
    tips.AddTips(TipsEventType::BATTLE_FAILED, {}, true);
    Do("wait 1 \n expect no StrengthenTips");

    battle->BattleResult->IsPlayerVictory = false;
    tips.AddTips(TipsEventType::BATTLE_FAILED, {}, true);
    Do("quickly see LOC_STRENGTHEN_TIPS_CREWS");
    EXPECT_EQ(Thing("StrengthenTips/Button_Ship_S/ShipPosterLoader").WaitUntilSeen().GetIcon(), rarest->IconPath());
    tips.Pause();
    Do("within 1 see no StrengthenTips");

    tips.AddTips(TipsEventType::BATTLE_FAILED, {}, true);
    tips.Resume(true);
    Do("quickly see StrengthenTips \n within 6 see no StrengthenTips");
}

TEST_F(Lobby, ItemSourcesAreListedOnceAndOnlyWhileActive) {
    protocol::PointsActivityListConfig events;
    events.add_list()->set_activity_id(16001);
    events.mutable_list(0)->add_datas()->set_reward_item(2203);
    Describe("AtPointsGacha", events);
    Publish("16001,AtPointsGacha,,,0,0,3,9");
    Enter();
    item_raw fragment = *item_raw::GetData(2203), second = fragment;
    fragment.get_item = {1, 7, 9, 9999};
    second.get_item = {9, 2};
    UIGetItemWindow& ways = *Show<UIGetItemWindow>();
    int jumps = 0;
    ways.SetBeforeJumpListener(Guard(this, [&] { ++jumps; }));
    ways.SetItemDatas({&fragment, &second}, OPType::Fragment, false);
    Do(R"(expect List has 4 rows
          see List/2/"13h 59*")");
    Shot("get_item");
    Do("tap List/2 \n see LOC_SPECIAL_ACTION_UNLOCK_TIPS \n pass 1 day \n expect List has 3 rows");
    EXPECT_EQ(jumps, 0);
    second.get_item = {3, 14, 16, 17};  // special actions, nation war, raids, the tower
    ways.SetItemDatas({&second}, OPType::None, false);
    Do(R"(tap List/1
          see "*level 10*"
          tap List/2
          see "*level 28*"
          tap List/3
          see "*level 12*"
          tap List/4
          see LOC_UPGRADE_INSTANT_UNLOCK_TIP)");
    EXPECT_EQ(jumps, 0);
    ways.SetItemDatas({item_raw::GetData(-1)}, OPType::Gacha, false);
    Do("expect List has 0 rows");
}

TEST_F(Lobby, AGoodRatingLeadsToTheStoreAndIsNotAskedForAgain) {
    const OpenedAddresses opened;
    Enter();
    EXPECT_FALSE(UIAppRateWindow::IsAppRatePop());
    Server([](sandbox::Player& player) { sandbox::AddExperience(player, 13'000); });
    Do("tap UserLvUp_Main \n tap Button_Skip \n tap Button_Skip \n tap Button_Skip");
    const auto defeat = std::make_shared<CampaignPveBattleInfo>(*campaign_level_raw::GetData(1101));
    defeat->BattleResult->IsBattleEnd = true;
    BattleInfoManager::Instance().LatestBattleInfo = defeat;
    EXPECT_FALSE(UIAppRateWindow::IsAppRatePop());
    defeat->BattleResult->IsPlayerVictory = true;
    EXPECT_TRUE(UIAppRateWindow::IsAppRatePop());
    Show<UIAppRateWindow>();
    Do("tap AppRate_Main/4 \n see no AppRate_Main");
    EXPECT_EQ(opened.size(), 1u);
    SystemConfigManager::Instance().AppRateSetting().TenDrawsTime = 3;
    EXPECT_FALSE(UIAppRateWindow::IsAppRatePop());
}
