// Data of a page's resource counters.
#pragma once

#include <list>
#include <memory>

#include "base/event.h"
#include "ui/framework/game_proxy.h"

class UniversalItemData;
struct page_resource_raw;

const page_resource_raw* FindPageResources(const std::string& url);  // null if the page shows no resources

struct ResItemModel {
    // Normal: the item does not refill over time; Limit: it is refilling; Full: it has reached its limit
    enum SelectedPage { Normal, Limit, Full };

    std::shared_ptr<UniversalItemData> Item;
    int64_t LastAmount = 0, CurrentAmount = 0;
    int ResLimit = 0;
    float ProgressValue = 0, ProgressMax = 0;
    std::string TitleText;
    SelectedPage ControllerValue = Normal;
    bool PlayChangedAnim = false;  // whether the number counts from LastAmount to CurrentAmount

    bool IsOperationPoint = false;               // whether the resource refills over time
    int64_t OperationPointRecoveryLeftTime = 0;  // seconds until the next refill
    int OperationPointUpdateTimerId = 0;

    std::string PageUrl;
    bool IsExtraResourceDisplay = false;  // if true, the counter has no button to get more
    bool IsNewAdd = false;                // added by AddResourceItem, not by the table page_resource
    bool IsDoomTower = false;
};

struct LobbyWindowResListViewModel {
    std::string PageUrl;
    std::list<ResItemModel> ResItemModels;  // in display order
};

class LobbyWindowResListProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    ~LobbyWindowResListProxy() override { ClearOperationPointTimers(); }
    void Init() override;

    Event<const std::list<ResItemModel>&> onResourceItemsInit;
    Event<const ResItemModel&> onResourceItemUpdate, onOperationPointUpdate;
    Event<> onRefreshItemList;  // raised when a resource was unlocked

    const std::string& PageUrl() const { return mViewModel.PageUrl; }
    void LoadResourceItems(std::string url, bool isExtraResourceDisplay);
    void AddResourceItem(int cfg, int64_t currentAmount, int limit, bool isExtraResourceDisplay);
    void SetResourceItem(int cfgId, bool playChangedAnim);
    ResItemModel* GetResItemModel(int itemId);  // null if the page does not show the item
    static bool IsItemUnlock(int itemId);

    void SetOperationPointItem(ResItemModel& model);
    static void SetRefillResItemControllerValue(ResItemModel& model);
    static void ClearOperationPointTimer(ResItemModel& model);
    void ClearOperationPointTimers();

private:
    LobbyWindowResListViewModel mViewModel;
};
