/*
 * Follows tournaments through their life on the client: being listed, loaded, scored, rewarded and
 * ended. The published data has to be fetched before the player enters, after which tests move the
 * sandbox's time or let a player finish battles there. Results arrive over later frames, so most
 * checks wait for a condition. Loading callbacks write into one string, whose digits show how many
 * callers were answered and how.
 */
#include "protocol/activity/tournament_awards.pb.h"
#include "sandbox/data_host.h"
#include "sandbox/features/battle.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/owner_test.h"
#include "services/tournaments/tournament_service.h"

namespace {

using namespace protocol;

// The player is new: the rookies' tournament starts tomorrow, and the raiders' cup is running.
struct TournamentTest : OwnerTest {
    static constexpr int kCup = 20001, kRookies = 21001;

    void EnterWithPublished(const std::string& name = kPlayer) {
        // Runs to its end before the login, so that the published tournaments are known when the
        // player enters.
        Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
        Enter(name);
    }
    static TournamentService& Tours() { return Service<TournamentService>(); }
    static std::string Listed() {
        std::string ids;
        for (const ::ActivityInfo* activity : Service<ActivityService>().GetTournamentsActivityInfos())
            ids += std::to_string(activity->Id()) + " ";
        return ids;
    }

    // Each answer is noted as 1, and each failure as 0.
    void Ask(int id) {
        Tours().SendLoadTourInfoReqMsg(
            id, Guard(this, [this](const TournamentService::Tour& tour) { heard += tour ? "1" : "0"; }));
    }
    void Load(int id) {
        // Waits for a longer string, not for a "1", so a failure ends the wait as well.
        const size_t before = heard.size();
        Ask(id);
        EXPECT_TRUE(RunUntil([&] { return heard.size() > before; }));
    }

    std::string heard;
};

}  // namespace

TEST_F(TournamentTest, TheRookieTimeEndsWithTheRookieTournament) {
    EnterWithPublished();
    EXPECT_EQ(Listed(), "21001 ");  // announced on the first day
    // Moves on to the day on which the rookies' tournament starts.
    sandbox.PassTime(std::chrono::hours(24));
    Step();
    Load(kRookies);
    Load(kCup);
    EXPECT_EQ(heard, "11");
    EXPECT_FALSE(Tours().IsRookieTourEnd());
    // The cup is over by then too, but it is the rookies' tournament that decides.
    sandbox.PassTime(std::chrono::hours(24 * 7));  // the cup ends earlier
    EXPECT_TRUE(RunUntil([] { return Tours().IsRookieTourEnd(); }));
    EXPECT_EQ(Listed().find("21001"), std::string::npos);
}

TEST_F(TournamentTest, CallersHearOfARefusalAndLostRequestsAreRepeated) {
    EnterWithPublished();
    // Only the next request is refused. Had the two calls sent one each, the second would have
    // been noted as 1.
    sandbox.RefuseNext("LoadTourInfo");
    Ask(kCup);
    Ask(kCup);
    EXPECT_TRUE(RunUntil([&] { return heard == "00"; }));  // one request was enough for both
    // A refusal leaves nothing behind that a later call could take for a loaded tournament.
    EXPECT_EQ(Tours().GetTourInfo(kCup), nullptr);
    sandbox.DropNext("LoadTourInfo");
    Load(kCup);
    // The lost request led to no additional note; the caller heard only of the success.
    EXPECT_EQ(heard, "001");
}

TEST_F(TournamentTest, AScoreRaisesTheRankAndUnlocksRewards) {
    EnterWithPublished("admiral");
    Load(kCup);
    // Held from here to the end: score and rank are updated in this same object.
    const auto tour = Tours().GetTourInfo(kCup);
    EXPECT_EQ(tour->PlayerGroupRank, 0);
    EXPECT_FALSE(Tours().IsHasRewardClaim());
    int scored = 0;
    // Sums the points that are announced, so three battles at 20 points each give 60.
    Tours().OnTourScoreChanged.Add(this, [&](int points) { scored += points; });
    sandbox.Do([&] {
        sandbox::Player& admiral = *sandbox.FindPlayer("admiral");
        for (int i = 0; i < 3; ++i) sandbox::Did(admiral, sandbox::FinishedBattle{BattleModePvpRaid, 0, true, 0});
    });
    EXPECT_TRUE(RunUntil([&] { return scored == 60; }));
    EXPECT_EQ(tour->Score, 60);
    EXPECT_GT(tour->PlayerGroupRank, 0);
    // Lets outstanding messages finish before the rewards are checked.
    Settle();
    EXPECT_TRUE(Tours().IsHasRewardClaim());

    // Claiming only the points keeps the reward for the rank available.
    const auto answer = Finish(Tours().SendTourTakenGroupAwardReqMsg(kCup, {1251}, 0, 0));
    ASSERT_TRUE(answer && answer->ret() == RcOk);
    EXPECT_FALSE(Tours().IsHasRewardClaim());
    EXPECT_FALSE(tour->ClaimedGroupRankReward);
    sandbox.PassTime(std::chrono::hours(48));
    // Two days later the reward for the rank can be claimed, which shows that the earlier claim
    // did not use it up.
    EXPECT_TRUE(RunUntil([] { return Tours().IsHasRewardClaim(); }));
}
