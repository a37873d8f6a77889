/*
 * Turns a limited-time activity into the remaining time, icon path and name to display; a drop
 * fever's type decides how its param is read.
 */
#include "ui/special_action/operator_offers.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "framework/assets/asset_paths.h"
#include "protocol/operator_data/event_config.pb.h"
#include "services/activities/activity_info.h"
#include "ui/crews/crew_texts.h"

namespace {

enum DropFever { OfSet = 1, OfNation = 5 };

}  // namespace

std::string OfferEndsIn(const ActivityInfo& activity) { return HotfixUtils::TimeToLocString(activity.EndLeftTime()); }

std::string IconOfDropFever(const protocol::ActivityCrewConfig& fever) {
    // Type 5 with param 3 gives "Nation_3"; other types give just "3".
    const std::string file = (fever.type() == OfNation ? "Nation_" : "") + std::to_string(fever.param());
    return GlobalDefine::UI_CREW_SET_ICON_PATH + file;
}

std::string NameOfDropFever(const protocol::ActivityCrewConfig& fever) {
    const int param = static_cast<int>(fever.param());
    // A type that is neither a set nor a nation gets an empty name.
    if (fever.type() == OfSet) return CrewSetName(param);
    return fever.type() == OfNation ? Loc("LOC_DROP_FEVER_TIPS", CrewNationName(param)) : "";
}
