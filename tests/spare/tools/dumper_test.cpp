/*
 * Checks the text form of values. Types declared with ENUM and FIELDS appear with their names,
 * whereas protocol messages show their fields by number.
 */
#include "spare/tools/dumper.h"

#include <gtest/gtest.h>

#include "protocol/player/custom_data.pb.h"

ENUM(Nozzle, Closed, Open)

struct Tank {
    int Id = 7;
    Nozzle Valve = Nozzle::Open;
    std::vector<std::string> Names{"a", "b"};
    const Tank* Next = nullptr;
    FIELDS(Id, Valve, Names, Next)
};

TEST(Dumper, ShowsAnyValue) {
    // The inner tank has no Next, which ends the recursion after one level.
    const Tank last, first{.Next = &last};
    EXPECT_EQ(Dumper::Dump(first),
              "<Tank>{Id:7, Valve:Open, Names:[\"a\", \"b\", ]Next:<Tank>{Id:7, Valve:Open, Names:[\"a\", \"b\", "
              "]Next:null,}}");
    EXPECT_EQ(Dumper::Dump(std::vector<std::vector<int>>{{1}}), "[[1, ]]");
}

TEST(Dumper, ShowsFieldsByNumber) {
    protocol::LoadCustomDataReqMsg request;
    request.add_keys("ship_lock_config");
    request.set_seq_id(7);
    EXPECT_EQ(Dumper::DumpAsString(request, "sent "), "sent <LoadCustomDataReqMsg>{1:\"ship_lock_config\", 2:7, }");

    protocol::SaveCustomDataNtfMsg notice;
    notice.add_datas()->set_key("a\n");
    // Text with a control character appears as the hexadecimal codes of its bytes, so "a\n"
    // becomes 610A without quotes.
    EXPECT_EQ(Dumper::DumpAsString(notice), "<SaveCustomDataNtfMsg>{1:{1:610A, }, }");
}
