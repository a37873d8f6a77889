// Links in bulletins that open a window: "ui://portal?page=gacha,gacha_event=12".
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

struct JumpUIData {
    std::string Key;
    std::optional<std::string> Value;  // std::nullopt if the parameter has no "="
    bool operator==(const JumpUIData&) const = default;
};

// A link's parameters, in lower case and without spaces.
struct JumpUIDataMap {
    std::vector<JumpUIData> data;
    const JumpUIData* Get(const std::string& key) const;  // null if there is no such parameter
};

// A window that a link can open on a certain page.
struct IJumpUI {
    virtual ~IJumpUI() = default;
    virtual void OnUrlJump(const JumpUIDataMap& data) = 0;
};

// The windows that links can name. Each window registers itself:
//     GATHERED(JumpLinks& links) { links.windows["quests"] = UITaskWindow::Layout::kUrl; }
struct JumpLinks {
    std::map<std::string, std::string, std::less<>> windows;
};

namespace JumpUI {

bool Exexute(std::string url);                // returns false if it is no "ui://" link, or has no valid destination
bool JumpToUIWindow(const std::string& url);  // url must be in lower case, without "ui://"
std::vector<JumpUIData> GetParams(std::string params);

}  // namespace JumpUI
