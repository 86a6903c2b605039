#include "foundation/GridColumn.h"

#include <QGuiApplication>
#include <QScreen>
#include <algorithm>

void TGridColumn::SetWidthMax(int width)
{
    const QScreen *screen = qGuiApp ? QGuiApplication::primaryScreen() : nullptr;
    FWidthMax = screen ? std::min(width, screen->size().width() / 3) : width;
}
