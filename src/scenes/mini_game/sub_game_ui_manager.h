// The panels of the sailing puzzle.
#pragma once

#include "engine/scene/component.h"

namespace lobby {
class UI_SailGrid_Panels;
}

class SubGameUIManager : public Component {
public:
    static inline Ref<SubGameUIManager> instance;

    int level = 1;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    void FailOpen();
    void VictoryOpen();  // shows the victory, then starts the next level
    void VictoryOff();
    void FailOff();

    void OnRefreshBtn();
    void OnNextBtn();
    void OnRetryBtn();

private:
    void OnLoaded(lobby::UI_SailGrid_Panels* panels);
    void ShowLevel();

    Ref<lobby::UI_SailGrid_Panels> mPanels;
    int64_t mNextLevel = 0;  // timer that starts the next level
};
