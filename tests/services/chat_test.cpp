// The chat client with the sandbox's chat server: external input, broken connections, and logout.
#include "sandbox/features/chat.h"

#include "base/bytes_in_use.h"
#include "client/broken_lines.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "sandbox/connection.h"
#include "sandbox/listening_port.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/chat/chat_manager.h"
#include "services/chat/chat_message.h"
#include "services/profile/user_service.h"
#include "startup/hotfix_game_start.h"
#include "ui/chat/chat_main_window.h"

namespace {

constexpr uint64_t kAdmiralId = 20002, kBrannockId = 20011;
constexpr auto kPublic = protocol::ChatChannelType_Public, kFleet = protocol::ChatChannelType_Fleet;

// Enters the game as the admiral and waits until the current channel is joined, so each test
// starts with a working chat. Tests then either hand messages straight to the client with Receive
// or make the sandbox's server refuse, disconnect or speak.
struct ChatClient : GameTest {
    ChatClient() { Enter("admiral"); }

    void Enter(const std::string& name) {
        EnterGame(name);
        EXPECT_TRUE(RunUntil([&] { return chat.IsChatChannelJoined(chat.ChannelId()); }));
    }
    void LogOut() {
        NetworkManager::Instance().DisconnectAll(true, true);
        HotfixGameStart::Instance().ClearOnLogout();
        Step();
    }

    // Simulates a message from the server.
    template <class Message>
    void Receive(const Message& message) {
        // Passes the message to the current chat session without using the network, so there must
        // be a session. Tests look at the result without a Step in between, as the message is
        // handled within this call.
        NetworkManager::Instance().ChatServer()->received.Receive(kMessageId<Message>, message.SerializeAsString());
    }
    static protocol::SpeakNtfMsg Speech(int64_t channelId, uint32_t time, const std::string& words) {
        protocol::SpeakNtfMsg speech;
        speech.mutable_who()->set_id(kBrannockId);
        speech.set_channel_id(channelId);
        speech.set_ts(time);
        // The words are a serialized message inside the notice. A test can therefore damage the
        // content alone and leave the notice around it readable.
        protocol::ChatMessage content;
        content.set_txt(words);
        speech.set_content(content.SerializeAsString());
        return speech;
    }
    static protocol::ChatBoardcastNtfMsg Broadcast(protocol::ChatBoardcastType type, int ship = 0) {
        protocol::ChatBoardcastNtfMsg broadcast;
        // The name contains markup on purpose, to show that it is escaped when the line is put
        // together.
        broadcast.set_name("[b]Vask");
        broadcast.mutable_boardcast_info()->set_type(type);
        // Without a ship, the broadcast lacks the part that a ship or equipment announcement
        // needs.
        if (ship == 0) return broadcast;
        broadcast.mutable_boardcast_info()->mutable_ship()->set_cfg_id(ship);
        broadcast.mutable_boardcast_info()->mutable_ship()->set_rank(4);
        return broadcast;
    }

    ChatMessages Lines() { return chat.GetChatMessages(chat.ChannelId()); }
    ptrdiff_t Broadcasts() { return std::ranges::count_if(Lines(), &ChatMessage::IsBoardCast); }

    // Members are initialized before the constructor's body runs, so Enter can already use this
    // reference.
    ChatServer& chat = ChatManager::Instance().Server();
};

TEST_F(ChatClient, DropsWhatItCannotShow) {
    // Four messages follow that must add no line: unreadable content, a foreign channel, an
    // unknown ship, and a broadcast without its item.
    const size_t before = Lines().size();
    protocol::SpeakNtfMsg damaged = Speech(chat.ChannelId(), 1, "");
    damaged.set_content("\x12\x7f");
    Receive(damaged);
    Receive(Speech(chat.ChannelId() + 1, 1, "elsewhere"));
    Receive(Broadcast(protocol::ShipGet, 99999));
    Receive(Broadcast(protocol::Equip16Lv));
    EXPECT_EQ(Lines().size(), before);

    Receive(Broadcast(protocol::ShipGet, 103));
    const auto& info = Lines().back()->Boardcast;
    EXPECT_TRUE(info.Content.starts_with("[[]b]Vask has commissioned  Stormhold  (4<img")) << info.Content;
    // The indices refer to the text as shown, where the escape "[[]" is a single bracket.
    // "[b]Vask" takes 7 characters, " has commissioned" 17 and two spaces 2, so the ship's name
    // begins at 26. Its nine letters end at 34, which is included.
    EXPECT_EQ(info.CrewOrShipNameStrStarIndex, 26);
    EXPECT_EQ(info.CrewOrShipNameStrEndIndex, 34);
}

TEST_F(ChatClient, BroadcastsSurviveAChangeOfChannelButNotALogout) {
    for (int i = 0; i < 60; ++i) Receive(Broadcast(protocol::ShipGet, 103));
    chat.SetLangType(30);
    Step();
    // The language is in the upper 16 bits of the channel id: 30 is 0x1E.
    EXPECT_EQ(chat.ChannelId(), 0x001E000100000001);
    // Of the 60 broadcasts, the latest limit of 50 holds, also after the change of channel.
    EXPECT_EQ(Broadcasts(), 50);
    // Players cannot block themselves, and blocking somebody twice adds one entry.
    chat.AddBlockList(kAdmiralId);
    chat.AddBlockList(kBrannockId);
    chat.AddBlockList(kBrannockId);
    EXPECT_EQ(chat.BlockList(), std::vector{kBrannockId});

    LogOut();
    Enter("ysolde");
    EXPECT_NE(chat.LangType(), 30);
    EXPECT_EQ(Broadcasts(), 0);
    EXPECT_TRUE(chat.BlockList().empty());
}

TEST_F(ChatClient, CountsUnreadFleetMessages) {
    ExpectError("JoinChatChannelAckMsg error: RcErr");  // in the sandbox, the player has no fleet
    protocol::FleetInfo fleet;
    fleet.set_id(1234);
    Service<UserService>().UpdateFleetInfo(fleet);
    chat.JoinFleetChannel();
    Step();
    // The lower 32 bits are the fleet's id: 0x4D2 is 1234.
    constexpr int64_t kChannel = 0x000A0002000004D2;
    EXPECT_FALSE(chat.IsChatChannelJoined(kChannel));

    protocol::JoinChatChannelAckMsg joined;
    joined.set_channel_id(kChannel);
    // The history arrives out of order, and the client has to sort it by time: the message of 100
    // is expected in front.
    for (const uint32_t time : {300, 100, 200}) *joined.add_history() = Speech(kChannel, time, "ahoy");
    Receive(joined);
    Receive(Broadcast(protocol::ChatFleet));
    EXPECT_EQ(chat.GetChatMessages(kFleet).front()->Ts, 100u);
    // The three speeches count as unread, the broadcast does not.
    EXPECT_EQ(chat.GetRedPointNum(kFleet), 3);
    // Reading up to 200 leaves only the message of 300 unread. The mark does not move back, so
    // saving 100 afterwards is refused.
    EXPECT_TRUE(chat.SaveRedPoint(kFleet, 200));
    EXPECT_FALSE(chat.SaveRedPoint(kFleet, 100));
    EXPECT_EQ(chat.GetRedPointNum(kFleet), 1);

    Show<UIChatMainWindow>();
    // Opening the window alone reads nothing in the fleet channel; that takes its tab.
    EXPECT_EQ(chat.GetRedPointNum(kFleet), 1);
    Do("tap TabList/Fleet \n expect MsgList has 3 rows \n tap Button_Close");
    EXPECT_EQ(chat.GetRedPointNum(kFleet), 0);
}

TEST_F(ChatClient, ARefusedChannelLeavesTheOthersAlone) {
    ExpectError("JoinChatChannelAckMsg error: RcErr");
    protocol::FleetInfo fleet;
    fleet.set_id(1234);
    Service<UserService>().UpdateFleetInfo(fleet);
    chat.JoinFleetChannel();
    const Ref<SocketSession> session = NetworkManager::Instance().ChatServer();
    for (int second = 0; second < 60; ++second) Step(1);
    // After a minute, the session must still exist and still be the current one, so the refused
    // channel has not led to a new connection.
    EXPECT_TRUE(session);
    EXPECT_EQ(NetworkManager::Instance().ChatServer(), session);
}

TEST_F(ChatClient, AsksSeldomForChannelsThatStayRefused) {
    AllowErrorsOfBrokenLines();
    ExpectError("JoinChatChannelAckMsg error: RcErr");
    protocol::FleetInfo fleet;
    fleet.set_id(1234);
    Service<UserService>().UpdateFleetInfo(fleet);
    // Closing the connection makes the client log in again and ask for its channels, which are
    // then refused.
    sandbox.world.chatSeats[kAdmiralId].connection->Close();
    const Tracked listener;
    int refusals = 0;
    for (int step = 0; step < 80; ++step) {
        sandbox.RefuseNext("JoinChatChannel");
        // The session may have been replaced since the last step, so the counter is attached to
        // the current one each time.
        if (SocketSession* session = NetworkManager::Instance().ChatServer())
            session->received.Add<protocol::JoinChatChannelAckMsg>(&listener, [&] { ++refusals; });
        Step(5);
    }
    // The 80 steps cover 400 seconds. The client must keep asking, but with long pauses: between 3
    // and 14 refusals are accepted.
    EXPECT_GT(refusals, 2);
    EXPECT_LT(refusals, 15);
}

TEST_F(ChatClient, ARefusedChatLoginIsRetriedWithGrowingDelay) {
    AllowErrorsOfBrokenLines();
    ExpectError("ChatLoginAckMsg error: RcErr");
    std::shared_ptr<sandbox::Connection> seat;
    sandbox.Do([&] {
        // With another magic on the server, the client's login no longer matches and is refused.
        sandbox.FindPlayer("admiral")->magic = "another";
        (seat = sandbox.world.chatSeats[kAdmiralId].connection)->Close();
    });
    int attempts = 0;
    Ref<SocketSession> last = NetworkManager::Instance().ChatServer();
    // Counts every new session object as an attempt. It looks 30 times a second, so that a session
    // that is soon refused is not missed.
    const auto watchFor = [&](int seconds) {
        for (int frame = 0; frame < seconds * 30; ++frame) {
            Step(1.0 / 30);
            if (SocketSession* now = NetworkManager::Instance().ChatServer(); now && now != last)
                last = now, ++attempts;
        }
    };
    watchFor(10);
    EXPECT_EQ(attempts, 4);  // immediately, and after 1, 2 and 4 seconds
    // The seat still holds the closed connection, as none of the attempts was accepted.
    EXPECT_EQ(sandbox.world.chatSeats[kAdmiralId].connection, seat);
    LogOut();
    // The attempts came at about 0, 1, 3 and 7 seconds, so the next would be due at 15. These 20
    // seconds include that moment and show that logging out ends the retries.
    watchFor(20);
    EXPECT_EQ(attempts, 4);
}

TEST_F(ChatClient, ComesBackWhenItsServerDoes) {
    AllowErrorsOfBrokenLines();
    ExpectError("Connect chat server failed & Retry...");
    // The port is shut before the connection closes; otherwise the client could reconnect at once.
    sandbox.chatPort.Shut();
    sandbox.world.chatSeats[kAdmiralId].connection->Close();
    Step(2);
    chat.SendTextChat("lost");
    sandbox.chatPort.Listen();
    Step(10);
    chat.SendTextChat("back");
    Step();
    EXPECT_EQ(Lines().back()->Content.txt(), "back");
    EXPECT_EQ(Lines().back()->Player.id(), kAdmiralId);
}

// With CHAT_FLOOD_SECONDS=600, it runs longer and prints its measurements.
TEST_F(ChatClient, AHundredLinesASecondDoNotGrowMemory) {
    Show<UIChatMainWindow>();
    int said = 0;
    // Says ten lines every tenth of a second, then returns the memory in use.
    const auto flood = [&](int seconds) {
        for (int tenth = 0; tenth < seconds * 10; ++tenth) {
            sandbox.Do([&] {
                for (int line = 0; line < 10; ++line)
                    sandbox::SayInChat(*sandbox.FindPlayer("vask"), chat.GetChannelId(kPublic),
                                       fmt::format("Line {:06}", ++said));
            });
            Step(0.1);
        }
        return BytesInUse();
    };
    const char* wanted = std::getenv("CHAT_FLOOD_SECONDS");
    // The first flood of 400 lines is a warm-up that sets the baseline, and by default 600 more
    // follow. The declarators are evaluated from left to right, so the baseline is measured first.
    const int64_t before = flood(4), after = flood(wanted ? std::atoi(wanted) : 6);
    if (wanted) fmt::print("{} lines: {} bytes, then {}\n", said, before, after);
    EXPECT_LT(after - before, 100'000);
    EXPECT_EQ(Lines().size(), ChatServer::kMostLines);
    Do(fmt::format("see MsgList/\"Line {:06}\"", said));
}

}  // namespace
