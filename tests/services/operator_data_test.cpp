#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "base/step_until.h"
#include "config/ship_info_raw.h"
#include "engine/test_folder.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "sandbox/data_host.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/device_performance_config_data.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/operator_data/ship_atlas_backstage_data.h"
#include "services/operator_data/word_filter_backstage_data.h"

namespace {

using Requests = std::vector<std::string>;

struct OperatorData : testing::Test {
    ~OperatorData() override { DestroySingletons(); }

    template <class T>
    T Finish(Task<T> task) {
        if (!StepUntil([&] { return task.IsDone(); }, [] { Clock::Instance().StepFrame(0.001); }))
            throw std::runtime_error("no answer");
        return task.await_resume();
    }

    std::string Check() { return Finish(Manager().CheckVersion({.DataHost = host.Url(), .ServerId = 12})); }
    BackstageDataManager& Manager() { return BackstageDataManager::Instance(); }

    // Simulates a restart of the game.
    void Restart() {
        PlayerPrefsManager::Instance().OnApplicationPause(true);
        DestroySingletons();
        folder.Use();
        host.TakeRequests();
    }

    void PublishSetting(const std::string& version, const std::string& value) {
        protocol::ResidentConfig config;
        auto& setting = *config.add_game_config_infos();
        setting.set_key("feedback_email");
        setting.set_value(value);
        host.Publish("resident_config_ver", "resident_list_{}.data", version, config);
    }
    std::string Setting() { return Manager().GetData<GameConfigBackstageData>().GetGameConfig("feedback_email"); }

    TestFolder folder;
    sandbox::DataHost host;
};

TEST_F(OperatorData, DownloadsOnlyWhatChanged) {
    PublishSetting("1", "old");
    EXPECT_EQ(Check(), "");
    EXPECT_EQ(Setting(), "old");

    Restart();
    EXPECT_EQ(Check(), "");
    EXPECT_EQ(host.TakeRequests(), Requests{"ver.json"});
    EXPECT_EQ(Setting(), "old");

    PublishSetting("7", "new");
    EXPECT_EQ(Check(), "");
    EXPECT_EQ(Setting(), "new");
    EXPECT_EQ(host.TakeRequests(), (Requests{"ver.json", "resident_list_7.data"}));

    host.Set("resident_config_ver", "0");  // accepts any version
    EXPECT_EQ(Check(), "");
    EXPECT_EQ(host.TakeRequests(), Requests{"ver.json"});
}

TEST_F(OperatorData, KeepsTheOldDataWhenTheNewIsNoUse) {
    for (const char* part : {"damaged data", "stands twice", "resident_list_9", "no JSON object", "nowhere/ver.json"})
        ExpectError(part);
    PublishSetting("1", "good");
    EXPECT_EQ(Check(), "");

    protocol::ResidentConfig twice;
    for (int i = 0; i < 2; ++i) twice.add_game_config_infos()->set_key("same");
    const std::string whole = twice.SerializeAsString();
    const std::pair<const char*, std::string> cases[] = {
        {"2", "cut \xff short"}, {"3", whole.substr(0, whole.size() - 1)}, {"4", whole}};
    for (const auto& [version, bytes] : cases) {
        host.PublishFile(fmt::format("resident_list_{}.data", version), bytes);
        host.Set("resident_config_ver", version);
        EXPECT_EQ(Check(), fmt::format("v:{} ResidentConfig data parse failed", version));
        EXPECT_EQ(Setting(), "good");
    }

    host.Set("resident_config_ver", "9");  // no such file
    EXPECT_TRUE(Check().starts_with("v:9 - HttpCode404 - ResidentConfig http request failed"));
    EXPECT_EQ(Setting(), "good");

    Restart();
    EXPECT_NE(Check(), "");
    EXPECT_EQ(Setting(), "good");

    host.PublishFile("nonsense/ver.json", "[1, 2");
    EXPECT_EQ(Finish(Manager().CheckVersion({.DataHost = host.Url() + "nonsense/"})), "Version data parse failed");
    EXPECT_TRUE(Finish(Manager().CheckVersion({.DataHost = host.Url() + "nowhere/"}))
                    .starts_with("Version http request failed: [404]"));
}

TEST_F(OperatorData, FetchesADamagedCopyAnew) {
    ExpectError("checksum");
    PublishSetting("1", "good");
    EXPECT_EQ(Check(), "");
    PreferenceGroup& copies = PlayerPrefsManager::Instance().GetGroup(GlobalDefine::BACKSTAGE_PRE);
    auto copy = copies.GetRecord<protocol::BackstageDataSerialization>("ResidentConfig_12").value();
    copy.mutable_data()->back() ^= 1;  // still a valid message, but with another value
    copies.SetRecord("ResidentConfig_12", copy);
    EXPECT_EQ(Check(), "");
    EXPECT_EQ(Setting(), "good");
}

protocol::OneActivityConfig Bundles(std::initializer_list<uint32_t> ids) {
    protocol::RechargeBundleShopActivityConfigs bundles;
    for (const uint32_t id : ids) bundles.add_list()->set_activity_id(id);
    protocol::OneActivityConfig activity;
    activity.set_field_idx(protocol::AtRechargeBundleShop);
    activity.set_data(bundles.SerializeAsString());
    return activity;
}

TEST_F(OperatorData, AddsTheActivitiesThatAPlayerHasBegun) {
    protocol::ActivityConfigData data;
    *data.add_data() = Bundles({1});
    data.add_activity_infos()->set_id(1);
    for (const uint32_t id : {12, 30}) {
        data.add_progress_activity_digests()->set_activity_id(id);
        data.mutable_progress_activity_digests()->rbegin()->set_md5("a" + std::to_string(id));
        protocol::ActivityConfigData own;
        *own.add_data() = Bundles({id});
        own.add_activity_infos()->set_id(id);
        host.PublishFile(fmt::format("progress_activity_{0}_a{0}.data", id), own.SerializeAsString());
    }
    host.Publish("activity_ver", "activity_list_{}.data", "5", data);
    EXPECT_EQ(Check(), "");

    auto& activities = Manager().GetData<ActivityBackstageData>();
    const auto first =
        activities.GetOneActivityConfig<protocol::RechargeBundleShopActivityConfigs>(protocol::AtRechargeBundleShop);
    EXPECT_EQ(first, activities.GetOneActivityConfig<protocol::RechargeBundleShopActivityConfigs>(
                         protocol::AtRechargeBundleShop));
    EXPECT_EQ(activities.GetOneActivityConfig<protocol::ActivityConfigData>(protocol::AtRechargeBundleShop), nullptr);
    EXPECT_EQ(activities.GetOneActivityConfig<protocol::ActivityConfigData>(protocol::AtMaze), nullptr);

    auto loading = Manager().TryLoadNoMatchActivityData({1, 30});
    EXPECT_TRUE(Manager().TryLoadNoMatchActivityData({12}).IsDone());  // only one at a time
    Finish(loading);
    Finish(Manager().TryLoadNoMatchActivityData({1, 12, 30}));
    EXPECT_NE(activities.GetActivityInfo(12), nullptr);
    const auto all =
        activities.GetOneActivityConfig<protocol::RechargeBundleShopActivityConfigs>(protocol::AtRechargeBundleShop);
    ASSERT_EQ(all->list_size(), 3);
    EXPECT_EQ(all->list(1).activity_id(), 30u);
}

TEST_F(OperatorData, EachKindOfPublishedDataCanBeQueried) {
    ExpectError("recharge shop config id=2");
    protocol::LangListData texts;
    texts.add_data()->set_loc_id("LOC_NEWS");
    for (const char* text : {"{0} news", "", "xinwen"}) texts.mutable_data(0)->add_content(text);
    host.Publish("lang_ver", "lang_list_en_{}.data", "2", texts);

    protocol::WordsFilterConfig words;
    words.add_bad_words("bc");
    words.add_bad_words("XY");  // never found in names, which are compared in lower case
    words.add_bad_words("钢铁");
    words.add_bad_words("été");
    words.add_bad_words("");
    host.Publish("keywords_ver", "keywords_list_{}.data", "2", words);

    protocol::RechargeConfig shop;
    for (const auto& [id, type, order, iap] : {std::tuple{1, 3, 2, 0}, {2, 1, 1, 5}, {3, 3, 1, 0}}) {
        auto& goods = *shop.add_shop_raws();
        goods.set_id(id);
        goods.set_shop_type(type);
        goods.set_order(order);
        goods.set_iap_id(iap);
    }
    host.Publish("recharge_conf_ver", "recharge_conf_{}.data", "2", shop);

    protocol::ShipAtlasConfig atlas;
    for (const auto& [id, status, begin] : {std::tuple{1, 1, 0u}, {2, 0, 0u}, {3, 1, 4000000000u}}) {
        auto& ship = *atlas.add_infos();
        ship.set_ship_id(id);
        ship.set_status(status);
        ship.set_active_time(begin);
    }
    host.Publish("ship_atlas_ver", "ship_atlas_list_{}.data", "2", atlas);

    protocol::DeviceConfItems devices;
    for (const auto& [gpu, ram, performance] :
         {std::tuple{"other chip", 0u, 1u}, {"", 4500u, 2u}, {"fast one, quick one", 4096u, 3u}}) {
        auto& device = *devices.add_items();
        device.set_gpu(gpu);
        device.set_ram(ram);
        device.set_performance(performance);
    }
    host.Publish("device_conf_ver", "device_conf_list_{}.data", "2", devices);
    host.Set("internal_purchase", "0");
    EXPECT_EQ(Check(), "");

    const auto& lang = Manager().GetData<LangBackstageData>();
    EXPECT_EQ(lang.GetLocalizationString(E_LANGUAGE::CHS, "LOC_NEWS"), "{0} news");
    EXPECT_EQ(GetBackendLocalizedString("LOC_NEWS", 3), "3 news");
    EXPECT_EQ(lang.GetLocalizationString(E_LANGUAGE::CHT, "LOC_NEWS"), "xinwen");
    EXPECT_EQ(lang.GetLocalizationString(E_LANGUAGE::EN, "LOC_OLD"), "LOC_OLD");

    const auto& filter = Manager().GetData<WordFilterBackstageData>();
    EXPECT_TRUE(filter.IsNameHasBadWords("AbC"));
    EXPECT_TRUE(filter.IsNameHasBadWords("L'ÉTÉ"));
    EXPECT_FALSE(filter.IsNameHasBadWords("XYZ"));
    EXPECT_EQ(filter.ReplaceAll("  a Bcbc, 钢铁 xy ÉTÉ \n"), "a ****, ** ** ***");

    auto& recharge = Manager().GetData<RechargeBackstageData>();
    EXPECT_EQ(recharge.GetRechargeShopTabList(), std::vector{3});
    EXPECT_EQ(recharge.GetRechargeShopDataList(3).at(0)->id(), 3u);
    EXPECT_EQ(recharge.GetRechargeShopData(2), nullptr);
    recharge.SetPurchaseEnable(true);
    EXPECT_EQ(recharge.GetRechargeShopTabList(), (std::vector{1, 3}));

    ship_info_raw ships[4];
    std::vector<ship_info_raw*> list;
    for (int i = 0; i < 4; ++i) {
        ships[i].id = i + 1;
        ships[i].not_in_index = i == 3;
        list.push_back(&ships[i]);
    }
    Manager().GetData<ShipAtlasBackstageData>().UpdateShipInfoList(list);
    EXPECT_EQ((std::vector{ships[0].not_in_index, ships[1].not_in_index, ships[2].not_in_index, ships[3].not_in_index}),
              (std::vector{0, 1, 1, 1}));

    const auto& performance = Manager().GetData<DevicePerformanceConfigData>();
    EXPECT_EQ(performance.TryGetPerformanceConfig({.graphics = "quick one", .megabytes = 3800}), 3);
    EXPECT_EQ(performance.TryGetPerformanceConfig({.graphics = "slow one", .megabytes = 4400}), 2);
    EXPECT_EQ(performance.TryGetPerformanceConfig({.graphics = "slow one", .megabytes = 1000}), -1);
    EXPECT_EQ(performance.TryGetPerformanceConfig(DeviceProperties::OfThisMachine("Other Chip")), 1);
}

}  // namespace
