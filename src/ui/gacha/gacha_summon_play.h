// Turns new ships into a show: the gacha scene's animations, then a ship's window or the cards of a ten summon. The
// ships are the player's before it begins. A scene without an animator shows them on the lobby's stage.
#pragma once

#include "base/singleton.h"
#include "base/task.h"
#include "items/item_list.h"
#include "ui/hangar/ship_info_window.h"

struct NewClaimShipsModel;

// A ship whose window is to follow her reveal.
struct ShipOut {
    ClaimShipFromType fromType = ClaimShipFromType::Gacha;
    std::shared_ptr<ShipItemData> ship, extraShip = nullptr;
    bool isExtraShip = false;                                  // the extra ship has had her turn
    std::shared_ptr<GachaItemModel> gachaItemModel = nullptr;  // without one he cannot summon again
    Callback<void()> onOneSummonClick = {};
    Callback<void()> onCompleted = {};  // the window is set up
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

    // The reveal and the window, in the way of this scene: for a ship that was fused or built.
    void Present(ShipOut out);
    void PlayShipOutAnim(ShipOut out);  // after her reveal
    Task<> PlayShipOut(ShipOut out);    // without an animator
    void OnShowTenResult(int gachaIndex, Callback<void()> onHide, Callback<void()> onCompleted,
                         NewClaimShipsModel newClaimShipsModel);

    static void DisableNationSceneCameraActive(bool disable);
    Task<> WaitingNationUnload(std::string nationScene);

private:
    static void ShowShipInfo(const ShipOut& out, bool isAnimated);
};

// Which cards of a ten summon are new or hide their colour, and which ships show themselves.
struct TenSummonPlan {
    std::vector<int> newOnes, hidden, revealed;
    int displayRarity = 1;  // what the show before the cards promises
};
TenSummonPlan PlanTenSummon(const GachaItemModel& pool, const CommonItemList& rewardItems,
                            std::vector<uint32_t> newUnlockShipCfgIds);
