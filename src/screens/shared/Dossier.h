#pragma once

#include <QStringList>
#include <functional>

// The printed sheet of a record: an employee, an order, an assignment's confirmation, an evaluation. Users without the
// right to print dossiers are told so. False when nothing was printed.
bool PrintDossier(const QString &formName, const QString &formKey, bool print = true, bool email = false);
bool MayPrintDossier(); // whether a command that prints one is offered: the user has the right, and there is a printer

enum TTamsin { tmSatisfaction, tmMerit };
// The evaluation of one assignment.
void PrintSingleTamsin(TTamsin kind, const QString &assignmentId, bool print = true, bool email = false);

// Evaluations that are on their way: assignments, each with the e-mail address behind its eight digits. Who prints or
// mails them empties it when it is done.
extern QStringList GlobalTamsinList;

// Who prints. Without a printer of dossiers the screens' Print is disabled.
namespace DossierHooks
{
struct Request {
    QString FormName, FormKey;
    QStringList Evaluations; // as in GlobalTamsinList
    bool Print = true, Email = false;
};
extern std::function<void(const Request &)> PrintDossier;
extern std::function<void(const Request &)> SendOwnEvaluations; // letters in the agency's own templates
} // namespace DossierHooks
