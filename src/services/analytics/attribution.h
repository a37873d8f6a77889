// The few events by which the operators see what the players whom an advert has brought are worth.
#pragma once

#include <string>

namespace AdjustHelper {

void TrackOpenApp();  // for the first time
void TrackLogin();
void TrackCharacterCreated();
void TrackFinishTutorial(int tutorialId);  // of any; only the newcomer's last one counts
void TrackLevelUp(int level);              // of any; only those with a token count
void TrackRevenue(double localizedPrice, const std::string& isoCurrencyCode, const std::string& transactionId);
void TrackAdRevenueEvent(const std::string& adUnitId, double revenue, const std::string& networkName,
                         const std::string& adUnitIdentifier, const std::string& placement);

}  // namespace AdjustHelper
