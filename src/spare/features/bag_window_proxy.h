// For a view of the bag: the items of a tab, and opening them, with a warning when what is in a pack would not fit.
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

    UniversalItemList GetItems(const item_bag_raw& itemBagRaw);  // by their ids
    void UseItem(int cfgId, int amount);
    Event<> OnUpdateBagList;  // after a use

private:
    Task<> SendUse(int cfgId, int amount);
    void OnItemsChanged(const protocol::ItemChgNtfMsg& notice);

    UniversalBagService* mUniversalBagService = nullptr;
};
