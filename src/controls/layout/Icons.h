#pragma once

#include <QIcon>

// A picture for a button or a menu entry, by its name: "new", "edit", "delete", "print", "calculator" ...
// (src/controls/ icons has them all). Drawn as lines, so that it is sharp at every size; a disabled control greys it by
// itself.
inline QIcon StandardIcon(const char *name)
{
    return QIcon(QStringLiteral(":/controls/") + QLatin1String(name) + QStringLiteral(".svg"));
}
