/*
 * Shows the great hall's upgrade lines as a list, beside a panel with either the player's raid
 * rank or the levels of the selected line. OnShow rebuilds the line data, then draws the list, the
 * rank panel and the colour icons from it and the services. A click on a line switches the panel,
 * and a second click on the same line returns to the rank. A successful upgrade answer changes the
 * stored line in place and redraws what depends on it.
 */
#include "ui/great_hall/great_hall_window.h"

#include "config/hall_ui_raw.h"
#include "config/hall_upgrade_raw.h"
#include "config/loc.h"
#include "config/raid_rank_info_raw.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "protocol/player/great_hall.pb.h"
#include "services/great_hall/hall_service.h"
#include "services/profile/player_card_info_data.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/great_hall/hall_tier_window.h"
#include "ui/great_hall/hall_upgrade_window.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_GreatHall_AttrInfo_Item.h"
#include "ui/lobby/UI_GreatHall_Item.h"
#include "ui/lobby/UI_GreatHall_Main.h"
#include "ui/lobby/UI_ShipColorIcon_greathall.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/raid/rank_bonuses.h"

namespace {

constexpr int kShipColors[] = {1, 2, 3, 4};

void ShowHallLevel(lobby::UI_GreatHall_AttrInfo_Item& item, const HallUpgradeItemData& line,
                   const hall_upgrade_raw& row) {
    // The cost can be null, in which case the icon and the number are cleared.
    const auto cost = line.GetConsumeItem(row);
    item.m_LevelTitle->SetText(Loc("LOC_LVL", row.upgrade_level));
    item.m_AttrBonusNum->SetText(line.GetBonusStr(row.upgrade_level));
    item.m_icon->SetUrl(cost ? cost->SmallIconPath() : "");
    item.m_ConsumeNum->SetText(cost ? Utils::ToThousand(cost->Amount) : "");
    // The comparison serves as the page index: 1 for the row of the line's current level, 0 for
    // the others.
    item.m_c1->SetSelectedIndex(row.upgrade_level == line.Level);
}

}  // namespace

LobbyCommonTopBar UIGreatHallWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_GREAT_HALL_TITLE", Guard(this, &UIGreatHallWindow::Back));
}

std::string UIGreatHallWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UIGreatHallWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_AttrItemList->onItemClick.Add(this, &UIGreatHallWindow::OnUpgradeItemClick);
    mMain->m_GreatHall_AttrInfo_Panel->m_n35->onClick.Add(this, &UIGreatHallWindow::OnUpgradeButtonClick);
    const auto showRanks = [] { UIWindowManager::Instance().ShowWindow<UIGreatHallTierWindow>(); };
    mMain->m_GreatHall_RankPanel->m_Button_I->onClick.Add(this, showRanks);
    mMain->m_GreatHall_AttrInfo_Panel->m_icon->onClick.Add(this, showRanks);
    mMain->m_background->Load();
    UILobbyTopBarWindow::RegisterShowInfo(Url(),
                                          [] { UIWindowManager::Instance().ShowWindow<UIHelpGreatHallWindow>(); });
}

void UIGreatHallWindow::OnShow() {
    UINavigationWindow::OnShow();
    // Upgrades are confirmed by a message from the service, so the lines change in
    // OnHallUpgradeAckMsg and not when the upgrade window opens.
    Listen(Service<HallService>().OnHallUpgradeAckMsgRsp, &UIGreatHallWindow::OnHallUpgradeAckMsg);
    SetItemData();
    ShowLines();
    SetRankInfo();
    SetColorIcons();
}

void UIGreatHallWindow::SetItemData() {
    const HallService& hall = Service<HallService>();
    // The selection points into mHallItemDataList, so it must be dropped before the list is
    // cleared and refilled, or it would dangle. Showing the window therefore starts without a
    // selection.
    mCurrentUpgradeItem = nullptr;
    mHallItemDataList.clear();
    for (const hall_ui_raw* row : hall_ui_raw::GetDataList())
        mHallItemDataList.emplace_back().SetData(*row, hall.GetUpgradeData(row->upgrade_id));
}

void UIGreatHallWindow::SetColorIcons() {
    using Icon = lobby::UI_ShipColorIcon_greathall;
    mMain->m_ColorList->Fill<Icon>(kShipColors, [](Icon& icon, const int& color) {
        icon.m_ShipColorIcon->SetUrl(fmt::format("{}{}", GlobalDefine::UI_SHIP_COLOR_PATH, color));
        icon.m_ShipColorName->SetText(Loc(fmt::format("LOC_SHIP_COLOR_{}", color)));
    });
}

void UIGreatHallWindow::ShowLines() {
    int totalLevel = 0;
    for (const HallUpgradeItemData& line : mHallItemDataList) totalLevel += line.Level;
    mMain->m_title->SetText(Loc("LOC_GREAT_HALL_TOTAL_LV", totalLevel));

    using Card = lobby::UI_GreatHall_Item;
    ui::List& cards = *mMain->m_AttrItemList;
    cards.Fill<Card>(mHallItemDataList,
                     [](Card& card, const HallUpgradeItemData& line) { ShowHallLine(card, line, line.Level); });
    // Subtracting the start of the vector turns the selected pointer into an index: the third line
    // gives 2. Without a selection the index is -1.
    cards.SetSelectedIndex(mCurrentUpgradeItem ? static_cast<int>(mCurrentUpgradeItem - mHallItemDataList.data()) : -1);
}

void UIGreatHallWindow::SetRankInfo() {
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::rank);
    lobby::UI_GreatHall_RankPanel& panel = *mMain->m_GreatHall_RankPanel;
    // The card may be missing, and so may the rank; the icon and the name are then cleared, while
    // the cup count is still set.
    const PlayerCardInfoData* card = OwnCard();
    const raid_rank_info_raw* earned = card ? Service<PvpService>().EarnedRankOf(*card) : nullptr;
    panel.m_RankIcon->SetUrl(earned ? earned->RankIconUrl() : "");
    panel.m_RankName->SetText(earned ? Loc(earned->rank_name) : "");
    panel.m_CupNum->SetText(Utils::ToThousand(OwnCups()));
    if (card && card->RaidRankInfoRaw) ShowRankBonuses(*card->RaidRankInfoRaw, *panel.m_BonusList);
    else panel.m_BonusList->RemoveChildrenToPool();
    // Must follow the filling or emptying of the bonus list above, since it reads the resulting
    // count.
    panel.m_NoBonus->SetVisible(panel.m_BonusList->ItemCount() == 0);

    // Without standing data the wins, losses and win rate show a dash, which differs from a real
    // 0.
    const auto& standing = Service<PvpService>().PlayerSaveDataInfo;
    panel.m_title->SetText(standing ? std::to_string(standing->WinTimes) : "-");
    panel.m_LoseNum->SetText(standing ? std::to_string(standing->LostTimes) : "-");
    panel.m_WinRateNum->SetText(standing ? standing->WinRateStr : "-");
}

// Needs a selected line, as it dereferences the pointer at once. Both callers check for one first.
void UIGreatHallWindow::SetSelectItemInfo() {
    const HallUpgradeItemData& line = *mCurrentUpgradeItem;
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::line);
    lobby::UI_GreatHall_AttrInfo_Panel& panel = *mMain->m_GreatHall_AttrInfo_Panel;
    panel.m_c1->SetSelectedIndex(line.IsMaxLevel());
    panel.m_icon->SetUrl(line.AttributeIconUrl);
    panel.m_AttrName->SetText(line.AttributeName);
    panel.m_ShipColorIcon->SetUrl(line.ShipColorIconUrl);
    panel.m_ShipColorName->m_ShipColorName->SetText(line.ShipColorName);
    // Colours count from 1 and pages from 0, so colour 3 selects page 2. A line without a current
    // row keeps the page it had.
    if (line.CurrentHallUpgradeRaw)
        panel.m_ShipColorName->m_c1->SetSelectedIndex(line.CurrentHallUpgradeRaw->color - 1);
    using Item = lobby::UI_GreatHall_AttrInfo_Item;
    // The line is captured by value, so drawing a row doesn't depend on the window's list still
    // holding that element.
    panel.m_BonusList->Fill<Item>(line.HallUpgradeRawList, Unguarded([line](Item& item, const hall_upgrade_raw* row) {
                                      ShowHallLevel(item, line, *row);
                                  }));
}

void UIGreatHallWindow::OnUpgradeItemClick() {
    const HallUpgradeItemData* line = &mHallItemDataList.at(mMain->m_AttrItemList->SelectedIndex());
    // Comparing addresses is enough to recognise the same line, because both pointers refer to
    // elements of the same vector.
    mCurrentUpgradeItem = line == mCurrentUpgradeItem ? nullptr : line;
    if (mCurrentUpgradeItem) return SetSelectItemInfo();
    SetRankInfo();
    // The click has left the line marked in the list; redrawing with no selection sets the index
    // to -1.
    ShowLines();
}

void UIGreatHallWindow::OnUpgradeButtonClick() {
    if (!mCurrentUpgradeItem || mCurrentUpgradeItem->IsMaxLevel()) return;
    // The upgrade window gets a copy of the line, so it doesn't rely on this window's list, which
    // OnShow rebuilds.
    UIWindowManager::Instance().ShowWindow<UIGreatHallUpgradeWindow>(Unguarded(
        [line = *mCurrentUpgradeItem](UIGreatHallUpgradeWindow* window) { window->SetUpgradeItemData(line); }));
}

// The answer may be for an upgrade that is no longer selected.
void UIGreatHallWindow::OnHallUpgradeAckMsg(const protocol::HallUpgradeAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    // The loop goes by reference and adds no elements, so the stored line itself changes and
    // mCurrentUpgradeItem stays valid.
    for (HallUpgradeItemData& line : mHallItemDataList)
        if (line.UpgradeId == answer.upgrade_info().hall_upgrade_id()) line.OnUpgrade();
    ShowLines();
    // With no line selected the rank panel is on view, and calling SetSelectItemInfo would
    // dereference null.
    if (mCurrentUpgradeItem) SetSelectItemInfo();
}

WINDOW(UIGreatHallWindow, .fullScreen = true)
