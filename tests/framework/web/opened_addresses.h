// Collects the addresses that the game opens during a test, instead of passing them to a browser or mail program.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "framework/web/redirect_util.h"

class OpenedAddresses : public std::vector<std::string> {
public:
    OpenedAddresses() = default;
    OpenedAddresses(const OpenedAddresses&) = delete;
    ~OpenedAddresses() { RedirectUtil::systemOpener = mUsualOpener; }

private:
    const std::function<void(const std::string&)> mUsualOpener =
        std::exchange(RedirectUtil::systemOpener, [this](const std::string& url) { push_back(url); });
};
