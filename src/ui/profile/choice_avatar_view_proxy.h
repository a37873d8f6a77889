// The avatars and frames, with marks for owned and used ones.
#pragma once

#include <vector>

#include "base/event.h"
#include "base/task.h"
#include "protocol/player/player.pb.h"
#include "ui/framework/while_shown.h"

struct avatar_info_raw;

struct ChoiceAvatarItem {
    static constexpr int AvatarFrameType = 300;

    bool IsFrame() const;

    const avatar_info_raw* AvatarInfoRaw = nullptr;
    bool IsUnlock = false, IsInUse = false;
    int64_t ExpireTimeStamp = 0;  // only set for an owned frame
};

class ChoiceAvatarViewProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;

    void UpdateAvatarItems();
    Event<const std::vector<ChoiceAvatarItem>&> OnUpdateAvatarItemList;
    const std::vector<ChoiceAvatarItem>& AvatarItems() const { return mItems; }
    // Returns the player's current avatar and frame, with one of them replaced by this item.
    static protocol::IconInfo LookWith(const ChoiceAvatarItem& item);

    // Marks the item as used immediately, and restores the previous marks if the server refuses.
    void UseButtonClick(const ChoiceAvatarItem& item);
    void UnequipButtonClick();
    Event<> OnAvatarItemUpdate;
    Event<> OnChangeIconUpdate, OnChangeIconFrameUpdate;  // raised when the server has answered

private:
    void MarkInUse(const protocol::IconInfo& look);
    Task<> Ask(protocol::IconInfo look, int avatarCfgId, int frameCfgId);

    std::vector<ChoiceAvatarItem> mItems;
};
