/*
 * Checks that a returned list comes back empty but with its old memory, and that a new bullet
 * starts with cleared fields.
 */
#include "spare/battle/bullet_info_cache.h"

#include <gtest/gtest.h>

TEST(BulletInfoListCache, AReturnedListIsReusedEmpty) {
    BulletInfoListCache cache(10);
    std::vector<BulletInfo> bullets = cache.GetNewBulletInfoList();
    bullets.push_back({true, true, 1.1f, {0, 1, 0}, [] {}});
    const BulletInfo* const room = bullets.data();
    cache.ReturnBulletInfoList(std::move(bullets));
    bullets = cache.GetNewBulletInfoList();
    // The same address shows that no new memory was allocated.
    EXPECT_TRUE(bullets.empty() && bullets.data() == room);
    const BulletInfo again = cache.GetNewBulletInfo();
    EXPECT_FALSE(again.IsHit || again.IsAnimHit || again.DestroyRate > 0 || again.OnHitCallback);
}
