#include "controls/SampleScreen.h"
#include "platform/forms/Messages.h"

TEST(Sample, Picture)
{
    auto *form = MakeForm<TfrmSample>();
    form->Show();
    form->pdeFName->SetFocus();
    ProcessMessages();
    if (const QString folder = qEnvironmentVariable("KORVEL_PICTURES"); !folder.isEmpty())
        form->grab().save(folder + "/fields.png");
    form->Free();
}
