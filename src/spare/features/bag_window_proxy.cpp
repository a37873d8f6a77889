/*
 * Lists bag items through the bag service, asks the server to use them and shows what the player
 * gained. UseItem checks the storage limit for resource packs and then calls SendUse, directly or
 * after a confirmation. The result arrives as a change notification in OnItemsChanged, which is
 * subscribed only between Show and Hide. OnRegister must run first, because the other methods use
 * the service pointer it fetches.
 */
#include "spare/features/bag_window_proxy.h"

#include <algorithm>

#include "config/item_bag_raw.h"
#include "config/loc.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"

void BagWindowProxy::OnRegister() {
    mUniversalBagService = ServiceManager::Instance().GetService<UniversalBagService>();
}

void BagWindowProxy::Show() { mUniversalBagService->onChangedItemRsp.Add(this, &BagWindowProxy::OnItemsChanged); }

void BagWindowProxy::Hide() { mUniversalBagService->onChangedItemRsp.Remove(this); }

UniversalItemList BagWindowProxy::GetItems(const item_bag_raw& itemBagRaw) {
    UniversalItemList items = mUniversalBagService->Data().GetItemsByTab(itemBagRaw.id);
    std::ranges::sort(items, {}, &UniversalItemData::CfgId);
    return items;
}

void BagWindowProxy::UseItem(int cfgId, int amount) {
    const item_raw& item = Need(item_raw::GetData(cfgId), "item to use");
    if (item.type != protocol::ITEM_TYPE_ResPkg) return void(SendUse(cfgId, amount));
    UniversalBagData& bag = mUniversalBagService->Data();
    const int content = item.p2 * amount;
    // With 90 held, a limit of 100 and a content of 20, the overflow is 10, so the player is asked
    // first. With 100 held, the overflow is 20, the whole content: nothing would fit, and no
    // request is sent.
    const int64_t overflow = bag.GetItemAmount(item.p1) + content - bag.GetItemLimit(item.p1);
    if (overflow <= 0) return void(SendUse(cfgId, amount));
    if (overflow >= content)
        return UIToast::ShowMessage(Loc("LOC_ITEM_FULL_TIPS", UniversalItemData(item.p1, 0).LocalizationName()));
    CommonMessageBoxData box;
    box.SetLocId("LOC_RES_SUPPLY_TITLE", "LOC_RES_SUPPLY_TIPS", CommonMessageBoxType::ConfirmOkAndCancel,
                 Guard(this, [this, cfgId, amount] { SendUse(cfgId, amount); }));
    // SetLocId isn't given the overflow, so the text with this number is set here, before the box
    // is shown.
    box.Message = Loc("LOC_RES_SUPPLY_TIPS", overflow);
    box.Show();
}

Task<> BagWindowProxy::SendUse(int cfgId, int amount) {
    co_await AskServer(mUniversalBagService->SendItemUseReqMsg(cfgId, amount, protocol::IcsPkgUsing));
}

void BagWindowProxy::OnItemsChanged(const protocol::ItemChgNtfMsg& notice) {
    // Changes from other sources also arrive here, but must neither stop the wait nor open the
    // window.
    if (notice.source() != protocol::IcsPkgUsing) return;
    Tasks::Instance().StopAllOf(*this);  // stop waiting for the answer, because this notification replaces it
    CommonItemList gained;
    // Negative changes, such as a used-up pack, are no gains and stay out of the window.
    for (const auto& change : notice.count_change())
        if (change.change() > 0)
            gained.push_back(CommonItemData::CreateCommonItemData(static_cast<int>(change.cfg_id()), change.change()));
    UIClaimItemsWindow::Show(std::move(gained));
    OnUpdateBagList.Raise();
}
