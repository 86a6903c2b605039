#include "platform/forms/RichEdit.h"
#include "platform/Exception.h"
#include "platform/forms/CodePage.h"
#include "platform/forms/RtfWriter.h"
#include <QFile>
#include <QPrintDialog>
#include <QPrinter>
#include <QSaveFile>

TRichEdit::TRichEdit(QWidget *parent) : QTextEdit(parent)
{
    setTabChangesFocus(true);
    document()->setDocumentMargin(8);
}

void TRichEdit::SetRtf(const QByteArray &rtf)
{
    FSource = rtf;
    FSourceText.clear();
    FResult = {};
    if (IsRtf(rtf))
        FResult = ReadRtf(rtf, *document());
    else
        setPlainText(DecodeCodePage(rtf, 0));
    document()->clearUndoRedoStacks();
    document()->setModified(false);
    moveCursor(QTextCursor::Start);
}

QByteArray TRichEdit::Rtf() const
{
    if (!Modified())
        return FSource;
    return document()->isEmpty() ? QByteArray() : WriteRtf(*document(), FResult.Page);
}

void TRichEdit::SetRtfText(const QString &rtf)
{
    if (!rtf.trimmed().startsWith("{\\rtf")) {
        SetRtf(rtf.toUtf8());
    } else {
        QByteArray plain;
        for (const QChar c : rtf) // signs that rich text should have written by their number
            plain += c.unicode() < 0x80 ? QByteArray(1, c.toLatin1())
                                        : "\\u" + QByteArray::number(qint16(c.unicode())) + '?';
        SetRtf(plain);
    }
    FSourceText = rtf;
}

QString TRichEdit::RtfText() const
{
    if (!Modified() && !FSourceText.isEmpty())
        return FSourceText;
    const QByteArray rtf = Rtf();
    return IsRtf(rtf) ? QString::fromLatin1(rtf) : DecodeCodePage(rtf, 0);
}

void TRichEdit::LoadFromFile(const QString &name)
{
    QFile file(name);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(QStringLiteral("%1 can't be read: %2").arg(name, file.errorString()));
    SetRtf(file.readAll());
}

void TRichEdit::SaveToFile(const QString &name) const
{
    QSaveFile file(name);
    const QByteArray rtf = Rtf();
    if (!file.open(QIODevice::WriteOnly) || file.write(rtf) != rtf.size() || !file.commit())
        throw Exception(QStringLiteral("%1 can't be written: %2").arg(name, file.errorString()));
}

QString TRichEdit::PlainText() const
{
    return toPlainText();
}

bool TRichEdit::Modified() const
{
    return document()->isModified();
}

void TRichEdit::Print(const QString &title)
{
    QPrinter printer(QPrinter::HighResolution);
    printer.setDocName(title);
    QPrintDialog dialog(&printer, this);
    if (dialog.exec() != QDialog::Accepted)
        return;
    const auto millimetres = [](int twips) { return twips * 25.4 / 1440; };
    printer.setPageMargins(QMarginsF(millimetres(Page().Left), millimetres(Page().Top), millimetres(Page().Right),
                                     millimetres(Page().Bottom)),
                           QPageLayout::Millimeter);
    document()->print(&printer);
}
