// A guide that leads the player to a screen: content/assets/Prefab/Guide/Jump/<name>.asset.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

ENUM(JumpType, Common, Draft, Worker)
ENUM(UIPathType, Name = 1, Index)

struct GuideUIPath {  // one step down to a child
    UIPathType Type = UIPathType::Name;
    std::string Name;
    int Index = 0;
    FIELDS(Type, Name, Index)
};

struct CommonJumpData {
    std::string Name;
    bool AutoOpen = false;
    std::string Url;                     // of the window
    int UnlockId = 0;                    // a row of system_unlock that must hold; 0 for none
    std::vector<GuideUIPath> ChildPath;  // to the button that is pressed once the window is open
    FIELDS(Name, AutoOpen, Url, UnlockId, ChildPath)
};

struct DraftJumpData {
    std::string Name, Url;
    int tabId = 0;
    FIELDS(Name, Url, tabId)
};

struct WorkerJumpData {
    std::string Name, Url;
    FIELDS(Name, Url)
};

struct JumpConfigData {
    JumpType JuType = JumpType::Common;
    CommonJumpData CommonJuData;
    DraftJumpData DraftJuData;
    WorkerJumpData WorkerJuData;
    FIELDS(JuType, CommonJuData, DraftJuData, WorkerJuData)
};

struct JumpTargetConfigData : DataAsset {
    std::vector<JumpConfigData> ConfigDatas;
    FIELDS(ConfigDatas)
};
