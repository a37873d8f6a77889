#include "game_fixture.h"
#include "protocol/player/role.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/sandbox.h"
#include "services/profile/user_service.h"

using OtherPlayers = GameTest;

TEST_F(OtherPlayers, ActByTheSameRulesWhenAScriptSaysSo) {
    constexpr int kNameCard = 61;  // the admiral has one
    EnterGame("fresh");
    Do("let admiral take the name \"Old Salt\"");
    EXPECT_EQ(CountOf(*sandbox.FindPlayer("admiral"), kNameCard), 0);
    EXPECT_ANY_THROW(Do("let collector take the name \"Old Salt\""));
    EXPECT_ANY_THROW(Do("let nobody take the name \"Young Salt\""));

    auto answer = protocol::RcOk;
    Service<UserService>().OnChangeNameRsp.Add(this, [&](protocol::RetCode code) { answer = code; });
    Service<UserService>().SendRoleRenameReqMsg("Old Salt").WithoutWaiting();
    EXPECT_TRUE(RunUntil([&] { return answer == protocol::RcNameDuplicate; }));
}
