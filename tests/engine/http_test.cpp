/*
 * Sends requests through HttpClient to small servers on this machine and checks answers, saved
 * files and refusals. Ask turns the asynchronous client into a plain call: it sends, steps the
 * clock until the callback has run and returns the answer. The tests cover encoding, broken
 * downloads, unreachable or unsupported addresses, certificates and cancelling.
 */
#include "engine/http.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/step_until.h"
#include "engine/files.h"
#include "engine/secure_server.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"
#include "engine/transfer.h"

namespace {

struct Http : testing::Test {
    Http() {
        server.Post("/login", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.get_param_value("name") + "|" + request.get_header_value("X-Token"),
                                 "text/plain");
        });
        server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.body, "text/plain");
        });
        server.Get("/picture", [](const httplib::Request&, httplib::Response& response) {
            response.set_content("picture", "image/png");
        });
        server.Get("/short", [](const httplib::Request&, httplib::Response& response) {
            // Announces 100 bytes, delivers 4 and then gives up, which the client sees as a
            // transfer that broke off.
            response.set_content_provider(100, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
                sink.write("half", 4);
                return false;
            });
        });
        // The handlers are registered first, so no request can arrive before its handler exists.
        server.Start();
    }

    // A path that starts with a slash goes to the test server; other texts are sent as they are,
    // so that bad addresses can be tried. If no answer comes in time, value() throws and ends the
    // test.
    HttpAnswer Ask(HttpRequest request) {
        if (request.url.starts_with('/')) request.url = server.url + request.url;
        std::optional<HttpAnswer> answer;
        HttpClient::Instance().Send(std::move(request), Unguarded([&](const HttpAnswer& got) { answer = got; }));
        EXPECT_TRUE(StepUntil([&] { return answer.has_value(); }, [] { Clock::Instance().StepFrame(0.001); }));
        return answer.value();
    }

    TestFolder folder;
    TestServer server;
};

}  // namespace

TEST_F(Http, SendsFieldsHeadersAndBodies) {
    // The value contains & and =, which separate fields in a form, so it arrives whole only if the
    // client encodes it.
    EXPECT_EQ(Ask({.url = "/login", .headers = {{"X-Token", "t"}}, .form = {{"a", "1"}, {"name", "Ä&= b"}}}).body,
              "Ä&= b|t");
    EXPECT_EQ(Ask({.url = "/echo", .body = "plain"}).body, "plain");
}

TEST_F(Http, KeepsOnlyWholeFiles) {
    const auto file = folder.path / "pictures/one.png";
    EXPECT_TRUE(Ask({.url = "/picture", .file = file}).IsOk());
    EXPECT_EQ(ReadFile(file), "picture");
    // A broken transfer and a 404 must both leave the file of the earlier success untouched.
    EXPECT_FALSE(Ask({.url = "/short", .file = file}).IsOk());
    EXPECT_FALSE(Ask({.url = "/missing", .file = file}).IsOk());
    EXPECT_EQ(ReadFile(file), "picture");
    // One entry in the folder means that the failed downloads left no partial file behind.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path / "pictures"), {}), 1);
    // Fails because a regular file stands where a folder would be needed.
    EXPECT_FALSE(Ask({.url = "/picture", .file = file / "below-a-file"}).IsOk());
}

TEST_F(Http, ReportsFailedRequests) {
    const HttpAnswer missing = Ask({.url = "/missing"});
    EXPECT_EQ(missing.status, 404);
    EXPECT_FALSE(missing.IsOk());
    EXPECT_FALSE(Ask({.url = "/short"}).IsOk());
    EXPECT_FALSE(Ask({.url = "http://127.0.0.1:1/nobody-there"}).IsOk());
    EXPECT_FALSE(Ask({.url = "http://example.com/"}).IsOk());  // rejected without a certificate
    EXPECT_FALSE(Ask({.url = "file:///etc/passwd"}).IsOk());
    EXPECT_FALSE(Ask({.url = "nonsense"}).IsOk());
}

TEST_F(Http, SpeaksOnlyToServersWithAValidCertificate) {
    const auto ask = [&](const Certificate& certificate, bool isTrusted) {
        const SecureServer secure(certificate);
        const auto authorities = folder.path / "authorities.pem";
        // The client gets either the server's own certificate as its authority or an unrelated one
        // for the same address, so a matching name alone is not enough.
        if (isTrusted) certificate.Save(authorities);
        else Certificate("IP:127.0.0.1").Save(authorities);
        trustedAuthorities = authorities;
        const bool isOk = Ask({.url = secure.url}).IsOk();
        // The setting is global and would otherwise affect later requests.
        trustedAuthorities.clear();
        // A refused server must not have received the request at all, not merely have its answer
        // thrown away.
        EXPECT_EQ(isOk, secure.requests == 1);
        return isOk;
    };
    EXPECT_TRUE(ask(Certificate("IP:127.0.0.1"), true));
    EXPECT_FALSE(ask(Certificate("IP:127.0.0.1"), false));
    // The certificate is among the authorities, but it names another host than the one addressed.
    EXPECT_FALSE(ask(Certificate("DNS:example.com"), true));
    EXPECT_FALSE(ask(Certificate("IP:127.0.0.1", -1), true));  // expired
}

TEST_F(Http, MayBeCancelled) {
    bool called = false;
    const auto id = HttpClient::Instance().Send({.url = server.url + "/picture"},
                                                Unguarded([&](const HttpAnswer&) { called = true; }));
    HttpClient::Instance().Cancel(id);
    // A second, complete request gives the cancelled one time to call back if it were still alive.
    Ask({.url = "/picture"});
    EXPECT_FALSE(called);
}
