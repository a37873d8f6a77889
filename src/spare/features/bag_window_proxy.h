// Lists the items of a bag's tab and opens them, with a warning if a pack's content wouldn't fit.
#pragma once

#include "base/event.h"
#include "base/task.h"
#include "items/item_list.h"
#include "ui/framework/game_proxy.h"

namespace protocol {
class ItemChgNtfMsg;
}

struct item_bag_raw;
class UniversalBagService;

class BagWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override { OnRegister(); }
    void OnRegister();
    void Show();
    void Hide();

    UniversalItemList GetItems(const item_bag_raw& itemBagRaw);  // sorted by CfgId
    void UseItem(int cfgId, int amount);
    Event<> OnUpdateBagList;

private:
    Task<> SendUse(int cfgId, int amount);
    void OnItemsChanged(const protocol::ItemChgNtfMsg& notice);

    UniversalBagService* mUniversalBagService = nullptr;
};
