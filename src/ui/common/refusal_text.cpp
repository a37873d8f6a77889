/*
 * Translates the server's refusal codes into text keys. Codes that tell the player the same thing
 * share a key, and one code is also decided by the player's current fleet membership.
 */
#include "ui/common/refusal_text.h"

#include "config/localization_manager.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"

std::string RefusalText(protocol::RetCode code) {
    switch (code) {
        case protocol::RcActivityNotOpen:
        case protocol::RcActivityExpired:
        case protocol::RcFbstage:
        case protocol::RcJoinFleetNotOpen:
        case protocol::RcNationInvaildOpen:
        case protocol::RcNotOpen:
        case protocol::RcShopOpenTime:
        case protocol::RcSpecialActionNotOpen:
        case protocol::RcSuperRaidNotOpen:
        case protocol::RcTourClosed:
        case protocol::RcTourNotOpen: return "LOC_REFUSED_CLOSED";
        case protocol::RcFbbuildingSlot: return "LOC_SLOT_IS_USED";
        case protocol::RcFleetMemberNotFound:
            // The code alone does not tell whether the other member or the player has left. If the
            // player is still in a fleet, the member is missing; otherwise the text says that the
            // player is out.
            return Service<FleetService>().IsPlayerJoinFleet() ? "LOC_REFUSED_NO_MEMBER" : "LOC_FLEET_LEFT";
        case protocol::RcFleetApplyAlready: return "LOC_FLEET_APPLIED_TIPS";
        case protocol::RcFleetApplyNotFound: return "LOC_FLEET_APPLY_CANCEL_TIPS";
        case protocol::RcFleetDismissing: return "LOC_FLEET_CLOSED_TIPS";
        case protocol::RcFleetFull: return "LOC_FLEET_MEMBER_FULL";
        case protocol::RcJoinFleetCondition: return "LOC_REFUSED_CONDITION";
        case protocol::RcFleetNameAlready: return "LOC_FLEET_NAME_ALREADY";
        case protocol::RcFleetJoinAlready: return "LOC_IN_FLEET_TIPS";
        case protocol::RcFleetBossBattleTimeOut:
        case protocol::RcFleetBossDead: return "LOC_REFUSED_BOSS";
        case protocol::RcFleetAuthority: return "LOC_REFUSED_POSITION";
        // Codes without a case above get the general system error text, so a newly added code
        // still yields a result.
        default: return LocalizationManager::GetSystemErrorLoc(code);
    }
}
