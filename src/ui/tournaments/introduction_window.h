// Explains how to earn points in a tournament.
#pragma once

#include "ui/framework/ui_window.h"

namespace protocol {
class TournamentActivityInfoConfig;
}

namespace lobby {
class UI_Tournament_Introduction_Main;
}

class UITournamentIntroductionMainWindow : public WindowOf<lobby::UI_Tournament_Introduction_Main> {
public:
    void SetData(std::any config) override;  // a shared_ptr<const protocol::TournamentActivityInfoConfig>

private:
    void Init() override;
};
