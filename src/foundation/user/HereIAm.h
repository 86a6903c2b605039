#pragma once

#include "foundation/user/Security.h"
#include "platform/forms/Component.h"

#include <QObject>
#include <QPointer>

class TForm;

inline constexpr unsigned WM_BAILOUT = 0xA066; // to a screen that must not stay open

// The security component of a screen, named "HereIAm1". The screen base runs every FormShow through it:
//
//     void TBForm::RunFormShow() { HereIAm1->MyFormShow([this] { FormShow(); }); }
//
// A screen that the user may not see is never shown; one to read loses its save and delete commands. The screen asks
// MaySave and MayDelete again before it does either: not every way to them is a button.
class THereIAm : public QObject
{
public:
    explicit THereIAm(QWidget *owner);

    const QString &GetScreenID() const { return FScreenID; }
    void SetScreenID(const QString &id) { FScreenID = id; }
    TJexSecurityType FormSecurity() const { return FFormSecurity; }
    bool MaySave() const;
    bool MayDelete() const;
    bool Bailout() const { return FBailout; } // the screen was sent away

    void MyFormShow(const std::function<void()> &ownHandler);
    void RefuseRecord(); // from within FormShow: the user may not see the record, so the screen does not stay
    void BailOut();
    void Renewed(); // the user's rights have changed while the screen is open

private:
    TJexSecurityType Level() const;
    TForm *Form() const;
    void ApplyRights();

    QString FScreenID = QStringLiteral("UT01"); // small dialogs keep it: everybody may see them
    TJexSecurityType FFormSecurity = stUnknown;
    bool FInFormShow = false, FRefused = false, FBailout = false;
};

THereIAm *FindHereIAm(QObject *component); // of the form around it
void SetGridPrintSecurity(TForm &form);
