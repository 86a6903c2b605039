#pragma once
#include "platform/forms/RtfReader.h"
#include <QTextEdit>
#include <functional>

class QPageLayout;
class QPrinter;

QPageLayout PageLayoutOf(const RtfPage &page);
RtfPage PageOf(const QPageLayout &layout);

// A field for formatted text, kept as RTF. A text that nobody has changed here is given back exactly as it came.
class TRichEdit : public QTextEdit
{
public:
    explicit TRichEdit(QWidget *parent = nullptr);

    void SetRtf(const QByteArray &rtf); // plain text as well
    QByteArray Rtf() const;
    void SetRtfText(const QString &rtf); // as it is kept in the database
    QString RtfText() const;
    void LoadFromFile(const QString &file); // RTF or plain text; fails with a message for the user
    void SaveToFile(const QString &file) const;
    QString PlainText() const;

    // What would be lost if the text were changed here: see RtfResult.
    const QStringList &Losses() const { return FResult.Losses; }
    const RtfPage &Page() const { return FResult.Page; }
    void SetPage(const RtfPage &page);
    bool Modified() const;

    void InsertPicture(const QImage &picture);
    void Print(const QString &title) const; // asks for the printer
    void Paint(QPrinter &printer) const;    // with the margins that the text was laid out for

    std::function<void()> OnDblClick; // of a text that is edited elsewhere

protected:
    void keyPressEvent(QKeyEvent *event) override;
    bool canInsertFromMimeData(const QMimeData *source) const override;
    void insertFromMimeData(const QMimeData *source) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;

private:
    QByteArray FSource;
    QString FSourceText; // when it came as such
    RtfResult FResult;
};

QByteArray RtfFileContent(const QString &text); // of a stored text: rich text, also of a plain one
