// The player's own name and icon.
#include "protocol/player/role.pb.h"
#include "sandbox/requests.h"

namespace sandbox {

void AddProfile(Requests& requests) {
    requests.Add<protocol::RoleRenameReqMsg>([](Player& player, const protocol::RoleRenameReqMsg& request) {
        protocol::RoleRenameAckMsg answer;
        if (request.name().empty()) answer.set_code(protocol::RcErr);
        else player.data.mutable_base_info()->mutable_role()->set_name(request.name());
        player.Send(answer);
    });
    requests.Add<protocol::RoleChgIconReqMsg>([](Player& player, const protocol::RoleChgIconReqMsg& request) {
        auto& icon = *player.data.mutable_base_info()->mutable_icon();
        icon.set_icon(request.icon_item_cfg_id());
        icon.mutable_icon_frame()->set_frame(request.avatar_frame_cfg_id());
        player.Send(protocol::RoleChgIconAckMsg());
    });
    requests.Add<protocol::RolePowerChgNtfMsg>([](Player& player, const protocol::RolePowerChgNtfMsg& notice) {
        auto& powers = *player.data.mutable_base_info()->mutable_role()->mutable_powers();
        powers.Resize(protocol::PowerType_ARRAYSIZE, 0);
        for (const auto& change : notice.role_powers()) powers.Set(change.power_type(), change.power());
    });
}

}  // namespace sandbox
