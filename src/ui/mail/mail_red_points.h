#pragma once

#include "ui/red_point/red_point_base_controller.h"

class MailButtonRedPointController : public RedPointBaseController {
public:
    explicit MailButtonRedPointController(int mailType, ui::Object* redPoint = nullptr)
        : RedPointBaseController(redPoint), mMailType(mailType) {}

    int GetNum() override;
    void OnRegister() override;
    void OnRemove() override;

private:
    int mMailType;
};

// Shown if the temporary bag has items that the player has not seen.
class TempBagRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};

// Shown if there are unread mails, or new items in the temporary bag.
class MailAndTempBagRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    void OnRegister() override;
};
