/*
 * Opens the window of a fleet once its details are known. ViewFleet gets them through WithDetails
 * and does not navigate if that fails.
 */
#include "ui/fleet/view_fleet.h"

#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/fleet/view_fleet_window.h"
#include "ui/framework/ui_window_manager.h"

Task<> ViewFleet(protocol::FleetInfo fleet) {
    const auto detailed = co_await WithDetails(fleet);
    if (detailed) UIWindowManager::Instance().NavToShowWindow<UIViewFleetWindow>(*detailed);
}

Task<std::optional<protocol::FleetInfo>> WithDetails(protocol::FleetInfo fleet) {
    // A fleet that already carries both parts is returned without a request.
    if (fleet.has_achievements() && fleet.has_activity_info()) co_return fleet;
    const auto answer = co_await AskServer(Service<FleetService>().SendQueryFleetDetailInfoReqMsg(fleet.id()));
    // An answer without a fleet is treated like an error, so callers never get a fleet with blank
    // details.
    if (!answer || !answer->has_fleet()) co_return std::nullopt;
    *fleet.mutable_achievements() = answer->fleet().achievements();
    *fleet.mutable_activity_info() = answer->fleet().activity_info();
    *fleet.mutable_setting() = answer->fleet().setting();
    co_return fleet;
}
