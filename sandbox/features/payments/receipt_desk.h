// Checks clients' receipts. In the next frame, the player who placed the order gets the goods, once for each purchase.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace sandbox {

class World;

class ReceiptDesk {
public:
    explicit ReceiptDesk(World& world) : mWorld(world) {}

    // Returns the response code for the client. Called while the account server's lock is held. `now` is in seconds.
    int Check(const std::map<std::string, std::string>& form, int64_t now);

    void GrantChecked();  // runs in every frame

private:
    World& mWorld;
    std::vector<std::string> mChecked;
};

}  // namespace sandbox
