// All services. The number is the order in which they are created and hear of a login.
#include "services/ab_test_service.h"
#include "services/activity_service.h"
#include "services/assets_loading_service.h"
#include "services/bind_email_service.h"
#include "services/bulletin_service.h"
#include "services/condition_service.h"
#include "services/custom_data_service.h"
#include "services/gm_code_service.h"
#include "services/google_play_service.h"
#include "services/lobby_login_service.h"
#include "services/local_cache_service.h"
#include "services/login_service.h"
#include "services/promo_code_service.h"
#include "services/pvp_service.h"
#include "services/service_manager.h"
#include "services/system_unlock_service.h"
#include "services/universal_bag_service.h"
#include "services/user_service.h"

void AddServices(ServiceManager& services) {
    services.Add<ABTestService>(50);
    services.Add<ActivityService>(50);
    services.Add<AssetsLoadingService>(50);
    services.Add<BindEmailService>(41);
    services.Add<BulletinService>(60);
    services.Add<ConditionService>(40);
    services.Add<CustomDataService>(50);
    services.Add<GMCodeService>(50);
    services.Add<GooglePlayService>(50);
    services.Add<LobbyLoginService>(50);
    services.Add<LocalCacheService>(30);
    services.Add<LoginService>(50);
    services.Add<PromoCodeService>(50);
    services.Add<PvpService>(50);
    services.Add<SystemUnlockService>(40);
    services.Add<UniversalBagService>(50);
    services.Add<UserService>(40);
}
