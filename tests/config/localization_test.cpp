#include "config/localization_manager.h"

#include "base/log_watch.h"
#include "config/l_common_raw.h"
#include "config/l_items_raw.h"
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

}  // namespace
