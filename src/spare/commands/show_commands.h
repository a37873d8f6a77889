// What anybody may have shown without knowing the window:
//
//     MyFacade::GetInstance().SendCommand<ShowReceiveItemsWindowCommand>(items, ShowReceiveItemsWindowCommand::MERGE);
#pragma once

#include "spare/commands/my_facade.h"

// Items that the player has received: ships on the stage, then all card by card. The body is a CommonItemList, unless
// the type says otherwise.
class ShowReceiveItemsWindowCommand : public GameCommand {
public:
    static constexpr const char* SINGLE = "SINGLE";          // the body is one std::shared_ptr<CommonItemData>
    static constexpr const char* MERGE = "COMBINE";          // equal items are shown as one
    static constexpr const char* BUILD_SHIP = "BUILD_SHIP";  // the first ship comes without the opening

    void Execute(const Notification& notification) override;
};

// What the crew says at a chapter's first team. The body is the chapter, a const campaign_info_raw*.
class ShowCampaignDialogCommand : public GameCommand {
public:
    void Execute(const Notification& notification) override;
};

// Special actions have no story yet: whoever asks for the dialog of one goes on at once.
class ShowSpecialActionDialogCommand : public GameCommand {
public:
    void Execute(const Notification&) override {}
};
