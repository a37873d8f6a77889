/*
 * Takes one advert button from the tap to the reward. A tap first pays for an earlier view that is
 * still unused; otherwise WhyNot checks the conditions and the video starts. The success event
 * leads to ReportView, which informs the server, and then to TakeReward, which chooses the way to
 * claim by the type of advert. SetAdInfo must come first, because it sets that type and makes this
 * view the one that handles the events.
 */
#include "ui/adverts/ad_rewarded_view.h"

#include "config/loc.h"
#include "framework/time_manager.h"
#include "protocol/shop/adverts.pb.h"
#include "services/adverts/monetization_system.h"
#include "services/analytics/lobby_events.h"
#include "services/market/refresh_shop_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/gacha/gacha_panel_view_proxy.h"
#include "ui/gacha/summon_checks.h"
#include "ui/lobby/UI_Button_Ad.h"

using Analytics = HotfixThinkingAnalyticsHelper;

UIAdRewardedView::UIAdRewardedView() = default;

void UIAdRewardedView::Init() {
    mMain->onClick.Add(this, [this] { OnWatchButtonClick(); });
    Service<AdService>().OnUpdateAdInfo.Add(this, [this] { Refresh(); });
    ListenToAdverts();
}

void UIAdRewardedView::ListenToAdverts() {
    MonetizationSystem& adverts = MonetizationSystem::Instance();
    // Loading is not tied to one button, so each view stores or clears the error before the check
    // for the current view. Only the analytics event is limited to that view.
    adverts.OnRewardedVideoLoadedEvent.Add(this, [this] {
        mAdFailedToLoadMes.clear();
        if (IsCurrentAdType()) Analytics::TrackClientAdsLoaded(EnumName(mAdType));
    });
    adverts.OnRewardedVideoLoadFailedEvent.Add(
        this, [this](int code, const std::string& codeName, const std::string& message) {
            mAdFailedToLoadMes = fmt::format("{} ({} {})", message, codeName, code);
            if (IsCurrentAdType()) Analytics::TrackClientAdsFailedToLoad(EnumName(mAdType), code, message);
        });
    adverts.OnRewardedVideoOpenEvent.Add(this, [this] {
        if (!IsCurrentAdType()) return;
        OnAdsViewOpen.Raise();
        Analytics::TrackClientAdsOpen(EnumName(mAdType));
    });
    adverts.OnRewardedVideoFailedEvent.Add(this, [this](const std::string& message) {
        if (!IsCurrentAdType()) return;
        CommonMessageBoxData().Set(Loc("LOC_ADS_TITLE"), Loc("LOC_ADS_NOT_SHOWN", message)).Show();
        Analytics::TrackClientAdsFailedToOpen(EnumName(mAdType), message);
    });
    adverts.OnRewardedVideoCloseEvent.Add(this, [this] {
        if (!IsCurrentAdType()) return;
        OnAdsViewClose.Raise();
        mAdFailedToLoadMes.clear();
        Analytics::TrackClientAdsClosed(EnumName(mAdType));
    });
    adverts.OnRewardedVideoSuccessEvent.Add(this, [this] {
        if (!IsCurrentAdType()) return;
        ReportView();
        Analytics::TrackClientAdsEarnedReward(EnumName(mAdType));
    });
}

void UIAdRewardedView::SetAdInfo(EAdType adType, GachaPanelViewProxy* proxy) {
    sLastBound = this;
    mAdType = adType;
    mGachaPanelViewProxy = proxy;
    // Without the old error, the first tap after binding gets as far as IsRewardedVideoReady, even
    // if an earlier load failed.
    mAdFailedToLoadMes.clear();
    Refresh();
}

void UIAdRewardedView::Refresh() {
    AdRuntimeInfo* advert = Service<AdService>().GetAdRuntimeInfo(mAdType);
    // An unused view keeps the button visible and adds one to the number: with 2 adverts left and
    // an unused view, the label shows 3.
    const bool hasUnusedView = advert && advert->HasUnusedView();
    SetVisible(hasUnusedView || (advert && advert->IsAdAvailable()));
    if (!Visible()) return;
    mMain->m_LeftNum->SetText(std::to_string(advert->GetLeftTimes() + hasUnusedView));
    // A cooldown does not delay an unused view, because its reward needs no further advert.
    const bool isInCD = !hasUnusedView && advert->IsInCD();
    mMain->m_IsFree->SetSelectedPage(isInCD ? Layout::Page_IsFree::no : Layout::Page_IsFree::yes);
    mMain->m_IsGray->SetSelectedPage(isInCD ? Layout::Page_IsGray::yes : Layout::Page_IsGray::no);
    if (!isInCD) return StopCountDown(*mMain->m_CountDown);
    CountDown(*mMain->m_CountDown,
              {.until = ServerNow() + advert->GetLeftCDTime(), .onOver = Guard(this, &UIAdRewardedView::Refresh)});
}

// --- Taps

void UIAdRewardedView::OnWatchButtonClick() {
    if (AdRuntimeInfo* advert = Service<AdService>().GetAdRuntimeInfo(mAdType); advert && advert->HasUnusedView()) {
        TakeReward();
        return;
    }
    const char* whyNot = WhyNot();
    // Taps that are refused are recorded too. A null from WhyNot means success and is sent as an
    // empty reason.
    Analytics::TrackClientAdsWatchAd(EnumName(mAdType), !whyNot, whyNot ? whyNot : "");
    if (whyNot) return;
    if (MonetizationSystem::Instance().IsRewardedVideoReady()) MonetizationSystem::Instance().ShowRewardedVideo();
    else Toast::ShowLocId("LOC_ADS_NOT_READY");
}

const char* UIAdRewardedView::WhyNot() {
    AdRuntimeInfo* advert = Service<AdService>().GetAdRuntimeInfo(mAdType);
    if (!advert || !advert->IsAdAvailable()) return "Ad not available!";
    if (advert->IsInCD()) {
        Toast::ShowLocId("LOC_ADS_INCD");
        return "Ads is in CD!";
    }
    if (!mAdFailedToLoadMes.empty()) {
        CommonMessageBoxData().Set(Loc("LOC_ADS_TITLE"), Loc("LOC_ADS_NOT_LOADED", mAdFailedToLoadMes)).Show();
        return "Ads failed to load!";
    }
    // The check for room applies only to Gacha_Green, and comes last so that it runs only if an
    // advert could otherwise start.
    return mAdType == EAdType::Gacha_Green && TryShowNoRoomForShips(1) ? "Ship slot is full!" : nullptr;
}

// --- After the advert

Task<> UIAdRewardedView::ReportView() {
    const auto answer = co_await AskServer(Service<AdService>().SendAdLookFinishReqMsg(mAdType));
    // SetAdInfo may have bound this view to another advert, or another view may have become
    // current, while the request was under way. The reward is taken only if the answer still
    // matches mAdType; the button is refreshed in either case.
    if (answer && IsCurrentAdType() && answer->ad_info().ad_id() == static_cast<uint32_t>(mAdType))
        co_await TakeReward();
    Refresh();
}

// Requests the reward. If the request fails, the advert does not count as used, and the next tap tries again.
Task<> UIAdRewardedView::TakeReward() {
    // Only the Market claim is awaited here. The billboard's window and the summon's proxy make
    // their own claims, so for those types the Refresh below can run before the claim has
    // finished.
    if (mAdType == EAdType::AdBuilding) {
        OnRewardDue.Raise();
    } else if (mAdType == EAdType::Market) {
        if (co_await AskServer(Service<RefreshShopService>().ReqRefreshMarketData(true, mAdType)))
            Service<AdService>().NoteUse(mAdType);
    } else if (mGachaPanelViewProxy) {
        mGachaPanelViewProxy->OnLookAdsFinish(static_cast<int>(mAdType));
    }
    Refresh();
}
