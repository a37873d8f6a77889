// Runs the guides that lead the player to a screen: the windows in the way close, the target opens, a button in it is
// pressed. What the player has not unlocked yet is told instead.
#pragma once

#include <string>

#include "base/singleton.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/jump/jump_target_config_data.h"

class UIWindow;

class JumpGuideController : public Singleton<JumpGuideController>, public Tracked {
public:
    void StartJump(const std::string& jumpConfigName, Callback<void(UIWindow*)> onJumpEnd = {});

    static void CloseWindowsInTheWay();  // of the lobby only its pages and the top bar stay

private:
    static void RunCommonJump(const CommonJumpData& jump, const Callback<void(UIWindow*)>& onJumpEnd);

    AssetLoadKit mAssetLoadKit;
};
