/*
 * Changes a player's name, avatar and frame, and keeps the stored look valid. The owned frames are
 * a list in the player's assets, while the look holds the avatar's id and a copy of the worn
 * frame, so a change to an owned frame must also reach that copy. Requests, granted items, stored
 * rows and loading all work on these same two places.
 */
#include "base/entries.h"
#include "base/text.h"
#include "config/avatar_info_raw.h"
#include "config/item_raw.h"
#include "config/role_init_raw.h"
#include "config/system_config.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/role.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/features/profile/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using AvatarFrame = protocol::IconInfo::IconFrameInfo;

protocol::IconInfo& LookOf(Player& player) { return *player.data.mutable_base_info()->mutable_icon(); }
auto& FramesOf(Player& player) { return *player.Assets().mutable_avatar_frame_infos()->mutable_icon_frames(); }

// Takes a rename card or, without one, money.
void Rename(Player& player, const protocol::RoleRenameReqMsg& request, protocol::RoleRenameAckMsg&) {
    const int length = Utf16Length(request.name());
    if (length < SystemConfig::UserNameMinLength || length > SystemConfig::UserNameMaxLength)
        Refuse(protocol::RcErr, "the name has {} characters", length);
    // The comparison is exact, so names that differ only in case count as different.
    for (Player* other : player.world.Players())
        if (other->Role().name() == request.name()) Refuse(protocol::RcNameDuplicate, "the name is taken");
    const Item card{SystemConfig::ChangeNameCardItemId};
    const Item money{SystemConfig::ChangeNameMoneyItemId, SystemConfig::ChangeNameMoneyNum};
    // Payment comes after the checks on length and duplicates. One card is enough, and money is
    // taken only when the player has none.
    Pay(player, {CountOf(player, card.id) > 0 ? card : money}, protocol::IcsRoleRenameReq);
    player.Role().set_name(request.name());
    Did(player, ChangedName{});
}

void WearAvatar(Player& player, uint32_t itemId) {
    const item_raw& item = RowOrRefuse<item_raw>(itemId, protocol::RcItemNotFound);
    if (item.type != protocol::ITEM_TYPE_Avatar || CountOf(player, itemId) == 0)
        Refuse(protocol::RcItemNotFound, "the player has no avatar {}", itemId);
    // The look stores the id of the avatar's own row, not that of the item that unlocks it.
    // DropUnknownLook relies on this.
    LookOf(player).set_icon(item.relate_id);
    Did(player, ChangedAvatar{});
}

void WearFrame(Player& player, uint32_t frameId) {
    const auto found = std::ranges::find(FramesOf(player), frameId, &AvatarFrame::frame);
    // A frame is already refused in the second in which it expires.
    if (found == FramesOf(player).end() || found->expired_time() <= NowInSeconds())
        Refuse(protocol::RcItemNotFound, "the player has no frame {}", frameId);
    *LookOf(player).mutable_icon_frame() = *found;
}

// Changes the player's avatar or frame, whichever the request contains. If it contains neither, removes the frame.
void ChangeLook(Player& player, const protocol::RoleChgIconReqMsg& request, protocol::RoleChgIconAckMsg&) {
    // A request with both ids changes both.
    if (request.icon_item_cfg_id() != 0) WearAvatar(player, request.icon_item_cfg_id());
    if (request.avatar_frame_cfg_id() != 0) WearFrame(player, request.avatar_frame_cfg_id());
    if (request.icon_item_cfg_id() == 0 && request.avatar_frame_cfg_id() == 0)
        LookOf(player).mutable_icon_frame()->Clear();
}

void NotePowers(Player& player, const protocol::RolePowerChgNtfMsg& notice) {
    auto& powers = *player.Role().mutable_powers();
    // The list is indexed by power type, so it needs its full length before Set. Types that the
    // notice leaves out keep their values.
    powers.Resize(protocol::PowerType_ARRAYSIZE, 0);
    for (const auto& change : notice.role_powers())
        if (protocol::PowerType_IsValid(change.power_type())) powers.Set(change.power_type(), change.power());
}

// Adds the item's term in seconds to the frame's remaining time. Without a term, the player keeps the frame forever.
void GrantFrame(Player& player, const item_raw& item, int64_t count) {
    const auto& row = RowOrRefuse<avatar_info_raw>(item.relate_id);
    AvatarFrame& frame =
        FindOrAddEntry(FramesOf(player), static_cast<uint32_t>(row.id), &AvatarFrame::frame, &AvatarFrame::set_frame);
    // An expired frame starts again from now: at time 1000, two items with a term of 100 extend an
    // end of 900 to 1200, but an end of 1500 to 1700.
    const int64_t end = std::max(frame.expired_time(), NowInSeconds()) + row.avatar_frame_term * count;
    // INT32_MAX stands for forever. The cap also keeps a permanent frame permanent when an item
    // with a term is added later.
    frame.set_expired_time(row.avatar_frame_term > 0 ? std::min<int64_t>(end, INT32_MAX) : INT32_MAX);
    // The worn frame is a copy, which would otherwise keep the old end.
    if (LookOf(player).icon_frame().frame() == frame.frame()) *LookOf(player).mutable_icon_frame() = frame;
    protocol::AwardAvatarFrameNtfMsg notice;
    *notice.mutable_icon_frame() = frame;
    player.Send(notice);
}

void WearFirstAvatar(Player& player) {
    LookOf(player).set_icon(Need(role_init_raw::RoleInitData(), "row of new players").avatar);
}

void DropUnknownLook(Player& player) {
    // Rows can disappear from the config between two sessions. An avatar is replaced, but a frame
    // is just taken off.
    if (IsRowGone<avatar_info_raw>(LookOf(player).icon())) WearFirstAvatar(player);
    const uint32_t frame = LookOf(player).icon_frame().frame();
    if (frame != 0 && IsRowGone<avatar_info_raw>(frame)) LookOf(player).mutable_icon_frame()->Clear();
    DropWhereRowIsGone<avatar_info_raw>(FramesOf(player), &AvatarFrame::frame);
}

void SetStoredLook(Player& player, const StoredRow& row) {
    // The column holds the id of an avatar row, not of an item, and ownership is not checked. Zero
    // or nothing leaves the avatar as it is.
    if (const int avatar = row.Number("avatar")) LookOf(player).set_icon(RowOrRefuse<avatar_info_raw>(avatar).id);
}

void SetStoredProfile(Player& player, const StoredRow& row) {
    // The items come first, because they may include the frame, and WearFrame refuses one that the
    // player does not own.
    Grant(player, ItemsOfText(row.Text("items")), protocol::IcsNone);
    if (const int frame = row.Number("frame")) WearFrame(player, frame);
}

GATHERED(Handlers& handlers) {
    handlers.Add(Rename);
    handlers.Add(ChangeLook);
    handlers.Add(NotePowers);
    handlers.itemTypes[protocol::ITEM_TYPE_AvatarFram] = GrantFrame;
    handlers.onNewPlayer.Add(WearFirstAvatar);
    handlers.onLoad.Add(DropUnknownLook);
    handlers.AddStoredRows("players", SetStoredLook);
    handlers.AddStoredRows("profile", SetStoredProfile);
}

}  // namespace
}  // namespace sandbox
