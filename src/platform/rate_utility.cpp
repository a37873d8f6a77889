/*
 * Requests the store's review dialog, then shows it, and opens the store page if there is no
 * ReviewSdk or either step reports false.
 */
#include "platform/rate_utility.h"

#include "framework/web/redirect_util.h"
#include "platform/outside_sdks.h"

Task<> RateUtility::OpenStoreRatePageWithMono(Tracked&) {
    if (ReviewSdk* reviews = OutsideSdks::Instance().reviews.get()) {
        const bool hasFlow = co_await WaitFor<bool>([=](auto done) { reviews->RequestReviewFlow(done); });
        if (hasFlow && co_await WaitFor<bool>([=](auto done) { reviews->LaunchReviewFlow(done); })) co_return;
    }
    RedirectUtil::OpenStoreRatePage();
}
