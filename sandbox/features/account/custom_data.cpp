#include "sandbox/features/account/custom_data.h"

#include "protocol/player/custom_data.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void SaveCustomData(Player& player, const protocol::SaveCustomDataNtfMsg& notice) {
    for (const auto& entry : notice.datas()) player.Record<CustomData>().values[entry.key()] = entry.data();
}

void LoadCustomData(Player& player, const protocol::LoadCustomDataReqMsg& request,
                    protocol::LoadCustomDataAckMsg& answer) {
    answer.set_seq_id(request.seq_id());
    const auto& values = player.Record<CustomData>().values;
    for (const auto& key : request.keys())
        if (const auto found = values.find(key); found != values.end()) {
            auto& entry = *answer.add_datas();
            entry.set_key(key);
            entry.set_data(found->second);
        }
}

GATHERED(Handlers& handlers) {
    handlers.Add(SaveCustomData);
    handlers.Add(LoadCustomData);
}

}  // namespace
}  // namespace sandbox
