// Ties a button to a function of the game that the player has to reach first: it is hidden, shows a lock or looks as
// always until then, and a tap tells what is missing.
//
//     mUnlocks.emplace_back(protocol::SysGacha, mMain->m_Button_Gacha);  // in OnShow
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/component.h"
#include "protocol/player/system_function.pb.h"

struct pre_condition_raw;
struct system_unlock_raw;

struct IUnlockButtonExtraCheckInfo {
    virtual ~IUnlockButtonExtraCheckInfo() = default;
    virtual bool IsUnlock() const = 0;
    virtual void ShowTips() = 0;  // tells the player what is missing
};

struct UnlockButtonOptions {
    bool useRectCheckClick = false;             // taps on a locked button are taken from its parent
    bool isMarkedAsComingSoon = false;          // locked whatever the player has reached
    Callback<void()> customRefreshButtonState;  // shows the unlocked button that was hidden
};

class UnlockButtonController : public Tracked {
public:
    UnlockButtonController(protocol::SystemFunctionType functionType, ui::Component* button,
                           UnlockButtonOptions options = {});

    void SetButton(ui::Component* button);
    ui::Component* Button() const { return mButton; }
    void AddExtraUnlockCheckInfo(std::shared_ptr<IUnlockButtonExtraCheckInfo> info) {
        mExtraUnlockCheckInfos.push_back(std::move(info));
    }

    void RefreshUnlockState();
    bool IsUnlock() const { return mIsUnlock; }  // as of the last refresh

    const pre_condition_raw* GetPreConditionRaw() const;  // what the player has to reach; null for nothing
    std::string GetUnlockTips() const;
    static std::string GetUnlockTips(protocol::SystemFunctionType functionType);  // empty when nothing locks it
    static bool TellIfLocked(protocol::SystemFunctionType functionType);  // what is missing; false once it is open

private:
    ui::Object* TapSource() const;
    void OnButtonClick(ui::EventContext& context);
    void OnSystemFunctionUnlock(protocol::SystemFunctionType functionType);
    void StopFollowing();
    bool IsSystemUnlocked() const;

    const protocol::SystemFunctionType mFunctionType;
    const UnlockButtonOptions mOptions;
    const system_unlock_raw* const mSystemUnlockRaw;  // null: it is never locked
    Ref<ui::Component> mButton;
    std::vector<std::shared_ptr<IUnlockButtonExtraCheckInfo>> mExtraUnlockCheckInfos;
    bool mIsUnlock = true;
};
