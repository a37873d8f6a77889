/*
 * Opens the siege map and connects its window with the 3D scene. Show checks that the player may
 * enter, requests the data of the current stage and navigates to the window; SetData then starts
 * Open, which builds the main UI, waits for the scene and finally adds the scene controller.
 * FleetSiegeContext holds the battle that the map was opened with, so it must exist before the
 * scene is loaded and is destroyed when the window hides. Taps, swipes and pinches are passed on
 * to the scene while there is one.
 */
#include "ui/siege/fleet_siege_window.h"

#include "config/fleet_pvp_info_raw.h"
#include "engine/screen.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "framework/time_manager.h"
#include "scenes/additive_scene_manager.h"
#include "scenes/siege/fleet_siege_scene.h"
#include "scenes/siege/fleet_siege_scene_controller.h"
#include "services/audio/audio_manager.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_context.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/chat/chat_main_window.h"
#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/fleet/fleet_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_Main.h"
#include "ui/siege/main_ui.h"
#include "ui/siege/result_window.h"
#include "ui/siege/siege_state.h"

namespace {

// Returns the context of the open map, or creates one for the current siege.
FleetSiegeContext& ContextOfMap() {
    FleetSiegeContext& context = FleetSiegeContext::Create();
    const auto& siege = Service<FleetSiegeService>().Data();
    // The battle is filled in only while it is empty, so an open map keeps the battle it was
    // opened with even if the service's data now holds another one.
    if (!context.BattleData && siege) context.BattleData = siege->Battle;
    return context;
}

void TellWhyNot(protocol::RetCode ret) {
    const char* reason = ret == protocol::RcFbmatching           ? "LOC_SIEGE_MATCH_DESC1"
                         : ret == protocol::RcFbfleetNotMatched  ? "LOC_SIEGE_MATCH_DESC2"
                         : ret == protocol::RcFbplayerNotMatched ? "LOC_SIEGE_MATCH_DESC3"
                                                                 : nullptr;
    // Only the three matching codes have an explanation of their own; any other failure gets the
    // general toast.
    if (!reason) return Toast::ShowLocId("LOC_SIEGE_ERROR");
    CommonMessageBoxData().SetLocId("LOC_SIEGE_MATCH_TIP", reason, CommonMessageBoxType::ConfirmOkAndClose).Show();
}

}  // namespace

UIFleetSiegeWindow::UIFleetSiegeWindow() = default;
UIFleetSiegeWindow::~UIFleetSiegeWindow() = default;

Task<> UIFleetSiegeWindow::Show(std::optional<UIFleetSiegeWindowParam> param) {
    if (!Service<FleetService>().IsPlayerJoinFleet()) {
        UIFleetWindow::Show();
        Toast::ShowLocId("LOC_FLEET_SIEGE_NOT_JOIN_FLEET");
        co_return;
    }
    auto& service = Service<FleetSiegeService>();
    const auto battle = service.Data() ? service.Data()->Battle : nullptr;
    if (!battle || battle->Stage() == protocol::FbstNone || battle->Stage() == protocol::FbstEnd) {
        Toast::ShowLocId("LOC_SIEGE_NOT_OPEN");
        co_return;
    }
    // Lives until the coroutine ends, so it covers the request and also the waits for navigation
    // below.
    const BusyIndicator busy;
    if (const protocol::RetCode ret = co_await service.RequestDataByStage(battle->Stage()); ret != protocol::RcOk) {
        TellWhyNot(ret);
        co_return;
    }
    auto& windows = UIWindowManager::Instance();
    auto* shown = windows.GetWindow<UIFleetSiegeWindow>();
    const bool isOpen = shown && shown->Visible();
    if (!isOpen) FleetSiegeContext::Destroy();  // a cancelled loading may have left an old context
    // For an open map this is the battle it already shows; otherwise it is taken from the
    // service's data after the request, and is null if there is no siege any more.
    const auto opened = ContextOfMap().BattleData;
    if (!opened) co_return;
    const protocol::FleetBattleStageType stage = opened->Stage();
    if (!param) param = {.isOpponent = stage >= protocol::FbstMatch && stage <= protocol::FbstFinish};
    // An open window only gets new data, because navigating to it again is not needed; SetData
    // rebuilds its controllers.
    if (isOpen) {
        shown->SetData(*param);
        co_return;
    }
    const int64_t start = TimeManager::Instance().ServerMillisecondUtcTimestamp();
    // Return to the window if it is still on the back stack, for example after a battle.
    const auto* reached = co_await WaitFor<UIFleetSiegeWindow*>(
        [&](auto done) { windows.NavBackToShowWindow<UIFleetSiegeWindow>(*param, done); });
    // A null result means that the window was not reached by going back, so it is opened as a new
    // page with the same parameter.
    if (!reached)
        co_await WaitFor<UIFleetSiegeWindow*>(
            [&](auto done) { windows.NavToShowWindow<UIFleetSiegeWindow>(*param, done); });
    LogInfo("FleetSiege Perfromance: LoadScene - {}", TimeManager::Instance().ServerMillisecondUtcTimestamp() - start);
}

void UIFleetSiegeWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_touchBg->onClick.Add(this, &UIFleetSiegeWindow::OnClickFunc);
    mSwipeGesture = std::make_unique<ui::Swipe>(*mMain->m_touchBg);
    mSwipeGesture->onBegin.Add(this, &UIFleetSiegeWindow::OnDragStartFunc);
    mSwipeGesture->onMove.Add(this, &UIFleetSiegeWindow::OnDragMoveFunc);
    mSwipeGesture->onEnd.Add(this, &UIFleetSiegeWindow::OnDragEndFunc);
    mPinchGesture = std::make_unique<ui::Pinch>(*mMain->m_touchBg);
    mPinchGesture->onMove.Add(this, &UIFleetSiegeWindow::OnPinchMoveFunc);
    mMain->m_backButton->onClick.Add(this, &UIFleetSiegeWindow::Back);
    mMain->m_chatButton->onClick.Add(this, &UIFleetSiegeWindow::ShowChatWindow);
}

std::string UIFleetSiegeWindow::GetLoadSceneName() const {
    const fleet_pvp_info_raw* map = fleet_pvp_info_raw::GetData(MapOfSiege());
    return map ? map->scene_name : "";
}

void UIFleetSiegeWindow::OnSceneLoaded(AdditiveSceneLoadTask*) { LogInfo("Fleet siege scene loaded."); }

void UIFleetSiegeWindow::OnShow() {
    // Create the context first, because GetLoadSceneName reads the siege from it.
    ContextOfMap();
    UINavigationWindow::OnShow();
    // The pinch gesture needs several touches at once. The setting is shared by the whole UI, so
    // OnHide turns it off again.
    ui::Touches::Instance().SetSeveral(true);
    AudioManager::Instance().PlayFleetSiegeBGM();
    // Deferred so that a SetData belonging to this showing can run first; OpenAgain then finds
    // mOpening set and does nothing.
    After(0, &UIFleetSiegeWindow::OpenAgain);
}

// Opens the map when the player returns from another page or a battle, because SetData is not called then.
void UIFleetSiegeWindow::OpenAgain() {
    // Only the side is remembered from the last SetData, so a return to the map does not open the
    // tower or the result again.
    if (!mOpening) SetData(UIFleetSiegeWindowParam{.isOpponent = mIsOpponentFirst});
}

void UIFleetSiegeWindow::SetData(std::any data) {
    // The pointer form of any_cast gives null for empty or different data instead of throwing, and
    // the defaults then apply: own side, no tower, no result.
    const auto* given = std::any_cast<UIFleetSiegeWindowParam>(&data);
    const UIFleetSiegeWindowParam param = given ? *given : UIFleetSiegeWindowParam();
    mIsOpponentFirst = param.isOpponent;
    // An earlier opening may still be waiting for its scene; if it went on, it would replace the
    // scene controller of the new one.
    if (mOpening) mOpening->Stop();
    mOpening = Open(param);
}

Task<> UIFleetSiegeWindow::Open(UIFleetSiegeWindowParam param) {
    // Both controllers are released before new ones are built. A plain assignment would destroy
    // the old object only after constructing the new one, so for a moment two would work on the
    // same widgets and scene.
    mSceneController = nullptr;
    mMainUIController = nullptr;
    mResBar.emplace(*mMain->m_resBarList);
    mMainUIController = std::make_unique<FleetSiegeMainUIController>(
        std::make_unique<FleetSiegeMainUIModel>(param.isOpponent), std::make_unique<FleetSiegeMainUIView>(*mMain));
    // Also wait while a scene is loading, because FleetSiegeScene::Instance() may still be the scene of the previous
    // map.
    const auto isLoading = [] {
        return !FleetSiegeScene::Instance() || AdditiveSceneManager::Instance().IsLoadingScene();
    };
    if (isLoading()) {
        const BusyIndicator busy;
        while (isLoading()) co_await NextFrame();
    }
    // Built only now because it needs the loaded scene, whereas the main UI above is already there
    // during the loading.
    mSceneController = std::make_unique<FleetSiegeSceneController>(
        std::make_unique<FleetSiegeSceneModel>(param.isOpponent), std::make_unique<FleetSiegeSceneView>());
    // From here on, a switch of sides in the main UI also switches the scene: the first callback
    // runs before the clouds, the second after the model has changed.
    mMainUIController->onBeforeSwitchSide = Guard(mSceneController.get(), &FleetSiegeSceneController::BeforeSwitchSide);
    mMainUIController->onSwitchSide = Guard(mSceneController.get(), &FleetSiegeSceneController::SwitchSide);
    // A requested tower takes precedence: if showResult is set as well, the result window does not
    // open.
    if (param.towerCid != 0) {
        mSceneController->ShowTowerInfoWindow(param.towerCid, param.slot);
    } else if (param.showResult) {
        UIWindowManager::Instance().ShowWindow<UIFleetSiegeResultWindow>();
    }
}

void UIFleetSiegeWindow::OnHide() {
    UINavigationWindow::OnHide();
    ui::Touches::Instance().SetSeveral(false);
    // Emptying this lets OpenAgain start a new opening the next time the window shows.
    mOpening.reset();
    mResBar.reset();
    mMainUIController = nullptr;
    mSceneController = nullptr;
    // Goes last, after the controllers that work with the siege's state have been released.
    FleetSiegeContext::Destroy();
}

void UIFleetSiegeWindow::Back() {
    UINavigationWindow::Back();
    // OnHide leaves the siege music alone, so hiding the window for another page does not by
    // itself bring back the port's music.
    GiveMusicBackToPort();
}

void UIFleetSiegeWindow::GiveMusicBackToPort() {
    AudioManager::Instance().StopFleetSiegeBGM();
    AudioManager::Instance().OnShowLobby();
}

void UIFleetSiegeWindow::ShowChatWindow() { UIWindowManager::Instance().ShowWindow<UIChatMainWindow>(); }

// --- Gestures on the map

Vector2 UIFleetSiegeWindow::UIVector2ToScreenVector2(const Vector2& point) const {
    // UI points count from the top left in scaled units, so they are scaled first and then
    // flipped. With a scale of 2 and a screen height of 1080, (100, 200) becomes (200, 680).
    const Vector2 pixels = point * ui::Stage::Instance().ContentScale();
    return {pixels.x, static_cast<float>(Screen::Instance().height) - pixels.y};
}

void UIFleetSiegeWindow::OnClickFunc(const ui::EventContext& context) {
    if (FleetSiegeScene* scene = FleetSiegeScene::Instance())
        scene->HandleClickTowerEvent(Vector3(UIVector2ToScreenVector2(context.position), 0));
}

void UIFleetSiegeWindow::OnDragStartFunc() { mDragStartPos = UIVector2ToScreenVector2(mSwipeGesture->Position()); }

void UIFleetSiegeWindow::OnDragMoveFunc() {
    const Vector2 position = UIVector2ToScreenVector2(mSwipeGesture->Position());
    if (FleetSiegeScene* scene = FleetSiegeScene::Instance()) scene->HandleDragMapEvent(position - mDragStartPos);
    // The start moves along with the finger, so the scene gets only the step since the last event:
    // a swipe from x = 100 over 130 to 150 passes on 30 and then 20.
    mDragStartPos = position;
}

void UIFleetSiegeWindow::OnPinchMoveFunc() {
    if (FleetSiegeScene* scene = FleetSiegeScene::Instance()) scene->HandlePinchMapEvent(mPinchGesture->delta);
}

WINDOW(UIFleetSiegeWindow)
