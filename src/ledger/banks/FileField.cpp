#include "ledger/banks/FileField.h"

#include "controls/layout/Page.h"
#include "foundation/services/Paths.h"
#include "platform/Exception.h"
#include "platform/forms/Handler.h"
#include "platform/system/IniFile.h"

#include <QFile>
#include <QFileDialog>
#include <QFileInfo>

TFileField::TFileField(TForm &screen, const char *name, const QString &kind)
    : FScreen(screen), FEdit(screen.Own<TJexxEdit>(name)), FKind(kind)
{
}

void TFileField::Design(Page &page, const QString &label, const QString &filter, std::function<void()> chosen)
{
    FFilter = filter;
    FChosen = std::move(chosen);
    page.Add(FEdit, label).Required().Width(420).Lookup([this] { Choose(); });
    FEdit->A_OnKeyDown = [this](QKeyEvent &key) {
        if (!IsEnter(key.key()))
            return;
        key.accept();
        if (QFileInfo(Name()).isFile())
            Read();
        else
            Choose();
    };
    FEdit->OnExit = [this] { // what is saved is the file that is named
        if (!Name().isEmpty() && Name() != FRead)
            Read();
    };
}

void TFileField::Read()
{
    FRead = Name();
    Fire(FChosen);
    FRead = Name(); // a file that doesn't fit may have been taken out
}

void TFileField::Choose()
{
    TIniFile settings(WorkFile());
    const QString file =
        QFileDialog::getOpenFileName(&FScreen, FEdit->GetLabel(), settings.ReadString("Import", FKind, PathDocuments()),
                                     FFilter + ";;All Files (*)");
    if (file.isEmpty())
        return;
    settings.WriteString("Import", FKind, QFileInfo(file).path());
    FEdit->SetEditText(file);
    Read();
}

QByteArray TFileField::Bytes() const
{
    QFile file(Name());
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(file.errorString());
    return file.readAll();
}
