#include "protocol/player/connection.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void TellTime(Guest&, const protocol::SyncTimestampReqMsg& request, protocol::SyncTimestampAckMsg& answer) {
    answer.set_serial(request.serial());
    answer.set_timestamp(Now());
}

GATHERED(Handlers& handlers) { handlers.Add(TellTime); }

}  // namespace
}  // namespace sandbox
