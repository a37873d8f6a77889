/*
 * Keeps a list of seen ids under each key in the player's custom data. MarkSeen adds an id only if
 * it is absent, and saves only after such a change.
 */
#include "services/account/seen_marks.h"

#include "protocol/player/read_marks.pb.h"
#include "services/account/custom_data_service.h"
#include "services/service_manager.h"

using SeenIds = protocol::DialogRecordSerialization;

bool HasSeen(const std::string& key, int id) {
    const auto seen = Service<CustomDataService>().Get<SeenIds>(key);
    // A key without a stored list counts as not seen.
    return seen && std::ranges::count(seen->records(), id) > 0;
}

void MarkSeen(const std::string& key, int id) {
    const auto add = [key, id](std::shared_ptr<SeenIds> seen) {
        if (std::ranges::count(seen->records(), id)) return;
        seen->add_records(id);
        Service<CustomDataService>().Set(key, std::move(seen));
        Service<CustomDataService>().Save();
    };
    Service<CustomDataService>().TryGet<SeenIds>(key, Unguarded(add));
}
