/*
 * Sends craft requests for a view and hands the results back as events. OnCraftButtonClick doesn't
 * return the outcome: the answer comes through the forge service's event, which the constructor
 * subscribes to, and goes on to OnForgeSuccess unless it carries an error.
 */
#include "ui/forge/forge_window_proxy.h"

#include "config/forge_charm_info_raw.h"
#include "config/forge_info_raw.h"
#include "items/common_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/forge/forge_service.h"
#include "services/service_manager.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/ask_server.h"

ForgeWindowProxy::ForgeWindowProxy(std::string name)
    : ViewProxy(std::move(name)), mForgeService(Service<ForgeService>()) {
    mForgeService.OnCrewForgeAckMsgRsp.Add(this, &ForgeWindowProxy::OnCrewForgeAckMsgRsp);
}

// Passes on each change of the bag's items, so that listeners can refresh the charms' amounts.
void ForgeWindowProxy::RegisterMessageOnShow() {
    Listen(Service<UniversalBagService>().onChangedItemRsp,
           [this](const protocol::ItemChgNtfMsg& notice) { OnUpdateCharmList.Raise(notice); });
}

// Each range of stars has a charm's row of its own, whose id is the number of its tab.
Task<> ForgeWindowProxy::OnCraftButtonClick(ForgeCharmSlots charms, ForgeMaterialModel recipe, int craftTimes,
                                            int starType) {
    const auto coming = CommonItemData::CreateCommonItemData(recipe.forgeInfoRaw->show_item, craftTimes);
    if (!co_await PlayerRisksDeliveries({coming})) co_return;
    std::vector<uint32_t> charmIds;
    for (const auto& charm : charms)
        if (charm)
            charmIds.push_back(charm->charmInfoRaw->type_id == protocol::CfctStar ? starType : charm->charmInfoRaw->id);
    // The result is dropped and refusals are ignored here, because OnCrewForgeAckMsgRsp handles
    // the answer and shows its error.
    co_await AskServer(mForgeService.SendCrewForgeReqMsg(charmIds, recipe.forgeInfoRaw->id, craftTimes),
                       OnRefusal::Ignore);
}

// An answer whose error was shown in a message box goes no further, so listeners of OnForgeSuccess
// needn't check ret.
void ForgeWindowProxy::OnCrewForgeAckMsgRsp(const protocol::CrewForgeAckMsg& answer) {
    if (!CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::CrewForgeAckMsg>(answer.ret(), "LOC_ERROR"))
        OnForgeSuccess.Raise(answer);
}
