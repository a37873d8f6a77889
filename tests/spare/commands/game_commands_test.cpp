#include "engine/ui/list.h"
#include "game_fixture.h"
#include "items/common_item_data.h"
#include "protocol/player/login.pb.h"
#include "spare/commands/flow_commands.h"
#include "spare/commands/show_commands.h"
#include "ui/common/rewards/claim_cards_window.h"
#include "ui/lobby/UI_ClaimCards.h"

namespace {

struct GameCommands : GameTest {
    GameCommands() { MyFacade::GetInstance().Launch<GameStartCommand>(); }

    template <class Command>
    static void Send(std::any body = {}, const char* type = "") {
        MyFacade::GetInstance().SendCommand<Command>(std::move(body), type);
    }
};

TEST_F(GameCommands, DoNothingBeforeTheirStage) {
    const auto showNonsense = [] { Send<ShowReceiveItemsWindowCommand>(5); };  // throws if it runs
    EXPECT_NO_THROW(Send<LobbyInitCommand>());                                 // there is no session to send to
    EXPECT_NO_THROW(showNonsense());

    EXPECT_EQ(EnterGame("admiral").code(), protocol::RcOk);
    Send<LoginInitCommand>();
    EXPECT_NO_THROW(showNonsense());
    Send<LobbyInitCommand>();
    EXPECT_THROW(showNonsense(), std::bad_any_cast);
}

TEST_F(GameCommands, ShowReceiveItemsCommandOpensTheClaimWindow) {
    Board();
    MyFacade::GetInstance().RegisterCommand<ShowReceiveItemsWindowCommand>();
    const auto showsCards = [](std::any body, const char* type) {
        Send<ShowReceiveItemsWindowCommand>(std::move(body), type);
        Step(1);
        const auto* window = UIWindowManager::Instance().GetWindow<UIClaimShipsWindow>();
        const int cards =
            dynamic_cast<lobby::UI_ClaimCards*>(window->GetComponent()->GetChild("Cards"))->m_List->ChildCount();
        UIWindowManager::Instance().HideWindow<UIClaimShipsWindow>();
        Step(1);
        return cards;
    };
    CommonItemList items;
    for (const int id : {1101, 2, 2, 215, 1101}) items.push_back(CommonItemData::CreateCommonItemData(id, 1'200));
    EXPECT_EQ(showsCards(items, ""), 5);
    EXPECT_EQ(showsCards(items, ShowReceiveItemsWindowCommand::MERGE), 4);
    EXPECT_EQ(showsCards(items[0], ShowReceiveItemsWindowCommand::SINGLE), 1);
}

}  // namespace
