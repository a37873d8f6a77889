/*
 * Saves a record and a number in preference groups, destroys the singletons and reads both back
 * from the same folder. What survives is decided by OnApplicationPause(true), so its place between
 * the two SetLong calls matters.
 */
#include "framework/storage/player_prefs_manager.h"

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/test_folder.h"
#include "protocol/ship/ship_settings.pb.h"

namespace {

TEST(PlayerPrefsManager, KeepsRecordsAndNumbersInTheirGroups) {
    ExpectError("deserialize failed");
    const TestFolder folder;
    protocol::ShipServiceStampSerialization stamps;
    stamps.add_ship_stamps();
    PlayerPrefsManager::Instance().GetGroup("SERVICE_TIME_STAMP").SetRecord("SERVICE_TIME_STAMP7", stamps);
    PlayerPrefsManager::Instance().GetGroup("OTHER_TIMESTAMP").SetLong("7", 1'700'000'000'000);
    PlayerPrefsManager::Instance().OnApplicationPause(true);
    PlayerPrefsManager::Instance().GetGroup("OTHER_TIMESTAMP").SetLong("7", 5);  // not saved
    DestroySingletons();

    // Selects the same folder again for the new singletons, so that they find the saved files.
    folder.Use();
    const PreferenceGroup& group = PlayerPrefsManager::Instance().GetGroup("SERVICE_TIME_STAMP");
    const auto read = group.GetRecord<protocol::ShipServiceStampSerialization>("SERVICE_TIME_STAMP7");
    // Must stop the test on failure, because the next line dereferences the optional.
    ASSERT_TRUE(read);
    EXPECT_EQ(read->SerializeAsString(), stamps.SerializeAsString());
    EXPECT_FALSE(group.GetRecord<protocol::ShipServiceStampSerialization>("SERVICE_TIME_STAMP8"));
    // Text that can't be turned into a record gives an empty optional, just like the absent key
    // above.
    PlayerPrefsManager::Instance().GetGroup("SERVICE_TIME_STAMP").SetString("damaged", "CgEx?");
    EXPECT_FALSE(group.GetRecord<protocol::ShipServiceStampSerialization>("damaged"));
    EXPECT_EQ(PlayerPrefsManager::Instance().GetGroup("OTHER_TIMESTAMP").GetLong("7"), 1'700'000'000'000);
}

}  // namespace
