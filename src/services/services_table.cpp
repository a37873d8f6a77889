// All services. The number is the order in which they are created and hear of a login.
#include "services/account/bind_email_service.h"
#include "services/account/custom_data_service.h"
#include "services/account/gm_code_service.h"
#include "services/account/google_play_service.h"
#include "services/account/lobby_login_service.h"
#include "services/account/login_service.h"
#include "services/activities/activity_service.h"
#include "services/analytics/ab_test_service.h"
#include "services/assets_loading/assets_loading_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/bulletin/bulletin_service.h"
#include "services/lobby/condition_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/promo_code_service.h"
#include "services/profile/user_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"

// The lines are sorted by class name, so the number has to express what must come first. A service
// that reads another one's data at login needs a higher number than that one.
void AddServices(ServiceManager& services) {
    services.Add<ABTestService>(50);
    services.Add<ActivityService>(50);
    services.Add<AssetsLoadingService>(50);
    // With 41 it follows the three services that have 40, ConditionService, SystemUnlockService
    // and UserService, but still precedes those with 50.
    services.Add<BindEmailService>(41);
    // The highest number here, so all the others have heard of the login before it.
    services.Add<BulletinService>(60);
    services.Add<ConditionService>(40);
    services.Add<CustomDataService>(50);
    services.Add<GMCodeService>(50);
    services.Add<GooglePlayService>(50);
    services.Add<LobbyLoginService>(50);
    // The lowest number here, so it exists before the others are created.
    services.Add<LocalCacheService>(30);
    services.Add<LoginService>(50);
    services.Add<PromoCodeService>(50);
    services.Add<PvpService>(50);
    services.Add<SystemUnlockService>(40);
    services.Add<UniversalBagService>(50);
    services.Add<UserService>(40);
}
