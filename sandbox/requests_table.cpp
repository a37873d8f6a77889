/*
 * Fills a Requests object by calling the features' functions in turn, passing the sandbox to those
 * that need it.
 */
#include "sandbox/requests.h"

namespace sandbox {

void AddActivities(Requests& requests);
void AddCustomData(Requests& requests);
void AddHeartBeat(Requests& requests);
void AddLogin(Requests& requests, Sandbox& sandbox);
void AddPlayerCards(Requests& requests, Sandbox& sandbox);
void AddProfile(Requests& requests);
void AddPromoCodes(Requests& requests);
void AddRaid(Requests& requests);

// Add assigns by message id, so a later feature would replace an earlier one's answer to the same
// request.
void AddRequests(Requests& requests, Sandbox& sandbox) {
    AddActivities(requests);
    AddCustomData(requests);
    AddHeartBeat(requests);
    AddLogin(requests, sandbox);
    AddPlayerCards(requests, sandbox);
    AddProfile(requests);
    AddPromoCodes(requests);
    AddRaid(requests);
}

}  // namespace sandbox
