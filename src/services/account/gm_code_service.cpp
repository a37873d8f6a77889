/*
 * Declares GMCodeService with the SERVICE macro; its behaviour is in the header.
 */
#include "services/account/gm_code_service.h"

#include "services/service_manager.h"

SERVICE(GMCodeService, 50)
