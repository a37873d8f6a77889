// What begins when a connection stands.
#pragma once

void OnLoginServerConnected();
void OnLobbyConnected();  // binds the services to the lobby and logs the player in
