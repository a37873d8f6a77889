/*
 * Builds the list of avatars and frames from the config table, marks which are owned and in use,
 * and sends changes of look to the server. UpdateAvatarItems fills mItems and must run before the
 * marks mean anything. Using or unequipping builds a full look from the worn one and passes it to
 * Ask, which marks it at once and then sets the marks again from the stored look.
 */
#include "ui/profile/choice_avatar_view_proxy.h"

#include "config/avatar_info_raw.h"
#include "config/item_raw.h"
#include "protocol/player/role.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"

namespace {

const protocol::IconInfo& WornLook() { return Service<UserService>().Data().UserInfo.icon(); }

}  // namespace

bool ChoiceAvatarItem::IsFrame() const { return AvatarInfoRaw->type == AvatarFrameType; }

void ChoiceAvatarViewProxy::UpdateAvatarItems() {
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    mItems.clear();
    for (const avatar_info_raw* row : avatar_info_raw::GetDataList()) {
        ChoiceAvatarItem& item = mItems.emplace_back(ChoiceAvatarItem{.AvatarInfoRaw = row});
        if (!item.IsFrame()) {
            // An avatar is owned through its bag item, so one without an item row stays locked.
            // Frames are looked up in the user service instead.
            const item_raw* inBag = item_raw::GetAvatarItem(row->id);
            item.IsUnlock = inBag && bag.GetItemAmount(inBag->id) > 0;
        } else if (item_raw::GetAvatarFrameItem(row->id)) {
            item.IsUnlock = Service<UserService>().IsPlayerAvatarFrameAvaliable(row->id);
            item.ExpireTimeStamp = Service<UserService>().GetAvatarFrameExpireTime(row->id);
        }
    }
    MarkInUse(WornLook());
    OnUpdateAvatarItemList.Raise(mItems);
}

void ChoiceAvatarViewProxy::MarkInUse(const protocol::IconInfo& look) {
    for (ChoiceAvatarItem& item : mItems) {
        const uint32_t id = item.AvatarInfoRaw->id;
        // A frame has to be available as well as worn, so one that has run out loses its mark even
        // if the look still names it.
        item.IsInUse = id == look.icon() ||
                       (id == look.icon_frame().frame() && Service<UserService>().IsPlayerAvatarFrameAvaliable(id));
    }
}

protocol::IconInfo ChoiceAvatarViewProxy::LookWith(const ChoiceAvatarItem& item) {
    // Works on a copy, so the half that isn't replaced keeps its current value and the stored look
    // is untouched.
    protocol::IconInfo look = WornLook();
    if (item.IsFrame()) {
        look.mutable_icon_frame()->set_frame(item.AvatarInfoRaw->id);
        look.mutable_icon_frame()->set_expired_time(static_cast<uint32_t>(item.ExpireTimeStamp));
    } else {
        look.set_icon(item.AvatarInfoRaw->id);
    }
    return look;
}

// For an avatar, the server expects the id of its item; for a frame, the id of the frame itself.
void ChoiceAvatarViewProxy::UseButtonClick(const ChoiceAvatarItem& item) {
    const int id = item.AvatarInfoRaw->id;
    // The id that doesn't apply is sent as 0. An avatar without an item row sends nothing.
    if (item.IsFrame()) Ask(LookWith(item), 0, id);
    else if (const item_raw* inBag = item_raw::GetAvatarItem(id)) Ask(LookWith(item), inBag->id, 0);
}

void ChoiceAvatarViewProxy::UnequipButtonClick() {
    protocol::IconInfo look = WornLook();
    // Clears the expiry along with the frame id; the avatar stays as it is.
    look.mutable_icon_frame()->Clear();
    Ask(look, 0, 0);
}

Task<> ChoiceAvatarViewProxy::Ask(protocol::IconInfo look, int avatarCfgId, int frameCfgId) {
    MarkInUse(look);
    OnAvatarItemUpdate.Raise();
    co_await AskServer(Service<UserService>().SendRoleChgIconReqMsg(look, avatarCfgId, frameCfgId));
    // Runs whatever the answer was. The marks are derived from the stored look again, so a refusal
    // needs no separate undo.
    MarkInUse(WornLook());
    OnAvatarItemUpdate.Raise();
    // Both events are raised whichever half changed, and after a refusal too, so listeners should
    // read the current look instead of assuming a change.
    OnChangeIconUpdate.Raise();
    OnChangeIconFrameUpdate.Raise();
}
