/*
 * Keeps the ids of the recipes that the player has used and combines them with the published
 * fusion activities to tell which recipes can be used now. Login fills the list of used recipes,
 * and each successful fusion adds to it. GetAvailableFusionList is computed anew on every call,
 * and the questions whether any recipe is available and whether a ship is needed are both answered
 * from it.
 */
#include "services/gacha/ship_fusion_service.h"

#include <algorithm>

#include "config/fusion_info_raw.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/activities/activity_service.h"
#include "services/gacha/fusion_data.h"
#include "services/service_manager.h"

namespace {

constexpr int kOnceOnlyRecipe = 1;

auto PublishedRecipes() {
    return ActivityService::GetOneActivityConfig<protocol::FusionActivityInfoConfigs>(protocol::AtFusion);
}

}  // namespace

void ShipFusionService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // ClearOnLogout does not empty this list, so it has to be emptied here. Otherwise the recipes
    // of an earlier login would still count as used.
    mShipFusionList.clear();
    for (const auto& fusion : answer.player_assets().ships().fusions()) mShipFusionList.push_back(fusion.fusion_id());
}

void ShipFusionService::ClearOnLogout() {
    SetToShowFusion(false, nullptr);
    mToldRecipes.clear();
}

void ShipFusionService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ShipFusionService::OnGetShipFusionAckMsg);
}

std::vector<fusion_info_raw*> ShipFusionService::GetAvailableFusionList() const {
    std::vector<fusion_info_raw*> offer;
    const auto published = PublishedRecipes();
    if (!published) return offer;
    for (const auto& entry : published->list()) {
        fusion_info_raw* recipe = fusion_info_raw::GetData(static_cast<int>(entry.fusion_id()));
        if (!recipe) {
            // insert reports true only for an id that was not in the set, so repeated calls raise
            // the event once for each recipe until logout clears the set. The set is mutable
            // because this method is const.
            if (mToldRecipes.insert(entry.fusion_id()).second) OnUnknownRecipe.Raise(entry.fusion_id());
            continue;
        }
        const ActivityInfo* activity = GetActivityInfo(recipe->id);
        if (activity && activity->IsValid() && IsUsable(*recipe)) offer.push_back(recipe);
    }
    return offer;
}

// If several activities offer the recipe, returns the last one.
ActivityInfo* ShipFusionService::GetActivityInfo(int fusionId) {
    // The loop does not stop at a match, so a later entry replaces an earlier one, even by null if
    // its activity is unknown.
    ActivityInfo* activity = nullptr;
    if (const auto published = PublishedRecipes())
        for (const auto& entry : published->list())
            if (static_cast<int>(entry.fusion_id()) == fusionId)
                activity = Service<ActivityService>().GetActivityInfo(static_cast<int>(entry.activity_id()));
    return activity;
}

bool ShipFusionService::IsUsable(const fusion_info_raw& recipe) const {
    // Only recipes of the once-only type are checked against the used ones. Any other type stays
    // usable however often its id is in the list.
    return recipe.type != kOnceOnlyRecipe || std::ranges::count(mShipFusionList, static_cast<uint32_t>(recipe.id)) == 0;
}

bool ShipFusionService::IsFusionNeedShip(int shipCfgId) const {
    FusionData needs;
    // The search stops at the first recipe that needs the ship, and `needs` is filled again for
    // each recipe.
    return std::ranges::any_of(GetAvailableFusionList(), [&](fusion_info_raw* recipe) {
        needs.SetFusionData(*recipe);
        return needs.IsFusionNeedShip(shipCfgId);
    });
}

void ShipFusionService::SetToShowFusion(bool isToShow, fusion_info_raw* fusionInfoRaw) {
    mIsToShowFusion = isToShow;
    mToShowFusion = fusionInfoRaw;
}

Reply<protocol::ShipFusionAckMsg> ShipFusionService::SendShipFusionReqMsg(int fusionId, int rootFusionId,
                                                                          const std::vector<int>& eatShipIds) {
    protocol::ShipFusionReqMsg request;
    request.set_fusion_id(fusionId);
    request.set_root_fusion_id(rootFusionId);
    for (const int shipId : eatShipIds) request.add_eat_ship_ids(shipId);
    return Send<protocol::ShipFusionAckMsg>(request);
}

void ShipFusionService::OnGetShipFusionAckMsg(const protocol::ShipFusionAckMsg& answer) {
    // The recipe is recorded before the event is raised, so listeners that ask for the available
    // recipes no longer get a once-only recipe just used. A repeatable recipe may be added several
    // times, which is harmless because only its presence is tested.
    if (answer.ret() == protocol::RcOk) mShipFusionList.push_back(answer.fusion_info().fusion_id());
    OnShipFusionAckMsg.Raise(answer);
}

SERVICE(ShipFusionService, 50)
