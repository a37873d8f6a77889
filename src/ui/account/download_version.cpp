/*
 * Checks this client's version with the account server and brings its assets up to date before the
 * login. The answer is stored first, with its addresses and channel configuration; UpdateVersion
 * then decides between the app store, an immediate login and a download. A download ends in a
 * restart of the game, which destroys this window. Errors open a box whose button repeats the
 * failed stage, so the player always has a way on.
 */
#include "ui/account/download_version.h"

#include "base/text.h"
#include "config/loc.h"
#include "engine/device.h"
#include "engine/preferences.h"
#include "engine/ui/stage.h"
#include "framework/assets/download_folder.h"
#include "framework/assets/version_update.h"
#include "framework/assets/versions.h"
#include "framework/text/number_text.h"
#include "framework/web/redirect_util.h"
#include "platform/platform_manager.h"
#include "scenes/login_scene_view.h"
#include "services/account/account_web_api.h"
#include "services/analytics/track_analysis_manager.h"
#include "startup/launcher.h"
#include "ui/account/bulletin_window.h"
#include "ui/account/login_pop_ups.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/scene_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/login/UI_Component_DownloadVersion.h"

namespace {

// Activates the downloaded version and continues to the login.
void Complete(const ChannelVersionConfig& version, bool isNew) {
    // The version is saved before the scene continues, so the login already works with the new
    // one.
    VersionManager::Instance().UpdateAndSave(version);
    // The login scene may no longer be the one shown, in which case only the saving takes place.
    if (auto* scene = SceneViewManager::Instance().GetSceneView<LoginSceneView>())
        scene->OnDownloadVersionCompleted(isNew);
}

// Real time in seconds, used for both the animated dots and the download speed.
double Now() { return Clock::Instance().real.Now(); }

struct CheckFailure {
    int code;
    std::string message, extra, told;  // `message` is shown to the player, `told` is sent to analytics
};

// Returns nothing if the answer can be used. The tests go from the outside in: no network, then a
// failed HTTP request, then an error or incomplete data from the server.
std::optional<CheckFailure> FailureOf(const WebApiAnswer& answer) {
    if (answer.IsMissing && !IsNetworkReachable())
        return CheckFailure{0, "LOC_NETWORK_UNSTABLE", "NetworkReachability NotReachable", answer.Problem()};
    // A missing answer despite a working network has no HTTP status, so it is reported as -1.
    // Otherwise the status itself is the code, for example 503.
    if (answer.HttpStatusCode != 200)
        return CheckFailure{answer.IsMissing ? -1 : answer.HttpStatusCode, "LOC_CHECK_VERSION_UPDATE_ERROR",
                            "Http response failed", answer.Problem()};
    const auto channel = answer.Data.find("channel_conf");
    // Requiring the object here is what lets TakeCheckedVersion read "channel_conf" without a test
    // of its own.
    if (answer.IsSuccess() && channel != answer.Data.end() && channel->is_object()) return std::nullopt;
    const int code = static_cast<int>(answer.Code);
    // Code 7 with the message "busy" gives "BackendCode=7/busy", for both the box and analytics.
    const std::string problem = Format("BackendCode={0}/{1}", code, answer.Message);
    return CheckFailure{code, "LOC_VERSION_UPDATE_ERROR", problem, problem};
}

}  // namespace

void UIDownloadVersion::OnShow() {
    UIWindow::OnShow();
    DeviceBackButtonEnabled = false;  // closing this window would leave no way to log in
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::checking);
    mMain->m_VersionCode->SetText(VersionManager::Instance().GetClientVersionDesc());
    // Starts again from the regular server, and allows the single repeat in SendLoginCheckRequest
    // once more.
    AccountServer::Instance().AdhocUrlBase.clear();
    // Comes before the request, because its answer can open an announcement that registers itself
    // as a new pop-up.
    LoginPopUps::Instance().Forget();
    Listen(ui::Stage::Instance().onUpdate, &UIDownloadVersion::OnUpdate);
    SendLoginCheckRequest();
}

void UIDownloadVersion::OnUpdate() {
    // Adds zero to three dots, one more each second: at 10.7 seconds, 10 % 4 gives two. On the
    // other pages the title is left alone.
    if (mMain->m_c1->SelectedPage() == Layout::Page_c1::checking)
        mMain->m_CheckingVersionTitle->SetText(Loc("LOC_CHECK_VERSION_UPDATE") +
                                               std::string(static_cast<int>(Now()) % 4, '.'));
}

Task<> UIDownloadVersion::SendLoginCheckRequest() {
    TrackAnalysisManager& analytics = TrackAnalysisManager::Instance();
    // Built anew for each call, so that the repeated check goes to the other server.
    const std::string url = AccountServer::Instance().RuntimeHttpUrlBase() + "qel-client-api/login_check/info";
    analytics.TrackLoginCheckStart(url);
    const WebApiAnswer answer =
        co_await PostToWebApi(url,
                              {
                                  {"datastr", "maintenance_notice,static_res_ver,static_res_url"},
                                  {"channel_type", "101"},
                                  {"device_id", DeviceId()},
                                  {"app_version", std::to_string(VersionManager::CurrentPlatformAppVersion())},
                              },
                              WebApiToken::Access);

    // Nothing from a failed answer is stored. The retry button sends the whole request again, and
    // the guard covers the case that the window is gone by then.
    if (const auto failure = FailureOf(answer)) {
        CommonMessageBoxData::ShowErrorMessageBox("HttpLoginCheck", failure->code, failure->message, failure->extra,
                                                  "LOC_ERROR", CommonMessageBoxType::Confirm,
                                                  Guard(this, [this] { SendLoginCheckRequest(); }), {}, "LOC_RETRY");
        analytics.TrackLoginCheckEnd(url, failure->told);
        co_return;
    }
    // Must come before the test below, which reads the configuration stored here.
    TakeCheckedVersion(answer.Data);
    analytics.TrackLoginCheckEnd(url, "");

    // If this client is newer than the released version, repeat the check once with the server for the next version.
    if (!mChannelVersionConfig.AdhocServerUrl.empty() && AccountServer::Instance().AdhocUrlBase.empty() &&
        mChannelVersionConfig.AppCurrVersion < VersionManager::CurrentPlatformAppVersion()) {
        // This both redirects the next check and prevents a third one. If the client is 105 and
        // the released version 104, the first answer leads here; for the second answer
        // AdhocUrlBase is no longer empty, so it goes on to UpdateVersion.
        AccountServer::Instance().AdhocUrlBase = mChannelVersionConfig.AdhocServerUrl;
        SendLoginCheckRequest();
    } else {
        UpdateVersion();
    }
}

void UIDownloadVersion::TakeCheckedVersion(const nlohmann::json& data) {
    // For JSON, empty() is true for null, {} and [], so a server without an announcement may send
    // any of these or omit the field.
    if (const auto notice = data.find("maintenance_notice"); notice != data.end() && !notice->empty())
        ShowAnnouncement(*notice);
    if (const auto addresses = data.find("static_res_url"); addresses != data.end()) TakeAddresses(*addresses);
    // at() throws if the field is missing, so this function relies on FailureOf having accepted
    // the answer.
    mChannelVersionConfig = ReadChannelConfig(data.at("channel_conf"));
    LogInfo("channel_conf for target app version: {}", mChannelVersionConfig.TargetAppVersion);
    Versions::Instance().EnableFullDownload = mChannelVersionConfig.EnableFullDownload;
    if (NumberOf(data, "debug_login") > 0) PlatformManager::Instance().OpenDefaultPlatformLogin();
}

void UIDownloadVersion::ShowAnnouncement(const nlohmann::json& notice) {
    UIBulletinWindow::Show({TextOf(notice, "title"), TextOf(notice, "body")});
}

// Stores the download addresses from the server, except empty ones.
void UIDownloadVersion::TakeAddresses(const nlohmann::json& addresses) {
    Versions& versions = Versions::Instance();
    Preferences& preferences = Preferences::Instance();
    // Writes an address to the preferences for the next start and to the running Versions for this
    // one. An empty address changes neither, so the last known one stays in use.
    const auto take = [&](const char* name, const char* key, std::string& address) {
        const std::string given = TextOf(addresses, name);
        if (given.empty()) return;
        preferences.SetString(key, given);
        address = given;
    };
    // Unlike the addresses below, this one is taken even if it is empty. UpdateVersion then sees
    // that the server offers no download and goes straight to the login.
    mAssetUpdateUrl = TextOf(addresses, "static_url");
    take("static_url", "ASSET_UPDATE_URL", versions.DownloadURL);
    take("images_url", "IMAGES_URL", versions.ImagesURL);
    take("od_res_url", "ON_DEMAND_RES_URL", versions.OnDemandResURL);
    preferences.Save();
    // Set only for this run; it is not among the saved preferences.
    if (const std::string guide = TextOf(addresses, "boss_guide_url"); !guide.empty())
        AccountServer::Instance().BossGuidUrl = guide;
}

ChannelVersionConfig UIDownloadVersion::ReadChannelConfig(const nlohmann::json& config) {
    const auto number = [&](const char* name) { return static_cast<uint32_t>(NumberOf(config, name)); };
    ChannelVersionConfig read;
    read.ChannelType = static_cast<int>(number("channel_type"));
    read.TargetAppVersion = number("target_app_version");
    read.AppCurrVersion = number("app_cur_version");
    read.AppMinVersion = number("app_min_version");
    read.DataVersion = number("data_version");
    read.ResVersion = number("res_version");
    read.ScriptVersion = number("script_version");
    read.CdnUrl = TextOf(config, "cdn_url");
    read.AppStoreUrl = TextOf(config, "app_url");
    read.IsOpenAdhocServer = number("jump_check_server") != 0;
    // Without the flag the address stays empty, and that alone turns off the repeated check in
    // SendLoginCheckRequest.
    if (read.IsOpenAdhocServer) read.AdhocServerUrl = TextOf(config, "check_server_url");
    // If the server does not send the field, the default of ChannelVersionConfig remains.
    if (config.contains("enable_full_download")) read.EnableFullDownload = number("enable_full_download") != 0;
    return read;
}

// Ends in one of four ways: the store message, a login with the present assets, an error box, or a
// download followed by a restart. It may run several times, because the error box calls it again.
Task<> UIDownloadVersion::UpdateVersion() {
    VersionManager& manager = VersionManager::Instance();
    mMain->m_VersionCode->SetText(manager.GetClientVersionDesc());
    // A retry after a failed download arrives here with the download page still selected.
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::checking);
    if (manager.NeedToDownloadNewClient(mChannelVersionConfig)) {
        ShowDownloadAppMessage();
        TrackAnalysisManager::Instance().TrackForceUpdate();
        co_return;
    }
    const auto manifests = manager.GetNeedUpdateManifests(mChannelVersionConfig);
    // Either no manifest is out of date or there is no address to load one from. The login
    // continues without a restart.
    if (manifests.empty() || mAssetUpdateUrl.empty()) {
        Complete(mChannelVersionConfig, false);
        co_return;
    }

    const std::optional<bool> isChanged = co_await UpdateManifests(manifests);
    // No value means that UpdateManifests has already shown the error box, whose button starts
    // this method again.
    if (!isChanged) co_return;
    // The size is asked for only after the new manifests are in place, since they determine which
    // bundles are missing.
    const auto missing = GetDownloadSize::GetDownloadSizeAsync();
    co_await Done(missing);
    // Changed manifests need the restart even if no bundle is missing. In that case
    // DownloadBundles gets an empty list and the restart follows.
    if (missing->result.empty() && !*isChanged) {
        Complete(mChannelVersionConfig, false);
        co_return;
    }
    if (co_await DownloadBundles(missing->result))
        // ReLaunch destroys this window, so the callback uses a copy of the version.
        BDLauncher::Instance()->ReLaunch(Unguarded([version = mChannelVersionConfig] { Complete(version, true); }));
}

// Returns whether the manifests changed, or no value after an error. The names are taken by value,
// because a reference could dangle while the coroutine is suspended.
Task<std::optional<bool>> UIDownloadVersion::UpdateManifests(std::vector<std::string> names) {
    TrackAnalysisManager& analytics = TrackAnalysisManager::Instance();
    analytics.TrackHotUpdateCfgStart(fmt::format("{}", fmt::join(names, ",")));
    const auto update = std::make_shared<UpdateVersions>(names);
    update->Start();
    co_await Done(update);
    const bool isChanged = update->IsChanged();
    std::string problem = update->error;
    // An exception that left this method would skip both the error box and the end event for
    // analytics.
    try {
        update->Override();
    } catch (const std::exception& error) {  // for example if the disk is full
        problem = error.what();
    }
    if (!problem.empty()) ShowUpdateError("UpdateAsync: " + problem);
    // Sent on success as well, with an empty problem, so that each start event has its end.
    analytics.TrackHotUpdateCfgEnd(problem);
    if (!problem.empty()) co_return std::nullopt;
    co_return isChanged;
}

Task<bool> UIDownloadVersion::DownloadBundles(std::vector<DownloadInfo> bundles) {
    TrackAnalysisManager& analytics = TrackAnalysisManager::Instance();
    const auto download = std::make_shared<DownloadVersions>(std::move(bundles));
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::downloading);
    // Baseline for the first speed in ShowProgress: zero bytes at the present time.
    mLastDownloadedBytes = 0;
    mLastSampleTime = Now();
    // The handler holds a plain pointer, because a shared one stored in the download's own event
    // would keep the download alive forever. The local shared pointer keeps it valid until the
    // wait is over.
    download->updated.Add(this, [this, download = download.get()] { ShowProgress(*download); });
    analytics.TrackHotUpdateDownloadStart();
    // Started only after the handler is attached, so that no progress is missed.
    download->Start();
    co_await Done(download);
    if (!download->IsOk()) ShowUpdateError("DownloadAsync");
    analytics.TrackHotUpdateDownloadEnd(download->IsOk() ? "" : "Failed: " + download->error);
    co_return download->IsOk();
}

void UIDownloadVersion::ShowProgress(const DownloadVersions& download) {
    // At least one millisecond is assumed, so two updates at the same instant do not divide by
    // zero.
    const double now = Now(), seconds = std::max(now - mLastSampleTime, 1e-3);
    // Speed since the previous update, not the average: going from 3,000,000 to 3,500,000 bytes in
    // 0.25 seconds gives 2,000,000 bytes per second.
    const auto speed =
        static_cast<int64_t>(static_cast<double>(download.downloadedBytes - mLastDownloadedBytes) / seconds);
    // The sample moves on only after the speed has been computed from the old one.
    mLastDownloadedBytes = download.downloadedBytes;
    mLastSampleTime = now;
    mMain->m_Title->SetText(Format(Loc("LOC_UPDATE_PROGRESS"), Utils::FormatBytes(download.downloadedBytes),
                                   Utils::FormatBytes(download.totalSize), Utils::FormatBytes(speed)));
    // The bar counts in percent, so a progress of 0.42 is shown as 42.
    mMain->m_Progress->SetValue(download.progress * 100);
}

// Shows the box again whenever it closes, because the server no longer supports this client.
void UIDownloadVersion::ShowDownloadAppMessage() {
    // Opens the store if an address is known, then shows the box again, so the player finds it on
    // returning to the game.
    const auto openStore = [this] {
        if (!mChannelVersionConfig.AppStoreUrl.empty()) RedirectUtil::OpenURL(mChannelVersionConfig.AppStoreUrl);
        ShowDownloadAppMessage();
    };
    // Confirming and closing both lead back to this method, so neither gets past the message.
    CommonMessageBoxData()
        .SetLocId("", "LOC_NEED_DOWNLOAD_NEW_CLIENT", CommonMessageBoxType::Confirm, Guard(this, openStore),
                  Guard(this, &UIDownloadVersion::ShowDownloadAppMessage))
        .Show();
}

// The confirm button repeats UpdateVersion with the configuration already stored; the version
// check itself is not sent again.
void UIDownloadVersion::ShowUpdateError(const std::string& what) {
    CommonMessageBoxData::ShowErrorMessageBox("UpdateVersion", 3, "LOC_VERSION_UPDATE_ERROR", what, "LOC_ERROR",
                                              CommonMessageBoxType::Confirm, Guard(this, [this] { UpdateVersion(); }));
}

WINDOW(UIDownloadVersion)
