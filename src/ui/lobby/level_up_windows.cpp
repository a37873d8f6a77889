/*
 * Queues and shows the pop-ups for a new player level and for the features it unlocks. A change of
 * level queues the level-up window and the tips for the levels gained, then asks the pop-up
 * manager to show them. QueueMissedTips queues tips that were never recorded as seen, for the next
 * time the lobby shows. The record is written when a tip receives its data, so a tip that was
 * queued but not shown comes back. Both windows pause a multi-battle while they are open and close
 * by themselves during one.
 */
#include "ui/lobby/level_up_windows.h"

#include "config/loc.h"
#include "config/role_levelup_raw.h"
#include "config/system_unlock_tips_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "items/orders_item.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "scenes/lobby_scene_view.h"
#include "services/account/custom_data_service.h"
#include "services/account/seen_marks.h"
#include "services/audio/audio_manager.h"
#include "services/battle/multi_battle_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SystemUnlockTips_Main_Transition.h"
#include "ui/lobby/UI_UserLvUp_Main.h"
#include "ui/lobby/UI_UserLvUp_Reward.h"
#include "ui/pop_window/notification_pop_window_manager.h"
#include "ui/tasks/task_guide_controller.h"

namespace {

// How long a window stays open during a multi-battle before it closes itself.
constexpr int kSecondsInSeries = 2;

// Hands over the address of the table row, not a copy. SetData asks for exactly this pointer type,
// so both places must change together.
void QueueTip(const system_unlock_tips_raw& tip, NotiPopWindowTriggerType trigger) {
    NotificationPopWindowManager::Instance().Add({.TriggerType = trigger,
                                                  .OrderType = NotiPopWindowOrderType::SystemUnlock,
                                                  .Url = UISystemUnlockTipsWindow::Layout::kUrl,
                                                  .Data = &tip},
                                                 true);
}

}  // namespace

void QueueLevelUpPopUps(uint32_t oldLevel, uint32_t newLevel) {
    NotificationPopWindowManager::Instance().Add({.TriggerType = NotiPopWindowTriggerType::LevelUp,
                                                  .OrderType = NotiPopWindowOrderType::LvUp,
                                                  .Url = UIUserLvUpWindow::Layout::kUrl},
                                                 true);
    for (const system_unlock_tips_raw* tip : system_unlock_tips_raw::GetDataList())
        if (int64_t{oldLevel} < tip->player_lv && tip->player_lv <= int64_t{newLevel})
            QueueTip(*tip, NotiPopWindowTriggerType::LevelUp);
}

// Tells a first login from later ones by whether any record exists. At first login, the tips up to
// the player's level are recorded as seen and not shown; later, those without a record are queued.
Task<> QueueMissedTips() {
    auto& records = Service<CustomDataService>();
    const auto read =
        co_await records.TryGet<protocol::DialogRecordSerialization>(GlobalDefine::SYSTEM_UNLOCK_TIPS_CONFIG);
    const auto level = static_cast<int>(Service<UserService>().Data().UserInfo.role().lv());
    const bool isFirstLogin = read->records().empty();
    // Keeps the record from staying empty when no tip is due yet, because the next login would
    // then be taken for the first one again.
    if (isFirstLogin) read->add_records(0);
    for (const system_unlock_tips_raw* tip : system_unlock_tips_raw::GetDataList()) {
        if (tip->player_lv > level || std::ranges::count(read->records(), tip->id)) continue;
        if (isFirstLogin) read->add_records(tip->id);
        else QueueTip(*tip, NotiPopWindowTriggerType::ShowLobbyWindow);
    }
    // Later logins write nothing here, since SetData marks each tip when it is shown.
    if (!isFirstLogin) co_return;
    records.Set(GlobalDefine::SYSTEM_UNLOCK_TIPS_CONFIG, read);
    records.Save();
}

GATHERED(ServiceManager&) {
    auto& user = Service<UserService>();
    user.OnLevelChanged.Add(&user, [](uint32_t oldLevel, uint32_t newLevel) {
        // The pop-ups must be in the queue before TryShow looks for them.
        QueueLevelUpPopUps(oldLevel, newLevel);
        NotificationPopWindowManager::Instance().TryShow(NotiPopWindowTriggerType::LevelUp);
    });
}

// --- New level

void UIUserLvUpWindow::Init() {
    UIWindow::Init();
    mMain->onClick.Add(this, &UIUserLvUpWindow::TryClose);
}

void UIUserLvUpWindow::OnShow() {
    UIWindow::OnShow();
    // Undone in OnHide, so every way of closing the window has to go through Hide.
    Service<MultiBattleService>().SetMultiBattlePaused(true);
    const auto level = Service<UserService>().Data().UserInfo.role().lv();
    mMain->m_LevelText->SetText(std::to_string(level));
    mMain->m_LevelText_Shadow->SetText(std::to_string(level));
    ShowRewards(static_cast<int>(level));
    AudioManager::Instance().OnPlayerLevelUp();
    Celebrate();
}

void UIUserLvUpWindow::ShowRewards(int level) {
    mMain->m_RewardList->RemoveChildrenToPool();
    const auto add = [this](const CommonItemData& item, const std::string& name) {
        auto& row = dynamic_cast<lobby::UI_UserLvUp_Reward&>(*mMain->m_RewardList->AddItemFromPool());
        row.m_icon->SetUrl(item.IconPath());
        row.m_title->SetText(fmt::format("{} +{}", name, item.Amount));
    };
    const role_levelup_raw* row = role_levelup_raw::GetData(level);
    // A level without a row leaves the list empty.
    if (!row) return;
    if (row->action_point_limit > 0)
        add(CommonItemData(0, kOrdersItem, row->action_point_limit), Loc("LOC_ACTION_POINTS_LIMIT"));
    // Shows only the first gold item of the package; the return ends the loop there.
    for (const auto& item : ItemsOfPackage(row->lv_up_reward))
        if (item->ItemSubType() == protocol::ItemSubGold) return add(*item, item->LocalizationName());
}

Task<> UIUserLvUpWindow::Celebrate() {
    // Blocks TryClose until the fade-in has ended, so an early tap can't cut it short.
    mIsPlayingAnim = true;
    mMain->m_MG->m_FadeIn->Play();
    co_await Seconds(mMain->m_FadeIn->Duration());
    mIsPlayingAnim = false;
    // Starts counting only after the fade-in, as TryClose would do nothing before that. The window
    // is thus open for the fade-in plus two seconds.
    if (Service<MultiBattleService>().IsPlayingMultiBattle())
        After(kSecondsInSeries * 1000, &UIUserLvUpWindow::TryClose);
}

void UIUserLvUpWindow::TryClose() {
    // The timer may fire after a tap has already closed the window, hence the check that it is
    // visible.
    if (!mIsPlayingAnim && mMain->Visible()) Hide();
}

void UIUserLvUpWindow::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) TryClose();
}

void UIUserLvUpWindow::OnHide() {
    UIWindow::OnHide();
    Service<MultiBattleService>().SetMultiBattlePaused(false);
}

WINDOW(UIUserLvUpWindow, .layer = UILayerOrder::POP, .blurred = true)

// --- Unlocked features

void UISystemUnlockTipsWindow::Init() {
    UIWindow::Init();
    lobby::UI_SystemUnlockTips_Main& panel = *mMain->m_SystemUnlockTips_Main;
    // All three go through OnCloseRequest, so a tip with must_go ignores each of them.
    for (ui::Object* closer :
         std::initializer_list<ui::Object*>{panel.m_Button_Close, panel.m_Button_Skip, mMain->m_background})
        closer->onClick.Add(this, &UISystemUnlockTipsWindow::OnCloseRequest);
    panel.m_Button_Go->onClick.Add(this, &UISystemUnlockTipsWindow::OnGoClick);
    panel.onClick.Add(this, &UISystemUnlockTipsWindow::OnPanelClick);
}

void UISystemUnlockTipsWindow::OnShow() {
    UIWindow::OnShow();
    // Both windows are on the POP layer, so their order has to be set explicitly.
    SetSortingOrderAfterAt(UIUserLvUpWindow::Layout::kUrl);
    Service<MultiBattleService>().SetMultiBattlePaused(true);
    mMain->m_SystemUnlockTips_Main->m_Button_Go->SetEnabled(!Service<MultiBattleService>().IsPlayingMultiBattle());
    // Calls Hide directly and not OnCloseRequest, so that even a tip with must_go closes. The
    // button to go is disabled during a multi-battle, and such a tip would otherwise hold it up.
    if (Service<MultiBattleService>().IsPlayingMultiBattle()) After(kSecondsInSeries * 1000, [this] { Hide(); });
}

void UISystemUnlockTipsWindow::OnHide() {
    UIWindow::OnHide();
    Service<MultiBattleService>().SetMultiBattlePaused(false);
}

void UISystemUnlockTipsWindow::SetData(std::any row) {
    // This form of any_cast gives null for data of another type and does not throw.
    const auto* given = std::any_cast<const system_unlock_tips_raw*>(&row);
    mSystemUnlockTipsRaw = given ? *given : nullptr;
    if (!mSystemUnlockTipsRaw) return;
    const system_unlock_tips_raw& tip = *mSystemUnlockTipsRaw;
    // Marked as soon as the tip gets its data, whichever way the player closes it.
    MarkSeen(GlobalDefine::SYSTEM_UNLOCK_TIPS_CONFIG, tip.id);
    lobby::UI_SystemUnlockTips_Main& panel = *mMain->m_SystemUnlockTips_Main;
    for (const auto& [text, key] : {std::pair{panel.m_title, tip.title},
                                    {panel.m_Title1, tip.title1},
                                    {panel.m_Desc1, tip.desc1},
                                    {panel.m_Title2, tip.title2},
                                    {panel.m_Desc2, tip.desc2},
                                    {panel.m_Title3, tip.title3},
                                    {panel.m_Desc3, tip.desc3}})
        text->SetText(key.empty() ? "" : Loc(key));
    panel.m_PicLoader->SetUrl(fmt::format("{}SystemUnlockTipsIcon/{}", GlobalDefine::UI_PATH, tip.pic));
    panel.m_c1->SetSelectedIndex(tip.must_go);
}

void UISystemUnlockTipsWindow::OnCloseRequest() {
    // A tip with must_go can be left only by the button to go, or by the timer during a
    // multi-battle.
    if (mSystemUnlockTipsRaw && !mSystemUnlockTipsRaw->must_go) Hide();
}

void UISystemUnlockTipsWindow::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) OnCloseRequest();
}

void UISystemUnlockTipsWindow::OnPanelClick(ui::EventContext& context) {
    if (!IsLoaded() || !mSystemUnlockTipsRaw || !mSystemUnlockTipsRaw->must_go) return;
    lobby::UI_SystemUnlockTips_Main& panel = *mMain->m_SystemUnlockTips_Main;
    // Taps elsewhere on the panel of a must_go tip play an animation in place of closing it.
    if (!panel.m_Button_Go->Contains(context.position)) panel.m_Point->Play();
}

void UISystemUnlockTipsWindow::OnGoClick() {
    auto& queue = NotificationPopWindowManager::Instance();
    // Stopped before Hide, so that closing this window does not bring up the next pop-up in front
    // of the guide.
    queue.Stop();
    Hide();
    // Copies the row pointer and does not use the window, which is already hidden when ExitBattle
    // calls this.
    const auto go = Unguarded([tip = mSystemUnlockTipsRaw] {
        if (tip) TaskGuideController::StartJumpGuide(tip->jump);
    });
    // The guide must start in the port, so leave the battle first.
    if (LobbySceneView* port = LobbySceneView::Current(); port && port->BattleSceneView())
        port->ExitBattle(true, true, go);
    else go();
    queue.CanPopWindow = false;
}

WINDOW(UISystemUnlockTipsWindow, .layer = UILayerOrder::POP, .blurred = true)
