// Events that show how valuable the players acquired by adverts are.
#pragma once

#include <string>

namespace AdjustHelper {

void TrackOpenApp();  // call it only at the first start of the game
void TrackLogin();
void TrackCharacterCreated();
void TrackFinishTutorial(int tutorialId);  // call it for every tutorial; sends only the last one for newcomers
void TrackLevelUp(int level);              // call it for every level; sends only levels with a token
void TrackRevenue(double localizedPrice, const std::string& isoCurrencyCode, const std::string& transactionId);
void TrackAdRevenueEvent(const std::string& adUnitId, double revenue, const std::string& networkName,
                         const std::string& adUnitIdentifier, const std::string& placement);

}  // namespace AdjustHelper
