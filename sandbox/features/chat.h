/*
 * Lets other features put lines and fleet news into the chat and take players out of fleet
 * channels.
 */
#pragma once

#include <cstdint>
#include <string>

namespace sandbox {

struct Player;
class World;

void SayInChat(Player& player, int64_t channelId, const std::string& text);
void TellFleetOfSunkBoss(World& world, int fleetId, int difficulty);
int64_t ChannelOfFleet(int fleetId);
void LeaveFleetChannel(Player& player);

}  // namespace sandbox
