#include "services/profile/promo_code_service.h"

#include "framework/time_manager.h"
#include "game_fixture.h"
#include "net/network_manager.h"

using PromoCodes = GameTest;

TEST_F(PromoCodes, HaveToWaitAfterAGoodOneAndAfterThreeWrongOnes) {
    EnterGame("admiral");
    auto& codes = Service<PromoCodeService>();
    const auto exchange = [&](const std::string& code) {
        return Await(codes.OnExchangePromoCodeAckMsgRsp,
                     [&] { codes.SendExchangePromoCodeReqMsg(code).WithoutWaiting(); })
            ->ret();
    };
    EXPECT_FALSE(codes.IsCountDown());
    EXPECT_FALSE(codes.IsInputErrorCDTime());
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(codes.IsInputErrorCDTime());
        EXPECT_EQ(exchange("PIRATES"), protocol::RcCodeNotExist);
    }
    EXPECT_EQ(codes.InputErrorCodeTimes(), 3);
    EXPECT_TRUE(codes.IsInputErrorCDTime());
    EXPECT_NEAR(codes.GetLeftErrorCDTime(), 600, 5);
    EXPECT_FALSE(codes.IsCountDown());

    EXPECT_EQ(exchange("HARBOUR"), protocol::RcInErrTimesCd);
    Do("pass 1 hour");
    EXPECT_EQ(exchange("HARBOUR"), protocol::RcOk);
    EXPECT_TRUE(codes.IsCountDown());
    EXPECT_NEAR(codes.GetLeftTime(), 5, 3);
    EXPECT_EQ(codes.InputErrorCodeTimes(), 3);

    NetworkManager::Instance().DisconnectAll(true, true);
    ServiceManager::Instance().ClearOnLogout();
    EnterGame("fresh");
    EXPECT_FALSE(codes.IsInputErrorCDTime());  // the other player had to wait
    EXPECT_FALSE(codes.IsCountDown());
}
