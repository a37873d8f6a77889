/*
 * Turns the resource ids that page_resource lists for a page into a list of counter models, and
 * raises events with those models for a view to draw. LoadResourceItems replaces the list and then
 * runs SetResourceItem for each entry; a change in the bag runs SetResourceItem again for the
 * items it names. A resource that refills over time also gets a one-second loop that holds a
 * reference to its model, so loops must be stopped before their models are destroyed.
 */
#include "ui/lobby/lobby_window_res_list_proxy.h"

#include "config/item_refill_raw.h"
#include "config/localized_units.h"
#include "config/page_resource_raw.h"
#include "config/system_config.h"
#include "engine/ui/packages.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"

namespace {

std::string AmountOfLimit(int64_t amount, int limit) { return ShortAmount(amount) + " / " + ShortAmount(limit); }

}  // namespace

// Only the table's URLs are normalized here, so the caller must pass a URL that is already in
// normalized form. The first matching row wins.
const page_resource_raw* FindPageResources(const std::string& url) {
    for (const page_resource_raw* page : page_resource_raw::GetDataList())
        if (ui::Packages::Instance().NormalizeUrl(page->url) == url) return page;
    return nullptr;
}

void LobbyWindowResListProxy::Init() {
    Service<UniversalBagService>().onChangedItemRsp.Add(this, [this](const protocol::ItemChgNtfMsg& notice) {
        // The notice can name items that the page does not show; SetResourceItem finds no model
        // for them and returns.
        for (const auto& change : notice.count_change()) SetResourceItem(static_cast<int>(change.cfg_id()), true);
    });
    // Unlocking one of these systems changes which ids pass IsItemUnlock, so the list itself has
    // to be loaded again. The listeners of the event have to do that.
    Service<SystemUnlockService>().OnSystemFunctionUnlock.Add(this, [this](protocol::SystemFunctionType function) {
        if (function == protocol::SysPvpraid || function == protocol::SysFleet) onRefreshItemList.Raise();
    });
}

// Two item subtypes depend on a system being unlocked; other items count as unlocked as soon as
// they have a table row. An id without a row counts as locked, which keeps it out of the list.
bool LobbyWindowResListProxy::IsItemUnlock(int itemId) {
    const item_raw* item = item_raw::GetData(itemId);
    if (!item) return false;
    if (item->subtype == protocol::ItemSubRaidPoint)
        return Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysPvpraid);
    if (item->subtype == protocol::ItemSubLeviathanPoint)
        return Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysFleet);
    return true;
}

// The pointer stays valid while other entries are added, because std::list does not move its
// elements. It dangles once LoadResourceItems clears the list.
ResItemModel* LobbyWindowResListProxy::GetResItemModel(int itemId) {
    for (ResItemModel& model : mViewModel.ResItemModels)
        if (model.Item->CfgId() == itemId) return &model;
    return nullptr;
}

void LobbyWindowResListProxy::LoadResourceItems(std::string url, bool isExtraResourceDisplay) {
    mViewModel.PageUrl = std::move(url);
    // Must come before the clear: the loops refer to the models, and the timer ids needed to stop
    // them are stored there.
    ClearOperationPointTimers();
    auto& models = mViewModel.ResItemModels;
    models.clear();
    if (const page_resource_raw* page = FindPageResources(PageUrl()))
        for (const int id : isExtraResourceDisplay ? page->resouce_display2 : page->resouce_display)
            if (IsItemUnlock(id))
                models.push_back({.Item = std::make_shared<UniversalItemData>(id, 0),
                                  .PageUrl = PageUrl(),
                                  .IsExtraResourceDisplay = isExtraResourceDisplay});
    // Listeners get the complete list before the amounts are read, so counters can exist by the
    // time the single updates below arrive.
    onResourceItemsInit.Raise(models);
    // No animation on loading, as the amounts would otherwise count up from 0.
    for (const ResItemModel& model : models) SetResourceItem(model.Item->CfgId(), false);
}

void LobbyWindowResListProxy::AddResourceItem(int cfg, int64_t currentAmount, int limit, bool isExtraResourceDisplay) {
    ResItemModel* model = GetResItemModel(cfg);
    // Adding at the front leaves references to the other models intact, which their running loops
    // rely on.
    if (!model) model = &mViewModel.ResItemModels.emplace_front();
    model->Item = std::make_shared<UniversalItemData>(cfg, currentAmount);
    model->PageUrl = PageUrl();
    model->IsExtraResourceDisplay = isExtraResourceDisplay;
    model->IsNewAdd = true;
    model->CurrentAmount = currentAmount;
    model->ResLimit = limit;
    model->ControllerValue = ResItemModel::Normal;
    model->ProgressValue = static_cast<float>(currentAmount);
    model->ProgressMax = static_cast<float>(limit);
    // With a limit below 1 the text is the amount alone; otherwise amount and limit are joined by
    // a slash.
    model->TitleText = limit < 1 ? LongAmount(currentAmount) : AmountOfLimit(currentAmount, limit);
    onResourceItemUpdate.Raise(*model);
}

void LobbyWindowResListProxy::SetResourceItem(int cfgId, bool playChangedAnim) {
    ResItemModel* model = GetResItemModel(cfgId);
    const item_raw* item = item_raw::GetData(cfgId);
    if (!model || !item) return;
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    model->PlayChangedAnim = playChangedAnim;
    // Keeps the old amount for the animation: if the bag goes from 30 to 45, LastAmount becomes 30
    // and CurrentAmount 45.
    model->LastAmount = std::exchange(model->CurrentAmount, bag.GetItemAmount(cfgId));
    model->Item->Amount = model->CurrentAmount;
    const item_refill_raw* refill = item->refill_policy > 0 ? item->ItemRefillRaw() : nullptr;
    model->IsOperationPoint = refill && refill->refill_type == 0;

    model->ResLimit = bag.GetItemLimit(cfgId);
    // INT32_MAX means that the item has no limit. ProgressValue is then 0 and ProgressMax keeps
    // its earlier value.
    const bool hasLimit = model->ResLimit != INT32_MAX;
    if (hasLimit) model->ProgressMax = static_cast<float>(model->ResLimit);
    model->ProgressValue = hasLimit ? static_cast<float>(model->CurrentAmount) : 0;

    model->TitleText = ShortAmount(model->CurrentAmount);
    if (cfgId == SystemConfig::IronTwinsEntranceKeyItemType)
        model->TitleText += fmt::format(" / {}", SystemConfig::IronTwinsEntranceKeyRecoverNumber);
    if (cfgId == SystemConfig::DoomTowerSilverKeyItemType) {
        model->TitleText += fmt::format(" / {}", SystemConfig::DoomTowerKeyRecoverNumber);
        model->IsDoomTower = true;
    }
    SetRefillResItemControllerValue(*model);
    onResourceItemUpdate.Raise(*model);
    // Runs last because it replaces the title set above with amount and limit, and starts the loop
    // if one is needed.
    if (model->IsOperationPoint) SetOperationPointItem(*model);
}

// For refilling items, 80 of 100 selects Limit, while 100 or 130 of 100 selects Full.
void LobbyWindowResListProxy::SetRefillResItemControllerValue(ResItemModel& model) {
    if (model.Item->ItemType() != protocol::ITEM_TYPE_Refill) model.ControllerValue = ResItemModel::Normal;
    else model.ControllerValue = model.CurrentAmount < model.ResLimit ? ResItemModel::Limit : ResItemModel::Full;
}

// Updates the counter of a resource that refills over time, every second until the limit is reached.
void LobbyWindowResListProxy::SetOperationPointItem(ResItemModel& model) {
    model.CurrentAmount = Service<UniversalBagService>().Data().GetItemAmount(model.Item->CfgId());
    model.ProgressValue = static_cast<float>(model.CurrentAmount);
    model.TitleText = AmountOfLimit(model.CurrentAmount, model.ResLimit);
    SetRefillResItemControllerValue(model);
    // At the limit the loop ends. When the amount drops again, the bag's change notice leads back
    // here through SetResourceItem and starts a new loop.
    if (model.CurrentAmount >= model.ResLimit) {
        ClearOperationPointTimer(model);
    } else {
        model.OperationPointRecoveryLeftTime =
            Service<UniversalBagService>().Data().SecondsToNextRefill(*model.Item->ItemBaseData());
        // This method is also the loop's own callback, so the check for id 0 keeps each tick from
        // starting another loop.
        if (model.OperationPointUpdateTimerId == 0)
            model.OperationPointUpdateTimerId = TimeManager::Instance().DoLoop(
                1000, 1000, Guard(this, [this, &model] { SetOperationPointItem(model); }));
    }
    onOperationPointUpdate.Raise(model);
}

void LobbyWindowResListProxy::ClearOperationPointTimer(ResItemModel& model) {
    // Resetting the id to 0 makes repeated calls harmless and lets SetOperationPointItem start a
    // loop later.
    if (const int timer = std::exchange(model.OperationPointUpdateTimerId, 0))
        TimeManager::Instance().ClearTimer(timer);
}

void LobbyWindowResListProxy::ClearOperationPointTimers() {
    for (ResItemModel& model : mViewModel.ResItemModels) ClearOperationPointTimer(model);
}
