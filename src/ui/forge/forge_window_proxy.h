// Turns what lies in the forge's slots into a request, and tells the window what came of it.
#pragma once

#include "base/task.h"
#include "ui/forge/forge_window_model.h"
#include "ui/framework/while_shown.h"

namespace protocol {
class CrewForgeAckMsg;
class ItemChgNtfMsg;
}  // namespace protocol

class ForgeService;

class ForgeWindowProxy : public ViewProxy {
public:
    explicit ForgeWindowProxy(std::string name);

    // The star type is the number of the chosen tab, from 1.
    Task<> OnCraftButtonClick(ForgeCharmSlots charms, ForgeMaterialModel recipe, int craftTimes, int starType);

    Event<const protocol::CrewForgeAckMsg&> OnForgeSuccess;
    Event<const protocol::ItemChgNtfMsg&> OnUpdateCharmList;  // any change of the bag

private:
    void RegisterMessageOnShow() override;
    void OnCrewForgeAckMsgRsp(const protocol::CrewForgeAckMsg& answer);

    ForgeService& mForgeService;
};
