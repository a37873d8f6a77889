// Which camera clips a level has for attacks and for critical hits.
#pragma once

#include "engine/assets/fields.h"

struct CameraClipAsset {
    std::string PrefabPath;
    FIELDS(PrefabPath)
};

struct CommonAttackCameraClipList {
    std::vector<CameraClipAsset> GunAttackCameraClips, TorpedoAttackCameraClips, AirStrikeAttackCameraClips;
    FIELDS(GunAttackCameraClips, TorpedoAttackCameraClips, AirStrikeAttackCameraClips)
};

struct SkillCriticalCameraClipList {
    CommonAttackCameraClipList SingleAttackCriticalCameraClips, MultiAttackCriticalCameraClips;
    FIELDS(SingleAttackCriticalCameraClips, MultiAttackCriticalCameraClips)
};

struct CriticalCameraClipList {
    std::vector<int> ShipIds;  // for waves with one of these; empty for all
    SkillCriticalCameraClipList PlayerCriticalCameraClip, EnemyCriticalCameraClip;  // by who attacks
    FIELDS(ShipIds, PlayerCriticalCameraClip, EnemyCriticalCameraClip)
};

struct CriticalCameraClipListForShip {
    std::vector<CriticalCameraClipList> CriticalCameraClipLists;  // the first that fits; against players the last
    FIELDS(CriticalCameraClipLists)
};

struct AttackCameraClipConfigAsset : DataAsset {
    ::CommonAttackCameraClipList CommonAttackCameraClipList;
    CriticalCameraClipListForShip CriticalCameraClipListForShips;
    FIELDS(CommonAttackCameraClipList, CriticalCameraClipListForShips)
};
