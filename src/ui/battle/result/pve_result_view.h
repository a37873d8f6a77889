// Fills the result window. Each time it is shown, it gets a new view, whose listeners and tasks end with it. Modes that
// differ in title, costs or counters derive from it in their own folders and register their class:
//
//     GATHERED(PveResultViews& views) { views.Add<CampaignResultView>(protocol::BattleModeCampaign); }
#pragma once

#include <map>
#include <optional>

#include "base/gathered.h"
#include "base/task.h"
#include "items/item_list.h"
#include "protocol/ship/ship.pb.h"
#include "ui/battle/result/pve_battle_result_window.h"
#include "ui/battle/result/result_ship_cards.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/list_transition_controller.h"

class MultiBattleService;
class PveBattleLevelInfo;
class ShipBagService;
class UniversalBagService;

namespace protocol {
class CrewSellAckMsg;
class TempBagSellItemAckMsg;
}  // namespace protocol

class UIPveBattleResultWindow::ViewImpl : public Tracked {
public:
    struct Rates {
        uint32_t ofThisLevel = 1, ofNextLevel = 1;
    };

    virtual ~ViewImpl() = default;

    void Init(UIPveBattleResultWindow& window);
    virtual void OnShow();
    virtual void OnHide();
    void OnDestroy();
    virtual void OnTimerUpdate();
    // Returns true by default, because the buttons already check the cost.
    virtual bool CheckEnergyEnough(bool /*isNext*/) { return true; }

    bool IsCountingDown() const { return mIsCountingDown; }  // whether the next battle of a series starts soon
    Task<> AskToStopSeries();

protected:
    virtual void InitServices();
    virtual void InitializeLevelTitle();
    virtual void SetModeController();
    virtual void ShowPvePassTime(bool isWin, const PveBattleLevelInfo& info);
    virtual Rates CheckSuperRaidRate() { return {}; }  // multipliers for the energy costs

    // --- Costs
    virtual void UpdateButtonsState();
    virtual void UpdateCostRes();
    virtual void ShowSupplyWindow();
    virtual void OnItemClick(ui::EventContext& context);

    virtual bool OffersBoosts() const;

    UIPveBattleResultWindow* mWindow = nullptr;
    battle::UI_Campaign_Result* mMain = nullptr;
    std::shared_ptr<PveBattleLevelInfo> mInfo;
    std::shared_ptr<CommonItemData> mCostRes;
    UniversalBagService* mBagService = nullptr;
    ShipBagService* mShipBagService = nullptr;
    MultiBattleService* mMultiBattleService = nullptr;

private:
    void InitButtonListeners();
    void RemoveButtonListeners();
    void UpdateDoubleXp();
    void UpdateExpGold();
    void UpdateRaidCard();
    void OnButtonDoubleExpClick();
    void OnButtonExpGoldClick();
    void OnButtonRaidCardBonusClick();
    void OnResChanged() { UpdateCostRes(); }
    void InitializeBattleResult();
    Task<> CheckShowLevelUpOnBattle2Tutorial();
    void TriggerBattleResultTutorial();

    // --- Ships and loot, in pve_result_gains.cpp
    void InitShipCard();
    void ShowShipCardList();
    Task<> ShowCampaignStar(int starCount);
    float GetExpBase(bool success) const;
    int ExperienceOfEachShip(bool isVictory);
    void AddExpToShip(int addExp, Callback<void()> onFinished);
    void ShowShipScrollDrop();
    void CollectDroppedItems(bool isPlayerWin);
    Task<> ShowRewardItems(bool isPlayerWin);
    void CreateItemView(const std::shared_ptr<CommonItemData>& item, int64_t count, ItemStyleType style,
                        bool isFirstWin);
    void OnCrewSellAckMsgRsp(const protocol::CrewSellAckMsg& answer);
    void OnTempBagSellItemAckMsgRsp(const protocol::TempBagSellItemAckMsg& answer, const CommonItemList& sold);
    CommonItemList AllLoot() const;
    void RemoveCrewReward(const std::shared_ptr<CommonItemData>& crew);

    // --- Between the battles of a series, in pve_result_series.cpp
    void UpdateMultiBattleResult();
    Task<> CountDownToNextBattle();
    void TryShowTempBagFullWarning();
    void OnMultiBattleEnd();

    std::optional<ListTransitionController> mReward02TransitionController;
    std::vector<ResultShipCard> mShipRootCards;
    CommonItemList mRewardItems, mFirstWinItems;
    std::vector<protocol::CrewInfo> mAutoSellCrewList;
    bool mIsCountingDown = false, mIsTimerPaused = false;
};

using PveResultView = UIPveBattleResultWindow::ViewImpl;

struct PveResultViews {
    template <class View>
    void Add(protocol::BattleModeType mode) {
        makers[mode] = []() -> std::unique_ptr<PveResultView> { return std::make_unique<View>(); };
    }

    std::map<protocol::BattleModeType, std::unique_ptr<PveResultView> (*)()> makers;
};
