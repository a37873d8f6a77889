/*
 * Works out a ship's attributes with the player's bonuses, and decides when to show red dots for
 * skills and ascension. Both attribute functions take the hall, raid rank and mastery bonuses from
 * PlayerBonusesOf, so a new source there must also be added to both formulas. The red dots combine
 * what the ship can still gain with the items in the bag. Results are computed anew on each call,
 * and nothing is stored here.
 */
#include "services/hangar/ship_hints.h"

#include <algorithm>

#include "config/raid_rank_info_raw.h"
#include "config/ship_ascend_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_kinds.h"
#include "config/skill_uprade_consume_raw.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/great_hall/hall_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

// Fix values are added as they are; Pct values are fractions, so 0.1 means 10 percent. The zeros
// make an absent source neutral.
struct PlayerBonuses {
    float hallFix = 0, hallPct = 0, raidPct = 0, masteryFix = 0, masteryPct = 0;
};

PlayerBonuses PlayerBonusesOf(const ShipItemData& ship, EnumShipInfoAttr attrType) {
    PlayerBonuses bonuses;
    const HallService& hall = Service<HallService>();
    const int color = ship.ShipInfoRaw()->color_type;
    bonuses.hallFix = hall.GetPlayerShipAttrFixedModifier(color, static_cast<int>(attrType));
    bonuses.hallPct = hall.GetPlayerShipAttrPercentModifier(color, static_cast<int>(attrType));
    const auto& card = Service<UserService>().PlayerCardInfo();
    // The player card, its raid rank and the ship's mastery can each be null; their bonuses then
    // stay 0.
    if (card && card->RaidRankInfoRaw) bonuses.raidPct = card->RaidRankInfoRaw->GetAttrPercentBonus(attrType);
    if (const ShipMasteryInfoData* mastery = ship.MasteryInfoData()) {
        bonuses.masteryFix = mastery->GetAttrFixedBonus(attrType);
        bonuses.masteryPct = mastery->GetAttrPercentBonus(attrType);
    }
    return bonuses;
}

}  // namespace

float GetPlayerShipTotalAttributeValue(const ShipItemData& ship, EnumShipInfoAttr attrType) {
    constexpr int kFixed = 0, kPercent = 1;
    const PlayerBonuses player = PlayerBonusesOf(ship, attrType);
    const CrewList* installed = Service<CrewService>().GetShipCrews(ship.Id());
    // A ship without crews gets an empty list, so the same calculation serves both cases.
    const CrewList crews = installed ? *installed : CrewList{};
    const std::vector<CrewSetInfo> sets = CrewItemData::GetSetInfos(crews);
    const float crewFix = CrewItemData::GetAttributeChange(attrType, kFixed, crews);
    const float crewPct = CrewItemData::GetAttributeChange(attrType, kPercent, crews);
    const float setFix = GetSetAttributeChange(attrType, kFixed, sets);
    const float setPct = GetSetAttributeChange(attrType, kPercent, sets);
    // Percentages are added together, not compounded, and apply only to the base value. With a
    // base of 100, crewPct 0.1, hallPct 0.2 and masteryFix 5, the result is 5 + 100 * 1.3 = 135.
    return player.masteryFix + player.hallFix + crewFix + setFix +
           ship.GetShipBaseAttribute(attrType) *
               (1 + crewPct + setPct + player.hallPct + player.raidPct + player.masteryPct);
}

// Covers only the hall, raid rank and mastery; crews and their sets are left out. Percentages are
// taken of refAttrValue, which the caller chooses.
float GetAdditionalAttrForUI(const ShipItemData& ship, EnumShipInfoAttr attrType, float refAttrValue,
                             bool isPercentValue) {
    const PlayerBonuses player = PlayerBonusesOf(ship, attrType);
    const auto shown = [=](float value) { return Utils::GetRoundToIntFloatValue(value, isPercentValue); };
    // Each part is rounded before the sum, so the result can differ from a rounded total: with
    // whole numbers, 1.4 + 1.4 gives 2, not 3.
    return shown(player.hallFix) + shown(player.masteryFix) + shown(player.hallPct * refAttrValue) +
           shown(player.raidPct * refAttrValue) + shown(player.masteryPct * refAttrValue);
}

int GetAvaSkillUpCount(const ShipItemData& ship) {
    int open = 0;
    for (const auto& skill : ship.Skills()) {
        const int upgrades = static_cast<int>(skill->SkillRawData()->skill_uprade.size());
        // Levels count from 1, so the highest is one above the number of upgrades. With 4
        // upgrades, level 1 leaves 4 and level 5 leaves 0. Skills that still need an ascension add
        // nothing.
        if (upgrades > 0 && !skill->NeedAscensionToUnlock()) open += upgrades - skill->Level() + 1;
    }
    return open;
}

bool IsShowSkillRedDot(const ShipItemData& ship) {
    if (GetAvaSkillUpCount(ship) == 0) return false;
    const skill_uprade_consume_raw* row = skill_uprade_consume_raw::GetData(ship.Rarity());
    // A single book of any listed kind is enough; the amount that an upgrade costs is not
    // compared. A rarity without a row shows no dot.
    return row && std::ranges::any_of(row->item_id, [](int id) {
               const UniversalItemData* book = Service<UniversalBagService>().Data().GetItem(id);
               return book && book->Amount > 0;
           });
}

bool IsShowAscendRedDot(const ShipItemData& ship) {
    const ship_info_raw& kind = *ship.ShipInfoRaw();
    // Ships of rarity 1 get no dot, and the ascension level must be below the rank: at rank 4, a
    // ship with ascension level 4 has to rank up first.
    const int level = ship.AscensionLevel();
    if (kind.rarity == 1 || level >= SystemConfig::MaximumRankLevel || level >= ship.LevelRankAttribute().Rank())
        return false;
    // Looks for the cost of the next step, so a ship at ascension level 2 needs the row for level
    // 3.
    const ship_ascend_raw* next = ship_ascend_raw::GetFirstDataIf([&](const ship_ascend_raw& row) {
        return row.ship_rarity == kind.rarity && row.ship_color == kind.color_type && row.ascend_level == level + 1;
    });
    // Without such a row there is no dot, and the null check must come first. Both items are
    // required, and having exactly the needed amount is enough.
    return next &&
           Service<UniversalBagService>().Data().GetItemAmount(next->consume_item1) >= next->consume_item1_num &&
           Service<UniversalBagService>().Data().GetItemAmount(next->consume_item2) >= next->consume_item2_num;
}

bool IsExpShip(const ShipItemData& ship) { return ShipType(ship.ShipInfoRaw()->ship_type) == ShipType::Exp; }
