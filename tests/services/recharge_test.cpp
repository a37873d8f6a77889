// Purchases in which the store, the account server or the player behaves unusually.
#include "protocol/player/role.pb.h"
#include "services/shop/recharge_service.h"

#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "sandbox/account_server.h"
#include "sandbox/data_host.h"
#include "sandbox/sandbox.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/owner_test.h"
#include "services/payments/platform_store_manager.h"
#include "services/profile/user_service.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

constexpr int kGoldRow = 2001, kGoldId = 101;

// A store controlled by the test.
struct Till : PurchasingSdk {
    AppStore Kind() const override { return AppStore::GooglePlay; }
    void Initialize(const std::vector<std::string>&) override { onInitialized(); }
    void FetchAdditionalProducts(const std::vector<std::string>&, Callback<void(const std::string&)>) override {}
    const Product* Find(const std::string&) const override { return &product; }
    void InitiatePurchase(const std::string& id, const std::string& payload) override {
        product.id = id;
        payloads.push_back(payload);
    }
    void ConfirmPendingPurchase(const Product&) override { ++confirmed; }

    void Deliver(int purchaseState = 0) {
        product.receipt =
            fmt::format(R"({{"Payload":"{{\"json\":\"{{\\\"purchaseState\\\":{}}}\"}}"}})", purchaseState);
        onPurchase(product);
    }

    Product product{.id = "varnel.gold.1", .localizedPrice = "0,99 €", .currencyCode = "EUR", .price = 0.99};
    std::vector<std::string> payloads;
    int confirmed = 0;
};

struct Recharge : OwnerTest {
    Recharge() {
        OutsideSdks::Instance().purchasing = std::make_unique<Till>();
        Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
        EnterGame("admiral");
        service.OnBackendValidationErrorListener.Add(this, [this](int code) { errors.push_back(code); });
    }

    static Till& Store() { return dynamic_cast<Till&>(*OutsideSdks::Instance().purchasing); }

    void Order() {
        const size_t before = Store().payloads.size();
        service.SendRechargeOrderReqMsg(protocol::ReShop, kGoldRow);
        RunUntil([&] { return Store().payloads.size() > before; });
    }

    void ReceiptCheckSays(const std::string& body) {
        const std::lock_guard guard(sandbox.accounts.lock);
        sandbox.accounts.requests.clear();
        sandbox.accounts.trouble["order_check/google"] = {.body = body};
    }
    bool HasBeenAsked() {
        const std::lock_guard guard(sandbox.accounts.lock);
        return sandbox.accounts.requests.contains("order_check/google");
    }

    RechargeService& service = Service<RechargeService>();
    std::vector<int> errors;
};

TEST_F(Recharge, APurchaseIsOnlyConfirmedWhenItsGoodsWereGranted) {
    const struct {
        const char* answer;
        std::vector<int> errors;
        int confirmed;
    } cases[] = {
        {R"({"code":148560})", {}, 0},        // refused
        {R"({"code":148590})", {}, 1},        // the goods were granted long ago
        {R"({"code":1})", {1}, 0},            // unknown code
        {R"({"msg":"no code"})", {0}, 0},     // no code
        {R"({"code":148580})", {148580}, 0},  // not checked yet, even after retries
    };
    for (const auto& [answer, expected, confirmed] : cases) {
        ReceiptCheckSays(answer);
        errors.clear();
        Store().confirmed = 0;
        if (expected == std::vector{148580}) ExpectError("too many failed times");
        Order();
        Store().Deliver();
        RunUntil([&] { return !UILoading::IsShown(); });
        EXPECT_EQ(errors, expected) << answer;
        EXPECT_EQ(Store().confirmed, confirmed) << answer;
        Step(61);  // until the last purchase does not block the next
    }
}

TEST_F(Recharge, OnlyPaidPurchasesAreChecked) {
    ReceiptCheckSays(R"({"code":2000})");
    Order();
    Store().Deliver(2);
    Step(2);
    EXPECT_FALSE(HasBeenAsked());
    EXPECT_FALSE(UILoading::IsShown());
    // A purchase from before this login has no order.
    Store().Deliver();
    RunUntil([&] { return HasBeenAsked(); });
    EXPECT_TRUE(HasBeenAsked());
}

TEST_F(Recharge, APaymentIsDeferredUntilItArrivesOrFails) {
    const auto isDeferred = [&] { return service.IsPaymentDeferred(protocol::ReShop, kGoldRow); };
    ReceiptCheckSays(R"({"code":2000})");
    Order();
    EXPECT_FALSE(isDeferred());
    Store().onDeferredPurchase(Store().product);
    EXPECT_TRUE(isDeferred());
    Store().onPurchaseFailed(Store().product, PurchasingSdk::Failure::PaymentDeclined, "the time to pay is over");
    EXPECT_FALSE(isDeferred());
    Order();
    Store().Deliver(2);
    EXPECT_TRUE(isDeferred());
    Store().Deliver();
    EXPECT_FALSE(isDeferred());
}

// Not during a battle's result, when the player reaches the level.
TEST_F(Recharge, OffersTheBundleOfANewLevelWithTheNextVisitToThePort) {
    constexpr int kLevelBundle = 51004;
    RunUntil([] { return Service<UserService>().PlayerCardInfo() != nullptr; });
    const auto& queue = NotificationPopWindowManager::Instance();
    for (const auto& [level, isOffered] : {std::pair{49, false}, {50, true}}) {
        protocol::RoleInfoLvChgNtfMsg notice;
        notice.set_lv(level);
        sandbox.Do([&] { sandbox.FindPlayer("admiral")->Send(notice); });
        RunUntil([&] { return static_cast<int>(Service<UserService>().Data().UserInfo.role().lv()) == level; });
        EXPECT_EQ(queue.IsExistPopWindowInfo(kLevelBundle), isOffered) << level;
    }
    const auto offer = std::ranges::find(queue.PopWindowInfos(), kLevelBundle, &NotiWindowInfo::Id);
    ASSERT_NE(offer, queue.PopWindowInfos().end());
    EXPECT_EQ(offer->TriggerType, NotiPopWindowTriggerType::ShowLobbyWindow);
}

TEST_F(Recharge, TakesOneOrderAtATime) {
    service.SendRechargeOrderReqMsg(protocol::ReShop, kGoldRow);
    service.SendRechargeOrderReqMsg(protocol::ReShop, kGoldRow);
    Step(2);
    EXPECT_EQ(Store().payloads.size(), 1u);
    ExpectError("Exist duplication depending recharge product");
    service.SendRechargeOrderReqMsg(protocol::ReShop, kGoldRow);
    Step(2);
    ExpectBox("LOC_IAP_ERROR_MSG");
    EXPECT_EQ(Store().payloads.size(), 1u);
    Step(61);
    Order();
    EXPECT_EQ(Store().payloads.size(), 2u);
}

TEST_F(Recharge, AnUnknownProductIsNotConfirmed) {
    ExpectError("a product that the game does not know: elsewhere");
    Store().product.id = "elsewhere";
    Store().Deliver();
    Step(1);
    ExpectBox("LOC_IAP_ERROR_MSG");
    EXPECT_EQ(Store().confirmed, 0);
}

TEST_F(Recharge, TellsThatADeviceHasNoStore) {
    OutsideSdks::Instance().purchasing.reset();
    PlatformStoreManager::Instance().Store().Initialize();
    service.SendRechargeOrderReqMsg(protocol::ReShop, kGoldRow);
    Step(1);
    ExpectBox("LOC_ERROR_GOOGLE_PLAY_LOST_TIPS");
    Shot("no_store");
}

TEST_F(Recharge, OffersNothingThatThisStoreSellsWhilePurchasesAreOff) {
    ExpectError("add product failed: 2");  // the product costs no money
    protocol::RechargeConfig config;
    for (const char* product : {"only.at.this.store", ""}) config.add_recharge_info_raws()->set_google_iap_id(product);
    config.mutable_recharge_info_raws(1)->set_id(2);
    sandbox.dataHost.Publish("recharge_conf_ver", "recharge_conf_{}.data", "9999", config);
    Finish(BackstageDataManager::Instance().ReCheckVersion());
    auto& published = BackstageDataManager::Instance().GetData<RechargeBackstageData>();
    EXPECT_EQ(published.RechargeInfoDataList().size(), 2u);
    published.SetPurchaseEnable(false);
    ASSERT_EQ(published.RechargeInfoDataList().size(), 1u);
    EXPECT_EQ(published.RechargeInfoDataList()[0]->id(), 2u);
}

TEST_F(Recharge, ShowsThePriceInThePlayersMoney) {
    const PlatformStoreBase& store = PlatformStoreManager::Instance().Store();
    EXPECT_EQ(store.GetLocalizedPriceString(0), "Free");
    EXPECT_EQ(store.GetLocalizedPriceString(kGoldId), "0,99 €");
    EXPECT_EQ(store.GetDiscountLocalizedPriceString(kGoldId, 50), "EUR 0.5");
    OutsideSdks::Instance().purchasing.reset();
    EXPECT_EQ(store.GetLocalizedPriceString(kGoldId), "USD 0.99");
}

}  // namespace
