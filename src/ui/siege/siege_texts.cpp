/*
 * Formats numbers and ranks for the siege's windows; rank 2, for example, gets the icon rank_2.
 */
#include "ui/siege/siege_texts.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/loader.h"

std::string ShortNumber(double number) { return HotfixUtils::ToKiloOrMillion(number, 100'000, 1'000'000); }

void ShowSiegeRank(int rank, ui::Loader& icon, ui::Object& name) {
    icon.SetUrl(fmt::format("ui://Siege/rank_{}", rank));
    name.SetText(Loc("LOC_SIEGE_TIER", rank));
}
