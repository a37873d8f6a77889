// The key/value store in which clients keep records of their own.
#include "protocol/player/custom_data.pb.h"
#include "sandbox/requests.h"

namespace sandbox {

void AddCustomData(Requests& requests) {
    requests.Add<protocol::SaveCustomDataNtfMsg>([](Player& player, const protocol::SaveCustomDataNtfMsg& notice) {
        for (const auto& entry : notice.datas()) player.customData[entry.key()] = entry.data();
    });
    requests.Add<protocol::LoadCustomDataReqMsg>([](Player& player, const protocol::LoadCustomDataReqMsg& request) {
        protocol::LoadCustomDataAckMsg answer;
        answer.set_seq_id(request.seq_id());
        for (const auto& key : request.keys())
            if (const auto found = player.customData.find(key); found != player.customData.end()) {
                auto& entry = *answer.add_datas();
                entry.set_key(key);
                entry.set_data(found->second);
            }
        player.Send(answer);
    });
}

}  // namespace sandbox
