#pragma once

#include "foundation/database/Database.h"
#include "foundation/database/Parameter.h"

// A call of a stored procedure:
//
//     TStoredProcedure insert("HISTORY_INSERT");
//     insert.ParamByName("Subject").SetAsString(subject);
//     insert.ParamByName("Agenda_Date").SetAsDateTime(when);
//     insert.Execute();
//     const QString id = insert.ParamByName("History_ID").GetAsString();
//
// The server tells which parameters there are. Those not set travel as NULL. After the call they hold what the
// procedure answered: procedures called in this way end with no row set, or with one row that has a column for every
// parameter.
class TStoredProcedure
{
public:
    explicit TStoredProcedure(TJexDatabase *database = db1);
    explicit TStoredProcedure(const QString &procedure, TJexDatabase *database = db1);

    void SetProcName(const QString &name); // on an open connection the parameters come from the server
    const QString &ProcedureName() const { return FProcName; }

    TParameter &ParamByName(const QString &name); // in any letter case; an unknown name is shown and raised
    TParameter &GetParam(int index) { return FParams.at(size_t(index)); } // 0 is "RETURN_VALUE"
    int ParamCount() const { return int(FParams.size()); }
    void AddParam(const QString &name, TParameterType type, const QString &domain = {}, int precision = 0,
                  TIOType ioType = itInput);
    void ClearParams(); // "RETURN_VALUE" stays
    void NullAll();

    int Execute(); // the procedure's return value
    int GetReturnValue() const { return int(FParams.front().GetAsInteger()); }

    bool ShowWaitCursor = true;

private:
    struct Binding;
    void GetParamInfo();
    void ReadOutputRow(class TRow &row);

    TJexDatabase *FDatabase;
    QString FProcName;
    std::vector<TParameter> FParams;
};

// Shows an error in the use of the database layer and raises ESQLError.
[[noreturn]] void RaiseSQLError(const QString &text);
