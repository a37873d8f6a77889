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

    // Checks a receipt and returns the code of the answer. The account server's threads use it, and must hold their
    // server's lock. The date is in seconds.
    int Check(const std::map<std::string, std::string>& form, int64_t now);

    void GrantChecked();  // grants the goods of checked receipts; runs in every frame

private:
    World& mWorld;
    std::vector<std::string> mChecked;
};

}  // namespace sandbox
