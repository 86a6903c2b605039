#include "platform/system/KeyLights.h"

#include <QGuiApplication>
#include <QLibrary>

KeyLights ReadKeyLights()
{
    // Qt has no call for it; the X server does. Its library is there whenever Qt runs on X.
    auto *x11 = qGuiApp ? qGuiApp->nativeInterface<QNativeInterface::QX11Application>() : nullptr;
    if (!x11 || !x11->display())
        return {};
    constexpr unsigned coreKeyboard = 0x100;
    using GetIndicatorState = int (*)(void *display, unsigned device, unsigned *state);
    static const auto getState =
        reinterpret_cast<GetIndicatorState>(QLibrary::resolve("X11", 6, "XkbGetIndicatorState"));
    unsigned state = 0;
    if (!getState || getState(x11->display(), coreKeyboard, &state) != 0)
        return {};
    return {.CapsLock = bool(state & 1), .NumLock = bool(state & 2), .ScrollLock = bool(state & 4)};
}
