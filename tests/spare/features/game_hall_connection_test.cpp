/*
 * Drives the hall connection through a fake socket that records what is sent, and checks the
 * payment message and the log.
 */
#include "spare/features/game_hall_connection.h"

#include "game_fixture.h"

using GameHallConnectionTest = GameTest;

TEST_F(GameHallConnectionTest, TheKeyIsSentToTheHallButNotLogged) {
    struct Socket : HallSocket {
        bool IsOpen() const override { return isOpen; }
        void Open() override { isOpen = true; }
        void Close() override { isOpen = false; }
        void Send(const std::string& text) override { sent += text; }
        bool isOpen = false;
        std::string sent;
    };
    QQGameConnection& hall = QQGameConnection::Instance();
    hall.Key = "K3Y";
    auto owned = std::make_unique<Socket>();
    // The connection takes ownership below, so a reference is kept for reading what was sent.
    Socket& socket = *owned;
    hall.SetSocket(std::move(owned));
    ExpectError("连接已断开");
    // The socket isn't open yet: this payment logs the expected error and is dropped, not sent
    // later.
    hall.Pay("a=1&b=2");
    hall.ReConnect();
    hall.Pay("a=1&b=2");
    // The inner JSON is percent-encoded as a whole, so the & of the goods text arrives as %26.
    EXPECT_EQ(
        socket.sent,
        R"({"cmd":"pay","param":"%7B%22action%22%3A%22buy%22%2C%22appid%22%3A100000000%2C%22goodstokenurl%22%3A%22)"
        R"(a%3D1%26b%3D2%22%2C%22openid%22%3A%22%22%2C%22openkey%22%3A%22K3Y%22%2C%22sandbox%22%3A1%7D"})");
    socket.onMessage("web_close K3Y");
    EXPECT_FALSE(WasLogged("K3Y"));
}
