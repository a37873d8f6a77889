// Checks clients' receipts. The goods of a valid receipt are granted in the next frame to the player who has ordered
// them, once for each purchase.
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

    // For the account server's threads, which must hold its lock. Returns the code of the answer. The date is in
    // seconds.
    int Check(const std::map<std::string, std::string>& form, int64_t now);

    void GrantChecked();  // called in every frame

private:
    World& mWorld;
    std::vector<std::string> mChecked;
};

}  // namespace sandbox
