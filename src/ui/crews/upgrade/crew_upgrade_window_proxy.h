// Simulates the attempts at a crew's next level. The server has sent in advance how many will fail. The client deducts
// each attempt from the local bag, and reports them all after the success or when the player stops.
#pragma once

#include "services/crews/crew_service.h"
#include "ui/framework/while_shown.h"

class CrewEnchantItemData;
class UniversalBagService;

namespace protocol {
class ItemChgNtfMsg;
}  // namespace protocol

struct CrewUpgradeWindowModel {
    enum CrewUpgradeType {
        UPGRADE_ONCE = 0,
        MUST_UPGRADE_SUCCESS = 1,
        MUST_TO_LV_4 = 4,
        MUST_TO_LV_8 = 8,
        MUST_TO_LV_12 = 12,
        MUST_TO_LV_16 = 16
    };

    std::shared_ptr<CrewItemData> CurrCrew;  // stored and updated by CrewService
    std::shared_ptr<UniversalItemData> UpgradePrice;
    CrewUpgradeType CurrUpgradeType = MUST_UPGRADE_SUCCESS;
    int CurrLvUpgradeFailedTimes = 0;  // failures not yet reported to the server
    std::shared_ptr<CrewEnchantItemData> CurrSelectedEnchantItemData;
};

class CrewUpgradeWindowProxy : public ViewProxy {
public:
    using Type = CrewUpgradeWindowModel::CrewUpgradeType;

    explicit CrewUpgradeWindowProxy(std::string name);

    const std::shared_ptr<CrewItemData>& CurrCrew() const { return mModel.CurrCrew; }
    int Level() const;
    void SetCurrCrew(std::shared_ptr<CrewItemData> crew);
    Event<const std::shared_ptr<CrewItemData>&> OnCurrCrewUpdate;

    // --- Levels
    const std::shared_ptr<UniversalItemData>& UpgradePrice() const { return mModel.UpgradePrice; }
    void UpdateUpgradePrice();
    bool IsCostEnough(int attempts = 1) const;
    Type CrewUpgradeType() const { return mModel.CurrUpgradeType; }
    void SetCurrUpgradeType(Type type) { mModel.CurrUpgradeType = type; }

    bool UpgradeOnce();    // returns whether the attempt succeeds
    bool IsQuick() const;  // whether one request buys all levels
    Task<bool> SendUpgradeReq();
    void SendCancelUpgrade();

    bool IsCrewQuickLvUpUnlocked() const { return mCrewService.IsCrewQuickLvUpUnlocked(); }
    bool CrewQuickLvUpSelection() const { return mCrewService.CrewQuickLvUpSelection(); }
    void SetCrewQuickLvUpSelection(bool isSelected) { mCrewService.SetCrewQuickLvUpSelection(isSelected); }

    // --- Expertise
    void SetSelectedEnchantItem(std::shared_ptr<CrewEnchantItemData> book);
    Reply<protocol::CrewEnchantAckMsg> SendEnchant();

private:
    void RegisterMessageOnShow() override;

    int LeftFailTimes() const;
    void Charge(int attempts, protocol::ItemChgSource source);
    bool UpgradeOnceWhenInNormalLvUpMode();
    bool UpgradeOnceWhenInQuickLvUpMode();

    void OnUniversalBagChangedItemRsp(const protocol::ItemChgNtfMsg& notice);

    CrewUpgradeWindowModel mModel;
    CrewService& mCrewService;
    UniversalBagService& mUniversalBagService;
};
