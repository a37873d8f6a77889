// The list of versions of the published data, from a malicious data host.
#include <gtest/gtest.h>

#include <ctime>

#include "base/log_watch.h"
#include "base/step_until.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"
#include "services/operator_data/backstage_data_manager.h"

// Serves three kinds of oversized lists and checks that each ends with a plain error, in
// reasonable time and without exhausting the stack.
TEST(VersionList, HugeVersionListsAreRefused) {
    ExpectError("is no JSON object");
    ExpectError("version get failed");
    std::string marks;
    // Each mark has three bytes, so the list has 1,020,002 bytes and stays just under the limit of
    // 1,048,576.
    for (int i = 0; i < 340'000; ++i) marks += "\xEF\xBB\xBF";
    // The first list is nearly all byte order marks, the second nests 200,000 arrays, and the
    // third is over the size limit because of its spaces.
    const std::string lists[] = {
        "[" + marks + "]",
        R"({"activity_ver": )" + std::string(200'000, '[') + std::string(200'000, ']') + "}",
        "{}" + std::string(2 << 20, ' '),
    };
    const TestFolder folder;
    TestServer server;
    server.Get(R"(/(\d)/ver.json)", [&](const httplib::Request& request, httplib::Response& response) {
        // The digit in the path chooses the list.
        response.set_content(lists[std::stoi(request.matches[1])], "application/octet-stream");
    });
    server.Start();
    const auto check = [&](int list) {
        const auto task =
            BackstageDataManager::Instance().CheckVersion({.DataHost = fmt::format("{}/{}/", server.url, list)});
        return StepUntil([&] { return task.IsDone(); }, [] { Clock::Instance().StepFrame(0.001); })
                   ? task.await_resume()
                   : "no end";
    };
    const std::clock_t before = std::clock();
    EXPECT_EQ(check(0), "Version data parse failed");
    // The marks are gone from the logged text.
    EXPECT_TRUE(WasLogged("no JSON object: []"));
    // Removing the marks one by one, moving the rest each time, would take far longer.
    EXPECT_LT(std::clock() - before, 2 * CLOCKS_PER_SEC);  // CPU time
    EXPECT_EQ(check(1), "Version data parse failed");
    EXPECT_EQ(check(2), "Version http request failed: [200]the answer is longer than 1048576 bytes");
}
