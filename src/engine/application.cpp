#include "engine/application.h"

#include <SDL.h>

void QuitApplication() {
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
}
