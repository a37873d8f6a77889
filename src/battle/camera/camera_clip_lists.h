// The camera clips of a level for attacks and critical hits.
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
    std::vector<int> ShipIds;  // only for waves with one of these ships; empty: for all waves
    SkillCriticalCameraClipList PlayerCriticalCameraClip, EnemyCriticalCameraClip;  // selected by the attacker's side
    FIELDS(ShipIds, PlayerCriticalCameraClip, EnemyCriticalCameraClip)
};

struct CriticalCameraClipListForShip {
    // A wave uses the first list whose ShipIds are empty or contain one of its ships. PvP battles use the last
    // list.
    std::vector<CriticalCameraClipList> CriticalCameraClipLists;
    FIELDS(CriticalCameraClipLists)
};

struct AttackCameraClipConfigAsset : DataAsset {
    ::CommonAttackCameraClipList CommonAttackCameraClipList;
    CriticalCameraClipListForShip CriticalCameraClipListForShips;
    FIELDS(CommonAttackCameraClipList, CriticalCameraClipListForShips)
};
