#pragma once
#include <QString>

QString ClipboardText();
bool ClipboardHasText();
void CopyText(const QString &text);
void CopyHtml(const QString &html, const QString &plainText); // both forms at once
