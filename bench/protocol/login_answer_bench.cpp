// Measures the cost of the table of message ids when reading and writing the largest message, the login answer of a
// player with 300 ships and 2,000 crews.
#include <benchmark/benchmark.h>

#include "protocol/any_message.h"
#include "protocol/player/login.pb.h"

namespace {

// Builds a large login answer and times reading and writing it in two ways: through the generated
// type, and through a message that CreateMessage makes from its id. The reading benchmarks parse
// the same bytes, made once from this answer, so the difference between the two ways is the cost
// of going through the id. For this, 106 must be the id of PlayerLoginAckMsg.
protocol::PlayerLoginAckMsg LoginAnswer() {
    protocol::PlayerLoginAckMsg answer;
    answer.mutable_base_info()->set_player_id(4'000'000'001);
    protocol::PlayerAssets& assets = *answer.mutable_player_assets();
    for (int i = 1; i <= 300; ++i) {
        protocol::ShipInfo& ship = *assets.mutable_ships()->add_ships();
        ship.set_id(i);
        ship.set_cfg_id(10'000 + i);
        ship.set_rank(i % 7);
        ship.set_lv(i % 90);
        ship.set_exp(i * 1'000);
        for (int skill = 0; skill < 4; ++skill) {
            ship.add_skill()->set_idx(skill);
            // The loop's index equals the position of the skill just added, so this changes that
            // same skill.
            ship.mutable_skill(skill)->set_lv(3);
        }
    }
    for (int i = 1; i <= 2'000; ++i) {
        protocol::CrewInfo& crew = *assets.mutable_crews()->add_crews();
        crew.set_id(i);
        // The 2,000 crews share 400 configuration ids, five crews to each: crew 401 has the same
        // one as crew 1.
        crew.set_cfg_id(20'000 + i % 400);
        crew.set_lv(i % 60);
        crew.set_exp(i * 100);
        for (int type : {3, 5}) crew.add_main_attrs_type(type);
        for (int attribute = 0; attribute < 4; ++attribute) crew.add_minor_attr_cfg_ids(1'000 + attribute);
    }
    for (int i = 1; i <= 500; ++i) {
        protocol::ItemInfo& item = *assets.mutable_item_bag()->add_info();
        item.set_cfg_id(30'000 + i);
        item.set_count(i * 7);
    }
    return answer;
}

// Made once before main runs, so no benchmark measures it.
const std::string kBytes = LoginAnswer().SerializeAsString();

void ReadByType(benchmark::State& state) {
    for (auto _ : state) {
        // A new message in each iteration, as in ReadById, so that both also measure allocating
        // and freeing its parts.
        protocol::PlayerLoginAckMsg answer;
        benchmark::DoNotOptimize(answer.ParseFromString(kBytes));
    }
}

void ReadById(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(protocol::CreateMessage(106)->ParseFromString(kBytes));
}

void WriteByType(benchmark::State& state) {
    const protocol::PlayerLoginAckMsg answer = LoginAnswer();
    for (auto _ : state) benchmark::DoNotOptimize(answer.SerializeAsString());
}

void WriteById(benchmark::State& state) {
    // Here the look-up by id happens before the loop, so only writing is measured.
    const auto answer = protocol::CreateMessage(106);
    answer->ParseFromString(kBytes);
    for (auto _ : state) benchmark::DoNotOptimize(answer->SerializeAsString());
}

BENCHMARK(ReadByType);
BENCHMARK(ReadById);
BENCHMARK(WriteByType);
BENCHMARK(WriteById);

}  // namespace
