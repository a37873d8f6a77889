// Which avatars and frames there are, which the player has and which he wears; and the request to wear another.
#pragma once

#include <vector>

#include "base/event.h"
#include "base/task.h"
#include "protocol/player/player.pb.h"
#include "ui/framework/while_shown.h"

struct avatar_info_raw;

struct ChoiceAvatarItem {
    static constexpr int AvatarFrameType = 300;  // all other types are groups of avatars

    bool IsFrame() const;

    const avatar_info_raw* AvatarInfoRaw = nullptr;
    bool IsUnlock = false, IsInUse = false;
    int64_t ExpireTimeStamp = 0;  // of a frame that he has
};

class ChoiceAvatarViewProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;

    void UpdateAvatarItems();
    Event<const std::vector<ChoiceAvatarItem>&> OnUpdateAvatarItemList;
    const std::vector<ChoiceAvatarItem>& AvatarItems() const { return mItems; }  // in the table's order
    static protocol::IconInfo LookWith(const ChoiceAvatarItem& item);            // his own, with this in its place

    // The marks move at once, and move back when the server refuses.
    void UseButtonClick(const ChoiceAvatarItem& item);
    void UnequipButtonClick();
    Event<> OnAvatarItemUpdate;                           // the marks have moved
    Event<> OnChangeIconUpdate, OnChangeIconFrameUpdate;  // they are settled

private:
    void MarkInUse(const protocol::IconInfo& look);
    Task<> Ask(protocol::IconInfo look, int avatarCfgId, int frameCfgId);

    std::vector<ChoiceAvatarItem> mItems;
};
