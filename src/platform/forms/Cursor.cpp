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
    if (shape == Shown || !qobject_cast<QGuiApplication *>(QCoreApplication::instance()))
        return; // tools without windows have no cursor
    if (Shown != Qt::ArrowCursor)
        QGuiApplication::restoreOverrideCursor();
    if (shape != Qt::ArrowCursor)
        QGuiApplication::setOverrideCursor(shape);
    Shown = shape;
}
