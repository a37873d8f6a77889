#include "config/localization_manager.h"

#include "base/log_watch.h"
#include "config/l_common_raw.h"
#include "config/l_items_raw.h"
#include "config/localized_units.h"
#include "config/test_database.h"

namespace {

TEST(LocalizationManager, FindsTextsInTheLanguageOrInEnglish) {
    for (const char* key : {"LOC_UNKNOWN", "LOC_NULL", "TWICE"}) ExpectError(key);
    OpenConfigDatabase(MakeDatabaseFile(R"(create table l_common_raw (id, en, de);
        insert into l_common_raw values ('LOC_OK', 'Yes', 'Ja'), ('LOC_LINES', 'one\ntwo {0}', ''), ('LOC_EMPTY', '', ''), ('LOC_NULL', null, null);
        create table l_items_raw (id, en, de);
        insert into l_items_raw values ('TWICE', '', ''), ('TWICE', '', ''))"));

    auto& texts = LocalizationManager::Instance();
    EXPECT_EQ(texts.GetLocalizedStringInCommon("LOC_OK"), "Yes");
    EXPECT_EQ(texts.GetLocalizedStringInCommon("LOC_EMPTY"), "");
    EXPECT_EQ(texts.GetLocalizedStringInCommon("LOC_UNKNOWN"), "LOC_UNKNOWN");
    EXPECT_EQ(texts.GetLocalizedStringInCommon("LOC_NULL"), "LOC_NULL");

    texts.CurrentLanguage = E_LANGUAGE::DE;
    texts.Clear();
    EXPECT_EQ(texts.GetLocalizedStringInCommon("LOC_OK"), "Ja");
    EXPECT_EQ(texts.GetLocalizedStringWithParameters<l_common_raw>("LOC_LINES", 3), "one\ntwo 3");
    EXPECT_EQ(texts.GetLocalizedString<l_items_raw>("TWICE"), "");
    DestroySingletons();
}

TEST(LocalizationManager, EachLanguageShortensNumbersByItsOwnUnits) {
    OpenGameDatabase();
    struct Case {
        double amount;
        std::string english, chinese;
    };
    const Case cases[] = {{9'999, "9,999", "9,999"},     {82'000, "82K", "8.2万"},
                          {823'456, "823K", "82.3万"},   {5'200'000, "5,200K", "520万"},
                          {25'000'000, "25M", "2500万"}, {1'250'000'000, "1,250M", "12.5亿"}};
    for (const auto& [amount, english, chinese] : cases) {
        for (const auto& [language, text] : {std::pair(E_LANGUAGE::EN, english), {E_LANGUAGE::CHS, chinese}}) {
            LocalizationManager::Instance().CurrentLanguage = language;
            LocalizationManager::Instance().Clear();
            EXPECT_EQ(ShortAmount(amount), text);
        }
    }
    DestroySingletons();
}

}  // namespace
