// Which recipes of fusion are on offer: those whose activity runs, but for the ones that were used their one time. The
// ships that a fusion takes and gives come and go by the notices of the ship bag.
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
    Event<uint32_t> OnUnknownRecipe;  // no table has what is published; once in each login
    bool IsAvailableFusion() const { return !GetAvailableFusionList().empty(); }
    static ActivityInfo* GetActivityInfo(int fusionId);  // or null
    bool IsFusionNeedShip(int shipCfgId) const;          // by a recipe on offer

    // The recipe that the portal is to open on when it shows again.
    void SetToShowFusion(bool isToShow, fusion_info_raw* fusionInfoRaw);
    bool IsToShowFusion() const { return mIsToShowFusion && IsAvailableFusion(); }
    fusion_info_raw* GetToShowFusionInfoRaw() const { return mToShowFusion; }

    Reply<protocol::ShipFusionAckMsg> SendShipFusionReqMsg(int fusionId, int rootFusionId,
                                                           const std::vector<int>& eatShipIds);
    Event<const protocol::ShipFusionAckMsg&> OnShipFusionAckMsg;  // refusals too

private:
    void RegisterResponseMessages() override;
    void OnGetShipFusionAckMsg(const protocol::ShipFusionAckMsg& answer);
    bool IsUsable(const fusion_info_raw& recipe) const;

    std::vector<uint32_t> mShipFusionList;    // the recipes that the player has used
    mutable std::set<uint32_t> mToldRecipes;  // that no table has
    fusion_info_raw* mToShowFusion = nullptr;
    bool mIsToShowFusion = false;
};
