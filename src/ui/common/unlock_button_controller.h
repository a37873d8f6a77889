// Connects a button to a function of the game that must be unlocked. Until then, the button is hidden, shows a lock or
// looks normal, and a tap shows the requirement.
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
    virtual void ShowTips() = 0;
};

struct UnlockButtonOptions {
    bool useRectCheckClick = false;             // while locked, the button's parent handles its taps
    bool isMarkedAsComingSoon = false;          // always locked
    Callback<void()> customRefreshButtonState;  // replaces SetVisible(true) for a button that is hidden while locked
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

    const pre_condition_raw* GetPreConditionRaw() const;  // null without a requirement
    std::string GetUnlockTips() const;
    static std::string GetUnlockTips(protocol::SystemFunctionType functionType);  // empty if the function is unlocked
    // Shows the requirement, or returns false if the function is unlocked.
    static bool TellIfLocked(protocol::SystemFunctionType functionType);

private:
    ui::Object* TapSource() const;
    void OnButtonClick(ui::EventContext& context);
    void OnSystemFunctionUnlock(protocol::SystemFunctionType functionType);
    void StopFollowing();
    bool IsSystemUnlocked() const;

    const protocol::SystemFunctionType mFunctionType;
    const UnlockButtonOptions mOptions;
    const system_unlock_raw* const mSystemUnlockRaw;  // null if the function is never locked
    Ref<ui::Component> mButton;
    std::vector<std::shared_ptr<IUnlockButtonExtraCheckInfo>> mExtraUnlockCheckInfos;
    bool mIsUnlock = true;
};
