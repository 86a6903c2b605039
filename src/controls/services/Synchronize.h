#pragma once

#include "controls/services/LogStatus.h"
#include "foundation/user/Synchronize.h"

// The window "Synchronizing Workstation" that the login shows while it renews the local copies:
//
//     auto window = MakeDialog<TfrmSynchronize>();
//     window->Initialize(serverDate, HideDOTs);
//     window->GetDSNFiles(*db1, User.DataBaseVersion, gKorvelBuild);
class TfrmSynchronize : public Tfrmlogstatus
{
public:
    explicit TfrmSynchronize(QWidget *parent = nullptr);
    void Initialize(const QString &serverDate, bool hidingDOTs);
    void GetDSNFiles(TJexDatabase &database, const QString &databaseVersion, const QString &build);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    SynchronizeOptions FOptions;
};
