// What the counters of a page show: which resources, how much of each, and how long until the next one refills.
#pragma once

#include <list>
#include <memory>

#include "base/event.h"
#include "ui/framework/game_proxy.h"

class UniversalItemData;
struct page_resource_raw;

const page_resource_raw* FindPageResources(const std::string& url);  // null for a page that shows none

struct ResItemModel {
    enum SelectedPage { Normal, Limit, Full };  // it does not refill; it is refilling; it has

    std::shared_ptr<UniversalItemData> Item;
    int64_t LastAmount = 0, CurrentAmount = 0;
    int ResLimit = 0;
    float ProgressValue = 0, ProgressMax = 0;
    std::string TitleText;
    SelectedPage ControllerValue = Normal;
    bool PlayChangedAnim = false;  // it counts from the last amount to the current one

    bool IsOperationPoint = false;               // it refills one by one
    int64_t OperationPointRecoveryLeftTime = 0;  // seconds
    int OperationPointUpdateTimerId = 0;

    std::string PageUrl;
    bool IsExtraResourceDisplay = false;  // there is no way to more of it
    bool IsNewAdd = false;                // by its window, not by the table
    bool IsDoomTower = false;
};

struct LobbyWindowResListViewModel {
    std::string PageUrl;
    std::list<ResItemModel> ResItemModels;  // from left to right
};

class LobbyWindowResListProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    ~LobbyWindowResListProxy() override { ClearOperationPointTimers(); }
    void Init() override;

    Event<const std::list<ResItemModel>&> onResourceItemsInit;
    Event<const ResItemModel&> onResourceItemUpdate, onOperationPointUpdate;
    Event<> onRefreshItemList;  // a resource was unlocked

    const std::string& PageUrl() const { return mViewModel.PageUrl; }
    void LoadResourceItems(std::string url, bool isExtraResourceDisplay);
    void AddResourceItem(int cfg, int64_t currentAmount, int limit, bool isExtraResourceDisplay);
    void SetResourceItem(int cfgId, bool playChangedAnim);  // as the bag has it now
    ResItemModel* GetResItemModel(int itemId);              // null when the page does not show it
    static bool IsItemUnlock(int itemId);

    void SetOperationPointItem(ResItemModel& model);
    static void SetRefillResItemControllerValue(ResItemModel& model);
    static void ClearOperationPointTimer(ResItemModel& model);
    void ClearOperationPointTimers();

private:
    LobbyWindowResListViewModel mViewModel;
};
