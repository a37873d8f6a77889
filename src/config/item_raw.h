// Everything that a player can hold, receive or pay with.
#pragma once

#include "config/item_columns.h"

struct item_refill_raw;

namespace protocol {
enum ITEM_TYPE : int;
enum ITEM_SUB_TYPE : int;
}  // namespace protocol

struct item_raw : Record<item_raw, item_columns> {
    // The one item of this kind; null when there are several or none.
    static item_raw* GetUniqueItem(protocol::ITEM_SUB_TYPE type);

    // The item that stands for a row of another table. Logs an error and gives null when there is none.
    static item_raw* GetRelateItem(protocol::ITEM_TYPE itemType, int relateId);
    static item_raw* GetShipItem(int shipId);
    static item_raw* GetAvatarItem(int avatarId);
    static item_raw* GetAvatarFrameItem(int avatarFrameId);

    item_refill_raw* ItemRefillRaw() const;  // null for what does not refill
    bool CanStack() const;
    std::string IconPath() const;
    std::string SmallIconPath() const;
    std::string IconPathAddD() const;
    std::string LocalizationName() const;
    std::string LocalizationDesc() const;
};
