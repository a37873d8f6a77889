/*
 * Chooses what simulated members say, from the stored rows of fleet_talk. LineOfFleet derives
 * speaker and text from the turn alone, so nothing has to be remembered between calls, and it
 * takes the text from WordsOfStranger.
 */
#include "sandbox/features/fleet/talk.h"

#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/profile/player_cards.h"

namespace sandbox {
namespace {

constexpr int kLanguageOfChinese = 1;  // index of the language in the fleets' settings
constexpr int kTurnsBetweenLines = 4;

}  // namespace

std::string WordsOfStranger(const Fleet& fleet, const std::string& occasion, uint64_t turn) {
    std::vector<std::string> words;
    const std::string language = fleet.info.setting().lang() == kLanguageOfChinese ? "chs" : "en";
    for (const StoredRow& row : ReadStoredRows("fleet_talk"))
        if (row.Text("occasion") == occasion) words.push_back(row.Text(language));
    // Rows repeat in a cycle: with 3 of them, turn 7 gives the one at index 1.
    return words.empty() ? "" : words[turn % words.size()];
}

std::optional<FleetLine> LineOfFleet(Player& listener, int64_t turn) {
    const Fleet* fleet = FleetOf(listener);
    if (!fleet || turn % kTurnsBetweenLines != 0) return std::nullopt;
    const auto count = static_cast<uint64_t>(turn / kTurnsBetweenLines);
    // Steps of 7 keep neighbours from speaking in order: among 10 members, the indexes are 0, 7,
    // 4, 1.
    const uint64_t id = fleet->members[count * 7 % fleet->members.size()].player_id();
    const std::string text = WordsOfStranger(*fleet, "chat", count);
    Player* speaker = listener.world.FindPlayer(id);
    // If the choice falls on a human player, the turn stays silent.
    if (text.empty() || (speaker && !IsStranger(*speaker))) return std::nullopt;
    if (speaker) return FleetLine{CardOf(*speaker).brief(), text};
    const auto card = CardOfExtra(listener.world, id);
    return card ? std::optional(FleetLine{card->brief(), text}) : std::nullopt;
}

}  // namespace sandbox
