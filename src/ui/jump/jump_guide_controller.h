// Guides that lead the player to a screen: they close windows in the way, open the target, and press a button in it.
#pragma once

#include <string>

#include "base/singleton.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/jump/jump_target_config_data.h"

class UIWindow;

class JumpGuideController : public Singleton<JumpGuideController>, public Tracked {
public:
    void StartJump(const std::string& jumpConfigName, Callback<void(UIWindow*)> onJumpEnd = {});

    static void CloseWindowsInTheWay();  // closes all pop-ups, but neither the current page nor the top bar

private:
    static void RunCommonJump(const CommonJumpData& jump, const Callback<void(UIWindow*)>& onJumpEnd);

    AssetLoadKit mAssetLoadKit;
};
