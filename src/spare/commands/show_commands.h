// Commands that open windows and dialogs, for code without access to them:
//
//     MyFacade::GetInstance().SendCommand<ShowReceiveItemsWindowCommand>(items, ShowReceiveItemsWindowCommand::MERGE);
#pragma once

#include "spare/commands/my_facade.h"

// Shows received ships on the stage, then all items as cards. The body is a CommonItemList, unless the type requires
// something else.
class ShowReceiveItemsWindowCommand : public GameCommand {
public:
    static constexpr const char* SINGLE = "SINGLE";          // the body is a single std::shared_ptr<CommonItemData>
    static constexpr const char* MERGE = "COMBINE";          // merges equal items
    static constexpr const char* BUILD_SHIP = "BUILD_SHIP";  // skips the opening animation for the first ship

    void Execute(const Notification& notification) override;
};

// Plays the crew's dialog at the beginning of a chapter. The body is the chapter, a const campaign_info_raw*.
class ShowCampaignDialogCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

// Special actions have no story yet, so this does nothing.
class ShowSpecialActionDialogCommand : public GameCommand {
public:
    void Execute(const Notification&) override {}
};
