#pragma once
#include <QStringList>

class QPainter;
class QRect;
class QWidget;

// How the menu's captions are read and written: "&" before a letter, "<br>" between lines, other tags left out.
QStringList CaptionLines(const QString &caption);
QChar CaptionLetter(const QString &caption);  // in lower case; null when there is none
QString PlainCaption(const QString &caption); // see TMenuItem
QSize CaptionSize(const QString &caption, const QWidget *menu);
void PaintCaption(QPainter &painter, const QRect &place, const QString &caption);
