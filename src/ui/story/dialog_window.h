// Plays a story dialog over all other screens.
#pragma once

#include <optional>

#include "base/task.h"
#include "framework/assets/asset_load_kit.h"
#include "ui/framework/ui_window.h"
#include "ui/story/dialog_background.h"
#include "ui/story/dialog_config.h"

namespace common {
class UI_Dialog_Main;
}

class UIDialogWindow : public WindowOf<common::UI_Dialog_Main> {
public:
    // The path is relative to Prefab/Dialog/ and includes the extension. onDialogEndCallback is called once, even if
    // loading fails, but not if other code hides the window. Test mode shows keys instead of texts.
    static void ShowDialog(AssetLoadKit& loader, const std::string& dialogConfigRelativePath, bool testMode,
                           Callback<void()> onDialogEndCallback, Callback<void(UIDialogWindow*)> onShowCallback = {});

    UIDialogWindow();

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnUpdate();
    void Clear();

    Task<> InitDialogAndStart(std::string path, bool testMode);
    Task<> SetStage();
    Task<> PlayDialogAction(DialogActionConfig action);
    Task<> Say(std::string key, std::string speakerKey);
    Task<> MoveCharacters(std::vector<DialogCharacterMove> moves);
    Task<> ChangeBackground(DialogBackgroundSetting setting);
    void ShowIllustration(const std::string& url);
    Task<> EndDialog();

    AssetLoadKit mAssetLoadKit;
    std::optional<CharacterConfigListAsset> mCharacters;  // a copy, because the asset may be released during the dialog
    Ref<DialogConfigAsset> mConfig;
    DialogBackgroundController mBackground;
    Callback<void()> mOnDialogEnd;
    int mCurrentBranchId = 0;
    float mBusyTimer = 0;
    bool mTestMode = false;
};
