/*
 * Shows one message box made from the arguments and reports the pressed button through the exit
 * code. With the buttons "Yes" and "No", the second has the number 1 and gives 11.
 */
#include "runtime/device/alert/AlertProgram.h"

#include <SDL.h>

#include <vector>

int main(int count, char** arguments) {
    constexpr int firstLabel = 3;
    if (count < firstLabel)
        return 1;
    std::vector<SDL_MessageBoxButtonData> buttons;
    for (int i = firstLabel; i < count; ++i)
        buttons.push_back({0, i - firstLabel, arguments[i]});

    const SDL_MessageBoxData box{SDL_MESSAGEBOX_INFORMATION | SDL_MESSAGEBOX_BUTTONS_LEFT_TO_RIGHT,
                                 nullptr,
                                 arguments[1],
                                 arguments[2],
                                 int(buttons.size()),
                                 buttons.data(),
                                 nullptr};
    int pressed = -1;
    // A box that fails or is closed without a button gives 1, which lies below firstButton.
    if (SDL_ShowMessageBox(&box, &pressed) != 0 || pressed < 0)
        return 1;
    return Quarrow::Runtime::AlertProgram::firstButton + pressed;
}
