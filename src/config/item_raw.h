// Everything that a player can own, receive or pay with.
#pragma once

#include "config/item_columns.h"

struct item_refill_raw;

namespace protocol {
enum ITEM_TYPE : int;
enum ITEM_SUB_TYPE : int;
}  // namespace protocol

struct item_raw : Record<item_raw, item_columns> {
    // Returns the only item of this subtype; null if there are several or none.
    static item_raw* GetUniqueItem(protocol::ITEM_SUB_TYPE type);

    // Returns the item for a row of another table. Logs an error and returns null if there is none.
    static item_raw* GetRelateItem(protocol::ITEM_TYPE itemType, int relateId);
    static item_raw* GetShipItem(int shipId);
    static item_raw* GetAvatarItem(int avatarId);
    static item_raw* GetAvatarFrameItem(int avatarFrameId);

    item_refill_raw* ItemRefillRaw() const;  // null if the item isn't refilled automatically
    bool CanStack() const;
    std::string IconPath() const;
    std::string SmallIconPath() const;
    std::string IconPathAddD() const;
    std::string LocalizationName() const;
    std::string LocalizationDesc() const;
};
