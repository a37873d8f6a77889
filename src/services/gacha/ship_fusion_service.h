// Fusion recipes of running activities, except one-time recipes that the player has used.
#pragma once

#include <set>
#include <vector>

#include "services/lobby_session_service.h"

struct ActivityInfo;
struct fusion_info_raw;

namespace protocol {
class ShipFusionAckMsg;
}

class ShipFusionService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    std::vector<fusion_info_raw*> GetAvailableFusionList() const;
    Event<uint32_t> OnUnknownRecipe;  // raised once for each published recipe that is missing from the tables
    bool IsAvailableFusion() const { return !GetAvailableFusionList().empty(); }
    static ActivityInfo* GetActivityInfo(int fusionId);  // the activity that offers this recipe, or null
    bool IsFusionNeedShip(int shipCfgId) const;          // whether an available recipe requires this ship

    void SetToShowFusion(bool isToShow, fusion_info_raw* fusionInfoRaw);
    bool IsToShowFusion() const { return mIsToShowFusion && IsAvailableFusion(); }
    fusion_info_raw* GetToShowFusionInfoRaw() const { return mToShowFusion; }

    Reply<protocol::ShipFusionAckMsg> SendShipFusionReqMsg(int fusionId, int rootFusionId,
                                                           const std::vector<int>& eatShipIds);
    Event<const protocol::ShipFusionAckMsg&> OnShipFusionAckMsg;  // also raised for refusals

private:
    void RegisterResponseMessages() override;
    void OnGetShipFusionAckMsg(const protocol::ShipFusionAckMsg& answer);
    bool IsUsable(const fusion_info_raw& recipe) const;

    std::vector<uint32_t> mShipFusionList;    // the recipes that the player has used
    mutable std::set<uint32_t> mToldRecipes;  // recipes already reported as missing from the tables
    fusion_info_raw* mToShowFusion = nullptr;
    bool mIsToShowFusion = false;
};
