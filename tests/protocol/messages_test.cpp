#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/stubs/logging.h>
#include <google/protobuf/wire_format_lite.h>
#include <gtest/gtest.h>

#include <chrono>
#include <fstream>
#include <random>

#include "protocol/any_message.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"

namespace {

using google::protobuf::internal::WireFormatLite;

// The editable table, beside the messages.
std::vector<std::pair<int, std::string>> MessageTable() {
    std::ifstream file("src/protocol/message_ids.txt");
    std::vector<std::pair<int, std::string>> table;
    int id;
    for (std::string name; file >> id >> name;) table.emplace_back(id, name);
    return table;
}

// Fields with random numbers and types, nested a few levels deep, with correct lengths.
std::string RandomFields(std::mt19937& random, int depth) {
    std::string bytes;
    google::protobuf::io::StringOutputStream stream(&bytes);
    google::protobuf::io::CodedOutputStream out(&stream);
    for (int fields = random() % 6; fields > 0; --fields) {
        const int number = 1 + random() % (random() % 8 ? 12 : 60);
        switch (random() % 4) {
            case 0: WireFormatLite::WriteUInt64(number, uint64_t{random()} << (random() % 33), &out); break;
            case 1: WireFormatLite::WriteFixed32(number, random(), &out); break;
            case 2: WireFormatLite::WriteBytes(number, std::string(random() % 9, 'a' + random() % 26), &out); break;
            case 3: WireFormatLite::WriteBytes(number, depth > 0 ? RandomFields(random, depth - 1) : "", &out); break;
        }
    }
    out.Trim();
    return bytes;
}

void Damage(std::string& bytes, std::mt19937& random) {
    switch (random() % 4) {
        case 0: break;
        case 1: bytes.resize(random() % (bytes.size() + 1)); break;
        case 2:
            for (int count = 1 + random() % 4; count > 0 && !bytes.empty(); --count)
                bytes[random() % bytes.size()] = static_cast<char>(random());
            break;
        case 3:
            bytes.resize(random() % 64);
            for (char& byte : bytes) byte = static_cast<char>(random());
            break;
    }
}

}  // namespace

TEST(Messages, EveryIdHasItsType) {
    const auto table = MessageTable();
    ASSERT_EQ(table.size(), 560);
    for (const auto& [id, name] : table) {
        const auto message = protocol::CreateMessage(static_cast<uint16_t>(id));
        ASSERT_TRUE(message) << name;
        EXPECT_EQ(message->GetTypeName(), "protocol." + name);
    }
    int known = 0;
    for (int id = 0; id <= UINT16_MAX; ++id) known += protocol::CreateMessage(static_cast<uint16_t>(id)) != nullptr;
    EXPECT_EQ(known, 560);

    EXPECT_EQ(kMessageId<protocol::SyncTimestampAckMsg>, 2607);
    EXPECT_EQ(kMessageId<protocol::KickNtfMsg>, 1002);
}

TEST(Messages, CarryTheFieldsThatTheyDoNotKnow) {
    std::string fields;
    {
        google::protobuf::io::StringOutputStream stream(&fields);
        google::protobuf::io::CodedOutputStream out(&stream);
        WireFormatLite::WriteInt32(5000, -1, &out);
        WireFormatLite::WriteString(5001, "of a newer server", &out);
    }
    for (const auto& [id, name] : MessageTable()) {
        const auto message = protocol::CreateMessage(static_cast<uint16_t>(id));
        ASSERT_TRUE(message->ParseFromString(fields)) << name;
        EXPECT_EQ(message->SerializeAsString(), fields) << name;
    }
}

TEST(Messages, RefuseWhatIsCutShortOrClaimsTooMuch) {
    const std::string broken[] = {
        "\x08",  // a number without its value
        "\x0a\x05"
        "ab",                                                // two of five bytes
        "\x0a\xff\xff\xff\xff\x07",                          // two gigabytes that are missing
        "\x08\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\x01",  // a number without an end
        "\x0f",                                              // an invalid type of field
        std::string(100'000, '\x0b'),                        // nested groups without an end
    };
    for (const auto& [id, name] : MessageTable())
        for (const std::string& bytes : broken)
            EXPECT_FALSE(protocol::CreateMessage(static_cast<uint16_t>(id))->ParseFromString(bytes)) << name;
}

// Parses random bytes as all types for two seconds: each text is rejected, or gives the same message after writing and
// reading it again.
TEST(Messages, SurviveRandomBytes) {
    using Time = std::chrono::steady_clock;
    const google::protobuf::LogSilencer quiet;  // it logs each string that is not UTF-8
    const auto table = MessageTable();
    const auto end = Time::now() + std::chrono::seconds(2);
    std::mt19937 random(20);
    int read = 0, refused = 0;
    do {
        for (const auto& [id, name] : table) {
            std::string bytes = RandomFields(random, 4);
            Damage(bytes, random);
            const auto message = protocol::CreateMessage(static_cast<uint16_t>(id));
            if (!message->ParseFromString(bytes)) {
                ++refused;
                continue;
            }
            ++read;
            const std::string written = message->SerializeAsString();
            const auto again = protocol::CreateMessage(static_cast<uint16_t>(id));
            ASSERT_TRUE(again->ParseFromString(written)) << name;
            ASSERT_EQ(again->SerializeAsString(), written) << name;
        }
    } while (Time::now() < end);
    EXPECT_GT(read, 500);
    EXPECT_GT(refused, 500);
}
