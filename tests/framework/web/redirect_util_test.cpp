/*
 * Passes web, mail and other addresses to OpenURL and compares those that get through.
 */
#include "framework/web/redirect_util.h"

#include <gtest/gtest.h>

#include "framework/web/opened_addresses.h"

TEST(RedirectUtil, OpensOnlyWebAndMailAddresses) {
    const std::vector<std::string> allowed = {"http://example.com/", "HTTPS://example.com/A", "mailto:a@example.com"};
    const OpenedAddresses opened;
    for (const std::string& url : allowed) RedirectUtil::OpenURL(url);
    // Some contain or resemble an allowed scheme, so a search for "http" anywhere in the text
    // wouldn't do.
    for (const char* url : {"file:///etc/passwd", "/bin/sh", "--help", "smb://host/http://", "httpx://a", "http", ""})
        RedirectUtil::OpenURL(url);
    EXPECT_EQ(opened, allowed);
}
