/*
 * Prepares the formation window for a raid and leads from there into the battle. SetData stores
 * the chosen opponent in the raid data and fills the model, whose start callback runs StartBattle;
 * that method reads the opponent back from the raid data. If the server answers that the opponent
 * is online, OfferOtherOpponents takes over instead of a battle.
 */
#include "ui/raid/raid_formation_window.h"

#include "config/system_config.h"
#include "framework/storage/storage_keys.h"
#include "framework/text/markup_text.h"
#include "items/item_kinds.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "services/battle/battle_info_manager.h"
#include "services/profile/player_card_info_data.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/common/player_agrees.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Raid_Formation_Main.h"

// Gives the price for this window and also for the opponents view, which uses it to check whether
// the player can pay.
std::shared_ptr<UniversalItemData> CostOfRaid() {
    return std::make_shared<UniversalItemData>(SystemConfig::PvpConsumeItemId, SystemConfig::PvpConsumeItemCount);
}

void UIPvpFormationWindow::Init() {
    UIFormationWindow::Init();
    mMain->m_Formation->m_c2->SetSelectedPage(lobby::UI_Formation_Main::Page_c2::raid);
    EmbedFormationView(mMain->m_Formation);
}

void UIPvpFormationWindow::SetData(std::any opponent) {
    // The argument must hold exactly this shared_ptr type, or any_cast throws. Without raid data
    // nothing is stored, and StartBattle later ends in OnBattleError.
    if (auto& info = Service<PvpService>().PlayerSaveDataInfo)
        info->SetOpponentInfoData(std::any_cast<std::shared_ptr<OpponentPlayerInfo>>(opponent));
    BattleFormationViewModel& model = Model();
    model.NeedRes = CostOfRaid();
    model.PlayerFormationMaxNum = SystemConfig::PvpFormationMaxMemberNum;
    model.FormationSaveConfigKey = GlobalDefine::PVP_FORMATION_CONFIG;
    model.BattleModeType = protocol::BattleModePvpRaid;
    model.OnStartBattleClick = Guard(this, [this](const BattleFormationViewModel&) { StartBattle(); });
    model.CanUseMultiBattle = false;
    ShowLevel(Loc("LOC_MODE_RAID"));
}

Task<> UIPvpFormationWindow::StartBattle() {
    const auto& info = Service<PvpService>().PlayerSaveDataInfo;
    if (!info || !info->OpponentInfoData) co_return OnBattleError();
    // Copied before the first wait, because the stored opponent may be replaced before the answer
    // arrives, and its Record is still needed to start the battle.
    const auto opponent = info->OpponentInfoData->OpponentPlayerInfo;
    // Refusals are passed on to this method, because one of them, RcPvpOpponentOnline, gets its
    // own handling below.
    const auto answer =
        co_await AskServer(Service<PvpService>().SendChallengePvpStartReqMsg(opponent->PlayerId()), OnRefusal::PassOn);
    if (!answer) co_return;
    // Must be tested before StartPvpBattle, since this answer doesn't lead to a battle.
    if (answer->ret() == protocol::RcPvpOpponentOnline) co_return co_await OfferOtherOpponents(opponent->PlayerId());
    if (!co_await BattleInfoManager::Instance().StartPvpBattle(*answer, opponent->Record)) co_return OnBattleError();
    const BusyIndicator busy;
    // Keeps the window and the busy indicator for another quarter of a second after the battle has
    // started.
    co_await Seconds(0.25f);
    Hide();
}

Task<> UIPvpFormationWindow::OfferOtherOpponents(uint64_t playerId) {
    const auto card = co_await Service<PvpService>().LoadOpponentCard(playerId);
    CommonMessageBoxData box;
    // The name is escaped so that characters in it aren't read as markup. If the card couldn't be
    // loaded, the message gets an empty name.
    box.SetLocId("", "", CommonMessageBoxType::ConfirmOkAndCancel).Message =
        Loc("LOC_RAID_CHANGE_TARGET_TIPS", card ? Utils::EscapeMarkup(card->CardInfo.brief().role_info().name()) : "");
    if (co_await PlayerAgrees(box)) Service<PvpService>().SendFindOpponentReqMsg(false);
    // Leaves the window whether or not the player agrees, since this opponent can't be raided now.
    Back();
}

WINDOW(UIPvpFormationWindow, .fullScreen = true)
