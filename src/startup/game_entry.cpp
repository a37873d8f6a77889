/*
 * Brings up the managers in two passes. Windows, scenes and views are gathered and the
 * configuration is initialised before the first pass, Init(); HotfixGameStart runs between the
 * passes. A manager's Start() can therefore rely on the Init() of all the others.
 */
#include "startup/game_entry.h"

#include "base/gathered.h"
#include "base/log.h"
#include "config/system_config.h"
#include "scenes/scene_load_manager.h"
#include "startup/hotfix_game_start.h"
#include "startup/managers.h"
#include "ui/framework/scene_view.h"
#include "ui/framework/ui_window_manager.h"

void BDLauncherBridge::Start() {
    const std::vector<IMgr*> managers = AllManagers();
    LogInfo("管理器数量 ={}", managers.size());
    RunGathered(UIWindowManager::Instance());
    RunGathered(SceneLoadManager::Instance());
    RunGathered(SceneViewManager::Instance());
    SystemConfig::Initialize();
    for (IMgr* manager : managers) manager->Init();
    LogInfo("管理器初始化完成!");
    HotfixGameStart::Instance().Start();
    LogInfo("游戏生命周期准备完毕!");
    for (IMgr* manager : managers) manager->Start();
    LogInfo("管理器开始工作!");
}
