// The academy, where ships gain experience, even while the player is offline.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

class UITrainingView;

namespace lobby {
class UI_ShipTrain_Main;
}

class UIShipTrainingWindow : public NavigationWindowOf<lobby::UI_ShipTrain_Main>, public ICommonTopBar {
public:
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void OnTrainButtonClick();
    void UpateTrainHint();

    UITrainingView* mTrainingView = nullptr;
};
