// The applications to the player's fleet.
#pragma once

#include "ui/fleet/fleet_apply_list_window_proxy.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Apply_Page;
class UI_MemberItem;
}  // namespace lobby

class UIFleetMemberApplicationsView : public ViewOf<lobby::UI_Apply_Page> {
public:
    void SetFleet(const protocol::FleetInfo& fleet);
    // Sends nothing by itself; the request follows on the next SetFleet.
    void NeedForceRefresh() { mNeedRequest = true; }
    void SearchInputBoxSubmit(const std::string& text);  // filters by the player's name

private:
    using Item = FleetApplyListWindowProxy::Item;

    void Init() override;
    void OnShow() override;
    Task<> RequestApplyPlayers();
    void UpdateMemberApplyList();
    void SetItem(lobby::UI_MemberItem& row, const Item& item);

    // Created in Init, which must have run before SetFleet.
    FleetApplyListWindowProxy* mProxy = nullptr;
    // All loaded applications, before the search is applied.
    std::vector<Item> mItems;
    // Survives a reload, so new items are filtered by the same text.
    std::string mSearched;
    // Starts true so that the first SetFleet loads the applications.
    bool mNeedRequest = true;
};
