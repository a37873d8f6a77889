#include "spare/channels/kcp.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <vector>
#include "base/bytes.h"

namespace {

// Two peers and a very unreliable network, with a simulated clock that soon wraps around.
struct KcpTest : testing::Test, Tracked {
    struct Trouble {
        int lost = 0, doubled = 0, cut = 0;  // percentages of datagrams
        uint32_t delay = 20, moreDelay = 0;  // milliseconds
    } trouble;

    std::mt19937 random{1};
    uint32_t now = -3000;
    int datagrams = 0;
    size_t longest = 0;
    std::multimap<uint64_t, std::pair<Kcp*, std::string>> onTheWay;
    uint64_t time = 0;
    Kcp one{1, 2, Guard(this, [this](std::string_view datagram) { Carry(two, datagram); })};
    Kcp two{2, 1, Guard(this, [this](std::string_view datagram) { Carry(one, datagram); })};

    bool Chance(int percent) { return static_cast<int>(random() % 100) < percent; }

    void Carry(Kcp& to, std::string_view datagram) {
        ++datagrams;
        longest = std::max(longest, datagram.size());
        if (Chance(trouble.lost)) return;
        for (int copies = Chance(trouble.doubled) ? 2 : 1; copies > 0; --copies)
            onTheWay.emplace(
                time + trouble.delay + random() % (trouble.moreDelay + 1),
                std::pair(&to, std::string(datagram.substr(0, Chance(trouble.cut) ? random() % 470 : 470))));
    }

    void Step() {
        ++time;
        ++now;
        while (!onTheWay.empty() && onTheWay.begin()->first <= time) {
            const auto arrived = onTheWay.extract(onTheWay.begin());
            arrived.mapped().first->Input(arrived.mapped().second, now);
        }
        one.Update(now);
        two.Update(now);
    }
};

}  // namespace

TEST_F(KcpTest, EveryMessageArrivesOnceAndInOrder) {
    trouble = {.lost = 20, .doubled = 10, .cut = 10, .delay = 20, .moreDelay = 60};
    std::vector<std::string> sent[2], received[2];
    for (int i = 0; i < 2000; ++i) {
        const size_t size = i % 500 == 0 ? 65535 : i % 50 == 0 ? random() % 5000 : random() % 100;
        for (auto& messages : sent) messages.emplace_back(size, static_cast<char>(random()));
    }
    for (int i = 0; time < 600000 && (received[0].size() < 2000 || received[1].size() < 2000); Step()) {
        if (i < 2000 && time % 2 == 0) {
            one.Send(sent[0][i]);
            two.Send(sent[1][i++]);
        }
        while (auto message = two.Receive()) received[0].push_back(*message);
        while (auto message = one.Receive()) received[1].push_back(*message);
    }
    EXPECT_TRUE(received[0] == sent[0]);
    EXPECT_TRUE(received[1] == sent[1]);
    EXPECT_LE(longest, 470u);
    for (int i = 0; i < 5000; ++i) Step();
    EXPECT_EQ(one.WaitingSegments() + two.WaitingSegments(), 0u);
}

TEST_F(KcpTest, ALostMessageIsResentOnceALaterOneArrives) {
    trouble.lost = 100;
    one.Send("lost");
    for (int i = 0; i < 6000; ++i) Step();  // retries are rare by now
    trouble.lost = 0;
    one.Send("later");
    int waited = 0;
    while (two.Receive() != "lost" && waited < 2000) Step(), ++waited;
    EXPECT_LE(waited, 90);  // one and a half round trips
    EXPECT_EQ(two.Receive(), "later");
}

TEST_F(KcpTest, AFastResendDoesNotExtendTheTimeout) {
    int sent = 0;
    Kcp kcp(1, 2, Guard(this, [&](std::string_view) { ++sent; }));
    kcp.Send("lost");
    kcp.Update(100);
    kcp.Send("later");
    kcp.Update(110);
    std::string answer;  // acknowledges the later message
    const auto append = [&](auto... numbers) { (AppendTo(answer, numbers, std::endian::little), ...); };
    append(uint32_t{1}, uint8_t{82}, uint8_t{0}, uint16_t{128}, uint32_t{110}, uint32_t{1}, uint32_t{0}, uint32_t{0});
    kcp.Input(answer, 130);
    kcp.Update(130);
    EXPECT_EQ(sent, 3);
    kcp.Update(320);
    EXPECT_EQ(sent, 3);
    kcp.Update(340);  // the timeout hasn't changed
    EXPECT_EQ(sent, 4);
}

TEST_F(KcpTest, AMessageThatIsTooLongIsReported) {
    const auto part = [](uint32_t number, uint8_t following) {
        std::string segment;
        const auto append = [&](auto... numbers) { (AppendTo(segment, numbers, std::endian::little), ...); };
        append(uint32_t{1}, uint8_t{81}, following, uint16_t{128}, uint32_t{0}, number, uint32_t{0}, uint32_t{1000});
        return segment + std::string(1000, 'x');
    };
    for (uint32_t i = 0; i < 70; ++i) one.Input(part(i, static_cast<uint8_t>(69 - i)), now);
    EXPECT_FALSE(one.Receive());
    EXPECT_TRUE(one.TakeDropped());
    EXPECT_FALSE(one.TakeDropped());
}

TEST_F(KcpTest, AnIdleConnectionSendsNothing) {
    for (int i = 0; i < 200; ++i) one.Send("many fit into one datagram");
    for (int i = 0; i < 1000; ++i) Step();
    EXPECT_LE(datagrams, 40);
    datagrams = 0;
    for (int i = 0; i < 10000; ++i) Step();
    EXPECT_EQ(datagrams, 0);
    EXPECT_THROW(one.Send(std::string(65536, 'x')), std::length_error);
}

// The peer's segments are written by hand: conv, cmd, frg, wnd, ts, sn, una, len.
TEST_F(KcpTest, SegmentsHaveTheExpectedBytes) {
    std::vector<std::string> sent;
    Kcp kcp(1, 2, Guard(this, [&](std::string_view datagram) { sent.push_back(ToHex(datagram)); }));
    const auto plain = [](std::string hex) { return std::erase(hex, ' '), hex; };
    const auto input = [&](const std::string& spaced, uint32_t at) {
        const std::string hex = plain(spaced);
        std::string bytes;
        for (size_t i = 0; i < hex.size(); i += 2) bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
        kcp.Input(bytes, at);
    };
    const auto expectSent = [&](uint32_t at, const std::string& hex) {
        kcp.Update(at);
        ASSERT_EQ(sent.size(), hex.empty() ? 0u : 1u) << at;
        if (!hex.empty()) EXPECT_EQ(std::exchange(sent, {})[0], plain(hex)) << at;
    };

    kcp.Send("12");
    expectSent(0x100, "02000000 51 00 0001 00010000 00000000 00000000 02000000 3132");
    input("01000000 52 00 0000 00010000 00000000 01000000 00000000", 0x110);  // acknowledged, but no room
    EXPECT_EQ(kcp.WaitingSegments(), 0u);
    kcp.Send("3");
    expectSent(0x120, "");
    expectSent(0x2000, "02000000 53 00 0001 00000000 00000000 00000000 00000000");
    input("01000000 54 00 8000 00000000 00000000 01000000 00000000", 0x2010);
    expectSent(0x2020, "02000000 51 00 0001 20200000 01000000 00000000 01000000 33");

    // A message in two segments, the last one first, and a window request. Only the two ids of the connection are
    // accepted.
    input("03000000 51 00 8000 07000000 00000000 02000000 01000000 78", 0x2030);
    input(
        "02000000 51 00 8000 08000000 01000000 02000000 01000000 62"
        "02000000 51 01 8000 09000000 00000000 02000000 01000000 61"
        "01000000 53 00 8000 00000000 00000000 02000000 00000000",
        0x2030);
    EXPECT_EQ(kcp.Receive(), "ab");
    expectSent(0x2100,
               "02000000 52 00 0001 08000000 01000000 02000000 00000000"
               "02000000 52 00 0001 09000000 00000000 02000000 00000000"
               "02000000 54 00 0001 00000000 00000000 02000000 00000000");
}

TEST_F(KcpTest, WaitsForASideThatDoesNotRead) {
    for (int i = 0; i < 1000; ++i) one.Send(std::to_string(i));
    for (int i = 0; i < 3000; ++i) Step();
    EXPECT_GE(one.WaitingSegments(), 1000u - 2 * 256);
    int next = 0;
    for (int i = 0; i < 3000; ++i, Step())
        while (const auto message = two.Receive()) ASSERT_EQ(*message, std::to_string(next++));
    EXPECT_EQ(next, 1000);
}

TEST_F(KcpTest, SurvivesGarbage) {
    trouble.delay = 0;
    for (int i = 0; i < 20000; ++i) {
        std::string garbage(random() % 60, '\0');
        for (char& byte : garbage) byte = static_cast<char>(random() % 4 == 0 ? random() : 0);
        // valid start of a segment
        if (garbage.size() > 5) garbage.replace(0, 5, {1, 0, 0, 0, static_cast<char>(81 + i % 4)});
        if (i % 20 == 0) one.Send("x");
        one.Input(garbage, now);
        one.Receive();
        if (i % 100 == 0) Step();
    }
}
