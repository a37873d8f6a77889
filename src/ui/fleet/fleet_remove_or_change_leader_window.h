/*
 * Declares a confirmation window with two modes, one for each public setter; both setters share
 * SetPlayerCard.
 */
#pragma once

#include <memory>

#include "base/task.h"
#include "ui/framework/ui_window.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_Remove_Panel_Transition;
}

class UIFleetRemoveOrChangeLeaderWindow : public WindowOf<lobby::UI_Remove_Panel_Transition> {
public:
    using Card = std::shared_ptr<PlayerCardInfoData>;

    void SetRemoveFleetMember(Card card) { SetPlayerCard(std::move(card), false); }
    void SetChangeLeader(Card card) { SetPlayerCard(std::move(card), true); }

private:
    void Init() override;
    void SetPlayerCard(Card card, bool changesLeader);
    Task<> OnConfirmButtonClick();

    /* Null until one of the setters has run, which must happen before the player can confirm. */
    Card mPlayerCardInfoData;
    bool mChangesLeader = false;
};
