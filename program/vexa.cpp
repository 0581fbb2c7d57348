// The game.
#include "program/DesktopGame.h"
#include "runtime/window/Window.h"

#include <iostream>

int main() {
    try {
        const Quarrow::Vexa::DesktopGame game;
        Quarrow::Runtime::Window("Vexa").Run();
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
