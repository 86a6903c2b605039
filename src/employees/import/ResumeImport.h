#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "employees/import/ResumeParser.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/RichEdit.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QTreeWidget>

class Page;

// "Résumé Import": makes an employee of a document, in four steps. What the document tells is shown for correction;
// nothing is stored before "Save", and then all of it or nothing.
//
// ResumeImport.cpp      the steps
// ResumeImportSave.cpp  the new employee
class TSingleResumeImportForm : public TBaseOKCancelForm
{
public:
    TSingleResumeImportForm();
    static void ExecuteDialog();

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void bSaveClick() override; // F9: the next step

    TPageControl *pcEnhImport = Own<TPageControl>("pcEnhImport");
    TTabSheet *FirstPage = Own<TTabSheet>("FirstPage", pcEnhImport, "Résumé Import: Select Source and Defaults"),
              *RtfPreview = Own<TTabSheet>("RtfPreview", pcEnhImport, "Résumé Import: Document Conversion Preview"),
              *ParsePreview = Own<TTabSheet>("ParsePreview", pcEnhImport, "Résumé Import: Data and Skills Preview"),
              *Results = Own<TTabSheet>("Results", pcEnhImport, "Résumé Import: Completed");

    QLabel *lblPage = Own<QLabel>("lblPage");

    // ---- Source and defaults
    TJexRadioButton *SourceAsFile = Own<TJexRadioButton>("SourceAsFile"),
                    *SourceAsOutlook = Own<TJexRadioButton>("SourceAsOutlook");
    TJexxEdit *SourceDocumentFile = Own<TJexxEdit>("SourceDocumentFile"),
              *SourceDocumentOutlook = Own<TJexxEdit>("SourceDocumentOutlook"),
              *pdedtSourceComment = Own<TJexxEdit>("pdedtSourceComment"), *SaveFolder = Own<TJexxEdit>("SaveFolder");
    TJexCheckbox *SaveInHistory = Own<TJexCheckbox>("SaveInHistory"), *cbCareer = Own<TJexCheckbox>("cbCareer"),
                 *cbTemporary = Own<TJexCheckbox>("cbTemporary"), *cbTempToHire = Own<TJexCheckbox>("cbTempToHire"),
                 *cbContract = Own<TJexCheckbox>("cbContract"), *CheckC = Own<TJexCheckbox>("CheckC");
    TJexCombo *pdcmbServiceArea = Own<TJexCombo>("pdcmbServiceArea"), *pdcmbBranchID = Own<TJexCombo>("pdcmbBranchID"),
              *pdcmbClassification = Own<TJexCombo>("pdcmbClassification"),
              *pdcmbUserOwner = Own<TJexCombo>("pdcmbUserOwner"), *pdcmbSource = Own<TJexCombo>("pdcmbSource");
    TJexRadioButton *rbLeaveInPlace = Own<TJexRadioButton>("rbLeaveInPlace"),
                    *rbDestroyAfterImport = Own<TJexRadioButton>("rbDestroyAfterImport"),
                    *rbMoveAfterImport = Own<TJexRadioButton>("rbMoveAfterImport");

    // ---- What the document says
    TRichEdit *reResume = Own<TRichEdit>("reResume");
    TJexxEdit *pdedtProofFirst = Own<TJexxEdit>("pdedtProofFirst"), *pdedtProofLast = Own<TJexxEdit>("pdedtProofLast"),
              *pdedtProofAddr1 = Own<TJexxEdit>("pdedtProofAddr1"),
              *pdedtProofAddr2 = Own<TJexxEdit>("pdedtProofAddr2"), *pdedtProofCity = Own<TJexxEdit>("pdedtProofCity"),
              *pdedtProofState = Own<TJexxEdit>("pdedtProofState"),
              *ParsePostalCode = Own<TJexxEdit>("ParsePostalCode"),
              *pdedtProofPhone = Own<TJexxEdit>("pdedtProofPhone"), *EmailAddress = Own<TJexxEdit>("EmailAddress");
    TPageControl *pcParsed = Own<TPageControl>("pcParsed");
    TTabSheet *tsSkills = Own<TTabSheet>("tsSkills", pcParsed, "Skills"),
              *tsSchools = Own<TTabSheet>("tsSchools", pcParsed, "Schools"),
              *tsPastEmployers = Own<TTabSheet>("tsPastEmployers", pcParsed, "Past Employers"),
              *tsText = Own<TTabSheet>("tsText", pcParsed, "Text");
    // Rows that are ticked are imported. A skill's rating tells how sure its code is.
    QTreeWidget *ParseSkillsGrid = Own<QTreeWidget>("ParseSkillsGrid"),
                *ParseSchoolsView = Own<QTreeWidget>("ParseSchoolsView"),
                *ParsePastEmployersView = Own<QTreeWidget>("ParsePastEmployersView");
    TJexButton *btnLookupSkill = Own<TJexButton>("btnLookupSkill");
    TJexxMemo *memoText = Own<TJexxMemo>("memoText");

    // ---- The outcome
    QLabel *lblStatus = Own<QLabel>("lblStatus"), *lblDetail = Own<QLabel>("lblDetail"),
           *lblEmployee = Own<QLabel>("lblEmployee");

    TJexButton *btnOpenOriginal = Own<TJexButton>("btnOpenOriginal"), *btnBack = Own<TJexButton>("btnBack"),
               *btnNext = Own<TJexButton>("btnNext"), *btnSave = Own<TJexButton>("btnSave"),
               *btnOpenEmployee = Own<TJexButton>("btnOpenEmployee"), *btnReset = Own<TJexButton>("btnReset"),
               *btnClose = Own<TJexButton>("btnClose");

private:
    // ---- Steps
    void DesignSource(Page &page);
    void DesignPreview(Page &page);
    void DesignResults(Page &page);
    void ShowPage(TTabSheet *page);
    void Reset();
    void Next();
    void Back();

    // ---- Source
    void LoadSettings();
    void SaveSettings() const;
    void EnableSource();
    void ChooseFile();
    void ChooseMail();
    QString MissingValues(TJexPanel *&first) const; // a line each
    QString SourceFile() const;

    // ---- Parsing
    void ReadSource();
    void SovrenParse();
    void ShowSkills(const QStringList &skills);
    void LookupSkill();
    void EnableLookup();

    // ---- The new employee (ResumeImportSave.cpp)
    void Import();
    bool MayBeNew() const; // nobody of that name is on file, or the user says that it is another person
    void StoreEmployee();
    void StoreSchools() const;
    void StorePastEmployers() const;
    void StoreSkills() const;
    QString HandleOriginal() const; // moves or deletes it; what went wrong
    void ShowOutcome(bool done, const QString &message);
    void OpenEmployee();

    QString FsTargetFile, FNewEmployeeID, FSessionGUID;
    int FiCycleTime = 0; // seconds for converting and parsing
};

enum { SkillNameColumn, SkillCodeColumn, SkillDescriptionColumn };
constexpr int MatchRatingRole = Qt::UserRole; // 100: approved, 80: proposed or chosen, 0: no code
