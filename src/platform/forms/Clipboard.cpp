#include "platform/forms/Clipboard.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>

QString ClipboardText()
{
    return QGuiApplication::clipboard()->text();
}

bool ClipboardHasText()
{
    const QMimeData *content = QGuiApplication::clipboard()->mimeData();
    return content && content->hasText();
}

void CopyText(const QString &text)
{
    QGuiApplication::clipboard()->setText(text);
}
