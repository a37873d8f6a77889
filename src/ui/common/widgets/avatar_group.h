#pragma once

#include "protocol/player/player.pb.h"
#include "ui/common/UI_AvatarGroup_Layout.h"
#include "ui/common/UI_UserAvatarWithLv_Layout.h"

namespace common {

class UI_AvatarGroup : public UI_AvatarGroup_Layout {
public:
    // If allowTry is false, hides an expired frame of the avatar.
    void SetData(const protocol::IconInfo& icon, bool allowTry = false);
    const protocol::IconInfo& Icon() const { return mIconInfo; }

private:
    protocol::IconInfo mIconInfo;
};

class UI_UserAvatarWithLv : public UI_UserAvatarWithLv_Layout {
public:
    void SetData(const protocol::PlayerBriefInfo& player);
};

}  // namespace common
