#include "config/ship_blessing_level_raw.h"

#include "config/change_attributes_raw.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/ship_blessing_attrs_raw.h"

namespace {

// Calls visit for the bonuses of each level from 1 up to the given one.
template <class Visit>
void ForEachBundle(int blessingId, int level, Visit visit) {
    for (int i = 1; i <= level; ++i)
        if (const auto* row = ship_blessing_level_raw::GetData(blessingId * 100 + i))
            for (const int id : row->change_attrs)
                if (const auto* bundle = ship_blessing_attrs_raw::GetData(id)) visit(*bundle);
}

const change_attributes_raw* Change(int id) { return id > 0 ? change_attributes_raw::GetData(id) : nullptr; }

}  // namespace

std::string ship_blessing_level_raw::LocalizedDesc() const { return Loc<l_ship_skills_raw>(desc); }
std::string ship_blessing_level_raw::LocalizedDetailDesc() const { return Loc<l_ship_skills_raw>(detail_desc); }

std::map<int, float> ship_blessing_level_raw::GetTotalChangeAttrs(int blessingId, int level, int rarity) {
    std::map<int, float> total;
    if (blessingId == 0) return total;
    ForEachBundle(blessingId, level, [&](const ship_blessing_attrs_raw& bundle) {
        for (const int id : {bundle.CommonChangeAttrId(), bundle.GetExtraChangeAttrId(rarity)})
            if (const auto* change = Change(id)) total[change->attributes_id] += change->value;
    });
    return total;
}

float ship_blessing_level_raw::GetBlessingAttrAddition(EnumShipInfoAttr type, int blessingLvId, int rarity,
                                                       int valueType) {
    if (type > EnumShipInfoAttr::AIR_EVADE) return 0;
    const auto fits = [&](const change_attributes_raw& change) {
        return change.type == valueType && change.ShipAttrType() == type;
    };
    float sum = 0;
    ForEachBundle(blessingLvId / 100, blessingLvId % 100, [&](const ship_blessing_attrs_raw& bundle) {
        if (const auto* common = Change(bundle.CommonChangeAttrId())) {
            if (!fits(*common)) return;  // the extra change always affects the same attribute, so skip it too
            sum += common->value;
        }
        if (const auto* extra = Change(bundle.GetExtraChangeAttrId(rarity)); extra && fits(*extra)) sum += extra->value;
    });
    return sum;
}

float ship_blessing_level_raw::GetBlessingAttrPercentAddition(EnumShipInfoAttr type, int blessingLvId, int rarity) {
    return GetBlessingAttrAddition(type, blessingLvId, rarity, 1);
}
float ship_blessing_level_raw::GetBlessingAttrFixedAddition(EnumShipInfoAttr type, int blessingLvId, int rarity) {
    return GetBlessingAttrAddition(type, blessingLvId, rarity, 0);
}
