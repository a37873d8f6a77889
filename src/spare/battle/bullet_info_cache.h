// Pools of bullets, and of bullet lists that keep their capacity.
#pragma once

#include <vector>

#include "battle/rules/ship_view.h"

// Hands out the bullet that was returned first, or a default one if the pool is empty, so a caller
// always gets a usable value. The pool holds bullets by value and keeps no link to those it has
// given out.
class BulletInfoCache {
public:
    // The room is only reserved capacity, not a limit; the pool grows beyond it.
    explicit BulletInfoCache(int room = 5) { mRecycleQueue.reserve(room); }

    BulletInfo GetNewBulletInfo() {
        if (mRecycleQueue.empty()) return {};
        BulletInfo oldest = std::move(mRecycleQueue.front());
        mRecycleQueue.erase(mRecycleQueue.begin());
        return oldest;
    }
    // Resets the caller's bullet too, so its data must not be needed afterwards.
    void ReturnBulletInfo(BulletInfo& info) { mRecycleQueue.push_back(info = {}); }
    void Dispose() { mRecycleQueue.clear(); }

private:
    std::vector<BulletInfo> mRecycleQueue;
};

class BulletInfoListCache {
public:
    explicit BulletInfoListCache(int bulletInfoCacheCount) : mBulletInfoCache(bulletInfoCacheCount) {}

    BulletInfo GetNewBulletInfo() { return mBulletInfoCache.GetNewBulletInfo(); }

    std::vector<BulletInfo> GetNewBulletInfoList() {
        if (mListCache.empty()) return {};
        std::vector<BulletInfo> oldest = std::move(mListCache.front());
        mListCache.erase(mListCache.begin());
        return oldest;
    }

    // Callers should move their list in, because a copy would leave the original and its capacity
    // with them. The bullets go back to their own pool, and clear() empties the list but keeps its
    // storage for the next user.
    void ReturnBulletInfoList(std::vector<BulletInfo> infoList) {
        for (BulletInfo& info : infoList) mBulletInfoCache.ReturnBulletInfo(info);
        infoList.clear();
        mListCache.push_back(std::move(infoList));
    }

    void Dispose() {
        mListCache.clear();
        mBulletInfoCache.Dispose();
    }

private:
    std::vector<std::vector<BulletInfo>> mListCache;
    BulletInfoCache mBulletInfoCache;
};
