#pragma once

void OnLoginServerConnected();
void OnLobbyConnected();  // connects the services to the lobby and logs the player in
