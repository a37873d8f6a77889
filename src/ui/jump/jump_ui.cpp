/*
 * Turns a link into a window and its parameters. Exexute checks and removes the scheme, then
 * JumpToUIWindow looks up the name among the gathered JumpLinks, and the shown window receives the
 * parameters if it implements IJumpUI.
 */
#include "ui/jump/jump_ui.h"

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
#include "ui/framework/ui_window_manager.h"

// If a key occurs twice, the first one wins. An empty key is never found.
const JumpUIData* JumpUIDataMap::Get(const std::string& key) const {
    const auto found = std::ranges::find(data, key, &JumpUIData::Key);
    return key.empty() || found == data.end() ? nullptr : &*found;
}

// "page=gacha, new" gives page with the value gacha, and new without a value.
std::vector<JumpUIData> JumpUI::GetParams(std::string params) {
    std::erase(params, ' ');
    std::vector<JumpUIData> data;
    if (params.empty()) return data;
    for (const std::string_view param : Split(params, ',')) {
        const auto parts = Split(param, '=');
        auto& [key, value] = data.emplace_back();
        key = parts[0];
        if (parts.size() > 1) value = parts[1];
    }
    return data;
}

bool JumpUI::Exexute(std::string url) {
    static const std::string kScheme = "ui://";
    // Lowers the parameters too, so registered names and expected values must be in lower case.
    url = Lower(std::move(url));
    return url.starts_with(kScheme) && JumpToUIWindow(url.substr(kScheme.size()));
}

bool JumpUI::JumpToUIWindow(const std::string& url) {
    const auto parts = Split(url, '?');
    JumpLinks links;
    RunGathered(links);
    const auto window = links.windows.find(parts[0]);
    if (window == links.windows.end() || !UIWindowManager::Instance().GetCalssData(window->second)) return false;
    const JumpUIDataMap params{parts.size() > 1 ? GetParams(std::string(parts[1])) : std::vector<JumpUIData>()};
    // Holds its own copy of params, since it may run after this function has returned.
    const auto onShown = Unguarded([params](UINavigationWindow* shown) {
        if (auto* target = dynamic_cast<IJumpUI*>(shown)) target->OnUrlJump(params);
    });
    const bool isOpening =
        RunAndLogErrors([&] { UIWindowManager::Instance().NavToShowWindow(window->second, {}, onShown); });
    if (!isOpening) LogError("Jump failed with url: {}", url);
    return isOpening;
}
