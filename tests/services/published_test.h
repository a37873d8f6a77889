// For tests of activities and other data published by the operators: the test writes this data itself.
#pragma once

#include "engine/files.h"
#include "sandbox/data_host.h"
#include "sandbox/published.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/owner_test.h"

// Tests begin at ten on day 2 of the plan.
struct PublishedTest : OwnerTest {
    void Describe(const std::string& type, const google::protobuf::MessageLite& list) {
        WriteFile(published / (type + ".data"), list.SerializeAsString());
    }

    void Publish(const std::string& rows) {
        WriteFile(published / "activities.csv", "id,type,sub_type,from,notice,start,close,end,every\n" + rows);
        other.emplace(published);
        Step();
        Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
    }

    const std::filesystem::path published = folder.path / "published";
    std::optional<sandbox::OtherPublishedFolder> other;
};
