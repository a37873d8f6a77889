// A server may send ids that are missing from the tables, for example if it is newer than the client. The client may
// skip what it cannot show, but must continue.
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>

#include <random>

#include "base/log_watch.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "services/owner_test.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/forge/forge_window.h"
#include "ui/great_hall/great_hall_window.h"
#include "ui/hangar/index/ship_index_window.h"
#include "ui/hangar/training/training_window.h"
#include "ui/mail/mail_window.h"
#include "ui/market/market_window.h"
#include "ui/mine/mine_windows.h"
#include "ui/raid/raid_window.h"
#include "ui/tasks/task_challenge_window.h"
#include "ui/tasks/task_progress_window.h"
#include "ui/tasks/task_window.h"

namespace {

using namespace google::protobuf::io;

// Returns the message with some numbers replaced, also in nested messages, or nothing if it is not a message.
std::optional<std::string> WithUnknownNumbers(const std::string& message, std::mt19937& random) {
    constexpr uint64_t kUnknown[] = {0, 99, 77'777};
    std::string changed;
    StringOutputStream stream(&changed);
    CodedOutputStream out(&stream);
    CodedInputStream in(reinterpret_cast<const uint8_t*>(message.data()), static_cast<int>(message.size()));
    while (const uint32_t tag = in.ReadTag()) {
        uint64_t number = 0;
        const uint32_t type = tag & 7;
        if ((type != 0 && type != 2) || !in.ReadVarint64(&number)) return std::nullopt;
        out.WriteTag(tag);
        if (type == 0) {
            out.WriteVarint64(random() % 10 == 0 ? kUnknown[random() % std::size(kUnknown)] : number);
        } else {
            std::string part;
            if (number > message.size() || !in.ReadString(&part, static_cast<int>(number))) return std::nullopt;
            part = WithUnknownNumbers(part, random).value_or(part);
            out.WriteVarint64(part.size());
            out.WriteString(part);
        }
    }
    if (!in.ConsumedEntireMessage()) return std::nullopt;
    out.Trim();
    return changed;
}

template <class... Windows>
void ShowEach() {
    (GameTest::Show<Windows>(), ...);
}

using UnknownNumbers = OwnerTest;

TEST_F(UnknownNumbers, LoginDataWithUnknownNumbersDoesNotCrashTheGame) {
    AllowError("");
    protocol::PlayerLoginAckMsg usual = EnterGame("admiral");
    protocol::ShipBag& ships = *usual.mutable_player_assets()->mutable_ships();
    for (int slot = 0; slot < ships.ships_size(); ++slot) {
        ships.add_slot_infos()->set_slot_lv(1);
        protocol::TrainingShip& trainee = *ships.add_training_ships();
        trainee.set_ship_id(ships.ships(slot).id());
        trainee.set_slot(slot);
    }
    std::mt19937 random{4};
    for (int login = 0; login < 12; ++login) {
        SCOPED_TRACE(login);
        protocol::PlayerLoginAckMsg odd;
        if (!odd.ParseFromString(WithUnknownNumbers(usual.SerializeAsString(), random).value())) continue;
        RunAndLogErrors([&] { ServiceManager::Instance().InitOnLogin(odd); });
        ShowEach<UIShipTrainingWindow, UIMailWindow, UITaskWindow, UITaskProgressWindow, UITaskChallengeWindow,
                 UICrewBagWindow, UIForgeWindow, UIGreatHallWindow, UIMarketWindow, UIMineWindow, UIPvpWindow,
                 UIShipIndexWindow>();
        UIWindowManager::Instance().UnloadAllWindows();
    }
}

}  // namespace
