#pragma once

#include "controls/fields/JexxEdit.h"
#include "platform/forms/Form.h"

#include <functional>

class Page;

// The name of a file to read, with a button that looks for it. Where it was found last is remembered for each kind.
class TFileField
{
public:
    TFileField(TForm &screen, const char *name, const QString &kind);
    void Design(Page &page, const QString &label, const QString &filter, std::function<void()> chosen);
    QString Name() const { return FEdit->GetEditText(); }
    QByteArray Bytes() const; // raises Exception when it can't be read
    TJexxEdit *operator->() const { return FEdit; }

private:
    void Choose();
    void Read();
    TForm &FScreen;
    TJexxEdit *FEdit;
    const QString FKind;
    QString FFilter, FRead;
    std::function<void()> FChosen;
};
