// The players invited to the player's fleet.
#pragma once

#include <vector>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "services/profile/local_cache_service.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Invite_Page;
class UI_MemberItem;
}  // namespace lobby

class UIFleetMemberInvitationsView : public ViewOf<lobby::UI_Invite_Page> {
public:
    // The fleet is not used, since the request for invitations takes no fleet id. There is no flag
    // as for the applications: each call loads the list again.
    void SetFleet(const protocol::FleetInfo&) { RequestInviteList(); }
    void SearchInputBoxSubmit(const std::string& text);  // filters by the player's name

private:
    using Card = LocalCacheService::Card;

    Task<> RequestInviteList();
    void UpdateInviteList();
    void SetItem(lobby::UI_MemberItem& row, const Card& card);
    Task<> Cancel(Card card);

    // The last successfully loaded players, unfiltered. A failed request leaves them in place.
    std::vector<Card> mInvited;
    std::string mSearched;
};
