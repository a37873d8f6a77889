// Where clients have their receipts checked. The goods of a valid one are granted with the next frame, once for each
// purchase, to who has ordered them.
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

    // For the account server's threads, with its lock: the code that it answers. The date is in seconds.
    int Check(const std::map<std::string, std::string>& form, int64_t now);

    void GrantChecked();  // in every frame

private:
    World& mWorld;
    std::vector<std::string> mChecked;
};

}  // namespace sandbox
