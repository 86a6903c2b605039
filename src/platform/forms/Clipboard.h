#pragma once
#include <QString>

QString ClipboardText();
bool ClipboardHasText();
void CopyText(const QString &text);
