// Lets the leader edit the fleet's messages, conditions and language.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_FleetSetting_Panel;
class UI_FleetSetting_Panel_Transition;
}  // namespace lobby

class UIFleetSettingWindow : public WindowOf<lobby::UI_FleetSetting_Panel_Transition> {
public:
    using UIWindow::SetData;
    // Starts a new draft and discards the previous one.
    void SetData(const protocol::FleetInfo& fleet);

private:
    void Init() override;
    lobby::UI_FleetSetting_Panel& Panel() const;
    // Refers into mFleetInfo, so writing to the result changes the draft. Call it again after a
    // change of tab.
    std::string& WordsOfTab();
    void ShowWordsOfTab();
    void OnMessageInputChanged();
    void UpdateInputLimit(const std::string& text);
    void SetLanguage(int index);
    void OnShowLangSelect();
    void ChangeNameOrTag(bool changesName);
    void ShowPromoteWindow(bool isTips);
    void SaveSetting();
    Task<> OnSaveButtonClick();

    // The first is the draft, the second the state that SetData received, kept to tell whether
    // there is anything to save.
    protocol::FleetInfo mFleetInfo, mOriginalFleetInfo;
};
