#pragma once

#include "controls/layout/JexHoverLabel.h"
#include "screens/bases/BForm.h"

#include <QToolButton>
#include <array>

// The tab "Programs": starts the outside programs that the user has entered in the workstation setup.
class TfrmExternalPrograms : public TBForm
{
public:
    explicit TfrmExternalPrograms(QWidget *parent = nullptr);
    void Design() override;
    void FormShow() override;
    void RecordSaved(const QString &screenId, const QString &id) override;

private:
    void ShowPrograms();
    static constexpr int Count = 5;
    struct Program {
        QToolButton *Button;
        TJexHoverLabel *Label;
    };
    std::array<Program, Count> FPrograms;
    QLabel *lblNone = Own<QLabel>(
        "lblNone",
        "No programs have been added yet. You can add up to five under Setup, on the right side of the main window, and start them here.");
};

void LoadExternalPrograms();
