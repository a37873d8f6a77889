/*
 * Turns server messages into lines ready to show in the chat. Speech is parsed, cut to length and
 * given the name from the player's record, while a broadcast becomes localized text built from a
 * pattern for its type. A broadcast's crew or ship has to be set before the text is built, because
 * the text takes the item's name and stars from it. A false result means the line is only partly
 * filled and should be dropped.
 */
#include "services/chat/chat_message.h"

#include <algorithm>

#include "base/text.h"
#include "config/loc.h"
#include "framework/text/markup_text.h"
#include "framework/time_manager.h"
#include "items/crew_item_data.h"
#include "items/ship_item_data.h"

namespace {

constexpr const char* kStar = "ui://CommonRGBA/star00";
constexpr const char* kAscendedStar = "ui://CommonRGBA/star01";
constexpr int kStarSize = 24;

// Prevents a message with many lines from pushing all others off the screen.
std::string InOneLine(std::string_view text) {
    std::string line(text);
    // Bytes are compared as unsigned, because as signed char the bytes of non-ASCII UTF-8 letters
    // would be negative and turn into spaces.
    std::ranges::replace_if(
        line, [](unsigned char letter) { return letter < ' '; }, ' ');
    return line;
}

std::string PatternOf(protocol::ChatBoardcastType type) {
    // The key ends in the number of the type, so type 3 looks up LOC_CHAT_BOARDCAST_TYPE_3.
    return Loc(fmt::format("LOC_CHAT_BOARDCAST_TYPE_{}", static_cast<int>(type)));
}

void TellOfItem(ChatMessage::BoardcastInfo& info, const CommonItemData& item, const char* star, int stars) {
    const std::string pattern = PatternOf(info.Type), name = item.LocalizationName();
    info.Content =
        Format(pattern, Utils::EscapeMarkup(info.Name), name, Utils::GetImageText(star, kStarSize, kStarSize), stars);
    // Without {1} the pattern does not show the item's name, so the indices stay as they are.
    const size_t place = pattern.find("{1}");
    if (place == pattern.npos) return;
    // "*" stands for the image of the stars, which counts as one character in the indices below.
    const std::string before = Format(pattern.substr(0, place), info.Name, name, "*", stars);
    info.CrewOrShipNameStrStarIndex = Utf16Length(before);
    // If 8 UTF-16 units come before a name of 4, the name runs from 8 to 11, since the end index
    // is inclusive.
    info.CrewOrShipNameStrEndIndex = info.CrewOrShipNameStrStarIndex + Utf16Length(name) - 1;
}

}  // namespace

bool ChatMessage::InitFrom(const protocol::SpeakNtfMsg& speech) {
    IsBoardCast = false;
    Player = speech.who();
    ChannelId = speech.channel_id();
    Ts = speech.ts();
    SpeakType = speech.type();
    if (!Content.ParseFromString(speech.content())) return false;
    constexpr int kMostLetters = 500;  // limit of the chat's input field
    Content.set_txt(InOneLine(Utf16Start(Content.txt(), kMostLetters)));
    // Use the name from the player's record, because the sender can write any name into the content.
    Content.set_name(InOneLine(Player.role_info().name()));
    return true;
}

bool ChatMessage::InitFrom(const protocol::ChatBoardcastNtfMsg& broadcast) {
    IsBoardCast = true;
    Boardcast.Name = InOneLine(broadcast.name());
    Ts = static_cast<uint32_t>(ServerNow());
    return Boardcast.Init(broadcast.boardcast_info());
}

bool ChatMessage::BoardcastInfo::Init(const protocol::ChatBoardcastInfo& info) {
    Type = info.type();
    if (info.has_crew_info()) Crew = CrewItemData::FromServer(info.crew_info());
    else Ship = ShipItemData::FromServer(info.ship());
    FleetId = info.fleet_id();
    DefeatFleetBossLv = info.defeat_fleet_boss_lv();
    return SetContent();
}

bool ChatMessage::BoardcastInfo::SetContent() {
    switch (Type) {
        case protocol::Equip16Lv:
            if (!Crew) return false;
            TellOfItem(*this, *Crew, kStar, Crew->Star());
            break;
        case protocol::ShipRankUp:
        case protocol::ShipGet:
            if (!Ship) return false;
            TellOfItem(*this, *Ship, kStar, Ship->Star());
            break;
        case protocol::ShipAscenedUp:
            if (!Ship) return false;
            TellOfItem(*this, *Ship, kAscendedStar, Ship->AscensionLevel());
            break;
        case protocol::ChatFleet: Content = PatternOf(Type); break;
        case protocol::FleetBoss:
            Content = Format(PatternOf(Type), Loc(fmt::format("LOC_FLEET_BOSS_DIFFICULTY_NAME_{}", DefeatFleetBossLv)));
            break;
        // Other types leave Content as it is and still succeed, so their line is kept.
        default: break;
    }
    return true;
}
