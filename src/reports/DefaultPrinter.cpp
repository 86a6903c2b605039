// "Change Default Printer": the one that this user's programs print to unless told otherwise.
#include "platform/forms/Handler.h"
#include "platform/forms/PrintPreview.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"

#include <QListWidget>
#include <QPrinterInfo>
#include <QProcess>
#include <QVBoxLayout>

namespace
{
// The printing system keeps it for all programs of the user.
bool SetDefaultPrinter(const QString &name)
{
    return QProcess::execute("lpoptions", {"-d", name}) == 0;
}

class Tfrmchgprtr : public TBaseOKCancelForm
{
public:
    Tfrmchgprtr() { SetCaption("Change Default Printer"); }

    void Design() override
    {
        resize(Scaled(420, this), Scaled(300, this));
        auto *room = new QVBoxLayout(Content());
        room->addWidget(lbxPrinters);
        On(lbxPrinters, &QListWidget::itemDoubleClicked, [this] { bSaveClick(); });
        SetActiveControl(lbxPrinters);
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        lbxPrinters->clear();
        lbxPrinters->addItems(QPrinterInfo::availablePrinterNames());
        lbxPrinters->sortItems();
        for (QListWidgetItem *item : lbxPrinters->findItems(QPrinterInfo::defaultPrinterName(), Qt::MatchFixedString))
            lbxPrinters->setCurrentItem(item);
    }

protected:
    bool MayBeSaved() override
    {
        return lbxPrinters->currentItem() ||
               Refuse(lbxPrinters->count() > 0 ? "Please choose a printer."
                                               : "No printer is installed on this computer.",
                      lbxPrinters);
    }
    bool Save() override
    {
        const QString printer = lbxPrinters->currentItem()->text();
        if (!SetDefaultPrinter(printer))
            return Refuse("This printer could not be set as the default.", lbxPrinters);
        UsePrinter(printer); // also when another one was set up for this run
        return true;
    }

private:
    QListWidget *lbxPrinters = Own<QListWidget>("lbxPrinters");
};

const ScreenEntered Entered{{.Loader = TLoader::ShowDefaultPrinterForm,
                             .ScreenID = ForEverybody,
                             .Open = [](const TOpenRequest &) { MakeDialog<Tfrmchgprtr>()->ShowModal(); }}};
} // namespace
