#pragma once

#include <QString>

// A page that somebody outside has written, without what would take a text view minutes to read.
QString ForeignPage(const QString &html);
