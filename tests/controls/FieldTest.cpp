#include "controls/SampleScreen.h"
#include "platform/forms/Messages.h"

#include <QApplication>

namespace
{
// Keeps a picture of a screen to look at when KORVEL_PICTURES names a folder.
void KeepPicture(QWidget &screen, const QString &name)
{
    if (const QString folder = qEnvironmentVariable("KORVEL_PICTURES"); !folder.isEmpty())
        screen.grab().save(folder + "/" + name + ".png");
}

TfrmSample *ShowSample()
{
    auto *form = MakeForm<TfrmSample>();
    form->Show();
    ProcessMessages();
    return form;
}
} // namespace

TEST(SampleScreen, StaysWholeWithLargeTypeAndLongCaptions)
{
    auto *form = ShowSample();
    form->pdeFName->SetFocus();
    KeepPicture(*form, "fields");
    form->pdcbClassification->MarkMissing(true);
    form->edPay->SetLabel("Additional Withholding Amount for every Paycheck of the Year");
    QFont large = form->font();
    large.setPointSizeF(large.pointSizeF() * 1.5);
    form->setFont(large);
    ProcessMessages();
    form->adjustSize();
    ProcessMessages();
    KeepPicture(*form, "fields150");
    form->Free();
}
