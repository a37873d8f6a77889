#include "ui/expedition/latest_level.h"

#include "engine/preferences.h"
#include "framework/storage_keys.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

std::string Key() {
    return GlobalDefine::EXPEDITION_LATEST_INDEX + std::to_string(Service<UserService>().Data().UserInfo.player_id());
}

}  // namespace

int LatestExpeditionLevel() { return Preferences::Instance().GetInt(Key(), 1); }
void RememberExpeditionLevel(int levelId) { Preferences::Instance().SetInt(Key(), levelId); }
