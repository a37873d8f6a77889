// Fleets that the player can join: the server's recommendations, or the result of a search.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "services/fleet/fleet_filter_info.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_FleetItem;
class UI_Join_Page;
}  // namespace lobby

class UIJoinFleetView : public ViewOf<lobby::UI_Join_Page> {
public:
    Task<> SearchFleet(std::string name);
    const std::shared_ptr<FleetFilterInfo>& FilterInfo() const { return mFilterInfo; }
    void Back();  // returns to the recommended fleets

private:
    void Init() override;
    void OnShow() override;
    Task<> LoadRecommended(int page);
    void OnFleetListScroll();
    Task<> QuickJoin();

    void SetLanguageIndex(int index);
    void OnLangButtonClick();

    void ShowFleets();
    void SetFleetItem(lobby::UI_FleetItem& row, const protocol::FleetInfo& fleet);

    const std::shared_ptr<FleetFilterInfo> mFilterInfo = std::make_shared<FleetFilterInfo>();
    std::vector<protocol::FleetInfo> mFleets;
    int mLanguageIndex = 0;
    int mPage = 0, mLastPage = 0;  // numbers of the loaded and the last page of recommended fleets
    bool mIsRecommendList = false;
    bool mNeedsFleets = true;
};
