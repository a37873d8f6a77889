// Links in bulletins that open a window: "ui://portal?page=gacha,gacha_event=12".
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

struct JumpUIData {
    std::string Key;
    std::optional<std::string> Value;  // nothing when there is no "="
    bool operator==(const JumpUIData&) const = default;
};

// What stands behind the "?", in lower case and without spaces.
struct JumpUIDataMap {
    std::vector<JumpUIData> data;
    const JumpUIData* Get(const std::string& key) const;  // the first of this name; null when there is none
};

// A window that such a link can lead to a certain page of.
struct IJumpUI {
    virtual ~IJumpUI() = default;
    virtual void OnUrlJump(const JumpUIDataMap& data) = 0;
};

// The windows that links can name. Each enters itself:
//     GATHERED(JumpLinks& links) { links.windows["quests"] = UITaskWindow::Layout::kUrl; }
struct JumpLinks {
    std::map<std::string, std::string, std::less<>> windows;
};

namespace JumpUI {

bool Exexute(std::string url);                // false for what is no such link, or leads nowhere
bool JumpToUIWindow(const std::string& url);  // one in lower case, without its "ui://"
std::vector<JumpUIData> GetParams(std::string params);

}  // namespace JumpUI
