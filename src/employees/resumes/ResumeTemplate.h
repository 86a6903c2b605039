#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxEdit.h"
#include "platform/forms/RichEdit.h"
#include "screens/bases/BaseOKCancelForm.h"

// Resumes are made from templates: formatted texts in which tags like $$$Skills$$$ stand for what is known of the
// employee. The list of templates is CodeResumeTemplate, their texts are workstation files.

// The text of a template; raises Exception when there is none.
QString ReadResumeTemplate(const QString &code);

// "Change Resume Template": makes, changes and renames one.
class TfrmResumeTemplate : public TBaseOKCancelForm
{
public:
    TfrmResumeTemplate();
    void Initialize(const QString &code); // empty for a new one

    void Design() override;
    bool ChangesMade() override;

    TJexxEdit *pdedCode = Own<TJexxEdit>("pdedCode"), *pdedDescription = Own<TJexxEdit>("pdedDescription");
    TJexCheckbox *pdchkIsDefault = Own<TJexCheckbox>("pdchkIsDefault");
    TJexButton *btnEditTemplate = Own<TJexButton>("btnEditTemplate");
    TRichEdit *ResumeTemplateRTF = Own<TRichEdit>("ResumeTemplateRTF");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void EditTemplate();
    void ReadTime(); // when the text was stored: a colleague may write, too
    QString FCode;   // as it is stored; empty for a new one
    bool FTextChanged = false;
};
