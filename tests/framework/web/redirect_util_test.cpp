#include "framework/web/redirect_util.h"

#include <gtest/gtest.h>

#include <utility>
#include <vector>

TEST(RedirectUtil, OpensOnlyPagesAndMails) {
    const std::vector<std::string> allowed = {"http://example.com/", "HTTPS://example.com/A", "mailto:a@example.com"};
    std::vector<std::string> opened;
    const auto opener =
        std::exchange(RedirectUtil::systemOpener, [&](const std::string& url) { opened.push_back(url); });
    for (const std::string& url : allowed) RedirectUtil::OpenURL(url);
    for (const char* url : {"file:///etc/passwd", "/bin/sh", "--help", "smb://host/http://", "httpx://a", "http", ""})
        RedirectUtil::OpenURL(url);
    RedirectUtil::systemOpener = opener;
    EXPECT_EQ(opened, allowed);
}
