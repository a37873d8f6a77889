/*
 * Composes the question asked before a sale and decides which crews deserve a warning.
 * PlayerSellsCrews separates the crews still installed on ships, since selling them also costs
 * their removal, then asks, then compares the removal price again. IsRareOrTrained is the single
 * test behind the warning, and ListOfPrecious turns the crews that pass it into text, which the
 * box for consumed ships shows too.
 */
#include "ui/crews/crew_sale_question.h"

#include <algorithm>

#include "config/loc.h"
#include "items/item_kinds.h"
#include "protocol/crew/crew_data.pb.h"
#include "ui/common/player_agrees.h"
#include "ui/common/prices/common_with_value_button_controller.h"
#include "ui/crews/crew_message_boxes.h"

namespace {

constexpr int kLegendary = 5;
constexpr int kMostNames = 3;

CrewList Those(CrewList crews, bool (*are)(const CrewItemData&)) {
    std::erase_if(crews, [=](const auto& crew) { return !are(*crew); });
    return crews;
}

std::string NameAndLevel(const CrewItemData& crew) {
    const std::string name = crew.LocalizationNameWrapColor();
    return crew.CrewInfo().lv() > 0 ? fmt::format("{} +{}", name, crew.CrewInfo().lv()) : name;
}

// Returns the best crews' names and the number of others.
std::string ListOf(CrewList crews) {
    // Rarity outweighs level: rarity 5 at level 0 comes before rarity 4 at level 9.
    std::ranges::sort(crews, std::greater(),
                      [](const auto& crew) { return std::pair(crew->Rarity(), crew->CrewInfo().lv()); });
    // The signed size matters: one crew gives -2 and no "others" line, where an unsigned
    // difference would wrap to a huge number. Five crews give three names and 2 others.
    const auto others = std::ssize(crews) - kMostNames;
    if (others > 0) crews.resize(kMostNames);
    std::string names;
    for (const auto& crew : crews) names += "\n" + NameAndLevel(*crew);
    return others > 0 ? names + "\n" + Loc("LOC_CREW_SELL_OTHERS", others) : names;
}

std::string QuestionFor(const CrewList& crews) {
    if (crews.size() == 1) return Loc("LOC_CREW_SELL_ONE", NameAndLevel(*crews[0]));
    return Loc("LOC_CREW_SELL_TIPS", crews.size()) + ListOfPrecious(crews);
}

}  // namespace

bool IsRareOrTrained(const CrewItemData& crew) {
    return crew.Rarity() >= kLegendary || crew.CrewInfo().lv() > 0 || crew.IsHasEnchant();
}

std::string ListOfPrecious(const CrewList& crews) {
    const CrewList precious = Those(crews, IsRareOrTrained);
    return precious.empty() ? "" : "\n\n" + Loc("LOC_CREW_SELL_PRECIOUS") + ListOf(precious);
}

Task<bool> PlayerSellsCrews(CrewList crews, std::shared_ptr<UniversalItemData> proceeds) {
    const CrewList serving = Those(crews, [](const CrewItemData& crew) { return crew.IsInstalled(); });
    const auto price = serving.empty() ? nullptr : PriceOfComingAshore(serving);
    // Stops before asking if the player can't afford the removal.
    if (price && CommonWithValueButtonController::TryShowResNotEnoughTips(price)) co_return false;
    std::string question = QuestionFor(crews);
    if (price) question += "\n\n" + Loc("LOC_CREW_SELL_SERVING", serving.size());
    // During free removal the price is 0, so the text still mentions the serving crews but no
    // cost.
    if (price && price->Amount > 0)
        question += " " + Loc("LOC_CREW_SELL_REMOVAL", price->Amount, price->LocalizationName());
    CommonMessageBoxData box;
    box.SetCostMessageBox("", question, proceeds, {}, {}, false, false).SetConfirmButtonLocText("LOC_CREW_SELL");
    if (!co_await PlayerAgrees(box)) co_return false;
    // The removal price may have changed while the box was open, so it is computed again and
    // compared with the amount the player saw.
    co_return !price || co_await PlayerStillPays(PriceOfComingAshore(serving), price->Amount);
}
