// Analytics and other external services, tested with the whole client.
#include "sandbox/features/analytics.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "client/broken_lines.h"
#include "engine/device.h"
#include "engine/folders.h"
#include "framework/web/opened_addresses.h"
#include "game_fixture.h"
#include "platform/analytics_file.h"
#include "platform/native_extension.h"
#include "sandbox/books/books.h"
#include "sandbox/player.h"
#include "sandbox/sandbox.h"
#include "services/analytics/attribution.h"
#include "services/analytics/lobby_events.h"
#include "services/analytics/track_analysis_manager.h"
#include "ui/common/web_view.h"
#include "ui/mail/mail_links.h"

namespace {

using Analytics = ClientTest;
using AnalyticsServices = GameTest;

// The file is read anew on each call, so a result doesn't grow with later events. A missing file
// gives an empty list, while a line that isn't valid JSON throws and fails the test.
std::vector<nlohmann::json> Recorded(const std::string& event = "") {
    std::vector<nlohmann::json> entries;
    std::ifstream file(AnalyticsFile::Path());
    for (std::string line; std::getline(file, line);)
        if (auto entry = nlohmann::json::parse(line); event.empty() || entry["event"] == event)
            entries.push_back(entry);
    return entries;
}

// Leaves out profile updates, so the sequence shows events only. Each name ends with a space,
// which lets a search tell a whole name from the beginning of a longer one.
std::string RecordedNames() {
    std::string names;
    for (const auto& entry : Recorded())
        if (entry["event"] != "profile_set") names += entry["event"].get<std::string>() + " ";
    return names;
}

// Merges the updates in the order of the file, so a later value replaces an earlier one and the
// result is the profile as it stands now.
nlohmann::json RecordedProfile() {
    nlohmann::json profile;
    for (const auto& entry : Recorded("profile_set")) profile.update(entry);
    return profile;
}

// Counts what reached the sandbox's server, whereas Recorded reads the file on the device. An
// event can be in one and not in the other.
int TimesReported(const std::string& event, const std::string& text) {
    return static_cast<int>(std::ranges::count_if(sandbox::ClientReports::Instance().events, [&](const auto& one) {
        return one.evt() == event && one.string_items(0).value() == text;
    }));
}

// Events tracked before this call are dropped unless another backend is registered. The backend
// still belongs to OutsideSdks, as only a plain pointer is passed on.
TrackAnalysisManager& StartedAnalytics() {
    SensorsAnalyticsHelper::Instance().InitializeSDK(OutsideSdks::Instance().analytics.get());
    return TrackAnalysisManager::Instance();
}

// A run of the client that is not a separate test.
struct OneStart : GameTest {
    explicit OneStart(const std::filesystem::path& files) : GameTest(Start::AsThePlayerDoes, files) {}
    // GoogleTest declares this pure virtual, so a fixture that is created by hand needs a body for
    // it, even an empty one.
    void TestBody() override {}
};

}  // namespace

TEST(AnalyticsOfTwoStarts, TellOfTheDeviceAndOfEachStepOfTheLogin) {
    const TestFolder kept;
    std::string firstStart;
    {
        // The block ends the first run before the second one begins on the same folder, which
        // outlives both. The names are copied out, since the file is removed inside the block.
        OneStart first(kept.path / "device");
        first.Do("see LoginStart \n wait 1");
        firstStart = RecordedNames();
        EXPECT_NE(firstStart.find("device_first_add device_info "), firstStart.npos) << firstStart;
        EXPECT_NE(firstStart.find("login_check_start_client login_check_end_client "), firstStart.npos) << firstStart;
        EXPECT_FALSE(Recorded("device_first_add").at(0).contains("app_ver"));
        // Only the events go. The rest of the device folder stays, and so the second start does
        // not report device_first_add again.
        std::filesystem::remove(AnalyticsFile::Path());
    }
    OneStart second(kept.path / "device");
    second.sandbox.ChoosePlayer("admiral");
    second.Do("wait 1 \n tap LoginStart if there \n scene Port");
    EXPECT_TRUE(Recorded("device_first_add").empty());
    EXPECT_EQ(Recorded("device_info").at(0)["codename"], "varnel");
    EXPECT_TRUE(Recorded("device_info").at(0)["is_tablet"].is_boolean());
    std::string names = RecordedNames();
    names.erase(names.find("device_info "), 12);  // its position depends on the timing
    // If the name is missing, find returns npos and substr would throw. With the minimum it
    // returns an empty string, and the failure shows the expected sequence.
    EXPECT_EQ(names.substr(std::min(names.size(), names.find("server_list_start"))),
              "server_list_start_client server_list_end_client account_login_client account_login_end_client "
              "third_party_login_start_client third_party_login_end_client connect_login_server_start_client "
              "connect_login_server_end_client version_check_start_client version_check_end_client "
              "player_auth_login_start_client player_auth_login_end_client connect_lobby_start_client "
              "connect_lobby_end_client player_login_start_client player_login_end_client "
              "full_download_complete_client "  // this build contains all bundles
              "scene_load_progress_start_client scene_load_progress_end_client ");
    EXPECT_EQ(Recorded("account_login_end_client").at(0)["p1"], 200);
    EXPECT_EQ(Recorded("third_party_login_end_client").at(0)["str2"], "No Error");
    EXPECT_EQ(Recorded("scene_load_progress_end_client").back()["str1"], "Port");
    EXPECT_EQ(Recorded().back()["id"], "20002");
    EXPECT_EQ(sandbox::ClientReports::Instance().ids.distinct_id(), "20002");
    EXPECT_EQ(sandbox::ClientReports::Instance().ids.device_id(), DeviceId());
    const nlohmann::json profile = RecordedProfile();
    // Sixteen characters reach to the minute. The seconds depend on how long the login took.
    EXPECT_EQ(profile["last_login"].get<std::string>().substr(0, 16), "2025-01-15 10:00");
    // The profile counts ships by star, from 1 to 6. Together the counts must cover each ship that
    // the player owns.
    int ships = 0;
    for (int star = 1; star <= 6; ++star) ships += profile[fmt::format("Star{}Ship", star)].get<int>();
    EXPECT_EQ(ships, second.sandbox.FindPlayer("admiral")->data.player_assets().ships().ships_size());
}

TEST_F(Analytics, TheLobbyServerHasEachEventOnceAfterAReconnection) {
    Do("player admiral \n scene Port \n tap Button_Mail \n back");
    EXPECT_EQ(TimesReported("client_open_ui", "ui://Lobby/Mail_Main"), 1);
    EXPECT_EQ(TimesReported("client_log", "Start load scene=Port"), 1);

    AllowErrorsOfBrokenLines();
    HotfixThinkingAnalyticsHelper::TrackLog("arrived");
    // Gives the first text a chance to be sent while the line still stands. The other two are
    // tracked after the cut and have to wait for the reconnection. A text that is sent again would
    // be counted twice, a lost one not at all.
    Step();
    sandbox.CutAllLines();
    HotfixThinkingAnalyticsHelper::TrackLog("under way");
    HotfixThinkingAnalyticsHelper::TrackLog("behind it");
    Do("wait 3");
    EXPECT_EQ(Recorded("account_reconnect_client").size(), 1u);
    for (const char* text : {"arrived", "under way", "behind it"})
        EXPECT_EQ(TimesReported("client_log", text), 1) << text;
    EXPECT_EQ(TimesReported("client_open_ui", "ui://Lobby/Mail_Main"), 1);
}

TEST_F(AnalyticsServices, BattleCostsAreReportedSeparatelyFromOtherItemChanges) {
    TrackAnalysisManager& analytics = StartedAnalytics();
    EnterGame("admiral");
    // A positive count is granted and a negative one paid, both on the server's side. The step
    // afterwards lets the client take in the change before anything is tracked.
    const auto change = [&](int count) {
        sandbox.Do([&] {
            auto& player = *sandbox.FindPlayer("admiral");
            if (count > 0) sandbox::Grant(player, {{50, count}}, protocol::IcsTakeDailyTaskAward);
            else sandbox::Pay(player, {{50, -count}}, protocol::IcsTakeDailyTaskAward);
        });
        Step();
    };
    change(-1);
    analytics.TrackRefillItemCost(50);  // no count was recorded
    change(5);
    // Has to come before the payment, because the cost is the difference from this count. Only two
    // events result: the grant of 5, and the 3 that were paid after the count was recorded. The
    // first payment of 1 leaves no trace, as a decrease is not reported by itself.
    analytics.RecordRefillItemCount(50);
    change(-3);
    analytics.TrackRefillItemCost(50);
    std::string told;
    for (const auto& event : Recorded("items_change_client"))
        told += event["p0"].dump() + ":" + event["p2"].dump() + " ";
    EXPECT_EQ(told, "500:5 0:-3 ");
}

TEST_F(AnalyticsServices, TheFileIsBoundedAndHoldsNoReceipts) {
    TrackAnalysisManager::Instance().TrackForceUpdate();  // dropped, because no backend has started
    TrackAnalysisManager& analytics = StartedAnalytics();
    analytics.TrackRechargeChannelEndSuccess("gold", "SECRET", "SECRET");
    analytics.TrackRechargeChannelEndFailed("gold", "Cancelled");
    analytics.TrackRechargeValidationStart("gold", 499, "o1", "SECRET");
    analytics.TrackRevenue(1, "gold", 499, "", "ReShop", "SECRET");
    // Four calls since the backend started give four events, so the one tracked before it is
    // really gone.
    ASSERT_EQ(Recorded().size(), 4u);
    for (const auto& event : Recorded()) EXPECT_EQ(event.dump().find("SECRET"), std::string::npos);
    EXPECT_EQ(Recorded().at(1)["str2"], "Cancelled");
    EXPECT_EQ(Recorded().back()["recharge_price"], 499);
    EXPECT_FALSE(Recorded().back().contains("server_order_id"));

    // Writes about 1.5 MB, which has to exceed the limit of one file; raise the number of rounds
    // if that limit grows. The byte 0xFF is not valid UTF-8, and nlohmann's dump throws on such
    // text by default, so the error text must be cleaned or written leniently.
    for (int i = 0; i < 30; ++i) analytics.TrackError(std::string(50'000, 'x') + "\xFF");
    // The old file and the current one are added up. More than one limit shows that earlier events
    // were kept, and at most two that they don't pile up.
    uintmax_t bytes = 0;
    for (const auto& file : std::filesystem::directory_iterator(Folders::Instance().writable))
        if (file.path().extension() == ".jsonl") bytes += file.file_size();
    EXPECT_GT(bytes, AnalyticsFile::kLargestFile);
    EXPECT_LE(bytes, 2 * AnalyticsFile::kLargestFile);
}

TEST_F(AnalyticsServices, ABackendThatFailsKeepsNobodyFromLoggingIn) {
    struct Failing : IAnalytics {
        bool Initialized() const override { return true; }
        bool EnableDebugLog() const override { return false; }
        void PlayerLogin(const std::string&) override { PlayerLogout(); }
        void PlayerLogout() override { throw std::runtime_error("out of order"); }
        void UpdateUserProfiles(const Properties&) override { PlayerLogout(); }
        void TrackEvent(EEvent, const Fields&, const std::any&) override { PlayerLogout(); }
    };
    // Static because the manager gets a reference to it and is itself a singleton that outlives
    // the test body. It is registered before the ordinary backend starts, so its exceptions must
    // not keep the event from reaching the other one.
    static Failing failing;
    TrackAnalysisManager::Instance().RegisterAnalytics(failing);
    StartedAnalytics();
    ExpectError("out of order");
    EnterGame("admiral");
    EXPECT_EQ(Recorded("player_login_end_client").size(), 1u);
    EXPECT_EQ(TrackAnalysisManager::Instance().DistinctId(), "20002");
}

TEST_F(AnalyticsServices, OnlyAnAddressBecomesTheProfilesEmail) {
    TrackAnalysisManager& analytics = StartedAnalytics();
    // The last long cases mark the limit: "@example.com" has 12 characters, so 52 letters make 64,
    // which is accepted, and 53 make 65, which is not. A quoted name with a space, a final dot and
    // other scripts are allowed, but not a digit in the last part of the domain.
    const std::pair<std::string, bool> cases[] = {
        {"Ann.Lee@Example.com", true},
        {"\"a b\"@sub.example.org.", true},
        {"舰长@例子.中国", true},
        {"ann..lee@example.com", false},
        {"ann@localhost", false},
        {"ann@example.c0", false},
        {"Ann Lee", false},
        {std::string(52, 'a') + "@example.com", true},
        {std::string(53, 'a') + "@example.com", false},
        {"", false},
    };
    for (const auto& [text, isAddress] : cases) {
        analytics.TryUpdateUserEmail(text);
        // A rejected text leaves the earlier address in the profile. The texts all differ, so an
        // old address can't pass for the new one.
        EXPECT_EQ(RecordedProfile()["email"] == text, isAddress) << text;
    }
}

TEST_F(AnalyticsServices, AttributionHearsOnlyOfMilestones) {
    // Static because a local struct cannot use ordinary local variables of the function around it.
    // The exchange at the end empties it, so a repeated run in the same process starts afresh.
    static std::string sTokens;
    struct Listening : AttributionSdk {
        void Start(const std::string&) override {}
        void Track(const Event& event) override { sTokens += event.token + " "; }
        void Track(const AdRevenue&) override {}
    };
    OutsideSdks::Instance().attribution = std::make_unique<Listening>();
    // Of three levels only 15 has a token, and of the two tutorial steps only one.
    for (const int level : {12, 15, 55}) AdjustHelper::TrackLevelUp(level);
    for (const int tutorial : {307, 308}) AdjustHelper::TrackFinishTutorial(tutorial);
    EXPECT_EQ(std::exchange(sTokens, ""), "lvl015 tutend ");
}

TEST_F(AnalyticsServices, APhoneWithADesktopsProcessorIsAnEmulator) {
    struct PlugIn : DevicePlugIn {
        void Start() override {}
        std::string GetCarrierInfo() override { throw std::runtime_error("no card"); }
        std::string GetNetworkType() override { return "WIFI"; }
        // HasEmulatorSpecific says no, so the verdict has to come from what is reported about the
        // processor.
        std::string GetCPUInfo() override { return "Intel(R) Atom"; }
        int GetCPUScore() override { return 1; }
        bool HasEmulatorSpecific() override { return false; }
    };
    NativeExtension::Initialize();
    EXPECT_FALSE(NativeExtension::IsEmulator());
    OutsideSdks::Instance().devicePlugIn = std::make_unique<PlugIn>();
    // The plug-in was replaced after the first call, so the device has to be examined again.
    NativeExtension::Initialize();
    EXPECT_TRUE(NativeExtension::IsEmulator());
    ExpectError("no card");
    EXPECT_EQ(NativeExtension::GetCarrierInfo(), "");
}

TEST_F(AnalyticsServices, AWebPageOpensInTheBrowserAndCompletesWhenClosed) {
    // Has to exist before the first page is opened, as the last check compares its whole list.
    const OpenedAddresses opened;
    EnterGame("admiral");
    int completed = 0;
    // None of these may open a page or call its completion. The third begins with "http" but has
    // another scheme, so comparing the first four letters would not be enough.
    for (const char* other : {"file:///etc/passwd", "mailto:a@example.com", "httpx://example.com"})
        WebViewManager::ShowWebView(other, Guard(this, [&] { ++completed; }));
    Step();
    EXPECT_FALSE(WebViewManager::SWebViewInstance());

    HandleLink("wv-https://example.com/survey", Guard(this, [&] { ++completed; }));
    Do("see \"https://example.com/survey\" \n tap Button_Refresh");
    Shot("web_view");
    EXPECT_EQ(completed, 0);
    Do("tap Button_Done \n see no WebViewController");
    EXPECT_EQ(completed, 1);
    // Once from opening the view and once from the refresh button. The three refused addresses
    // must not appear here.
    EXPECT_EQ(opened, std::vector<std::string>(2, "https://example.com/survey"));
}
