/*
 * Shows a fleet's members, applications and invitations as three sub-tabs under a header with
 * today's stars and a reward button. SetFleet keeps a copy of the fleet, picks the layout by the
 * player's rights and passes the copy to the selected sub-tab; a change of sub-tab passes it on
 * again. The reward state isn't part of that copy: it is read from the player's own entry in
 * UIFleetMemberPage, so the button shows no reward until that page has the entry.
 */
#include "ui/fleet/fleet_member_view.h"

#include "config/fleet_authority_raw.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "protocol/fleet/fleet_activity.pb.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_activity_quest_window.h"
#include "ui/fleet/fleet_member_applications_view.h"
#include "ui/fleet/fleet_member_invitations_view.h"
#include "ui/fleet/fleet_member_page.h"
#include "ui/fleet/fleet_red_points.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Apply_Page.h"
#include "ui/lobby/UI_Fleet_Member.h"
#include "ui/lobby/UI_Invite_Page.h"
#include "ui/lobby/UI_Member_Page.h"

void UIFleetMemberView::Init() {
    UIView::Init();
    mTabs.emplace(*this, *mMain->m_Pages);
    // The header's reward depends on this page's member list, so the page has to report its
    // updates. Without this callback the button would keep its old state until something else
    // calls RefreshActiveReward.
    mTabs->Add<UIFleetMemberPage>(*mMain->m_Button_Member, Guard(this, [this](UIFleetMemberPage& page) {
        page.OnPlayerMemberUpdate = Guard(this, &UIFleetMemberView::RefreshActiveReward);
    }));
    mTabs->Add<UIFleetMemberApplicationsView>(*mMain->m_Button_Apply);
    mTabs->Add<UIFleetMemberInvitationsView>(*mMain->m_Button_Invite);
    mTabs->onChanged.Add(this, [this](int) { RefreshSubPageFleetInfo(); });
    lobby::UI_FleetActiveProgress& header = *mMain->m_FleetActiveProgress;
    header.m_ActiveReward->m_icon->SetUrl(std::string(GlobalDefine::UI_MAIL_ICON_PATH) + "Reward");
    // The lambda drops the Task that the coroutine returns, so the click doesn't wait for the
    // server.
    header.m_ActiveReward->onClick.Add(this, [this] { OnActiveRewardButtonClick(); });
    header.m_Button_I->onClick.Add(this, &UIFleetMemberView::OnActivityInfoButtonClick);
}

void UIFleetMemberView::OnShow() {
    UIView::OnShow();
    mRedPoints.Add<FleetJoinApplyRedPointController>(mMain->m_RedPoint_Apply);
    Listen(Service<UniversalBagService>().onChangedItemExRsp, &UIFleetMemberView::OnItemChangeNtfRsp);
    Listen(Service<FleetService>().OnHandleFleetApplyInfoRsp,
           [this](const protocol::HandleFleetApplyInfoAckMsg& answer) {
               if (answer.ret() == protocol::RcOk && answer.vote())
                   mTabs->Find<UIFleetMemberPage>()->NeedForceRefreshMemberList();
           });
    RefreshActiveReward();
}

void UIFleetMemberView::OnHide() {
    UIView::OnHide();
    mRedPoints.Clear();
}

void UIFleetMemberView::SetFleet(const protocol::FleetInfo& fleet, bool selectMemberPage) {
    // Must come first: UpdateActivityPoints and RefreshSubPageFleetInfo read mFleetInfo, and the
    // former dereferences it without a check.
    mFleetInfo = fleet;
    const auto& fleets = Service<FleetService>();
    // Rights count only in the player's own fleet. For a different fleet the pointer stays null,
    // whatever the player's position at home, and the view uses the member layout.
    const fleet_authority_raw* rights =
        fleets.OwnFleetId() == fleet.id() ? fleet_authority_raw::GetData(fleets.OwnPosition()) : nullptr;
    const bool recruits = rights && rights->can_handle_application;
    mMain->m_c1->SetSelectedPage(recruits ? Layout::Page_c1::recruiter : Layout::Page_c1::member);
    UpdateActivityPoints();
    // Select fills the new page through onChanged, so a direct refresh is needed only if the
    // selection stays. With sub-tab 1 open and selectMemberPage false, a recruiter stays on 1,
    // while a player without the right is moved to 0.
    if (mTabs->Selected() != 0 && (selectMemberPage || !recruits)) mTabs->Select(0);
    else RefreshSubPageFleetInfo();
}

void UIFleetMemberView::RefreshSubPageFleetInfo() {
    if (!mFleetInfo) return;
    if (mTabs->Selected() == 0) mTabs->Find<UIFleetMemberPage>()->SetFleet(*mFleetInfo);
    if (mTabs->Selected() == 1) mTabs->Find<UIFleetMemberApplicationsView>()->SetFleet(*mFleetInfo);
    if (mTabs->Selected() == 2) mTabs->Find<UIFleetMemberInvitationsView>()->SetFleet(*mFleetInfo);
}

void UIFleetMemberView::Back() {
    if (auto* page = mTabs->Find<UIFleetMemberPage>()) page->NeedForceRefreshMemberList();
    if (auto* page = mTabs->Find<UIFleetMemberApplicationsView>()) page->NeedForceRefresh();
}

// --- Today's stars

void UIFleetMemberView::UpdateActivityPoints() {
    lobby::UI_FleetActiveProgress& header = *mMain->m_FleetActiveProgress;
    const uint32_t stars = mFleetInfo->activity_info().stars();
    ShowProgress(*header.m_ProgressBar, *header.m_Progress, stars, SystemConfig::FleetMaxActivityQuestStars);
}

void UIFleetMemberView::RefreshActiveReward() {
    using Page = lobby::UI_FleetActiveReward::Page_c1;
    const auto* page = mTabs->Find<UIFleetMemberPage>();
    const auto own = page ? page->CurrentPlayerMember() : nullptr;
    // Without the page or an own entry the button looks the same as without a reward.
    const bool isDue = own && own->MemberActivityInfo.has_reward();
    mMain->m_FleetActiveProgress->m_ActiveReward->m_c1->SetSelectedPage(isDue ? Page::due : Page::none);
}

// The server adds the reward to the bag with a separate message.
Task<> UIFleetMemberView::OnActiveRewardButtonClick() {
    const auto* page = mTabs->Find<UIFleetMemberPage>();
    const auto own = page ? page->CurrentPlayerMember() : nullptr;
    if (!own) co_return;
    if (!own->MemberActivityInfo.has_reward()) {
        Toast().SetLocId("LOC_FLEET_STARS_CLOSED", ToastMessageBoxType::Default, 3).Show();
        co_return;
    }
    // A failed request leaves has_reward set, so the player can click again. After a success the
    // flag is cleared locally: the button changes at once, and another click gets the toast
    // instead of a second request.
    if (!co_await AskServer(Service<FleetService>().SendFleetActivityStarsRewardReqMsg())) co_return;
    own->MemberActivityInfo.set_has_reward(false);
    RefreshActiveReward();
}

void UIFleetMemberView::OnItemChangeNtfRsp(const protocol::ItemChgNtfMsg& notice,
                                           const std::vector<ItemChange>& changes) {
    // Bag changes from other sources arrive here too and must not open the claim window.
    if (notice.source() != protocol::IcsFleetActivityStarsReward) return;
    CommonItemList items;
    for (const ItemChange& change : changes)
        items.push_back(CommonItemData::CreateCommonItemData(static_cast<int>(change.cfgId), change.change));
    UIClaimItemsWindow::Show(items);
}

void UIFleetMemberView::OnActivityInfoButtonClick() {
    const auto* page = mTabs->Find<UIFleetMemberPage>();
    const auto own = page ? page->CurrentPlayerMember() : nullptr;
    if (!own) return;
    // The callback captures `own` by value and doesn't use this view, so it needs no Guard.
    UIWindowManager::Instance().ShowWindow<UIFleetActivityQuestWindow>(
        Unguarded([own](UIFleetActivityQuestWindow* window) { window->SetMember(own->MemberActivityInfo); }));
}
