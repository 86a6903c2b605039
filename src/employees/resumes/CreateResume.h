#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexGroupBox.h"
#include "platform/forms/RichEdit.h"
#include "screens/bases/BaseOKCancelForm.h"

class Page;

// Makes a resume from a template and from what is ticked here of an employee's skills, employers, schools and
// credentials.
class TfrmCreateResume : public TBaseOKCancelForm
{
public:
    TfrmCreateResume();
    void Initialize(const QString &employeeId, const QString &biography); // as rich text
    const QString &ResumeRtf() const { return FResume; }                  // after OK
    QString BiographyRtf() const;

    void Design() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexCombo *pdcbTemplate = Own<TJexCombo>("pdcbTemplate");
    TJexGroupBox *grpBiography = Own<TJexGroupBox>("grpBiography");
    TRichEdit *BIORTF = Own<TRichEdit>("BIORTF");
    TJexGroupBox *grpSkill = Own<TJexGroupBox>("grpSkill");
    TJexGridSQL *gridSkill = Own<TJexGridSQL>("gridSkill");
    TJexGroupBox *grpPastEmployer = Own<TJexGroupBox>("grpPastEmployer");
    TJexGridSQL *gridPastEmployer = Own<TJexGridSQL>("gridPastEmployer");
    TJexGroupBox *grpEducation = Own<TJexGroupBox>("grpEducation");
    TJexGridSQL *gridEducation = Own<TJexGridSQL>("gridEducation");
    TJexGroupBox *grpCredentials = Own<TJexGroupBox>("grpCredentials");
    TJexGridSQL *gridCredential = Own<TJexGridSQL>("gridCredential");
    TJexCheckbox *chkSaveEmployerEducation = Own<TJexCheckbox>("chkSaveEmployerEducation");

protected:
    bool Save() override;

private:
    struct Source; // one of the four lists
    static const Source Sources[];
    void AddList(Page &group, const Source &source);
    void Refresh();
    void EditBiography();
    void SaveSelections();
    QString FEmployeeID, FBiography, FResume;
};
