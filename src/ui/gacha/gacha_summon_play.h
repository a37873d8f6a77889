// Presents new ships: plays the gacha scene's animation, then shows the ship's window, or cards after a summon of ten.
#pragma once

#include "base/singleton.h"
#include "base/task.h"
#include "items/item_list.h"
#include "ui/hangar/ship_info_window.h"

struct NewClaimShipsModel;

struct ShipOut {
    ClaimShipFromType fromType = ClaimShipFromType::Gacha;
    std::shared_ptr<ShipItemData> ship, extraShip = nullptr;
    bool isExtraShip = false;                                  // true while extraShip is presented instead of ship
    std::shared_ptr<GachaItemModel> gachaItemModel = nullptr;  // null hides the button for another summon
    Callback<void()> onOneSummonClick = {};
    Callback<void()> onCompleted = {};  // called when the window with the summoned ship opens
    bool isShipFusion = false;
    Callback<void()> onClose = {};
};

class GachaSummonPlay : public Singleton<GachaSummonPlay>, public Tracked {
public:
    using Ship = std::shared_ptr<ShipItemData>;
    using Pool = std::shared_ptr<GachaItemModel>;

    void PlayOneSummon(Ship ship, Ship extraShip, Pool gachaItemModel, Callback<void()> onOneSummonClick,
                       Callback<void()> onCompleted, Callback<void()> onClose);
    void PlayTenSummon(Pool gachaItemModel, CommonItemList rewardItems, std::vector<uint32_t> newUnlockShipCfgIds,
                       Callback<void()> onCompleted, Callback<void()> onHide);
    static void PlaySummonIdle(int bagIndex);

    void Present(ShipOut out);
    // First presents the extra ship, if there is one. Then opens the window with the new ship's details.
    void PlayShipOutAnim(ShipOut out);
    Task<> PlayShipOut(ShipOut out);
    void OnShowTenResult(int gachaIndex, Callback<void()> onHide, Callback<void()> onCompleted,
                         NewClaimShipsModel newClaimShipsModel);

    static void DisableNationSceneCameraActive(bool disable);
    Task<> WaitingNationUnload(std::string nationScene);

private:
    static void ShowShipInfo(const ShipOut& out, bool isAnimated);
};

// How to show the cards of a summon of ten. The vectors contain card indices.
struct TenSummonPlan {
    std::vector<int> newOnes, hidden, revealed;
    int displayRarity = 1;
};
TenSummonPlan PlanTenSummon(const GachaItemModel& pool, const CommonItemList& rewardItems,
                            std::vector<uint32_t> newUnlockShipCfgIds);
