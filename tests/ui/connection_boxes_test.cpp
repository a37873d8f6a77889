// Messages and choices for the player when a connection fails.
#include <SDL.h>

#include "base/step_until.h"
#include "client/broken_lines.h"
#include "engine/frame.h"
#include "engine/ui/rich_text.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "protocol/player/login.pb.h"
#include "sandbox/sandbox.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Component_MessageBox.h"
#include "ui/common/common_message_box.h"

namespace {

struct ConnectionBoxes : GameTest {
    NetworkManager& network = NetworkManager::Instance();
    std::vector<int> reconnections;  // the errors that caused them

    void SetUp() override {
        SystemEventManager::Instance().RegisterEvent(
            EventType::TRY_RECONNECT, &listener,
            [this](const SystemEvent& event) { reconnections.push_back(event.ErrorCode); });
    }

    common::UI_Component_MessageBox* WaitForBox() {
        for (int i = 0; i < 100; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            Step(0.1);
            const auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
            if (!box || !box->Visible()) continue;
            Step();  // until it accepts touches
            return box->GetComponent<common::UI_Component_MessageBox>();
        }
        return nullptr;
    }
};

}  // namespace

TEST_F(ConnectionBoxes, ConfirmingALostLoginConnectionQuitsTheGame) {
    AllowErrorsOfBrokenLines();
    network.Connect(ServerType::LOGIN, "127.0.0.1", sandbox.Port(), {});
    ASSERT_TRUE(StepUntil([&] { return network.LoginServer()->IsConnected(); }, [] { Step(0.02); }));
    sandbox.Do([&] { sandbox.CutAllLines(); });
    auto* box = WaitForBox();
    ASSERT_TRUE(box);
    EXPECT_TRUE(box->m_Words->m_Message->GetText().starts_with("The connection was lost."))
        << box->m_Words->m_Message->GetText();
    EXPECT_NE(box->m_Words->m_Message->GetText().find("Error code : 10054"), std::string::npos)
        << box->m_Words->m_Message->GetText();
    SDL_Init(SDL_INIT_EVENTS);
    Tap(*box->m_Confirm);
    SDL_Event event;
    EXPECT_EQ(SDL_PollEvent(&event), 1);
    EXPECT_EQ(event.type, SDL_QUIT);
    SDL_Quit();
}

TEST_F(ConnectionBoxes, AFailedReconnectionCanBeTriedAgain) {
    network.OnReconnectFailed(false, protocol::RcErr);
    auto* box = WaitForBox();
    ASSERT_TRUE(box);
    Tap(*box->m_Confirm);
    EXPECT_EQ(reconnections, std::vector<int>{10053});
}
