// A line of a chat channel: a player's message, or the server's broadcast about a player.
#pragma once

#include <memory>
#include <string>

#include "protocol/chat/chat.pb.h"

class CrewItemData;
class ShipItemData;

struct ChatMessage {
    struct BoardcastInfo {
        bool Init(const protocol::ChatBoardcastInfo& info);  // returns false if the broadcast's crew or ship is unknown
        bool SetContent();

        protocol::ChatBoardcastType Type = protocol::Equip16Lv;
        std::shared_ptr<CrewItemData> Crew;
        std::shared_ptr<ShipItemData> Ship;
        int FleetId = 0;
        int DefeatFleetBossLv = 0;
        std::string Name;     // the player's name, not escaped for markup
        std::string Content;  // markup for a rich text

        // Indices of the first and last character of the crew's or ship's name in the visible text; -1 without one.
        int CrewOrShipNameStrStarIndex = -1, CrewOrShipNameStrEndIndex = -1;
    };

    // Returns false if the message cannot be read, or is about an unknown crew or ship.
    bool InitFrom(const protocol::SpeakNtfMsg& speech);
    bool InitFrom(const protocol::ChatBoardcastNtfMsg& broadcast);

    int64_t ChannelId = 0;
    uint32_t Ts = 0;  // UTC seconds

    protocol::PlayerBriefInfo Player;
    protocol::SpeakType SpeakType = protocol::SpeakType_Txt;
    protocol::ChatMessage Content;

    bool IsBoardCast = false;
    BoardcastInfo Boardcast;
};
