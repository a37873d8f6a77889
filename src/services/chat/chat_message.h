// A line of a chat channel: what a player has said, or what the server tells everybody of him.
#pragma once

#include <memory>
#include <string>

#include "protocol/chat/chat.pb.h"

class CrewItemData;
class ShipItemData;

struct ChatMessage {
    struct BoardcastInfo {
        bool Init(const protocol::ChatBoardcastInfo& info);  // false: the crew or ship that it is about is unknown
        bool SetContent();

        protocol::ChatBoardcastType Type = protocol::Equip16Lv;
        std::shared_ptr<CrewItemData> Crew;
        std::shared_ptr<ShipItemData> Ship;
        int FleetId = 0;
        int DefeatFleetBossLv = 0;
        std::string Name;     // of the player, as he spells it
        std::string Content;  // for a rich text

        // The first and the last character of the crew's or ship's name, among those that are seen; -1 without one.
        int CrewOrShipNameStrStarIndex = -1, CrewOrShipNameStrEndIndex = -1;
    };

    // False when there is nothing in it that could be shown.
    bool InitFrom(const protocol::SpeakNtfMsg& speech);
    bool InitFrom(const protocol::ChatBoardcastNtfMsg& broadcast);

    int64_t ChannelId = 0;
    uint32_t Ts = 0;  // seconds of the server's UTC clock

    protocol::PlayerBriefInfo Player;
    protocol::SpeakType SpeakType = protocol::SpeakType_Txt;
    protocol::ChatMessage Content;

    bool IsBoardCast = false;
    BoardcastInfo Boardcast;
};
