#include "screens/bases/RecordMaster.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "platform/system/OpenUrl.h"
#include "screens/shared/OwnFields.h"

TRecordMaster::TRecordMaster(const Kind &kind)
    : TRecordForm(kind.ScreenID, kind.Table ? kind.Table : QString(kind.Name) + "Master"), FKind(kind),
      FKey(QString(kind.Name) + "_ID")
{
    FFormName = "frm" + FTable;
    AddCommands(kind.Commands, *popCommands, [this](int tag) {
        if (!ReadsStored(FKind.Commands, tag) || MayPrint())
            FKind.Command(FID, tag);
    });
    popCommands->addSeparator();
    AddMailCommands(
        *popCommands, kind.Mail, [this] { return MayPrint() ? ID() : QString(); }, [this] { return MailAddress(); });
    InitializeSmoothMenuFromPopup(*MenuRegular->OptionsMenu(), nullptr, *popCommands);
}

QString TRecordMaster::MailAddress() const
{
    return ID().isEmpty() ? QString() : EMailAddressOf(FKind.Mail, ID());
}

void TRecordMaster::FormShow()
{
    TRecordForm::FormShow();
    ShowName();
}

void TRecordMaster::ShowName()
{
    if (!IsNew() && !FCaptionHeader.isEmpty())
        SetCaption(Title());
}

void TRecordMaster::SetButtons(bool updateMode)
{
    TRecordForm::SetButtons(updateMode);
    if (updateMode)
        MenuRegular->OptionsMenu()->SetEnabled(OffersCommands());
}

void TRecordMaster::TellOthers(bool isNew)
{
    TRecordForm::TellOthers(isNew);
    ShowName();
}

QString TRecordMaster::AddedMessage() const
{
    return QString(
               "The %1 has been successfully added.\nPlease use this opportunity to enter as much related information as possible.\n\nInformational message 5135")
        .arg(QString(FKind.Name).toLower());
}

bool TRecordMaster::DeleteRecord()
{
    db1->ExecuteDeleteCommand(Sql("EXECUTE ? ?", SqlName(FKind.Delete), FID));
    return true;
}

// The service can't be told: it would go on collecting hours that no timecard is made of.
QString TRecordMaster::LeftAtService() const
{
    return KnownToService() ? QString("\n\nZozuDudid still has this %1. Please remove it there, too, "
                                      "or hours may be entered that don't reach you.")
                                  .arg(QString(FKind.Name).toLower())
                            : QString();
}

void TRecordMaster::ReadServiceID()
{
    FServiceID = db1->ExecuteCommand(Sql("SELECT ? FROM ? WHERE ? = ?", SqlName(FKind.ServiceID), SqlName(FTable),
                                         SqlName(FKey), FID))
                     .toInt();
    SetEnabled(pbZozuDudid, KnownToService());
}

void TRecordMaster::AddServiceButton(Page &page, const char *path)
{
    page.Add(pbZozuDudid, "Send To ZozuDudid").OnClick([this, path] {
        ShowUrl(g_sZozuDudidURL + path + QString::number(FServiceID) + '/');
    });
}

void TRecordMaster::NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel)
{
    ::NameOwnField(QString(FKind.Name) + "_UD_" + key, *field, freeLabel);
}
