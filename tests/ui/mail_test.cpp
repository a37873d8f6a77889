// Tests the mail window beyond content/scripts/mail.txt: links, expiry, and full bags.
#include "sandbox/features/mail.h"

#include "config/system_config.h"
#include "engine/uri.h"
#include "framework/web/opened_addresses.h"
#include "items/item_kinds.h"
#include "protocol/item/temporary_bag.pb.h"
#include "protocol/mail/mail.pb.h"
#include "sandbox/books/temporary_bag.h"
#include "services/crews/crew_service.h"
#include "services/owner_test.h"
#include "services/profile/user_service.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/mail/mail_links.h"
#include "ui/mail/temp_bag_room.h"
#include "ui/tasks/task_window.h"

namespace {

struct MailWindowTest : OwnerTest {
    void EnterLobby(const std::string& player) {
        Enter(player);
        UIWindowManager::Instance().NavToShowWindow<UILobbyWindow>();
    }

    const OpenedAddresses opened;
};

TEST_F(MailWindowTest, ALinkIsOpenedBeforeItsRewardIsClaimed) {
    EnterLobby(kPlayer);
    Server([](sandbox::Player& player) { sandbox::SendMail(player, 7); });  // the survey
    Do(R"(tap Button_Mail
          tap Tab_List/LOC_MAIL_TAB_1
          tap Button_Recieved
          expect Button_Recieved reads LOC_MAIL_CLAIM
          tap Button_Recieved
          see LOC_MAIL_CLAIMED)");
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.com/survey"});
}

TEST_F(MailWindowTest, TheOpenMailStaysOpenWhenTheOneAboveIsDeleted) {
    EnterLobby(kPlayer);
    for (const int letter : {7, 5}) Server([=](sandbox::Player& player) { sandbox::SendMail(player, letter); });
    Do(R"(tap Button_Mail
          tap Tab_List/LOC_MAIL_TAB_1
          tap Mail_List/2
          expect Button_Recieved reads LOC_MAIL_OPEN_LINK
          tap Button_DeleteHasRead
          tap Component_MessageBox/Confirm
          tap Component_MessageBox/Confirm
          expect Mail_List has 2 rows
          expect Button_Recieved reads LOC_MAIL_OPEN_LINK)");
}

TEST_F(MailWindowTest, AlwaysOpensOnTheDeliveriesTab) {
    EnterLobby("admiral");
    Do("tap Button_Mail \n tap Tab_List/LOC_MAIL_TAB_1 \n see Mail_List");
    UITaskWindow::Open();  // as a banner does
    Do("see Task_Main");
    UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
    Do("tap Button_Mail \n see TempBag");
}

TEST_F(MailWindowTest, LinksContainThePlayersDataAndOpenNoFiles) {
    Enter("admiral");
    const std::string key = Service<UserService>().Data().UserInfo.key();
    int completed = 0;
    for (const char* url : {"https://example.com/?who=%5BAdmiral%5D", "file:///etc/passwd"})
        HandleLink(url, Guard(this, [&] { ++completed; }));
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.com/?who=%5B" + key + "%5D%20Admiral%20Hartwood"});
    EXPECT_EQ(completed, 2);  // a refused link does not prevent the reward

    EXPECT_EQ(ReplaceEmailContent("a?{{body}}I am {{playerid}} & on {{platform}}{{/body}}]b"),
              "a?body=I%20am%20" + key + "%20%26%20on%20Linux]b");
    for (const char* asItIs : {"{{playerid}}", "{{body}}no end", "{{/body}}{{body}}"})
        EXPECT_EQ(ReplaceEmailContent(asItIs), asItIs);

    for (const char* link : {"https://example.com/a?b=%20", "wv-https://example.com", "mailto:a@example.com"})
        EXPECT_TRUE(IsAbsoluteUri(link)) << link;
    for (const char* other : {"", "0", "example.com/a:b", "see: the harbour", "https:", "://a"})
        EXPECT_FALSE(IsAbsoluteUri(other)) << other;
}

TEST_F(MailWindowTest, ExpiredMailIsDeletedWithoutAQuestion) {
    ExpectError("Backstage data load failed");  // for new activities, because this client has no data host
    EnterLobby(kPlayer);
    Do(R"(tap Button_Mail
          tap Tab_List/LOC_MAIL_TAB_1
          see Button_Recieved
          pass 30 days
          see MailContent/LOC_MAIL_EXPIRED
          tap Button_Delete
          see LOC_MAIL_NONE)");
}

TEST_F(MailWindowTest, ARefusedMailPageCanBeLoadedAgain) {
    EnterLobby(kPlayer);
    Do(R"(tap Button_Mail
          refuse next LoadMails
          tap Tab_List/LOC_MAIL_TAB_1
          see LOC_MAIL_NOT_LOADED
          tap Tab_List/LOC_MAIL_TAB_1
          expect Mail_List has 1 rows)");
}

TEST_F(MailWindowTest, MailsWithInvalidDatesAreListedToo) {
    EnterLobby(kPlayer);
    Handle(+[](sandbox::Player&, const protocol::LoadMailsReqMsg& request, protocol::LoadMailsAckMsg& answer) {
        answer.set_sender_type(request.sender_type());
        answer.set_page(request.page());
        for (const uint64_t date : {uint64_t{1'736'935'200}, uint64_t{INT64_MAX}, UINT64_MAX, uint64_t{0}}) {
            auto& letter = *answer.add_mail()->mutable_mail_brief();
            letter.set_mail_id(answer.mail_size());
            letter.set_sender_type(request.sender_type());
            letter.set_mail_icon(1);
            letter.set_send_time(date);
            letter.set_expired_time(date);
        }
    });
    Do(R"(tap Button_Mail
          tap Tab_List/LOC_MAIL_TAB_1
          expect Mail_List has 4 rows
          tap Mail_List/2
          tap Mail_List/3
          tap Tab_List/LOC_MAIL_TAB_2
          expect Mail_List has 4 rows)");
}

TEST_F(MailWindowTest, BadgesMarkNewDeliveriesAndUnclaimedMail) {
    EnterLobby("hoarder");
    Do(R"(tap Button_Mail
          expect no Tab_List/1/RedPoint
          tap ComboBox_ChooseHard
          tap ComboBox_List/LOC_TEMP_BAG_TAG_2
          tap TempBag/list/1/Button_Claim
          see LOC_CREW_BAG_FULL_TIPS
          tap Tab_List/LOC_MAIL_TAB_1
          tap Button_Recieved  # a ship, for whom there is no berth
          tap Component_MessageBox/LOC_CANCEL
          tap Button_Recieved
          see LOC_TEMP_BAG_FULL
          tap Component_MessageBox/LOC_CONFIRM
          see Tab_List/1/RedPoint
          see no ClaimItems
          tap Tab_List/LOC_TAB_TEMP_BAG
          see TempBag/list/LOC_TEMP_BAG_NEW)");
    Shot("mail_new_delivery");
    UIWindowManager::Instance().GetCurrentNavigationWindow(UILayerOrder::DEFAULT)->Back();
    Do(R"(tap Button_Mail
          expect no Tab_List/1/RedPoint
          expect no LOC_TEMP_BAG_NEW
          expect Tab_List/2/RedPoint/Text_Mete reads "1"
          tap Tab_List/LOC_MAIL_TAB_1
          tap Mail_List/2
          expect Tab_List/2/RedPoint/Text_Mete reads "1"  # what it holds is not claimed
          tap Button_Recieved
          tap Component_MessageBox/LOC_CONFIRM
          expect no Tab_List/2/RedPoint)");
}

TEST_F(MailWindowTest, ClaimAllAlsoWarnsAboutMailsNotYetLoaded) {
    EnterLobby("hoarder");
    sandbox.Do([&] {  // a page of silver above the ship and the crew that do not fit
        for (int i = 0; i < 20; ++i) sandbox::SendMail(*sandbox.FindPlayer("hoarder"), 4, {{2, 10}});
    });
    Do(R"(tap Button_Mail
          tap Tab_List/LOC_MAIL_TAB_1
          expect Mail_List has 20 rows
          tap Button_ReadAndRecieve
          see LOC_TEMP_BAG_FULL
          tap Component_MessageBox/LOC_CANCEL
          see Button_Recieved)");
}

TEST_F(MailWindowTest, ClaimAllAlsoReadsMailsWithoutRewards) {
    EnterLobby(kPlayer);
    Server([](sandbox::Player& player) {
        for (int i = 0; i < 3; ++i) sandbox::SendMail(player, 4);
    });
    Do(R"(tap Button_Mail
          tap Tab_List/LOC_MAIL_TAB_1
          tap Button_ReadAndRecieve
          tap ClaimItems if there
          expect Button_ReadAndRecieve is grey)");
    Server([](sandbox::Player& player) {
        for (int i = 0; i < 2; ++i) sandbox::SendMail(player, 4);
    });
    Do(R"(tap Tab_List/LOC_TAB_TEMP_BAG
          tap Tab_List/LOC_MAIL_TAB_1
          tap Button_ReadAndRecieve
          expect Button_ReadAndRecieve is grey)");
}

TEST_F(MailWindowTest, ItemsForTheSameBagMustFitTogether) {
    constexpr int kCrew = 111044, kShip = 103;
    Enter("admiral");
    const auto fit = [](int item, int one, int other) {
        return IsRoomForAll({CommonItemData::CreateCommonItemData(item, one),  //
                             CommonItemData::CreateCommonItemData(item, other)});
    };
    const int quarters = Service<CrewService>().FreePlaces(false), berths = Ships().GetRemainingSlotNum();
    EXPECT_TRUE(fit(kCrew, quarters - 1, 1));
    EXPECT_FALSE(fit(kCrew, quarters, 1));
    EXPECT_TRUE(fit(item_raw::GetShipItem(kShip)->id, berths - 1, 1));
    EXPECT_FALSE(fit(item_raw::GetShipItem(kShip)->id, berths, 1));
}

TEST_F(MailWindowTest, ClaimingTooManyRaidOrdersWarnsFirst) {
    EnterLobby("admiral");  // with 8 of 10 orders, and a pack of 5 in the temporary bag
    sandbox.Do([&] { sandbox::LeaveInTemporaryBag(*sandbox.FindPlayer("admiral"), {51, 6}); });
    const auto tell = [this](const auto& notice) { sandbox.Do([&] { sandbox.FindPlayer("admiral")->Send(notice); }); };
    protocol::AddTempBagItemsNtfMsg together;  // other servers combine many packs into one
    auto& packs = *together.add_new_items();
    packs.set_id(900);
    packs.set_cfg_id(6);
    packs.set_expire_time(sandbox::NowInSeconds() + 100);
    packs.mutable_item_detail()->mutable_item_item()->set_item_id(103);
    packs.mutable_item_detail()->mutable_item_item()->set_item_cnt(10);
    tell(together);
    Do(R"(tap Button_Mail
          tap TempBag/list/"x10"/Button_Claim
          see ItemOverLimitTips_Main/Button_Item_S/"-48"
          tap Button_Cancel)");
    protocol::DeleteTempBagItemsNtfMsg gone;
    gone.add_del_ids(900);
    tell(gone);
    Do(R"(see BagSlot/"6/100"
          tap TempBag/list/"Sealed raid orders"/Button_Claim
          see ItemOverLimitTips_Main/Button_Item_S/"-3"
          tap Button_Cancel
          expect TempBag/list has 6 rows
          tap TempBag/list/"x6"/Button_Claim
          see ItemOverLimitTips_Main/Button_Item_S/"-4"
          tap ItemOverLimitTips_Main/Button_Confirm
          expect no ItemOverLimitTips_Main
          expect TempBag/list has 5 rows
          quickly tap TempBag/list/"Sealed raid orders"/Button_Claim
          see LOC_SUPPLY_RAID_POINT_TIPS
          expect TempBag/list has 5 rows
          tap TempBag/list/"Sealed raid orders"/ItemLoader
          see ItemBuyTips_Main/"Sealed raid orders")");
}

TEST_F(MailWindowTest, AShipStaysInTheDeliveriesWhenNoBerthCanBeBought) {
    EnterLobby("hoarder");
    const int usual = std::exchange(SystemConfig::ShipSlotMaxNum, Ships().GetShipSlotMaxNum());
    Do(R"(tap Button_Mail
          tap ComboBox_ChooseHard
          tap ComboBox_List/LOC_TEMP_BAG_TAG_1
          quickly tap TempBag/list/1/Button_Claim
          see LOC_NO_SHIP_SLOT
          expect no BuyShipSlot_Main)");
    SystemConfig::ShipSlotMaxNum = usual;
}

TEST_F(MailWindowTest, ItemsTakenFromTheSupplyTipAreShownOnce) {
    EnterLobby("admiral");
    Do("tap Button_Mail");
    UISupplyTipsWindow::ShowFor(*item_raw::GetData(50));
    Do(R"(quickly tap SupplyTips_Main/Button_Confirm
          quickly see ClaimItems
          quickly expect no ClaimItems/"20"  # the pack is shown, not also the orders in it
          expect TempBag/list has 4 rows)");
}

}  // namespace
