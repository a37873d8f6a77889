/*
 * Declares the window that sets up a series of battles. It holds the team, level and slot limit
 * from SetInfo until the player starts the series or edits the queue.
 */
#pragma once

#include "ui/formation/formation_model.h"
#include "ui/framework/ui_window.h"

class BattleFormationViewProxy;
struct BusyIndicator;

namespace lobby {
class UI_MultiBattleMain_Transition;
}

class UIMultiBattleSettingWindow : public WindowOf<lobby::UI_MultiBattleMain_Transition> {
public:
    // --- Call in this order after opening
    void SetInfo(protocol::BattleModeType modeType, int maxBattleNumber, int maxSlots,
                 FormationSlots playerShipFormation, MultiBattleService::Level levelRawData);
    void SetMultiBattleMaxLimit(int maxLimit);
    void SetProxy(BattleFormationViewProxy& proxy);
    Callback<void(bool)> OnSuperRaidSelectionChanged;

private:
    void Init() override;
    void OnHide() override;
    void OnStartClick();
    void OnStartAnswer(protocol::RetCode code);
    void OnEditQueueClick();

    MultiBattleService* mMultiBattleService = nullptr;
    int mCurrentMaxFormationSlot = 0;
    FormationSlots mCurrentPlayerFormationInfo;
    MultiBattleService::Level mCurrentLevelRawData;
    Ref<BattleFormationViewProxy> mProxy;
    // Non-null from the start request until its answer.
    std::shared_ptr<BusyIndicator> mStarting;
    // Becomes true only on a successful answer; while it is false, hiding the window cancels the
    // series.
    bool mHasBegun = false;
};
