// The team for an expedition level. SetData takes the level's row, a const novice_expedition_raw*.
#pragma once

#include "ui/formation/formation_window.h"

namespace lobby {
class UI_NewerExpedition_Formation_Main;
}

std::string KeyOfExpeditionTeam(const novice_expedition_raw& level);

// Asks the player whether to repeat a level without getting rewards.
inline constexpr const char* kVoyageBringsNothing = "LOC_VOYAGE_BRINGS_NOTHING";

class UIExpeditionFormaitonWindow : public WindowOf<lobby::UI_NewerExpedition_Formation_Main, UIFormationWindow> {
public:
    static void Show(const novice_expedition_raw& level);

    void SetData(std::any level) override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    Task<> StartBattle();

    const novice_expedition_raw* mExpeditionRaw = nullptr;
};
