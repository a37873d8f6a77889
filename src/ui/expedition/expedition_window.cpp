/*
 * Shows the expedition's map with cards for the levels in view. BuildMarkers prepares the map and
 * the level models, and each camera movement then adds cards for levels that have come into view.
 * PlaceMarkers moves the existing cards and returns those off screen to the pool, so cards are
 * reused as the player scrolls. A tap on an unlocked level leads to its formation window.
 */
#include "ui/expedition/expedition_window.h"

#include "config/novice_expedition_raw.h"
#include "framework/assets/asset_paths.h"
#include "scenes/expedition_items_anchor.h"
#include "services/expedition/expedition_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/expedition/expedition_formation_window.h"
#include "ui/expedition/latest_level.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_NewerExpedition_Item.h"
#include "ui/lobby/UI_NewerExpedition_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/modes/back_to_page.h"

void UIExpeditionWindow::Show() { UIWindowManager::Instance().NavToShowWindow<UIExpeditionWindow>(); }

void UIExpeditionWindow::BackShow() { BackToPage<UIExpeditionWindow>(); }

LobbyCommonTopBar UIExpeditionWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MODE_NOVICE_EXPEDITION", Guard(this, &UIExpeditionWindow::Back));
}

std::string UIExpeditionWindow::GetLoadSceneName() const { return GlobalDefine::NEWER_EXPEDITION_SCENE_NAME; }

void UIExpeditionWindow::Init() {
    UIMapWindow::Init();
    mMain->m_NewerExpedition_Levels->takesOnlyTaps = true;
    mProxy = CreateProxy<ExpeditionWindowProxy>();
    mExpeditionItemsPool.emplace(lobby::UI_NewerExpedition_Item::kUrl, mMain->m_NewerExpedition_Levels);
    mMain->m_Button_Base->onClick.Add(this, [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); });
    // CardOf finds cards by the level's id alone, so a card kept after a battle would go on
    // showing the old state and rewards.
    Service<ExpeditionService>().OnExpeditionBattleFinishRsp.Add(
        this, [this](const auto&) { mExpeditionItemsPool->Clear(); });
}

void UIExpeditionWindow::OnShow() {
    // Asks PlaceMarkers to centre the map again each time the window is shown, not just when the
    // markers are built.
    mIsSetCameraPos = true;
    UIMapWindow::OnShow();
}

void UIExpeditionWindow::OnHide() {
    UIMapWindow::OnHide();
    if (auto* map = ExpeditionItemsAnchor::Instance()) map->IsOptimize = false;
}

void UIExpeditionWindow::BuildMarkers() {
    ExpeditionItemsAnchor& map = Need(ExpeditionItemsAnchor::Instance(), "levels of the expedition's map");
    // The map gets the index of the last level, not the count: 40 rows give 39.
    map.SetData(static_cast<int>(novice_expedition_raw::GetDataList().size()) - 1);
    mProxy->InitExpedition();
    mIsSetCameraPos = true;
    map.OnCameraMove = Guard(this, &UIExpeditionWindow::OnInitExpeditionItems);
}

// --- Every frame

void UIExpeditionWindow::PlaceMarkers() {
    if (mProxy->ExpeditionItemModels().empty() || !ExpeditionItemsAnchor::Instance()) return;
    // The exchange resets the flag, so the camera jumps to the latest level once and is then left
    // to the player. It moves before the loop so that visibility is judged from the new position.
    if (std::exchange(mIsSetCameraPos, false)) ExpeditionItemsAnchor::Instance()->SetCamerPos(LatestExpeditionLevel());
    // Loops over a copy because returning a card changes the pool's own list.
    for (const Ref<UIExpeditionItemView>& card : std::vector(mExpeditionItemsPool->AllocViews())) {
        if (card->IsOnScreen()) card->Update();
        else mExpeditionItemsPool->Return(card);
    }
}

// --- After each camera movement

void UIExpeditionWindow::OnInitExpeditionItems() {
    if (mProxy->ExpeditionItemModels().empty()) return;
    ExpeditionItemsAnchor::Instance()->IsOptimize = true;
    for (const ExpeditionItemModel& level : mProxy->ExpeditionItemModels()) {
        if (!level.IsVisible()) continue;
        UIExpeditionItemView& card = CardOf(level);
        card.Update();
        // Each card goes to the back in turn, so of the levels 1, 2 and 3 in model order, 1 ends
        // up in front and 3 behind.
        card.SetIndex();
    }
}

UIExpeditionItemView& UIExpeditionWindow::CardOf(const ExpeditionItemModel& level) {
    // Looking for an existing card first keeps a level from getting a second one at each camera
    // movement.
    for (const Ref<UIExpeditionItemView>& card : mExpeditionItemsPool->AllocViews())
        if (card->IsEqual(level)) return *card;
    UIExpeditionItemView& card = *mExpeditionItemsPool->Get();
    card.SetData(level);
    card.OnClick = OnClickExpeditionItem;
    return card;
}

void UIExpeditionWindow::OnClickExpeditionItem(const ExpeditionItemModel& level) {
    // Levels already won pass this check too; the formation window asks about the missing rewards
    // before it starts them.
    if (level.State == ExpeditionState::Locked) return Toast::ShowLocId("LOC_VOYAGE_LOCKED_TIPS");
    UIExpeditionFormaitonWindow::Show(*level.ExpeditionItemRaw);
}

WINDOW(UIExpeditionWindow)
