#pragma once
#include "platform/forms/RtfReader.h"
#include <QTextEdit>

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
    void SetPage(const RtfPage &page) { FResult.Page = page; }
    bool Modified() const;

    void Print(const QString &title); // asks for the printer

private:
    QByteArray FSource;
    QString FSourceText; // when it came as such
    RtfResult FResult;
};
