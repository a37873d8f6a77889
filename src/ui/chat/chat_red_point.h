// The badge of the chat button: the number of unread messages of the player's fleet.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

class ChatButtonRedPoint : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    int GetNum() override;
    void OnRegister() override;
    void OnRemove() override;

private:
    std::unique_ptr<Tracked> mListener;  // exists while the badge is registered
};
