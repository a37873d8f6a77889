/*
 * Turns a pool's published rarities and weights into list rows of ships with their chances.
 * RefreshShipPreview separates featured ships from the others through GetRealRarityCount, while
 * ShowAllShipsOfGacha shows one undivided row per rarity entry. Both draw their rows with
 * ShowRarityRow. Chances are in hundredths of a per cent until they are shown, except
 * PreviewItem::prob, which is already in per cent.
 */
#include "ui/gacha/gacha_ship_rows.h"

#include <algorithm>

#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "engine/ui/scroll_pane.h"
#include "framework/assets/versions.h"
#include "items/ship_item_data.h"
#include "rules/gacha_odds.h"
#include "services/gacha/gacha_service.h"
#include "services/operator_data/resident_backstage_data.h"
#include "ui/common/items/button_utils.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window.h"
#include "ui/hangar/ship_info_window.h"
#include "ui/lobby/UI_Gacha_MainShip.h"
#include "ui/lobby/UI_Gacha_RarityRow.h"

namespace {

const GachaPoolShips& ShipsOfRarity(const protocol::GachaRarityInfoRaw& rarity) {
    return PublishedGachas().GetGachaPoolInfoRaws(rarity.gacha_pool_id());
}

// Sorts a copy, so the published order stays as it is. Entries of equal rarity keep their order.
std::vector<protocol::GachaRarityInfoRaw> RaritiesFromHighest(const protocol::GachaInfoRaw& gacha) {
    std::vector<protocol::GachaRarityInfoRaw> rarities(gacha.raritys().begin(), gacha.raritys().end());
    std::ranges::stable_sort(rarities, std::greater(), &protocol::GachaRarityInfoRaw::rarity);
    return rarities;
}

// Featured ships and the others share the rarity's chance, so each kind of row has its own
// function for its part.
float ChanceOfRow(const PreviewItem& row) {  // returns hundredths of a per cent
    return (row.isMain ? GetMainProb : GetProbWithoutMain)(row.rarity.prob(), ShipsOfRarity(row.rarity));
}

// Pages count from 0: rarity 1 gives page 0. Rarity 0 also gives page 0, and values above the
// highest rarity give the last page.
int PageOfRarity(uint32_t rarity) { return std::clamp<int>(rarity, 1, RarityChances::kHighestRarity) - 1; }

// Takes ships by value because it sorts them. The chance is in hundredths of a per cent: 250 is
// shown as 2.5%.
void ShowRarityRow(lobby::UI_Gacha_RarityRow& row, uint32_t rarity, float chance, GachaPoolShips ships, bool atBest) {
    row.m_Rarity->SetSelectedIndex(PageOfRarity(rarity));
    row.m_title->SetText(Format("{0} - {1:F1}%", Loc(fmt::format("LOC_RARITY_{}", rarity)), chance / 100));
    std::ranges::stable_sort(ships, {}, &protocol::GachaPoolInfoRaw::ship_id);
    CommonItemList cards;
    for (const auto* entry : ships)
        if (auto ship = ShipOnShow(entry->ship_id(), atBest)) cards.push_back(std::move(ship));
    FillItems(*row.m_ShipList, cards, ItemStyleType::ShipIndex);
    // The list must be resized first, because the row's height is computed from the list's new
    // height.
    row.m_ShipList->ResizeToFit();
    row.SetHeight(row.m_ShipList->Y() + row.m_ShipList->Height());
}

void ShowMainShipCard(lobby::UI_Gacha_MainShip& card, const PreviewItem& row) {
    const auto ship = ShipOnShow(row.item.ship_id(), true);
    // Also makes the card visible again when it is filled with a known ship after an unknown one.
    card.SetVisible(ship != nullptr);
    if (!ship) return;
    card.m_Rarity->SetSelectedIndex(PageOfRarity(row.rarity.rarity()));
    // Here the chance is already in per cent, so it is not divided by 100.
    card.m_title->SetText(Format("{0} - {1:F2}%", ship->LocalizationName(), row.prob));
    card.m_Poster->SetUrl(ship->ShipInfoRaw()->LargeIconPath());
    card.m_Picture->SetUrl(fmt::format("{}ShipGacha/{}_png", Versions::Instance().ImagesURL, row.item.ship_id()));
    card.m_Ship->SetCommonItemData(ship);
    UI_Button_Utils::ShowStars(*card.m_Ship->m_ShipStars, *card.m_Ship, ship->ShipInfoRaw()->rarity);
    card.onClick.Add(&card, [ship] { UIShipInfoWindow::Show(ship); });
}

}  // namespace

std::shared_ptr<ShipItemData> ShipOnShow(uint32_t shipCfgId, bool maxLevelAndRank) {
    ship_info_raw* kind = ship_info_raw::GetData(static_cast<int>(shipCfgId));
    return kind ? std::make_shared<ShipItemData>(kind, maxLevelAndRank) : nullptr;
}

const protocol::GachaInfoRaw& NeedGacha(uint32_t gachaId) {
    const protocol::GachaInfoRaw* gacha = PublishedGachas().GetGachaInfoRaw(gachaId);
    if (!gacha) throw std::logic_error(fmt::format("GachaInfoRaw not found: {}", gachaId));
    return *gacha;
}

// Adds a row for the other ships of each rarity entry, preceded by a featured row if the entry has
// a featured ship.
std::vector<PreviewItem> GetRealRarityCount(const protocol::GachaInfoRaw& gacha) {
    std::vector<PreviewItem> rows;
    for (const auto& rarity : RaritiesFromHighest(gacha)) {
        const GachaPoolShips& ships = ShipsOfRarity(rarity);
        const auto featured = std::ranges::find_if(ships, [](const auto* ship) { return ship->is_main() != 0; });
        // If a rarity is listed twice, only its first entry with a featured ship gets a featured
        // row.
        const bool hasMainRow = std::ranges::any_of(
            rows, [&](const PreviewItem& row) { return row.isMain && row.rarity.rarity() == rarity.rarity(); });
        if (featured != ships.end() && !hasMainRow) {
            // With a weight of 30 out of 120 and a rarity chance of 200, the share is 0.25 and the
            // result is 0.25 * 2 = 0.5 per cent.
            const float share = static_cast<float>((*featured)->weight()) / static_cast<float>(TotalWeight(ships));
            rows.push_back({rarity, true, **featured, share * (static_cast<float>(rarity.prob()) / 100)});
        }
        rows.push_back({rarity});
    }
    // Moves the featured rows to the front. The partition is stable, so both groups stay sorted
    // from the highest rarity.
    std::ranges::stable_partition(rows, &PreviewItem::isMain);
    return rows;
}

void RefreshShipPreview(ui::List& list, uint32_t gachaId, FeaturedShips featured) {
    std::vector<PreviewItem> rows = GetRealRarityCount(NeedGacha(gachaId));
    // Drops rows that cannot be drawn, such as the row of other ships when their part of the
    // chance is 0.
    std::erase_if(rows, [](const PreviewItem& row) { return ChanceOfRow(row) == 0; });
    const auto urlOf = Unguarded([=](int index) -> std::string {
        const bool isCard = rows[index].isMain && featured == FeaturedShips::AsCards;
        return isCard ? lobby::UI_Gacha_MainShip::kUrl : lobby::UI_Gacha_RarityRow::kUrl;
    });
    // Captures a copy of the rows, since the list may call this after the function has returned.
    // The type of the object, chosen by urlOf, tells whether to fill a card or a row.
    const auto fill = Unguarded([rows](int index, ui::Object& shown) {
        const PreviewItem& row = rows[index];
        if (auto* card = dynamic_cast<lobby::UI_Gacha_MainShip*>(&shown)) return ShowMainShipCard(*card, row);
        GachaPoolShips ships = ShipsOfRarity(row.rarity);
        // Keeps the featured ships in a featured row and the rest in an ordinary one, so that no
        // ship entry appears in both.
        std::erase_if(ships, [&](const auto* ship) { return (ship->is_main() != 0) != row.isMain; });
        auto& line = dynamic_cast<lobby::UI_Gacha_RarityRow&>(shown);
        line.m_Featured->SetVisible(row.isMain);
        ShowRarityRow(line, row.rarity.rarity(), ChanceOfRow(row), ships, false);
    });
    list.FillRows(static_cast<int>(rows.size()), urlOf, fill);
    list.GetScrollPane()->SetShareY(0);
}

void ShowAllShipsOfGacha(ui::List& list, const protocol::GachaInfoRaw& gacha) {
    list.Fill<lobby::UI_Gacha_RarityRow>(
        RaritiesFromHighest(gacha), [](lobby::UI_Gacha_RarityRow& row, const protocol::GachaRarityInfoRaw& rarity) {
            ShowRarityRow(row, rarity.rarity(), static_cast<float>(rarity.prob()), ShipsOfRarity(rarity), true);
        });
    list.GetScrollPane()->SetShareY(0);
}
