/*
 * Builds the published data from a folder and keeps it until the day changes. ReadFolder collects
 * the planned activities and the encoded records. ActivityList then writes the dates of the
 * current rounds into the records and packs them, with the plans, into the "activity" record.
 * After that, ReadPublication gives each kind its bytes and version. Published holds the result in
 * static variables, which OtherPublishedFolder resets so that the next call reads again.
 */
#include "sandbox/published.h"

#include <algorithm>
#include <set>

#include "base/entries.h"
#include "base/log.h"
#include "engine/files.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/language_and_device_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "sandbox/date.h"
#include "sandbox/stored_players.h"

namespace sandbox {

namespace {

constexpr int64_t kDayZero = 1'736'726'400;  // Monday, 13 January 2025, from which activities count their days
// Lies beyond kLatestTime from any starting day, so CurrentRound caps such an end at INT32_MAX.
constexpr int kNever = 100'000;              // in days
constexpr int64_t kLatestTime = INT32_MAX;

// The keys are names of records, the values the names under which clients request them. Both
// "lang" files have the same bytes, which contain both languages.
const std::map<std::string, std::vector<std::string>> kFileNamesOfKinds = {
    {"activity", {"activity_list"}},
    {"lang", {"lang_list_en", "lang_list_chs"}},
    {"device_conf", {"device_conf_list"}},
    {"keywords", {"keywords_list"}},
    {"recharge_conf", {"recharge_conf"}},
    {"resident_config", {"resident_list"}},
    {"ship_atlas", {"ship_atlas_list"}},
    {"fleet_siege_point", {"fleet_siege_point"}},
    {"fleet_siege_task", {"fleet_siege_task"}},
};

std::filesystem::path sOtherFolder;
// Empty means that the next call of Published must read the folder.
std::optional<int64_t> sPublishedDay;

PlannedActivity ReadPlan(const StoredRow& row) {
    PlannedActivity plan{.id = static_cast<uint32_t>(row.Number("id")),
                         .subType = static_cast<uint32_t>(row.Number("sub_type")),
                         .isFromPlayer = row.Text("from") == "player",
                         .start = row.Number("start"),
                         .end = row.Number("end", kNever),
                         .every = row.Number("every")};
    // Without days of their own, the notice comes with the start and the close with the end.
    plan.notice = row.Number("notice", plan.start);
    plan.close = row.Number("close", plan.end);
    if (!protocol::ActivityType_Parse(row.Text("type"), &plan.type)) throw std::runtime_error("there is no such type");
    // The column "from" has two uses: "player" counts the days from the registration, and a number
    // is the minimum age.
    if (!plan.isFromPlayer) plan.age = row.Number("from");
    if (!std::ranges::is_sorted(std::array{plan.notice, plan.start, plan.close, plan.end}))
        throw std::runtime_error("its days are out of order");
    // A round must end before the next one is announced. With notice 3 and end 10, a period of 7
    // passes and 6 is refused.
    if (plan.every != 0 && plan.every < plan.end - plan.notice) throw std::runtime_error("it comes before it has gone");
    return plan;
}

void ReadPlans(const std::filesystem::path& file, Publication& all) {
    // The try is inside the loop, so a bad row is logged and the others still count. Of two rows
    // with the same id, the first stays.
    for (const StoredRow& row : ReadRowsOfFile(file)) try {
            const PlannedActivity plan = ReadPlan(row);
            if (all.Find(plan.id)) throw std::runtime_error("its id is taken");
            all.activities.push_back(plan);
        } catch (const std::runtime_error& error) {
            LogError("{}: {}.", row.place, error.what());
        }
}

std::string ReadTexts(const std::filesystem::path& file) {
    protocol::LangListData texts;
    for (const StoredRow& row : ReadRowsOfFile(file)) {
        auto& text = *texts.add_data();
        text.set_loc_id(row.Text("id"));
        for (const char* language : {"en", "chs"}) {
            std::string words = row.Text(language);
            for (size_t at = 0; (at = words.find("\\n", at)) != words.npos;) words.replace(at, 2, "\n");
            text.add_content(words);
        }
    }
    return texts.SerializeAsString();
}

// Appends files with the same name, because Protobuf then merges their lists.
void ReadFolder(const std::filesystem::path& folder, Publication& all) {
    // The set sorts the paths. Directory iterators promise no order, but the order decides which
    // duplicate id stays and how records are merged.
    const std::set<std::filesystem::path> files(std::filesystem::recursive_directory_iterator(folder), {});
    for (const std::filesystem::path& file : files) {
        const std::string name = file.stem();
        protocol::ActivityType type;
        if (file.filename() == "activities.csv") ReadPlans(file, all);
        else if (file.filename() == "texts.csv") all.records["lang"] += ReadTexts(file);
        else if (file.extension() != ".data") continue;
        else if (kFileNamesOfKinds.contains(name) || protocol::ActivityType_Parse(name, &type))
            all.records[name] += ReadFile(file).value();
        else LogError("Nothing that is published is named {}.", name);
    }
}

template <class List>
void WriteDates(Publication& all, std::initializer_list<protocol::ActivityType> types) {
    for (const protocol::ActivityType type : types) {
        const std::string& name = protocol::ActivityType_Name(type);
        if (!all.records.contains(name)) continue;
        auto record = all.Record<List>(name);
        for (auto& config : *record.mutable_list()) {
            const PlannedActivity* plan = all.Find(config.activity_id());
            // Dates that depend on a player's registration cannot be written into a record that
            // all players share.
            if (!plan || plan->isFromPlayer) continue;
            // A registration time of 0 is enough here: a minimum age of 30 days then ends in
            // January 1970, so the planned notice time is the later one.
            const auto [noticeTime, head] = plan->CurrentRound(0);
            if constexpr (requires { config.notice_time(); }) config.set_notice_time(noticeTime);
            else if (plan->end != kNever) config.set_end_time(head.end_time());
        }
        all.records[name] = record.SerializeAsString();
    }
}

std::string ActivityList(Publication& all) {
    using namespace protocol;
    // The dates must be in the records before the loop below copies their bytes into the list.
    WriteDates<BulletinConfigs>(all, {AtBulletin, AtNewBulletin});
    WriteDates<PointsActivityListConfig>(
        all, {AtPointsSecialActionDivers, AtPointsGacha, AtPointsShipTrain, AtPointsCrewUpgrade, AtNationMonth});
    WriteDates<ShipRoadActivityInfoConfigs>(all, {AtShipRoad});
    WriteDates<NormalTournamentActivityInfoConfigs>(all, {AtTournaments});
    WriteDates<RookieTournamentActivityInfoConfigs>(all, {AtRooikeTournaments});
    WriteDates<AccumulatedRechargeActivityInfoConfigs>(
        all, {AtPersistRecharge, AtNewPlayerPersistRecharge, AtDailyPersistRecharge, AtDailyNewPlayerPersistRecharge});

    ActivityConfigData list;
    for (const auto& [name, bytes] : all.records)
        if (ActivityType type; ActivityType_Parse(name, &type)) {
            OneActivityConfig& config = *list.add_data();
            config.set_field_idx(type);
            config.set_data(bytes);
        }
    for (const PlannedActivity& plan : all.activities) {
        ActivityInfoMap& info = *list.add_activity_infos();
        info.set_id(plan.id);
        info.set_type(plan.type);
        info.set_sub_type(plan.subType);
    }
    return list.SerializeAsString();
}

Publication ReadPublication() {
    Publication all;
    ReadFolder(sOtherFolder.empty() ? StoredFolder() / "published" : sOtherFolder, all);
    // Must precede the loop, which copies the bytes of "activity" into its kind.
    all.records["activity"] = ActivityList(all);
    for (const auto& [name, fileNames] : kFileNamesOfKinds) {
        // Creates an empty record if no file provided one, so every kind in the table exists.
        const std::string& bytes = all.records[name];
        all.kinds[name] = {fileNames, bytes,
                           static_cast<uint32_t>(1 + std::hash<std::string>()(bytes) % 1'000'000'000)};
    }
    return all;
}

}  // namespace

// With end 7 and every 14, day 30 is 23 days after the first end. 23 / 14 + 1 = 2 periods move the
// start of counting to day 28, and this round ends on day 35. At the exact moment of an end, the
// next round is already current.
PlannedActivity::Round PlannedActivity::CurrentRound(uint32_t playerCreateTime) const {
    // The division drops the time of day, so the days count from midnight UTC.
    const int64_t firstDay = playerCreateTime / kSecondsOfDay * kSecondsOfDay;
    int64_t zero = isFromPlayer ? firstDay : kDayZero;
    const int64_t sinceEnd = NowInSeconds() - (zero + end * kSecondsOfDay), period = every * kSecondsOfDay;
    if (every != 0 && sinceEnd >= 0) zero += (sinceEnd / period + 1) * period;
    const auto timeOf = [&](int day) {
        return static_cast<uint32_t>(std::min(zero + day * kSecondsOfDay, kLatestTime));
    };
    // The minimum age counts from the exact registration time and can only delay the notice, not
    // the other times.
    const int64_t grownUp = age > 0 ? playerCreateTime + age * kSecondsOfDay : 0;
    Round round{std::max(timeOf(notice), static_cast<uint32_t>(grownUp)), {}};
    round.head.set_activity_id(id);
    round.head.set_start_time(timeOf(start));
    round.head.set_close_time(timeOf(close));
    round.head.set_end_time(timeOf(end));
    return round;
}

const PlannedActivity* Publication::Find(uint32_t id) const { return FindEntry(activities, id, &PlannedActivity::id); }

const Publication& Published() {
    static Publication sPublication;
    const int64_t day = NowInSeconds() / kSecondsOfDay;
    // Reading once a day is enough for the dates in the records, because rounds counted from
    // kDayZero change at midnight UTC. The assignment replaces the old content, which ends the
    // life of references into it.
    if (std::exchange(sPublishedDay, day) != day) sPublication = ReadPublication();
    return sPublication;
}

OtherPublishedFolder::OtherPublishedFolder(const std::filesystem::path& folder) {
    sOtherFolder = folder;
    sPublishedDay.reset();
}

// Goes back to the standard folder, not to that of an enclosing object, so these objects cannot be
// nested.
OtherPublishedFolder::~OtherPublishedFolder() {
    sOtherFolder.clear();
    sPublishedDay.reset();
}

}  // namespace sandbox
