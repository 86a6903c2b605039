#include "foundation/database/GridColumn.h"

#include <QGuiApplication>
#include <QScreen>
#include <algorithm>

void TGridColumn::SetWidthMax(int width)
{
    const bool hasScreens = qobject_cast<QGuiApplication *>(QCoreApplication::instance());
    const QScreen *screen = hasScreens ? QGuiApplication::primaryScreen() : nullptr;
    FWidthMax = screen ? std::min(width, screen->size().width() / 3) : width;
}
