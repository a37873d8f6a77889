// Measures the hangar with 300 ships: the work of the tap and of the frame that shows it. The model and its scene load
// in later frames.
#include <benchmark/benchmark.h>

#include "client/script/script.h"
#include "engine/frame.h"
#include "engine/ui/stage.h"
#include "in_game.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/lobby/UI_Ships_Main.h"

namespace {

void InCollectorsPort(const std::function<void()>& measure) {
    InGame("player collector \n scene Port \n see Button_Mail \n wait 2", measure);
}

UIShipsMainWindow* Hangar() { return UIWindowManager::Instance().GetWindow<UIShipsMainWindow>(); }

void DrawnFrame() {
    Frame::Instance().Step(1 / 60.0);
    ui::Stage::Instance().Draw();
}

// With the argument 1, the window is created again each time.
void OpenHangar(benchmark::State& state) {
    InCollectorsPort([&] {
        UIWindowManager& windows = UIWindowManager::Instance();
        for (auto _ : state) {
            windows.NavToShowWindow<UIShipsMainWindow>();
            do DrawnFrame();
            while (!Hangar() || !Hangar()->Visible());
            state.PauseTiming();
            Script("wait 0.5 \n tap Button_ResTitle_Back \n see Button_Mail", "bench").Play();
            if (state.range(0)) windows.UnloadWindow(Hangar()->Url());
            state.ResumeTiming();
        }
    });
}

void SortHangar(benchmark::State& state) {
    InCollectorsPort([&] {
        Script("tap LOC_LOBBY_SHIPS \n wait 1", "bench").Play();
        ui::ComboBox& order = *Hangar()->GetMain().m_Bg->m_ShipOrder;
        for (auto _ : state) {
            order.SetSelectedIndex((order.SelectedIndex() + 1) % static_cast<int>(order.Items().size()));
            order.onChanged.Raise();
            DrawnFrame();
        }
    });
}

}  // namespace

BENCHMARK(OpenHangar)->Name("OpenHangarFirst")->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenHangar)->Arg(0)->Arg(1)->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK(SortHangar)->Iterations(100)->Unit(benchmark::kMillisecond);
