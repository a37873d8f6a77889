/*
 * Shows one fleet, either the player's own or another, and offers the actions that fit the
 * player's role. SetData stores a copy of the fleet, decides whether it is the player's, and then
 * fills the card, the achievements and the message panel from that copy. The leader arrives later
 * through SetLeader, and until then the player is treated as an ordinary member. While the view is
 * shown, answers from FleetService update the dismissal state and the join or apply buttons.
 */
#include "ui/fleet/fleet_info_view.h"

#include "config/fleet_achievement_raw.h"
#include "config/l_tasks_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/own_player.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_achievement_window.h"
#include "ui/fleet/fleet_manager_offers_window.h"
#include "ui/fleet/fleet_setting_window.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/fleet/join_fleet.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FleetAchievement_Item.h"
#include "ui/lobby/UI_Fleet_Info_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"

namespace {

UILobbyTopBarWindow* TopBarOfLobby() { return UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>(); }

// A linear search through the fleet's achievements. An achievement the fleet has no entry for
// counts as level 0.
int LevelOfAchievement(const protocol::FleetInfo& fleet, int achievementId) {
    for (const auto& one : fleet.achievements().achievements())
        if (static_cast<int>(one.achievement_id()) == achievementId) return static_cast<int>(one.achievement_lv());
    return 0;
}

// The config has a row for each level of an achievement, and this keeps the row for the level the
// fleet has reached. If achievement 7 is at level 2, its rows for levels 1 and 3 are skipped. An
// achievement without an entry appears only if the config has a level 0 row for it.
std::vector<const fleet_achievement_raw*> AchievementRowsOf(const protocol::FleetInfo& fleet) {
    std::vector<const fleet_achievement_raw*> rows;
    for (const fleet_achievement_raw* row : fleet_achievement_raw::GetDataList())
        if (row->level == LevelOfAchievement(fleet, row->achievement_id)) rows.push_back(row);
    return rows;
}

}  // namespace

void UIFleetInfoView::Init() {
    UIView::Init();
    lobby::UI_FleetMessage_Panel& panel = *mMain->m_FleetMessage_Panel;
    panel.m_Button_Join->onClick.Add(this, [this] { OnJoinButtonClick(); });
    panel.m_Button_Apply->onClick.Add(this, [this] { OnApplyButtonClick(); });
    panel.m_TabList->onItemClick.Add(this, [this] { ShowWords(); });
    mMain->m_FleetInfo_Base->m_Button_FleetSetting->onClick.Add(this, &UIFleetInfoView::OnSettingButtonClick);
    // The button belongs to the lobby's top bar, which outlasts neither this check nor this view
    // by guarantee, hence the null test and the Guard.
    if (UILobbyTopBarWindow* bar = TopBarOfLobby())
        bar->AddFleetOffersClickEvent(Guard(this, [this] { OnOffersButtonClick(); }));
}

void UIFleetInfoView::OnShow() {
    UIView::OnShow();
    auto& fleets = Service<FleetService>();
    Listen(fleets.OnFleetDismissAckMsgRsp, [this] { UpdateFleetDismissTime(); });
    Listen(fleets.OnFleetCancelDismissAckMsgRsp, [this] { UpdateFleetDismissTime(); });
    Listen(fleets.OnPlayerFleetApplyRecordRsp, [this] { SetFleetMessage(); });
    // Disables the button as soon as an application succeeds, so the player can't send it twice.
    // Other results leave it as it is.
    Listen(fleets.OnPlayerJoinFleetRsp, [this](const protocol::JoinFleetAckMsg& answer) {
        if (answer.ret() == protocol::RcFleetApplyOk) mMain->m_FleetMessage_Panel->m_Button_Apply->SetEnabled(false);
    });
    // OnHide switched the offers button off, so showing the view again has to work out whether it
    // belongs there. An id of 0 means SetData has not supplied a fleet yet.
    if (mFleetInfo.id() != 0) SetLeader();
}

void UIFleetInfoView::OnHide() {
    UIView::OnHide();
    if (UILobbyTopBarWindow* bar = TopBarOfLobby()) bar->SetFleetOffersButtonActive(false);
}

void UIFleetInfoView::SetData(const protocol::FleetInfo& fleet) {
    mFleetInfo = fleet;
    // Set this before filling anything, because the card, the dismissal state and the message
    // panel all depend on it.
    mIsPlayerFleet = Service<UserService>().Data().FleetId() == fleet.id();
    SetFleetBaseInfo(*mMain->m_FleetInfo_Base);
    SetAchievements(*mMain->m_FleetAchievement);
    // ShowWords reads the selected tab, so go back to the first one before SetFleetMessage calls
    // it.
    mMain->m_FleetMessage_Panel->m_TabList->SetSelectedIndex(0);
    SetFleetMessage();
}

// --- The card

void UIFleetInfoView::SetFleetBaseInfo(lobby::UI_FleetInfo_Base& card) {
    using Card = lobby::UI_FleetInfo_Base;
    // Forget the role held in the previous fleet. The settings click checks this flag and does
    // nothing until SetLeader has confirmed the commander.
    mIsCommander = false;
    card.m_c1->SetSelectedPage(Card::Page_c1::member);
    card.m_FleetName->SetText(mFleetInfo.name());
    card.m_FleetTag->SetText(FleetTexts::Tag(mFleetInfo));
    card.m_FleetLv->SetText(FleetTexts::Level(mFleetInfo));
    card.m_FleetLanguageText->SetText(FleetTexts::Language(mFleetInfo));
    card.m_MemberNumText->SetText(FleetTexts::Members(mFleetInfo));
    card.m_FleetPowerText->SetText(FleetTexts::Power(mFleetInfo));
    card.m_FleetPointText->SetText(Utils::ToThousand(mFleetInfo.score()));
    card.m_AcitivePointText->SetText(FleetTexts::Stars(mFleetInfo));
    card.m_RankNum->SetText(FleetTexts::Rank(mFleetInfo));
    const int power = mFleetInfo.setting().power_limit();
    card.m_NeedPlayerPowerText->SetText(Utils::ToThousand(power));
    // A limit of 0 means that players of any power may join, so the card shows that instead of a
    // number.
    card.m_c3->SetSelectedPage(power > 0 ? Card::Page_c3::power : Card::Page_c3::any);
    UpdateFleetDismissTime();
    SetLeader();
}

// Waits for the fleet's details to load, then looks up the leader in the service. It runs without
// being awaited, so the rest of the card appears first.
Task<> UIFleetInfoView::SetLeader() {
    const int fleetId = mFleetInfo.id();
    co_await Service<FleetService>().GetFleetInfo(fleetId, false);
    const protocol::PlayerBriefInfo* leader = Service<FleetService>().GetLeaderInfo(fleetId);
    // SetData may have switched fleets during the wait. If fleet 12 was requested and the view now
    // shows 15, the result is dropped, so that 12's leader doesn't appear on 15's card.
    if (!leader || fleetId != mFleetInfo.id()) co_return;
    using Page = lobby::UI_FleetInfo_Base::Page_c1;
    mIsCommander = mIsPlayerFleet && leader->id() == OwnPlayerId();
    mMain->m_FleetInfo_Base->m_FleetCamanderNametext->SetText(leader->role_info().name());
    mMain->m_FleetInfo_Base->m_c1->SetSelectedPage(mIsCommander ? Page::leader : Page::member);
    // Offers are for members other than the commander, so the button stays off for the commander
    // and for visitors.
    if (UILobbyTopBarWindow* bar = TopBarOfLobby()) bar->SetFleetOffersButtonActive(mIsPlayerFleet && !mIsCommander);
}

void UIFleetInfoView::UpdateFleetDismissTime() {
    using Page = lobby::UI_FleetInfo_Base::Page_c2;
    lobby::UI_FleetInfo_Base& card = *mMain->m_FleetInfo_Base;
    // The service holds the dismissal time of the player's own fleet only, so other fleets are
    // shown as steady.
    const bool isDismissing = mIsPlayerFleet && Service<FleetService>().IsInDismissTime();
    card.m_c2->SetSelectedPage(isDismissing ? Page::dismissing : Page::steady);
    // A countdown from an earlier state has to be stopped when the dismissal is cancelled or
    // another fleet is shown.
    if (isDismissing) CountDown(*card.m_title, {.until = Service<FleetService>().Data().DismissTimestamp});
    else StopCountDown(*card.m_title);
}

// --- Achievements

void UIFleetInfoView::SetAchievements(lobby::UI_FleetAchievement& block) {
    block.m_list->Fill<lobby::UI_FleetAchievement_Item>(
        AchievementRowsOf(mFleetInfo),
        Guard(this, [this](lobby::UI_FleetAchievement_Item& item, const fleet_achievement_raw* const& row) {
            item.m_icon->SetUrl(GlobalDefine::UI_FLEET_ICON_PATH + row->icon);
            item.m_title->SetText(Loc<l_tasks_raw>(row->name));
            item.m_Num->SetText(FleetTexts::AchievementLevel(*row, row->level));
            // The handler captures the pointer to the config row by value, because the reference
            // passed to this lambda refers to a list element. It reads mFleetInfo only when the
            // window opens.
            item.onClick.Add(this, [this, row] {
                UIWindowManager::Instance().ShowWindow<UIFleetAchievementWindow>(Guard(
                    this, [this, row](UIFleetAchievementWindow* window) { window->SetAchievement(mFleetInfo, *row); }));
            });
        }));
}

// --- Messages and joining

void UIFleetInfoView::SetFleetMessage() {
    using Panel = lobby::UI_FleetMessage_Panel;
    Panel& panel = *mMain->m_FleetMessage_Panel;
    const auto& card = Service<UserService>().PlayerCardInfo();
    // Without a loaded player card, the player is not treated as a leader.
    const bool leadsFleet = card && card->CardInfo.brief().fleet_pos() == protocol::FleetPos1;
    const bool isByApplication = mFleetInfo.setting().join_type() == protocol::FleetJoinType_Invite;
    panel.m_c1->SetSelectedPage(mIsPlayerFleet ? Panel::Page_c1::own : Panel::Page_c1::other);
    // There is no button for the player's own fleet, nor for a player who leads a fleet. Otherwise
    // the fleet's join type chooses between applying and joining directly.
    panel.m_c2->SetSelectedPage(mIsPlayerFleet || leadsFleet ? Panel::Page_c2::nothing
                                : isByApplication            ? Panel::Page_c2::apply
                                                             : Panel::Page_c2::join);
    // Runs again when the application records arrive, so a fleet the player has already applied to
    // gets a disabled button even if the records load late.
    panel.m_Button_Apply->SetEnabled(!Service<FleetService>().IsInAppliedRecord(mFleetInfo.id()));
    panel.m_NeedPlayPower->SetText(ShortAmount(mFleetInfo.setting().power_limit()));
    ShowWords();
}

void UIFleetInfoView::ShowWords() {
    lobby::UI_FleetMessage_Panel& panel = *mMain->m_FleetMessage_Panel;
    // Only members see the notice, on the first tab. For another fleet the description is shown
    // whatever tab is selected.
    const bool isNotice = mIsPlayerFleet && panel.m_TabList->SelectedIndex() == 0;
    const std::string& words = isNotice ? mFleetInfo.msg() : mFleetInfo.desc();
    const char* ifEmpty = isNotice         ? "LOC_FLEET_MESSAGE_INPUT_TIPS"
                          : mIsPlayerFleet ? "LOC_FLEET_DESCRIPTION_INPUT_TIPS"
                                           : "LOC_NO_FLEET_DESCRIPTION";
    panel.m_Content->SetText(words.empty() ? Loc(ifEmpty) : words);
}

void UIFleetInfoView::OnSettingButtonClick() {
    if (!mIsCommander) return;
    UIWindowManager::Instance().ShowWindow<UIFleetSettingWindow>(
        Guard(this, [this](UIFleetSettingWindow* window) { window->SetData(mFleetInfo); }));
}

Task<> UIFleetInfoView::OnOffersButtonClick() {
    // A click on the top bar's button calls this for every UIFleetInfoView, even hidden ones.
    if (!VisibleInHierarchy() || !mIsPlayerFleet || mIsCommander) co_return;
    // The offers window is opened only after the player's fleet data has loaded. If the request
    // fails, nothing opens.
    if (!co_await AskServer(Service<FleetService>().SendLoadPlayerFleetInfoReqMsg())) co_return;
    UIWindowManager::Instance().ShowWindow<UIFleetManagerOffersWindow>(
        Unguarded([](UIFleetManagerOffersWindow* window) { window->SetFleet(); }));
}

bool UIFleetInfoView::TryShowJoinOrApplyCheckMessageBox() const {
    const auto& card = Service<UserService>().PlayerCardInfo();
    // Compared as 64-bit numbers. A power of 5000 against a limit of 8000 is too weak, while 8000
    // is enough. Without a player card this test is skipped.
    const bool isWeak = card && int64_t{card->PlayerPower()} < mFleetInfo.setting().power_limit();
    const bool isFull = mFleetInfo.member_cnt() >= SystemConfig::FleetMembersMaxCount;
    // Only one message appears. If the player is too weak and the fleet is also full, it is the
    // one about power.
    if (isWeak) Toast::ShowLocId("LOC_FLEET_PLAY_POWER_NOT_ENOUGH");
    else if (isFull) Toast::ShowLocId("LOC_FLEET_MEMBER_FULL");
    return isWeak || isFull;
}

Task<> UIFleetInfoView::OnJoinButtonClick() {
    // Check the requirements before asking for agreement, so the player isn't asked to confirm
    // something that can't succeed.
    if (mIsPlayerFleet || TryShowJoinOrApplyCheckMessageBox()) co_return;
    if (co_await PlayerAgrees("LOC_FLEET_ACCEPT_OTHER_INVITE_TIPS", "LOC_TIPS_TITLE"))
        co_await JoinFleet(mFleetInfo.id(), "");
}

Task<> UIFleetInfoView::OnApplyButtonClick() {
    if (mIsPlayerFleet || TryShowJoinOrApplyCheckMessageBox()) co_return;
    // A FleetId of 0 means the player has no fleet and can apply at once. A member of another
    // fleet has to agree first.
    const bool isFree = Service<UserService>().Data().FleetId() == 0;
    if (isFree || co_await PlayerAgrees("LOC_FLEET_APPLY_OTHER_TIPS", "LOC_TIPS_TITLE"))
        WriteApplication(mFleetInfo.id());
}
