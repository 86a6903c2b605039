#pragma once
#include <Qt>

// The cursor shown over the whole program; the arrow stands for "each control's own".
Qt::CursorShape ScreenCursor();
void SetScreenCursor(Qt::CursorShape shape);

// The hourglass for as long as the object lives; then whatever was shown before.
class WaitCursor
{
public:
    WaitCursor() : FBefore(ScreenCursor()) { SetScreenCursor(Qt::WaitCursor); }
    ~WaitCursor() { SetScreenCursor(FBefore); }
    WaitCursor(const WaitCursor &) = delete;
    WaitCursor &operator=(const WaitCursor &) = delete;

private:
    Qt::CursorShape FBefore;
};
