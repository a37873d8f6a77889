/*
 * Checks what the client keeps about players: profile, player card, powers, avatar frames, cached
 * cards of others and unlocked functions. Tests enter the sandbox as "admiral", then either send
 * requests or let the server push notices. The profile and the player's own card hold some of the
 * same values, so several tests change the one and read the other. Answers need further frames,
 * which is why checks that follow a notice or request wait with RunUntil.
 */
#include "protocol/player/role.pb.h"
#include "services/profile/user_service.h"

#include "framework/time_manager.h"
#include "game_fixture.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/player_card.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/lobby/system_unlock_service.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/role_info.h"

namespace {

struct UserTest : GameTest {
    void SetUp() override {
        EnterGame("admiral");
        // The card can arrive later than the login, and tests use it without checking for null.
        RunUntil([&] { return user().PlayerCardInfo() != nullptr; });
    }
    UserService& user() { return Service<UserService>(); }

    template <class Notice>
    void Notify(const Notice& notice) {
        // Returns once the server has sent the notice; the client handles it in a later frame.
        sandbox.Do([&] { sandbox.FindPlayer("admiral")->Send(notice); });
    }
};

}  // namespace

TEST_F(UserTest, ProfileAndCardChangeTogether) {
    std::string levels;
    user().OnLevelChanged.Add(
        this, [&](uint32_t from, uint32_t to) { levels += std::to_string(from) + "-" + std::to_string(to) + " "; });
    protocol::RoleInfoLvChgNtfMsg level;
    level.set_lv(45);
    Notify(level);
    EXPECT_TRUE(RunUntil([&] { return levels == "42-45 "; }));
    EXPECT_EQ(user().PlayerCardInfo()->CardInfo.brief().role_info().lv(), 45u);

    protocol::RoleOtherInfosChgNtfMsg other;
    other.set_info_type(protocol::ShipMaxLv);
    other.set_info(77);
    // Handed straight to the client's message handling without passing the server, so the result
    // can be checked in the next line.
    NetworkManager::Instance().LobbyServer()->received.Receive(kMessageId<decltype(other)>, other.SerializeAsString());
    EXPECT_EQ(GetInfo(user().PlayerCardInfo()->CardInfo.brief().role_info(), protocol::ShipMaxLv), 77u);

    protocol::IconInfo icon;
    icon.set_icon(2);
    // Starts as an error, so that waiting for RcOk cannot succeed before the answer. The renaming
    // below starts from RcOk for the same reason.
    protocol::RetCode code = protocol::RcErr;
    user().OnChangeIconRsp.Add(this, [&](protocol::RetCode got, const protocol::IconInfo&) { code = got; });
    user().SendRoleChgIconReqMsg(icon, 3002, 0).WithoutWaiting();
    EXPECT_TRUE(RunUntil([&] { return code == protocol::RcOk; }));
    EXPECT_EQ(user().PlayerCardInfo()->CardInfo.brief().icon().icon(), 2u);

    code = protocol::RcOk;
    user().OnChangeNameRsp.Add(this, [&](protocol::RetCode got) { code = got; });
    user().SendRoleRenameReqMsg("").WithoutWaiting();
    EXPECT_TRUE(RunUntil([&] { return code != protocol::RcOk; }));
    // The empty name was refused, and the profile keeps the old one.
    EXPECT_EQ(user().Data().UserInfo.role().name(), "Admiral Hartwood");
}

TEST_F(UserTest, PowersAreSentTogetherFiveSecondsAfterTheLastChange) {
    // Reads the power on the server's side, to see what was really sent.
    const auto stored = [&] {
        uint32_t power = 0;
        sandbox.Do([&] {
            const auto& powers = sandbox.FindPlayer("admiral")->data.base_info().role().powers();
            // The list is indexed by the kind of power and may still be too short, so its size is
            // checked first.
            if (powers.size() > protocol::CrewsPower) power = powers[protocol::CrewsPower];
        });
        return power;
    };
    user().UpdatePlayerPower(protocol::ShipsPower, 100);
    Clock::Instance().StepFrame(4);
    // This change comes after 4 seconds and starts the wait again. At 8 seconds only 4 have passed
    // since it, so nothing may have been sent.
    user().UpdatePlayerPower(protocol::CrewsPower, 200);
    Clock::Instance().StepFrame(4);
    // Gives a message sent too early the time to reach the server, where the next check would find
    // it.
    Step(0.2);
    EXPECT_EQ(stored(), 0u);
    // Now the fifth second since the last change is over.
    Clock::Instance().StepFrame(1);
    EXPECT_TRUE(RunUntil([&] { return stored() == 200; }));
    EXPECT_EQ(GetPower(user().PlayerCardInfo()->CardInfo.brief().role_info(), protocol::CrewsPower), 200u);
}

TEST_F(UserTest, AvatarFramesExpire) {
    protocol::AwardAvatarFrameNtfMsg notice;
    notice.mutable_icon_frame()->set_frame(3);
    const auto now = static_cast<uint32_t>(TimeManager::Instance().ServerSecondTimestamp());
    notice.mutable_icon_frame()->set_expired_time(now + 100);
    Notify(notice);
    EXPECT_TRUE(RunUntil([&] { return user().IsPlayerAvatarFrameAvaliable(3); }));
    // The same frame is granted again with a time one second in the past, which takes it away.
    notice.mutable_icon_frame()->set_expired_time(now - 1);
    Notify(notice);
    EXPECT_TRUE(RunUntil([&] { return !user().IsPlayerAvatarFrameAvaliable(3); }));
}

TEST_F(UserTest, CardsComeFromTheCacheWhileTheyAreFresh) {
    auto& cache = Service<LocalCacheService>();
    std::vector<uint64_t> ids{20001, 20002, 99999};
    // 253 ids in all, of which only the first two belong to players.
    for (uint64_t id = 100; id < 350; ++id) ids.push_back(id);  // three requests
    size_t found = 0;
    cache.SendLoadPlayerCardListReqMsg(
        ids, Guard(this, [&](const LocalCacheService::Cards& cards) { found = cards.size(); }));
    EXPECT_TRUE(RunUntil([&] { return found == 2; }));

    std::string name;
    const auto note = Guard(this, [&](const LocalCacheService::Card& card) {
        name = card ? card->CardInfo.brief().role_info().name() : "nobody";
    });
    cache.SendLoadPlayerCardReqMsg(20001, note);
    // Set without any frame in between, so the card came from the cache.
    EXPECT_EQ(name, "Newcomer");
    cache.SendLoadPlayerCardReqMsg(99999, note);
    EXPECT_TRUE(RunUntil([&] { return name == "nobody"; }));
    // From here on, only the cache could supply a card.
    sandbox.Do([&] { sandbox.trouble.silent = true; });
    // Eleven minutes make the card too old to be used without asking.
    for (int minute = 0; minute < 11; ++minute) Clock::Instance().StepFrame(60);
    name.clear();
    cache.SendLoadPlayerCardReqMsg(20001, note);
    // Still empty, so the callback was not called with the old card.
    EXPECT_EQ(name, "");
}

TEST_F(UserTest, AnUnreadablePlayerCardCountsAsMissing) {
    ExpectError("cannot read a protocol.LoadPlayerCardAckMsg");
    std::string heard;
    for (const uint64_t id : {20001, 20003}) {
        // The sandbox answers neither request, so both are still open when the unreadable answer
        // arrives.
        sandbox.DropNext("LoadPlayerCard");
        Service<LocalCacheService>().SendLoadPlayerCardReqMsg(
            id, Guard(this, [&, id](const LocalCacheService::Card& card) {
                heard += fmt::format("{} {}", id, card ? "found" : "missing");
            }));
    }
    // This single byte begins a number that does not end, so it cannot be parsed as a message.
    NetworkManager::Instance().LobbyServer()->received.Queue(kMessageId<protocol::LoadPlayerCardAckMsg>, "\xFF");
    Step();
    // The unreadable answer settles the older request only; the one for 20003 goes on waiting.
    EXPECT_EQ(heard, "20001 missing");
}

TEST_F(UserTest, FunctionsUnlockUntilTheLogout) {
    auto& unlocks = Service<SystemUnlockService>();
    int raised = 0;
    unlocks.OnSystemFunctionUnlock.Add(this, [&] { ++raised; });
    protocol::SystemUnlockIDNtfMsg notice;
    // Contains a duplicate, a negative id and 77, which stays locked although the notice names it.
    // The four ids lead to two events.
    for (const int id : {5, 77, -1, 5}) notice.add_sys_id(id);
    Notify(notice);
    EXPECT_TRUE(RunUntil([&] { return raised == 2; }));
    EXPECT_TRUE(unlocks.IsSystemUnlocked(5));
    EXPECT_FALSE(unlocks.IsSystemUnlocked(77));
    unlocks.ClearOnLogout();
    EXPECT_FALSE(unlocks.IsSystemUnlocked(5));
}

TEST_F(UserTest, AKeptPlayerCardIsNotChangedByTheNextLogin) {
    // Held across the second login, which must put a new card in place rather than write level 1
    // into this one.
    const auto card = user().PlayerCardInfo();
    protocol::PlayerLoginAckMsg next;
    next.mutable_base_info()->mutable_role()->set_lv(1);
    user().InitOnLogin(next);
    EXPECT_EQ(card->CardInfo.brief().role_info().lv(), 42u);
}
