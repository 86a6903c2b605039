#include "platform/forms/RichEdit.h"
#include "platform/Exception.h"
#include "platform/forms/CodePage.h"
#include "platform/forms/Handler.h"
#include "platform/forms/PrintPreview.h"
#include "platform/forms/RtfWriter.h"
#include <QFile>
#include <QKeyEvent>
#include <QMimeData>
#include <QPageLayout>
#include <QPrinter>
#include <QPrinterInfo>
#include <QSaveFile>
#include <QTextFrame>
#include <QUuid>

TRichEdit::TRichEdit(QWidget *parent) : QTextEdit(parent)
{
    setTabChangesFocus(true);
    document()->setDocumentMargin(8);
}

// Word processors write each picture once more, uncompressed, for programs of long ago: a photograph of 90 KB takes
// 90 MB.
static QByteArray WithoutOldPictures(QByteArray rtf)
{
    for (qsizetype begin = 0; (begin = rtf.indexOf("{\\nonshppict", begin)) >= 0;) {
        qsizetype end = begin;
        for (int depth = 0; end < rtf.size(); ++end) {
            depth += (rtf.at(end) == '{') - (rtf.at(end) == '}');
            if (depth == 0)
                break;
            if (rtf.at(end) != '\\')
                continue;
            if (QByteArrayView(rtf).sliced(end).startsWith("\\bin"))
                return rtf; // braces may be anything there
            ++end;          // a brace in the picture's name
        }
        rtf.remove(begin, end + 1 - begin);
    }
    return rtf;
}

void TRichEdit::SetRtf(const QByteArray &rtf)
{
    FSource = WithoutOldPictures(rtf);
    FSourceText.clear();
    FResult = {};
    if (IsRtf(FSource))
        FResult = ReadRtf(FSource, *document());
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
        throw Exception(QStringLiteral("%1 could not be read: %2").arg(name, file.errorString()));
    SetRtf(file.readAll());
}

void TRichEdit::SaveToFile(const QString &name) const
{
    QSaveFile file(name);
    const QByteArray rtf = Rtf();
    if (!file.open(QIODevice::WriteOnly) || file.write(rtf) != rtf.size() || !file.commit())
        throw Exception(QStringLiteral("%1 could not be saved: %2").arg(name, file.errorString()));
}

QString TRichEdit::PlainText() const
{
    return toPlainText();
}

bool TRichEdit::Modified() const
{
    return document()->isModified();
}

// ---- Pages

constexpr double TwipsAPoint = 20;

QPageLayout PageLayoutOf(const RtfPage &page)
{
    const QSizeF size(page.Width / TwipsAPoint, page.Height / TwipsAPoint);
    const bool landscape = size.width() > size.height();
    const QMarginsF margins(page.Left, page.Top, page.Right, page.Bottom);
    return QPageLayout(QPageSize(landscape ? size.transposed() : size, QPageSize::Point, {}, QPageSize::FuzzyMatch),
                       landscape ? QPageLayout::Landscape : QPageLayout::Portrait, margins / TwipsAPoint);
}

RtfPage PageOf(const QPageLayout &layout)
{
    const auto twips = [](double points) { return qRound(points * TwipsAPoint); };
    const QSizeF size = layout.fullRect(QPageLayout::Point).size();
    const QMarginsF margins = layout.margins(QPageLayout::Point);
    return {twips(size.width()),    twips(size.height()), twips(margins.left()),
            twips(margins.right()), twips(margins.top()), twips(margins.bottom())};
}

void TRichEdit::SetPage(const RtfPage &page)
{
    FResult.Page = page;
    document()->setModified(true);
}

void TRichEdit::Print(const QString &title) const
{
    QPrinter printer(UsualPrinter(), QPrinter::HighResolution);
    printer.setDocName(title);
    printer.setPageOrientation(PageLayoutOf(FResult.Page).orientation());
    if (ChoosePrinter(printer, true))
        Paint(printer);
}

void TRichEdit::Paint(QPrinter &printer) const
{
    printer.setPageMargins(PageLayoutOf(FResult.Page).margins(QPageLayout::Point), QPageLayout::Point);
    // Qt adds margins and a page number of its own to a text that is not divided into pages. It crashes
    // when it copies an empty text with a bullet.
    const std::unique_ptr<QTextDocument> text(document()->isEmpty() ? new QTextDocument : document()->clone());
    text->setDocumentMargin(0);
    const QSizeF inches = printer.pageLayout().paintRect(QPageLayout::Inch).size();
    text->setPageSize({inches.width() * logicalDpiX(), inches.height() * logicalDpiY()});
    text->print(&printer);
}

// ---- Pictures

void TRichEdit::InsertPicture(const QImage &picture)
{
    const QString name = "inserted:" + QUuid::createUuid().toString(QUuid::WithoutBraces);
    document()->addResource(QTextDocument::ImageResource, QUrl(name), picture);
    QTextImageFormat format;
    format.setName(name);
    const double room = (FResult.Page.Width - FResult.Page.Left - FResult.Page.Right) / TwipsAPoint * 96 / 72;
    const double scale = std::min(1.0, room / std::max(1, picture.width()));
    format.setWidth(picture.width() * scale);
    format.setHeight(picture.height() * scale);
    textCursor().insertImage(format);
}

void TRichEdit::mouseDoubleClickEvent(QMouseEvent *event)
{
    if (OnDblClick)
        Guarded(OnDblClick);
    else
        QTextEdit::mouseDoubleClickEvent(event);
}

void TRichEdit::keyPressEvent(QKeyEvent *event)
{
    // When a new line replaces the cells of a table in one step, Qt crashes as soon as that is undone or printed.
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isEnter && !isReadOnly() && !document()->rootFrame()->childFrames().isEmpty())
        textCursor().removeSelectedText();
    QTextEdit::keyPressEvent(event);
}

bool TRichEdit::canInsertFromMimeData(const QMimeData *source) const
{
    return source->hasImage() || QTextEdit::canInsertFromMimeData(source);
}

void TRichEdit::insertFromMimeData(const QMimeData *source)
{
    // A word processor offers its text as a picture too.
    if (source->hasImage() && !source->hasText() && !source->hasHtml())
        InsertPicture(source->imageData().value<QImage>());
    else
        QTextEdit::insertFromMimeData(source);
}

QByteArray RtfFileContent(const QString &text)
{
    if (text.startsWith(QStringLiteral("{\\rtf")))
        return text.toLatin1();
    TRichEdit rich;
    rich.setPlainText(text);
    rich.document()->setModified(true);
    return rich.Rtf();
}
