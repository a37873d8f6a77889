/*
 * Checks a store of named values whose listeners may come later than the values. A value set with
 * nobody listening waits for the next listener, and the text in heard records who got what, in
 * which order.
 */
#include "spare/tools/data_listener.h"

#include <gtest/gtest.h>

#include "base/log.h"

namespace {

TEST(DataListener, KeepsValuesUntilAListenerIsAdded) {
    std::string heard;
    const auto listener = [&](const char* name) {
        return DataListenerService::Listener(Unguarded([&heard, name](const std::any& value) {
            heard += name + std::to_string(std::any_cast<int>(value)) + " ";
        }));
    };
    DataListenerService& service = DataListenerServer::Instance().Create("harbour");
    service.AddData("ships");
    service.SetData("ships", 1);
    // The third argument keeps this value from waiting for a listener: GetData returns 2, yet the
    // first listener hears 1.
    service.SetData("ships", 2, false);
    EXPECT_EQ(*service.GetData<int>("ships"), 2);

    const auto first = listener("a");
    service.AddListener("ships", first, true);
    // The first listener has already used up the waiting value, so b hears nothing until 3 is set,
    // and then comes before a.
    service.AddListener("ships", listener("b"), true);
    service.SetData("ships", 3);
    EXPECT_EQ(heard, "a1 b3 a3 ");

    service.RemoveListener("ships", first);
    service.SetData("ships", 4);
    service.RemoveListener("ships");
    service.SetData("ships", 5);
    service.AddListener("ships", first, true);
    EXPECT_EQ(heard, "a1 b3 a3 b4 a5 ");

    EXPECT_EQ(service.GetData<int>("crews"), nullptr);  // also declares the name
    service.SetData("crews", 6);
    EXPECT_EQ(*service.GetData<int>("crews"), 6);
    EXPECT_THROW(service.GetData<std::string>("crews"), std::bad_any_cast);
    DestroySingletons();
}

}  // namespace
