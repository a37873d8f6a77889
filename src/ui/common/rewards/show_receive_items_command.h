// Shows items that the player has received: ships on the stage, then all card by card. Windows call ShipPresentation
// themselves; the command is for who has no window, such as a script:
//
//     MyFacade::GetInstance().SendCommand<ShowReceiveItemsWindowCommand>(items, ShowReceiveItemsWindowCommand::MERGE);
#pragma once

#include "framework/my_facade.h"

// The body is a CommonItemList, unless the type says otherwise.
class ShowReceiveItemsWindowCommand : public GameCommand {
public:
    static constexpr const char* SINGLE = "SINGLE";          // the body is one std::shared_ptr<CommonItemData>
    static constexpr const char* MERGE = "COMBINE";          // equal items are shown as one
    static constexpr const char* BUILD_SHIP = "BUILD_SHIP";  // the first ship comes without the opening

    void Execute(const Notification& notification) override;
};
