/*
 * Helpers shared by the screens that show players, members or position icons.
 */
#pragma once

#include "ui/fleet/fleet_member_page_proxy.h"

namespace lobby {
class UI_MemberItem;
}

void SetPlayerOfRow(lobby::UI_MemberItem& row, const PlayerCardInfoData& card);
void SetMemberRow(lobby::UI_MemberItem& row, const FleetMemberPageModel::FleetMemberItemModel& member);

std::string FleetPositionIcon(int position);
