#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexGroupBox.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QToolButton>
#include <array>

class QFileDialog;
class Page;
class TfrmManageTabRoles;

// "Workstation Setup": the user's own programs, calendar, files and role tabs.
class TWorkStationSetup : public TBaseOKCancelForm
{
public:
    explicit TWorkStationSetup(QWidget *parent = nullptr);

    void FormCreate() override;
    void FormShow() override;
    void FormDestroy() override;
    bool ChangesMade() override;

    bool TabsChanged() const; // and were saved

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    struct Program {
        TJexxEdit *Path, *Label, *Parameter;
        QToolButton *Start;
        TJexButton *Clear;
    };
    void DesignPrograms(Page &page);
    void DesignCalendar(Page &page);
    void DesignServers(Page &page);
    void ReadFields();
    bool StartFits(); // the hours of the working day
    bool EndFits();
    void RefreshClick();
    void PathEntered(const Program &program);
    void LookUpFile(TJexxEdit *field, const QString &folder, const QString &filter);
    void ResetGridSettings();

    TPageControl *pcSetup = Own<TPageControl>("pcSetup");
    TTabSheet *tsOptions = Own<TTabSheet>("tsOptions", pcSetup, "Options");
    TTabSheet *tsOutlook = Own<TTabSheet>("tsOutlook", pcSetup, "Outlook Settings");
    TTabSheet *tsServers = Own<TTabSheet>("tsServers", pcSetup, "Mail and Calendar");
    TTabSheet *tsPersonal = Own<TTabSheet>("tsPersonal", pcSetup, "Personal Tabs");
    TJexGroupBox *gbPrograms = Own<TJexGroupBox>("gbPrograms");
    std::array<Program, 5> FPrograms;
    TJexNumEdit *pdneAppointment = Own<TJexNumEdit>("pdneAppointment");
    TJexCheckbox *pdckFirstAppointment = Own<TJexCheckbox>("pdckFirstAppointment");
    TJexNumEdit *pdneStart = Own<TJexNumEdit>("pdneStart");
    TJexNumEdit *pdneEnd = Own<TJexNumEdit>("pdneEnd");
    TJexxEdit *pdeAlarm = Own<TJexxEdit>("pdeAlarm");
    TJexCheckbox *pdckRemoveCompleted = Own<TJexCheckbox>("pdckRemoveCompleted");
    TJexCheckbox *pdckRemoveOld = Own<TJexCheckbox>("pdckRemoveOld");
    TJexCheckbox *pdckSynchLogin = Own<TJexCheckbox>("pdckSynchLogin");
    TJexCheckbox *pdckSynchExit = Own<TJexCheckbox>("pdckSynchExit");
    TJexCheckbox *pdckSynchNew = Own<TJexCheckbox>("pdckSynchNew");
    TJexCheckbox *pdckAutoDelete = Own<TJexCheckbox>("pdckAutoDelete");
    TJexxEdit *pdeFolder = Own<TJexxEdit>("pdeFolder");
    TJexxEdit *pdeTemplate = Own<TJexxEdit>("pdeTemplate");
    TJexxEdit *pdeSignature = Own<TJexxEdit>("pdeSignature");
    TJexxEdit *pdeImage1 = Own<TJexxEdit>("pdeImage1");
    TJexxEdit *pdeImage2 = Own<TJexxEdit>("pdeImage2");
    TJexButton *btnResetGrids = Own<TJexButton>("btnResetGrids");
    TfrmManageTabRoles *FRoleTabs = nullptr;
};

// Answers true when the user has changed the tabs of the personal role: the main window builds them anew then.
bool ShowWorkstationSetup();
