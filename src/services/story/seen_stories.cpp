/*
 * Looks up ids in lists of the custom data, and marks an id by fetching its list, extending it and
 * storing it again.
 */
#include "services/story/seen_stories.h"

#include "protocol/player/read_marks.pb.h"
#include "services/account/custom_data_service.h"
#include "services/service_manager.h"

using SeenStories = protocol::DialogRecordSerialization;

bool HasSeenStory(const std::string& key, int id) {
    const auto seen = Service<CustomDataService>().Get<SeenStories>(key);
    return seen && std::ranges::count(seen->records(), id) > 0;
}

void MarkStorySeen(const std::string& key, int id) {
    const auto add = [key, id](std::shared_ptr<SeenStories> seen) {
        // Each id is added once; a repeated mark causes neither Set nor Save.
        if (std::ranges::count(seen->records(), id)) return;
        seen->add_records(id);
        Service<CustomDataService>().Set(key, std::move(seen));
        Service<CustomDataService>().Save();
    };
    Service<CustomDataService>().TryGet<SeenStories>(key, Unguarded(add));
}
