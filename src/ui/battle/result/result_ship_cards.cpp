/*
 * Builds the ship cards of a result window from a ship group and its battle records, and animates
 * the experience the ships gain. FillShipCards does the common part, and SetBattleData adds names
 * and the sunk state on top. AnimateExperience takes the cards that FillShipCards returned,
 * changes the ships at once and turns each into a Growth, and a single tween then drives them all.
 * The cards are raw pointers into the list, so the list must not be refilled while that tween
 * runs.
 */
#include "ui/battle/result/result_ship_cards.h"

#include "battle/rules/ship_group.h"
#include "battle/rules/ship_object.h"
#include "config/loc.h"
#include "config/ship_levelup_raw.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "ui/battle/UI_BattleResult_BattleData.h"
#include "ui/battle/UI_BattleResult_Shipcard_withData.h"
#include "ui/common/show_progress.h"

namespace {

using ShipCard = battle::UI_BattleResult_Shipcard_withData;
using ExpBars = battle::UI_BattleResult_RecieveExp;
using Figures = std::array<uint32_t, 3>;  // direct damage, damage taken, healing

// At this speed a gain of two levels takes 1.6 seconds.
constexpr float kLevelsPerSecond = 1.25f;

// No value means that the ship has no record, which differs from a record full of zeros: its card
// then gets no rows.
std::optional<Figures> FiguresOf(const ShipObject& ship, const BattleStatisticsInfo::TeamRecords& records) {
    const auto found = records.find(ship.ShipInBattleIndex());
    if (found == records.end()) return std::nullopt;
    const BattleStatisticsShipDamageRecord& done = found->second.ShipDamageInfo;
    return Figures{done.totalDirectDamage, done.totalTokenDamage, done.totalHealing};
}

void ShowFigures(ui::List& rows, const Figures& figures, const Figures& best) {
    // The index of a figure is also the page of its row, so the order in Figures must match the
    // layout's pages.
    for (size_t kind = 0; kind < figures.size(); ++kind) {
        auto& row = dynamic_cast<battle::UI_BattleResult_BattleData&>(*rows.AddItemFromPool());
        row.m_c1->SetSelectedIndex(static_cast<int>(kind));
        row.m_Numerical->SetText(Utils::ToThousand(figures[kind]));
        // The lower limit of 1 keeps the bar's maximum above zero when, for example, no ship
        // healed.
        ShowProgress(*row.m_Pre_Exp, figures[kind], std::max(best[kind], 1u));
    }
}

// Experience counts from the start of the current level: 150 of 600 gives 0.25. Without a next
// level, or with a threshold of 0, the share is 0, which also avoids a division by zero.
float ShareOfNextLevel(const ShipItemData& ship) {
    const ship_levelup_raw* next = ship.LevelRankAttribute().ShipNextLevelUpRaw;
    return next && next->exp > 0 ? static_cast<float>(ship.Exp()) / static_cast<float>(next->exp) : 0;
}

float LevelWithShare(const ShipItemData& ship) {
    return static_cast<float>(ship.LevelRankAttribute().Level()) + ShareOfNextLevel(ship);
}

// The inverse step of LevelWithShare: level 7.25 gives 25.
float PercentOfLevel(float level) { return (level - std::trunc(level)) * 100; }

void SetBars(ExpBars& bars, float running, float target) {
    bars.m_Cur_Exp->SetValue(running);
    bars.m_Pre_Exp->SetValue(target);
}

void ShowTopLevel(ExpBars& bars) {
    bars.m_c1->SetSelectedPage(ExpBars::Page_c1::top);
    SetBars(bars, 100, 100);
}

// Animates a ship's gain of levels on its card. For example, `start` 3.5 is halfway from level 3 to level 4.
struct Growth {
    ShipCard* card;
    float start, end;
    bool endsAtTop;
    // Grow leaves this field out, so it starts from `start`, which must therefore stay declared
    // before it.
    int shownLevel = static_cast<int>(start);

    float Duration() const { return (end - start) / kLevelsPerSecond; }

    // `time` is in seconds and is capped at this ship's own duration, so ships with a smaller gain
    // wait at their end while others go on. From 3.5 to 5.25 takes 1.4 seconds. After 0.8 seconds
    // the value is 4.5: level 4, the running bar at 50 and the target at 100. From level 5 on, the
    // target is 25.
    void Step(float time) {
        ExpBars& bars = *card->m_ShipExp;
        const float now = start + std::min(Duration(), time) * kLevelsPerSecond;
        const int level = static_cast<int>(now);
        const bool isLastLevel = level >= static_cast<int>(end);
        if (isLastLevel && endsAtTop) return ShowTopLevel(bars);
        // Plays the effect once per level reached. If a slow frame jumps over a level, it plays
        // once for both.
        if (shownLevel < level) {
            shownLevel = level;
            bars.m_LevelUp_2->Play();
            bars.m_c1->SetSelectedPage(ExpBars::Page_c1::levelled);
        }
        SetBars(bars, PercentOfLevel(now), isLastLevel ? PercentOfLevel(end) : 100);
        card->m_ShipCard->m_LvNumber->SetText(std::to_string(level));
    }

    // Writes the exact end values, whatever the last Step has shown.
    void Finish() const {
        card->m_ShipCard->m_LvNumber->SetText(std::to_string(static_cast<int>(end)));
        if (endsAtTop) ShowTopLevel(*card->m_ShipExp);
        else SetBars(*card->m_ShipExp, PercentOfLevel(end), PercentOfLevel(end));
    }
};

// The level must be read before AddExp, which changes the ship itself. Calling this twice for a
// card would add the experience twice.
Growth Grow(const ResultShipCard& entry, int addExp) {
    const float start = LevelWithShare(*entry.ship);
    entry.ship->AddExp(addExp);
    const Growth growth{entry.card, start, LevelWithShare(*entry.ship), entry.ship->LevelRankAttribute().IsLevelMax};
    ExpBars& bars = *entry.card->m_ShipExp;
    bars.m_Add_Exp->SetText(addExp > 0 ? Loc("LOC_BATTLE_RESULT_XP_TIP", addExp) : "");
    SetBars(bars, PercentOfLevel(start), PercentOfLevel(start));
    if (growth.endsAtTop) ShowTopLevel(bars);
    return growth;
}

}  // namespace

std::vector<ResultShipCard> FillShipCards(ui::List& list, const ShipGroup& group,
                                          const BattleStatisticsInfo::TeamRecords& records) {
    // The highest values are needed before the first card can be filled, hence two passes. Each
    // figure has its own maximum: (500, 0, 20) and (300, 80, 0) give (500, 80, 20).
    Figures best{};
    for (const ShipObject* ship : group.ShipObjectsOnBattleField())
        if (const auto figures = FiguresOf(*ship, records))
            std::ranges::transform(best, *figures, best.begin(), std::ranges::max);

    std::vector<ResultShipCard> cards;
    list.RemoveChildrenToPool();
    for (const ShipObject* ship : group.ShipObjectsOnBattleField()) {
        const std::shared_ptr<ShipItemData>& item = ship->Data().SharedItem();
        // Ships without an item get no card, so positions in the result may differ from those in
        // the group. Each entry therefore holds its card and ship together.
        if (!item) continue;
        auto& card = dynamic_cast<ShipCard&>(*list.AddItemFromPool());
        card.m_c1->SetSelectedPage(ship->SlotIndexOnBattleField == 0 ? ShipCard::Page_c1::first
                                                                     : ShipCard::Page_c1::other);
        card.m_ShipCard->SetCommonItemData(item);
        card.m_ShipCard->SetCommonItemTipsType(CommonItemTipsType::None);
        card.m_ShipExp->m_c1->SetSelectedPage(ExpBars::Page_c1::normal);
        card.m_ShipExp->m_Add_Exp->SetText("");  // not every battle gives experience
        SetBars(*card.m_ShipExp, ShareOfNextLevel(*item) * 100, ShareOfNextLevel(*item) * 100);
        // Cards come from a pool and may still hold the rows of an earlier battle.
        card.m_BattleData->RemoveChildrenToPool();
        if (const auto figures = FiguresOf(*ship, records)) ShowFigures(*card.m_BattleData, *figures, best);
        cards.push_back({&card, item});
    }
    return cards;
}

void SetBattleData(ui::List& list, const ShipGroup& group, const BattleStatisticsInfo::TeamRecords& records) {
    for (const auto& [card, ship] : FillShipCards(list, group, records)) {
        card->m_ShipName->SetText(ship->LocalizationName());
        card->m_c2->SetSelectedPage(ShipCard::Page_c2::boss_or_raid);
        card->m_c3->SetSelectedPage(group.IsShipAlive(ship->Id()) ? ShipCard::Page_c3::afloat
                                                                  : ShipCard::Page_c3::sunk);
    }
}

void AnimateExperience(const std::vector<ResultShipCard>& cards, int addExp, const Tracked& owner,
                       Callback<void()> onFinished) {
    // Shared by both callbacks, because the steps update `shownLevel` and the vector must outlive
    // this function.
    const auto growths = std::make_shared<std::vector<Growth>>();
    float longest = 0;
    for (const ResultShipCard& card : cards)
        longest = std::max(longest, growths->emplace_back(Grow(card, addExp)).Duration());
    const auto step = Guard(&owner, [growths](float time) {
        for (Growth& growth : *growths) growth.Step(time);
    });
    const auto finish = Guard(&owner, [growths, onFinished] {
        for (const Growth& growth : *growths) growth.Finish();
        onFinished();
    });
    // The value runs from 0 to `longest` in `longest` seconds, so each step receives the elapsed
    // time.
    TweenValue(0.0f, longest, longest, step).SetDelay(1.2f).SetTarget(&owner).OnComplete(finish);
}
