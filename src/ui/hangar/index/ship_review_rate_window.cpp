/*
 * Runs the dialog that picks a score and hands it to its caller. SetRateInfo must come before
 * Confirm, since it stores the callback and index that Confirm passes on; nothing is sent to the
 * server here.
 */
#include "ui/hangar/index/ship_review_rate_window.h"

#include <algorithm>

#include "config/loc.h"
#include "services/hangar/ship_rate_service.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ShipReview_Rate_Main_Transition.h"

namespace {

constexpr int kBestScore = 5;

}  // namespace

UIShipReviewRateWindow::UIShipReviewRateWindow() = default;

void UIShipReviewRateWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close, mMain->m_Button_Cancel});
    mMain->m_Button_Confirm->onClick.Add(this, &UIShipReviewRateWindow::Confirm);
    // The list's children are named "1" to "5", and each sets its own number as the score.
    for (int score = 1; score <= kBestScore; ++score)
        mMain->m_Rating_List->GetChild(std::to_string(score))->onClick.Add(this, [this, score] { SetRate(score); });
}

void UIShipReviewRateWindow::SetRateInfo(const RateInfo& rateInfo, Callback<void(int, int)> rateRecall) {
    OnRateConfirm = std::move(rateRecall);
    mSysIndex = rateInfo.SysIndex;
    // 0 stands for no choice yet, and Confirm refuses it.
    SetRate(std::clamp(rateInfo.SelfRate, 0, kBestScore));
    mMain->m_Tips->SetText(Loc("LOC_REVIEW_RATING_DESC", rateInfo.SysName));
}

void UIShipReviewRateWindow::SetRate(int rate) {
    mRate = rate;
    mMain->m_Rating_List->m_c1->SetSelectedIndex(rate);
}

void UIShipReviewRateWindow::Confirm() {
    if (mRate < 1) return Toast::ShowLocId("LOC_REVIEW_RATING_NO_RATING");
    OnRateConfirm(mSysIndex, mRate);
    Hide();
}

WINDOW(UIShipReviewRateWindow, .layer = UILayerOrder::POP)
