/*
 * Shows a ship's ratings by mode and its recommended crews on two tabs. New scores aren't sent one
 * by one: the dialog returns them to OnConfirmRate, mRatingList collects them, and SubmitRate
 * sends them together once the player agrees on closing or changing tabs. Show opens the window
 * and passes the ship to SetShipData, which requests the summary; an answer redraws the current
 * tab, which mIsRateSelected records.
 */
#include "ui/hangar/index/ship_review_window.h"

#include <algorithm>

#include "base/entries.h"
#include "config/crews_attr_type_raw.h"
#include "config/crews_info_raw.h"
#include "config/item_raw.h"
#include "config/loc.h"
#include "config/review_crew_raw.h"
#include "config/ship_info_raw.h"
#include "framework/text/number_text.h"
#include "items/crew_attribute.h"
#include "protocol/ship/ship_rating.pb.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/get_item_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/index/ship_review_rate_window.h"
#include "ui/lobby/UI_RecommendItem.h"
#include "ui/lobby/UI_ReviewItem.h"
#include "ui/lobby/UI_ShipReview_Main_Transition.h"

namespace {

using ReviewTab = lobby::UI_ShipReview_Main::Page_c1;

constexpr int kRankThatMayRate = 5;

std::vector<CrewItemAttr> RecommendedCrews(const review_crew_raw& row) {
    return {{row.crew_slot1, row.crew_slot1_mainattr}, {row.crew_slot2, row.crew_slot2_mainattr},
            {row.crew_slot3, row.crew_slot3_mainattr}, {row.crew_slot4, row.crew_slot4_mainattr},
            {row.crew_slot5, row.crew_slot5_mainattr}, {row.crew_slot6, row.crew_slot6_mainattr}};
}

}  // namespace

UIShipReviewWindow::UIShipReviewWindow() = default;

void UIShipReviewWindow::Show(std::shared_ptr<ShipItemData> ship) {
    UIWindowManager::Instance().ShowWindow<UIShipReviewWindow>(
        Unguarded([ship](UIShipReviewWindow* review) { review->SetShipData(ship); }));
}

void UIShipReviewWindow::Init() {
    UIWindow::Init();
    lobby::UI_ShipReview_Main& panel = *mMain->m_ShipReview_Main;
    panel.m_Frame->m_Button_Close->onClick.Add(this, &UIShipReviewWindow::Close);
    mMain->m_Bg->onClick.Add(this, &UIShipReviewWindow::Close);
    panel.m_Button_Rate->onClick.Add(this, &UIShipReviewWindow::ShowRatings);
    panel.m_Button_Recommend->onClick.Add(this, &UIShipReviewWindow::ShowRecommendations);
}

void UIShipReviewWindow::OnShow() {
    UIWindow::OnShow();
    // The answer's ship isn't compared, because Refresh asks the service for the current ship's
    // summary anyway.
    Listen(Service<ShipRateService>().OnShipRateInfoAck, [this](const ShipRateInfo* summary) {
        if (summary) Refresh();
    });
    // Drops scores that were left unsent when the window was last closed.
    mRatingList.clear();
}

void UIShipReviewWindow::SetShipData(std::shared_ptr<ShipItemData> ship) {
    mShipItemData = std::move(ship);
    mMain->m_ShipReview_Main->m_ShipInformation->SetShipInfo(*mShipItemData);
    ShowRatings();  // clears the previous ship's ratings until the answer arrives
    Service<ShipRateService>().SendShipRateInfoReqMsg(mShipItemData->ShipCfgId(), true);
}

void UIShipReviewWindow::OnClickDeviceBackButton() {
    // Goes through Close, so that the device button can't skip the question about unsent scores.
    if (CanUseDeviceBackButton()) Close();
}

void UIShipReviewWindow::Close() {
    // With unsent scores, the window stays open until the player decides: Cancel hides it through
    // the callback, and OK hides it after sending.
    if (!IsNeedSubmitRate(Guard(this, &UIShipReviewWindow::Hide))) Hide();
}

void UIShipReviewWindow::Refresh() {
    // Listening doesn't wait for SetShipData, so an answer may find no ship yet.
    if (mShipItemData) mIsRateSelected ? ShowRatings() : ShowRecommendations();
}

// --- Ratings

void UIShipReviewWindow::ShowRatings() {
    lobby::UI_ShipReview_Main& panel = *mMain->m_ShipReview_Main;
    panel.m_c1->SetSelectedPage(ReviewTab::ratings);
    mIsRateSelected = true;
    const ShipRateInfo* summary = Service<ShipRateService>().GetShipRateInfo(mShipItemData->ShipCfgId());
    panel.m_RateList->Fill<lobby::UI_ReviewItem>(summary ? summary->RateInfos : std::vector<RateInfo>(),
                                                 Guard(this, &UIShipReviewWindow::SetReviewItem));
}

void UIShipReviewWindow::SetReviewItem(lobby::UI_ReviewItem& item, const RateInfo& aspect) {
    // Marks the row as rated for a stored score as well as for one still waiting to be sent.
    item.m_c1->SetSelectedIndex(aspect.SelfRate >= 1 || PendingRating(aspect.SysIndex));
    item.m_RatingCount->SetText(Utils::ToThousand(aspect.RateTimes) + " " + Loc("LOC_REVIEW_RATING_RATINGS"));
    item.m_Icon->SetUrl(aspect.SysIcon);
    item.m_ModeName->SetText(aspect.SysName);
    item.m_RateNumColor->m_Rate->SetText(aspect.AverageRateStr());
    // Page 0 starts at an average of 4 and page 1 at 3, so 3.9 gets page 1 and 2.9 gets page 2.
    item.m_RateNumColor->m_c1->SetSelectedIndex(aspect.AverageRate >= 4 ? 0 : aspect.AverageRate >= 3 ? 1 : 2);
    // A reason, being a non-null pointer, greys the button. The click handler is attached all the
    // same and answers a tap with that reason.
    item.m_Button_Rate->SetGrayed(WhyNotRate());
    item.m_Button_Rate->onClick.Set(this, [this, aspect] { OnRateClick(aspect); });
}

// Returns the text id of the first obstacle, or null if rating is allowed: the player must own a
// ship of this kind, the ship shown must have the required rank, and no rating may have been given
// today.
const char* UIShipReviewWindow::WhyNotRate() const {
    const int kind = mShipItemData->ShipCfgId();
    if (Service<ShipBagService>().GetShipsByShipCfgId(kind).empty()) return "LOC_REVIEW_YOUR_WARSHIPS";
    if (mShipItemData->LevelRankAttribute().Rank() < kRankThatMayRate) return "LOC_REVIEW_RATING_NA_TEXT_1";
    const ShipRateInfo* summary = Service<ShipRateService>().GetShipRateInfo(kind);
    return summary && summary->IsAlreadyRateToday() ? "LOC_REVIEW_RATING_NA_TEXT_2" : nullptr;
}

void UIShipReviewWindow::OnRateClick(RateInfo aspect) {
    if (const char* reason = WhyNotRate()) return Toast::ShowLocId(reason);
    // An unsent score takes precedence, so the dialog opens with the player's latest choice. Only
    // the local copy of the entry is changed.
    if (const RateInfo* pending = PendingRating(aspect.SysIndex)) aspect.SelfRate = pending->SelfRate;
    UIWindowManager::Instance().ShowWindow<UIShipReviewRateWindow>(
        Guard(this, [this, aspect](UIShipReviewRateWindow* dialog) {
            dialog->SetRateInfo(aspect, Guard(this, &UIShipReviewWindow::OnConfirmRate));
        }));
}

// Null if this mode has no unsent score. The pointer leads into mRatingList, so adding an entry
// may invalidate it.
RateInfo* UIShipReviewWindow::PendingRating(int sysIndex) {
    return FindEntry(mRatingList, sysIndex, &RateInfo::SysIndex);
}

void UIShipReviewWindow::OnConfirmRate(int sysIndex, int rate) {
    // Each mode has at most one entry, so a second choice overwrites the first. Rows show only
    // whether a score exists, not its value, so no redraw is needed here.
    if (RateInfo* pending = PendingRating(sysIndex)) {
        pending->SelfRate = rate;
        return;
    }
    mRatingList.push_back({.SysIndex = sysIndex, .SelfRate = rate});
    Refresh();
}

// Asks about unsent scores and returns true if there are some; the decision itself comes later
// through the callbacks. ShowRecommendations passes no onCancel, so Cancel then keeps the window
// and its scores.
bool UIShipReviewWindow::IsNeedSubmitRate(Callback<void()> onCancel) {
    if (mRatingList.empty()) return false;
    CommonMessageBoxData()
        .SetLocId("LOC_TIPS_TITLE", "LOC_REVIEW_RATING_SUMBIT_ATTENTION", CommonMessageBoxType::ConfirmOkAndCancel,
                  Guard(this, [this] { SubmitRate(); }), std::move(onCancel))
        .Show();
    return true;
}

Task<> UIShipReviewWindow::SubmitRate() {
    // The exchange empties the list as the request is built, so the same scores are neither sent
    // twice nor asked about again.
    const auto reply = co_await AskServer(
        Service<ShipRateService>().SendRateShipReqMsg(mShipItemData->ShipCfgId(), std::exchange(mRatingList, {})),
        OnRefusal::Ignore);
    // The window closes whether or not the request succeeded; only the toast depends on it.
    if (reply) Toast::ShowLocId("LOC_REVIEW_RATING_SUMBITED");
    Hide();
}

// --- Crews

void UIShipReviewWindow::ShowRecommendations() {
    lobby::UI_ShipReview_Main& panel = *mMain->m_ShipReview_Main;
    // Unsent scores block the change of tab: the ratings page stays selected and mIsRateSelected
    // remains true.
    if (IsNeedSubmitRate()) return panel.m_c1->SetSelectedPage(ReviewTab::ratings);
    panel.m_c1->SetSelectedPage(ReviewTab::crews);
    mIsRateSelected = false;
    if (const review_crew_raw* row = review_crew_raw::GetData(mShipItemData->ShipInfoRaw()->crew_recommend_id))
        panel.m_RecommendList->Fill<lobby::UI_RecommendItem>(RecommendedCrews(*row),
                                                             Guard(this, &UIShipReviewWindow::SetRecommendItem));
}

void UIShipReviewWindow::SetRecommendItem(lobby::UI_RecommendItem& item, const CrewItemAttr& crew) {
    const item_raw& itemRaw = Need(item_raw::GetData(crew.ItemId), "a recommended crew");
    if (const crews_info_raw* kind = crews_info_raw::GetData(itemRaw.relate_id)) {
        item.m_SetName->SetText(CrewSetTitle(kind->set_type));
        item.m_SlotName->SetText(CrewSlotName(kind->slot));
    }
    item.m_AttrName->SetText(CrewAttribute::GetAttrTitle(crew.CrewAttrTypeId));
    item.m_Button_CrewItem_S->SetCommonItemData(CommonItemData::CreateCommonItemData(crew.ItemId, 1));
    item.m_Button_Rate->onClick.Set(this, [this, crew] { OnRecommendClick(crew); });
}

void UIShipReviewWindow::OnRecommendClick(const CrewItemAttr& crew) {
    // SetRecommendItem has looked up the same id through Need before attaching this handler.
    const item_raw* item = item_raw::GetData(crew.ItemId);
    UIGetItemWindow::ShowWaysTo({item}, OPType::Crew, Guard(this, [this, crew, item](UIGetItemWindow* ways) {
                                    ways->SetCrewInfo(*item, crews_info_raw::GetData(item->relate_id),
                                                      crews_attr_type_raw::GetData(crew.CrewAttrTypeId),
                                                      Guard(this, &UIShipReviewWindow::Hide));
                                }));
}

WINDOW(UIShipReviewWindow, .layer = UILayerOrder::POP, .blurred = true)
