// A guide that leads the player to a screen: content/assets/Prefab/Guide/Jump/<name>.asset.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

ENUM(JumpType, Common, Draft, Worker)
ENUM(UIPathType, Name = 1, Index)

struct GuideUIPath {  // one step from a component to its child
    UIPathType Type = UIPathType::Name;
    std::string Name;
    int Index = 0;
    FIELDS(Type, Name, Index)

    std::string ToString() const {
        return Type == UIPathType::Name ? "/" + Name : Type == UIPathType::Index ? "/" + std::to_string(Index) : "";
    }
};

struct WindowGuideOpData {
    std::string Url;
    std::vector<GuideUIPath> ChildPath;
    FIELDS(Url, ChildPath)
};

struct GuideOpData {
    ::WindowGuideOpData WindowGuideOpData;
    FIELDS(WindowGuideOpData)
};

// The windows that open if the player taps a task. The files are in content/assets/Prefab/Guide/Task.
struct TaskTargetGuideConfigData : DataAsset {
    bool ShowFinger = false;
    std::vector<GuideOpData> Ops;
    FIELDS(ShowFinger, Ops)
};

struct CommonJumpData {
    std::string Name;
    bool AutoOpen = false;
    std::string Url;
    int UnlockId = 0;                    // id in system_unlock of the required feature; 0 for none
    std::vector<GuideUIPath> ChildPath;  // path to the button to press in the opened window
    FIELDS(Name, AutoOpen, Url, UnlockId, ChildPath)
};

struct DraftJumpData {
    std::string Name, Url;
    int tabId = 0;
    FIELDS(Name, Url, tabId)
};

struct WorkerJumpData {
    std::string Name = "Component_MainUI", Url = "ui://jazmt9m8o5pq0";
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
