// The player's unanswered applications to fleets.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_MyApply_Page;
}

class UIFleetApplicationsView : public ViewOf<lobby::UI_MyApply_Page> {
public:
    void SearchTextInputSubmit(const std::string& text);  // filters by name or tag
    // Only resets the state and draws nothing. The next OnShow then queries the server again.
    void Back() {
        mNeedRequestFleetList = true;
        mSearched.clear();
    }

private:
    void Init() override;
    void OnShow() override;
    Task<> RequestFleets();
    void UpdateFleets();

    // The fleets of the last answered request, before the search and the apply records filter
    // them.
    std::vector<protocol::FleetInfo> mFleets;
    std::string mSearched;
    // Starts as true, so the first OnShow loads the list.
    bool mNeedRequestFleetList = true;
};
