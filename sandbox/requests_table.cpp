#include "sandbox/requests.h"

namespace sandbox {

void AddCustomData(Requests& requests);
void AddHeartBeat(Requests& requests);
void AddLogin(Requests& requests, Sandbox& sandbox);

void AddRequests(Requests& requests, Sandbox& sandbox) {
    AddCustomData(requests);
    AddHeartBeat(requests);
    AddLogin(requests, sandbox);
}

}  // namespace sandbox
