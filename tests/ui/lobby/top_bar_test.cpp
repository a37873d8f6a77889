// The top bar depends on the current window, and its counters on the bag.
#include "config/page_resource_raw.h"
#include "game_fixture.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/sandbox.h"
#include "services/hangar/ship_bag_service.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window_res_list_proxy.h"

namespace {

template <int kNumber>
struct BarredScreen : UIWindow, ICommonTopBar {
    using UIWindow::UIWindow;
    LobbyCommonTopBar TopBar() override { return bar; }
    LobbyCommonTopBar bar;
};
using FirstScreen = BarredScreen<1>;
using SecondScreen = BarredScreen<2>;

struct TopBar : GameTest {
    void Enter(const std::string& player) {
        EnterGame(player);
        Windows().LoadWindow(Windows().GetUrl<UILobbyTopBarWindow>(), {});
        Step();
        // Any two layouts can be used for the screens.
        Windows().AddWindow<FirstScreen>({"ui://Common/PublicUIbackground"});
        Windows().AddWindow<SecondScreen>({"ui://Common/EmptyCell"});
        url = Windows().GetUrl<FirstScreen>();
        page = page_resource_raw::GetData(2);  // orders, raid orders, silver and gold, and all boosts
        page->url = url;
    }
    static UIWindowManager& Windows() { return UIWindowManager::Instance(); }
    static UILobbyTopBarWindow& Bar() { return *Windows().GetWindow<UILobbyTopBarWindow>(); }

    std::string url;
    page_resource_raw* page = nullptr;
};

TEST_F(TopBar, BelongsToTheWindowOpenedLast) {
    Enter("admiral");
    Do("expect no Component_ResTitle");
    FirstScreen* first = Show<FirstScreen>();
    Do("see Component_ResTitle/\"2,500\"");
    first->bar.SetTitle("Docks");
    Do("see Component_ResTitle/\"Docks\"");
    EXPECT_EQ(Windows().GetCurrentTopWindow(), first);

    SecondScreen* second = Show<SecondScreen>();
    first->Hide();
    Step();
    Do("see Button_ResTitle_Back \n expect no \"Docks\" \n expect no \"2,500\"");

    bool mayLeave = false;
    second->bar.SetLocId(Guard(second, [second] { second->Hide(); }), Guard(this, [&] { return mayLeave; }));
    Do("tap Button_ResTitle_Back \n see Component_ResTitle");
    mayLeave = true;
    Do("tap Button_ResTitle_Back \n see no Component_ResTitle");
}

TEST_F(TopBar, ShowsTheElementsThatItsWindowRequests) {
    Enter("admiral");
    int helps = 0;
    UILobbyTopBarWindow::RegisterShowShip(url);
    UILobbyTopBarWindow::RegisterShowShipSlot(url);
    UILobbyTopBarWindow::RegisterShowInfo(url, Guard(this, [&] { ++helps; }));
    page->resouce_display = {50, 2};
    page->resouce_display2 = {211};
    Show<FirstScreen>()->bar.SetTitle("Development");
    Bar().SetShip(Service<ShipBagService>().GetAllShip().front());
    Bar().SetShipSlot(9, 90);
    Do("tap Button_I \n expect ShipSlot/ShipSlot reads \"9 / 90\" \n expect List_Res2/1/title reads \"7\"");
    EXPECT_EQ(helps, 1);

    sandbox.Do([&] { sandbox::Grant(*sandbox.FindPlayer("admiral"), {{300, 2}, {2, 579'999}}, protocol::IcsGm); });
    Do("expect List_Res/2/title reads \"999,999\" \n tap Button_ExpGold \n expect CdList has 1 rows");
    Shot("top_bar");
    Do("tap 960,900 \n tap List_Res2/1 \n see TipsDesc_Main \n tap 960,900");

    Bar().AddResourceItem(13, 4, 20, false, false);
    Do("expect List_Res/1/title reads \"4 / 20\" \n tap ShipSlot \n see BuyShipSlot_Main \n tap Button_Close");

    Show<SecondScreen>();
    Do("expect no Button_I \n expect no ShipSlot \n expect no Shipname \n expect no Button_ExpGold");
}

TEST_F(TopBar, TheBoostButtonLeadsToABoostInTheDeliveries) {
    Enter("admiral");
    sandbox.Do([&] {
        sandbox::Grant(*sandbox.FindPlayer("admiral"), {{300, 1}}, protocol::IcsGm);
        sandbox::LeaveInTemporaryBag(*sandbox.FindPlayer("admiral"), {300, 1});
    });
    Show<FirstScreen>();
    Do("tap Button_ExpGold \n see Button_Get");
    Shot("top_bar_boost");
    Do("tap Button_Get \n see TempBag/list \n tap Tab_List/2 \n see Mail_List");
    Do("tap Button_ExpGold \n tap Button_Get \n see TempBag/list \n see Component_ResTitle/LOC_BUTTON_MAIL");
    Do("pass 4 days \n wait 2 \n tap Button_ExpGold if there \n see no ExpCoinPanel_Main");
}

TEST_F(TopBar, RaidOrdersAreShownOnceRaidsAreUnlocked) {
    Enter("fresh");
    page->resouce_display2 = {211};
    Show<FirstScreen>();
    Do("expect List_Res has 3 rows");
    sandbox.Do([&] { sandbox::AddExperience(*sandbox.FindPlayer("fresh"), 1070); });
    Do("tap UserLvUp_Main");
    for (int tip = 0; tip < 6; ++tip) Do("tap Button_Skip");
    Do("expect List_Res has 4 rows \n expect List_Res2 has 1 rows");
}

TEST_F(TopBar, CountsDownToTheRefillOfOrders) {
    Enter("admiral");
    LobbyWindowResListProxy proxy("counters");
    proxy.Init();
    Do("pass 5 minutes \n wait 8");
    proxy.LoadResourceItems(url, false);
    const ResItemModel& orders = *proxy.GetResItemModel(50);
    EXPECT_EQ(orders.TitleText, "31 / 101");
    EXPECT_NEAR(static_cast<double>(orders.OperationPointRecoveryLeftTime), 290, 3);
    Do("pass 6 hours");
    EXPECT_EQ(orders.TitleText, "101 / 101");
    EXPECT_EQ(orders.ControllerValue, ResItemModel::Full);
    EXPECT_EQ(orders.OperationPointUpdateTimerId, 0);
}

}  // namespace
