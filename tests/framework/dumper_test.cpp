/*
 * Checks that messages are dumped with field numbers in place of field names, including nested
 * messages.
 */
#include "framework/dumper.h"

#include <gtest/gtest.h>

#include "protocol/player/custom_data.pb.h"

TEST(Dumper, ShowsFieldsByNumber) {
    protocol::LoadCustomDataReqMsg request;
    request.add_keys("ship_lock_config");
    request.set_seq_id(7);
    EXPECT_EQ(Dumper::DumpAsString(request, "sent "), "sent <LoadCustomDataReqMsg>{1:\"ship_lock_config\", 2:7, }");

    protocol::SaveCustomDataNtfMsg notice;
    notice.add_datas()->set_key("a\n");
    // The value appears as hexadecimal bytes: 61 is "a" and 0A the line break.
    EXPECT_EQ(Dumper::DumpAsString(notice), "<SaveCustomDataNtfMsg>{1:{1:610A, }, }");
}
