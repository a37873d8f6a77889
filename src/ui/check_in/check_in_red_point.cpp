/*
 * Shows the red point while the service has a check-in reward to claim, and checks again after a
 * successful claim. The handler captures this, so OnRemove has to take it off under the same key
 * that OnRegister used.
 */
#include "ui/check_in/check_in_red_point.h"

#include "protocol/activity/checkin_and_shop.pb.h"
#include "services/check_in/check_in_service.h"
#include "services/service_manager.h"

bool CheckInRewardRedPointController::GetVisible() {
    return Service<CheckInService>().IsHasAvaReceiveReward().isHasAvaReceiveReward;
}

void CheckInRewardRedPointController::OnRegister() {
    Service<CheckInService>().OnTakeCheckinAwardAckMsgRsp.Add(this,
                                                              [this](const protocol::TakeCheckinAwardAckMsg& answer) {
                                                                  if (answer.ret() == protocol::RcOk) Refresh();
                                                              });
}

void CheckInRewardRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<CheckInService>().OnTakeCheckinAwardAckMsgRsp.Remove(this);
}
