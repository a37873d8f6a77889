// The number of unread fleet messages on the chat button.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

class ChatButtonRedPoint : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    int GetNum() override;
    void OnRegister() override;
    void OnRemove() override;

private:
    std::unique_ptr<Tracked> mListener;
};
