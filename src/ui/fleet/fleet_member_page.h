// The members of the player's fleet.
#pragma once

#include "ui/fleet/fleet_member_page_proxy.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_MemberItem;
class UI_Member_Page;
}  // namespace lobby

class UIFleetMemberPage : public ViewOf<lobby::UI_Member_Page> {
public:
    using Row = FleetMemberPageModel::Row;

    // mProxy is null until Init has run, so neither this nor the two methods below may be called
    // earlier.
    void SetFleet(const protocol::FleetInfo& fleet) { mProxy->SetFleet(fleet); }
    void NeedForceRefreshMemberList() { mProxy->NeedRefreshMemberList(); }
    Row CurrentPlayerMember() const { return mProxy->CurrentPlayerMember(); }
    // Called after every redraw of the list, also when the list was emptied for a change of fleet.
    // CurrentPlayerMember can then be null.
    Callback<void()> OnPlayerMemberUpdate;

private:
    void Init() override;
    void OnShow() override;
    void OnUpdateMemberList();
    void SetItem(lobby::UI_MemberItem& item, const Row& row);

    FleetMemberPageProxy* mProxy = nullptr;
};
