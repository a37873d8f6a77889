#include "sandbox/requests.h"

namespace sandbox {

void AddHeartBeat(Requests& requests) {
    requests.Add<protocol::SyncTimestampReqMsg>(
        [](Connection& connection, const protocol::SyncTimestampReqMsg& request) {
            protocol::SyncTimestampAckMsg answer;
            answer.set_serial(request.serial());
            answer.set_timestamp(Now());
            connection.Send(answer);
        });
}

}  // namespace sandbox
