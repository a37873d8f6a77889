// Events that show how valuable the players acquired by adverts are.
#pragma once

#include <string>

namespace AdjustHelper {

void TrackOpenApp();  // call it only at the first start of the game
void TrackLogin();
void TrackCharacterCreated();
// Call it for every tutorial; only reports the last one of the newcomers' tutorials.
void TrackFinishTutorial(int tutorialId);
void TrackLevelUp(int level);  // call it for every level; only reports levels listed in the settings
void TrackRevenue(double localizedPrice, const std::string& isoCurrencyCode, const std::string& transactionId);
void TrackAdRevenueEvent(const std::string& adUnitId, double revenue, const std::string& networkName,
                         const std::string& adUnitIdentifier, const std::string& placement);

}  // namespace AdjustHelper
