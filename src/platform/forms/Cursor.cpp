#include "platform/forms/Cursor.h"
#include <QCursor>
#include <QGuiApplication>

namespace
{
Qt::CursorShape Shown = Qt::ArrowCursor;
}

Qt::CursorShape ScreenCursor()
{
    return Shown;
}

void SetScreenCursor(Qt::CursorShape shape)
{
    if (shape == Shown || !qGuiApp)
        return;
    if (Shown != Qt::ArrowCursor)
        QGuiApplication::restoreOverrideCursor();
    if (shape != Qt::ArrowCursor)
        QGuiApplication::setOverrideCursor(shape);
    Shown = shape;
}
