// Special actions have no story yet: whoever asks for the dialog of one goes on at once.
#pragma once

#include "framework/my_facade.h"

class ShowSpecialActionDialogCommand : public GameCommand {
public:
    void Execute(const Notification&) override {}
};
