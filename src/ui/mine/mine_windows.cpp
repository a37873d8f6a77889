/*
 * Shows the mine's level, yield and time until it is full, and leads the player through unlocking
 * or upgrading it. SetPanelInfo reads the level from BuildingService and stores the matching
 * config row in mMineInfoRaw, on which the countdown and the upgrade button then depend. An
 * upgrade click opens a price message box for an unbuilt mine and UIMineUpgradeWindow otherwise.
 * Both paths end in LevelUp, which asks the server and redraws the panel on success.
 */
#include "ui/mine/mine_windows.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/mine_info_raw.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "protocol/item/mine.pb.h"
#include "scenes/buildings_manager.h"
#include "scenes/lobby_camera_controller.h"
#include "services/mine/building_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MineAttr_Item.h"
#include "ui/lobby/UI_MineInfo_Main.h"
#include "ui/lobby/UI_Mine_Upgrade_Main.h"

namespace {

int HighestMineLevel() {
    int highest = 0;
    for (const mine_info_raw* row : mine_info_raw::GetDataList()) highest = std::max(highest, row->id);
    return highest;
}

std::shared_ptr<UniversalItemData> PriceOf(const mine_info_raw& level) {
    return std::make_shared<UniversalItemData>(level.consume_item, level.consume_num);
}

void ShowValue(ui::List& rows, const char* name, const std::string& value) {
    dynamic_cast<lobby::UI_MineAttr_Item&>(*rows.GetChild(name)).m_Num->SetText(value);
}

void ShowYield(ui::List& rows, const mine_info_raw& level) {
    ShowValue(rows, "Output", Loc("LOC_MINE_PRODUCTION", HotfixUtils::TimeToLocString(level.production)));
    ShowValue(rows, "Capacity", Utils::ToThousand(level.capacity));
}

void ShowNextLevel(lobby::UI_NextLvInfo& info, common::UI_Button_CommonWithValue& button, int currentLevel) {
    const mine_info_raw* next = mine_info_raw::GetData(currentLevel + 1);
    // At the highest level there is no next row, so the widgets keep what they showed before;
    // SetPanelInfo selects the page for that case.
    if (!next) return;
    info.m_NextLv->SetText(std::to_string(next->id));
    ShowYield(*info.m_list, *next);
    button.SetUniversalItem(PriceOf(*next));
    button.CheckUniversalItemEnough();
}

}  // namespace

void UIMineWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_MineInfo_Panel->m_Bg->m_Button_Close->onClick.Add(this, [this] { Back(); });
    mMain->m_MineInfo_Panel->m_Button_Upgrade->AddClickListener(
        Guard(this, [this](ui::EventContext&) { OnUpgradeButtonClick(); }));
}

void UIMineWindow::OnShow() {
    UINavigationWindow::OnShow();
    SetPanelInfo();
    Every(1000, &UIMineWindow::UpdateCapacityFullLeftTime);
    FocusMine();
}

void UIMineWindow::OnHide() {
    UINavigationWindow::OnHide();
    if (auto* camera = LobbyCameraController::Instance()) camera->RevertLastFocus();
}

void UIMineWindow::FocusMine() {
    if (auto* camera = LobbyCameraController::Instance())
        camera->FocusBuilding(static_cast<int>(BuildingType::BuildingMine));
}

void UIMineWindow::SetPanelInfo() {
    using State = lobby::UI_MineInfo_Panel::Page_c1;
    lobby::UI_MineInfo_Panel& panel = *mMain->m_MineInfo_Panel;
    const int built = static_cast<int>(Service<BuildingService>().BuildingMineInfo().lv()),
              highest = HighestMineLevel();
    // With a highest level of 10, level 0 gives unbuilt, 3 gives growing and 10 gives highest.
    panel.m_c1->SetSelectedPage(built == 0 ? State::unbuilt : built < highest ? State::growing : State::highest);
    ShowNextLevel(*panel.m_NextLvInfo, *panel.m_Button_Upgrade, built);

    // An unbuilt mine previews level 1, so with 10 levels it reads "1/10". ShowNextLevel above
    // still gets 0 and therefore also offers level 1, with its price.
    const int level = std::max(built, 1);
    ShowValue(*panel.m_MineAttr->m_list, "Level", fmt::format("{}/{}", level, highest));
    mMineInfoRaw = mine_info_raw::GetData(level);
    if (mMineInfoRaw) ShowYield(*panel.m_MineAttr->m_list, *mMineInfoRaw);
    UpdateCapacityFullLeftTime();
}

void UIMineWindow::UpdateCapacityFullLeftTime() {
    if (!mMineInfoRaw) return;
    const int64_t begin = Service<BuildingService>().BuildingMineInfo().calc_begin_time();
    // A begin time of 0 counts as no time elapsed, so the full duration is shown.
    const int64_t elapsed = begin != 0 ? ServerNow() - begin : 0;
    // Production is the time for one unit, so production times capacity is the time to fill an
    // empty mine: 60 * 100 - 1500 elapsed leaves 4500. The product is widened to 64 bits before
    // multiplying, and a full mine stays at 0.
    const int64_t left = std::max<int64_t>(0, int64_t{mMineInfoRaw->production} * mMineInfoRaw->capacity - elapsed);
    ShowValue(*mMain->m_MineInfo_Panel->m_MineAttr->m_list, "FullIn", HotfixUtils::TimeToLocString(left));
}

void UIMineWindow::OnUpgradeButtonClick() {
    // Both branches below dereference the row, which is null if the config lacks the level.
    if (!mMineInfoRaw) return;
    if (Service<BuildingService>().BuildingMineInfo().lv() == 0) return ShowUnlockMessageBox();
    const auto setUp = [this](UIMineUpgradeWindow* question) {
        question->SetLv(mMineInfoRaw->id);
        question->onUpgrade = Guard(this, [this] { LevelUp(); });
    };
    UIWindowManager::Instance().ShowWindow<UIMineUpgradeWindow>(Guard(this, setUp));
}

void UIMineWindow::ShowUnlockMessageBox() {
    // The mine is at level 0 here, so mMineInfoRaw is the row of level 1 and PriceOf gives the
    // cost of building it.
    CommonMessageBoxData()
        .SetCostMessageBox("LOC_MINE_UNLOCK_TITLE", "LOC_MINE_UNLOCK_DESC", PriceOf(*mMineInfoRaw),
                           Guard(this, [this] { LevelUp(); }))
        .Show();
}

Task<> UIMineWindow::LevelUp() {
    if (co_await AskServer(Service<BuildingService>().SendBuildingMineLvUpReqMsg())) SetPanelInfo();
}

WINDOW(UIMineWindow)

void UIMineUpgradeWindow::Init() {
    UIWindow::Init();
    lobby::UI_Mine_Upgrade_Panel& panel = *mMain->m_Mine_Upgrade_Panel;
    HideOnClick({panel.m_Bg->m_Button_Close, panel.m_Button_Cancel});
    panel.m_Button_Upgrade->AddClickListener(Guard(this, [this](ui::EventContext&) { OnUpgradeButtonClick(); }));
}

void UIMineUpgradeWindow::SetLv(int currLv) {
    ShowNextLevel(*mMain->m_Mine_Upgrade_Panel->m_NextLvInfo, *mMain->m_Mine_Upgrade_Panel->m_Button_Upgrade, currLv);
}

void UIMineUpgradeWindow::OnUpgradeButtonClick() {
    Hide();
    onUpgrade();
}

WINDOW(UIMineUpgradeWindow, .layer = UILayerOrder::POP, .blurred = true)
