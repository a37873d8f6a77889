#include "platform/rate_utility.h"

#include <gtest/gtest.h>

#include "engine/asset_types.h"
#include "engine/text_source.h"
#include "framework/web/opened_addresses.h"
#include "platform/outside_sdks.h"

namespace {

struct Reviews : ReviewSdk {
    void RequestReviewFlow(OnDone onDone) override { onDone(hasFlow); }
    void LaunchReviewFlow(OnDone onDone) override {
        ++launches;
        onDone(isShown);
    }
    bool hasFlow = true, isShown = true;
    int launches = 0;
};

}  // namespace

TEST(RateUtility, OpensTheStorePageOnlyWithoutTheStoresOwnDialog) {
    AddAssetTypes();
    const auto source = std::make_shared<TextSource>();
    source->files["Resources/ProductSetting.asset"] = "ProductSetting { StorePage = \"https://example.com/\" }";
    Assets::Instance().Open(source);
    Tracked owner;
    struct Case {
        bool hasFlow, isShown;
        int launches;
        size_t pages;
    };
    for (const auto& [hasFlow, isShown, launches, expectedPages] :
         {Case{true, true, 1, 0}, Case{true, false, 1, 1}, Case{false, true, 0, 1}}) {
        auto* reviews = new Reviews;
        OutsideSdks::Instance().reviews.reset(reviews);
        reviews->hasFlow = hasFlow;
        reviews->isShown = isShown;
        const OpenedAddresses pages;
        RateUtility::OpenStoreRatePageWithMono(owner);
        EXPECT_EQ(reviews->launches, launches);
        EXPECT_EQ(pages.size(), expectedPages);
    }
    DestroySingletons();
}
