// Statements for administrators: DBCC, statistics, copies, permissions, logins and roles, triggers on and off.
#include "localserver/language/Parser.h"

namespace korvelsql
{
// DBCC name (arguments) WITH options: a call of the procedure "dbcc name".
StatementPtr Parser::ParseDbcc()
{
    auto call = Make<ExecuteStatement>(StatementKind::Execute);
    call->procedure.name = "dbcc " + LowerCase(Name());
    if (TakeSign("(")) {
        while (!TakeSign(")")) {
            Argument argument;
            if (IsName() || Peek().kind == TokenKind::Word) {
                argument.value = New(ExprKind::Literal);
                argument.value->value = Value::Text(std::string(Next().Word()));
            } else {
                argument.value = ParseSum();
            }
            call->arguments.push_back(std::move(argument));
            if (!TakeSign(",") && !IsSign(")"))
                Fail();
        }
    }
    if (Take("WITH")) {
        do {
            Name();
        } while (TakeSign(","));
    }
    return call;
}

// UPDATE STATISTICS table [index] [WITH ...]: a call of the procedure "update statistics".
StatementPtr Parser::ParseUpdateStatistics()
{
    auto call = Make<ExecuteStatement>(StatementKind::Execute);
    Next();
    Next();
    call->procedure.name = "update statistics";
    Argument table;
    table.value = New(ExprKind::Literal);
    table.value->value = Value::Text(Object().ToString());
    call->arguments.push_back(std::move(table));
    if (IsSign("("))
        SkipBrackets();
    else if (IsName() && !IsSign(":", 1))
        Name();
    if (!Take("WITH"))
        return call;
    do {
        Next();
        if (Peek().kind == TokenKind::Number) // SAMPLE 20 PERCENT
            Next();
        if (!TakeAny({"PERCENT", "ROWS"}) && TakeSign("=")) // MAXDOP = 1
            Next();
    } while (TakeSign(","));
    return call;
}

// BACKUP DATABASE name TO DISK = 'file' and its counterpart: procedures of the server.
StatementPtr Parser::ParseBackup()
{
    auto call = Make<ExecuteStatement>(StatementKind::Execute);
    const bool isBackup = Is("BACKUP");
    call->procedure.name = isBackup ? "sys$backup" : "sys$restore";
    Next();
    Next();
    Argument database;
    if (Peek().kind == TokenKind::Variable) {
        database.value = ParsePrimary();
    } else {
        database.value = New(ExprKind::Literal);
        database.value->value = Value::Text(Name());
    }
    Expect(isBackup ? "TO" : "FROM");
    Expect("DISK");
    ExpectSign("=");
    Argument file;
    file.value = ParsePrimary();
    call->arguments.push_back(std::move(database));
    call->arguments.push_back(std::move(file));
    if (Take("WITH")) {
        do {
            while (!IsEnd() && !IsSign(",") && !IsSign(";") &&
                   (Peek().kind != TokenKind::Word || !Peek().reserved || Is("TO")))
                Next();
        } while (TakeSign(","));
    }
    return call;
}

StatementPtr Parser::ParsePermission()
{
    auto permission = Make<PermissionStatement>(StatementKind::Permission);
    permission->verb = UpperCase(Next().word);
    if (Is("GRANT") && Is("OPTION", 1)) { // REVOKE GRANT OPTION FOR
        Next();
        Next();
        Expect("FOR");
    }
    do {
        std::string right;
        while (Peek().kind == TokenKind::Word && !Is("ON") && !Is("TO") && !Is("FROM"))
            right += (right.empty() ? "" : " ") + UpperCase(Next().word);
        if (right.empty())
            Fail();
        if (IsSign("("))
            permission->columns = NameList();
        permission->rights.push_back(right == "EXEC" ? "EXECUTE" : right == "ALL PRIVILEGES" ? "ALL" : right);
    } while (TakeSign(","));
    if (Take("ON")) {
        if ((Is("OBJECT") || Is("SCHEMA") || Is("DATABASE") || Is("TYPE")) && IsSign("::", 1)) {
            const bool isObject = Is("OBJECT"), isSchema = Is("SCHEMA");
            if (Is("TYPE"))
                Refuse("A permission for a type");
            Next();
            Next();
            if (isObject)
                permission->object = Object();
            else if (isSchema)
                permission->object.schema = Name(); // of all objects in it
            else
                Name(); // the whole database: an empty object
        } else {
            permission->object = Object();
        }
        if (IsSign("("))
            permission->columns = NameList();
    }
    if (!permission->columns.empty() &&
        (permission->verb == "GRANT" || permission->rights.size() > 1 || permission->rights[0] != "SELECT"))
        Refuse("A permission for single columns, except DENY SELECT");
    if (!TakeAny({"TO", "FROM"}))
        Fail();
    do {
        permission->grantees.push_back(Take("PUBLIC") ? "public" : Name());
    } while (TakeSign(","));
    if (Take("WITH")) {
        Expect("GRANT");
        Expect("OPTION");
    }
    Take("CASCADE");
    return permission;
}

StatementPtr Parser::ParseTriggerSwitch(bool enable)
{
    auto change = Make<TriggerStatement>(StatementKind::Trigger);
    change->enable = enable;
    Expect("TRIGGER");
    if (!Take("ALL")) {
        do {
            change->triggers.push_back(Object());
        } while (TakeSign(","));
    }
    if (Take("ON")) {
        if (Is("DATABASE") || Is("ALL"))
            Refuse("A trigger on a database or server");
        change->table = Object();
    }
    return change;
}

// CREATE LOGIN name WITH PASSWORD = '...', ALTER ROLE role ADD MEMBER name ...
StatementPtr Parser::ParsePrincipal(std::string verb)
{
    auto principal = Make<PrincipalStatement>(StatementKind::Principal);
    principal->verb = std::move(verb);
    principal->what = UpperCase(Next().word);
    principal->name = Name();
    const auto text = [&] {
        if (Peek().kind != TokenKind::Text)
            Fail();
        return std::string(Next().Word());
    };
    for (;;) {
        if (Take("WITH") || TakeSign(",")) {
            const std::string option = UpperCase(Next().word);
            ExpectSign("=");
            if (option == "PASSWORD")
                principal->password = text();
            else if (option == "OLD_PASSWORD")
                principal->oldPassword = text();
            else if (option == "DEFAULT_DATABASE")
                principal->defaultDatabase = Name();
            else if (option == "DEFAULT_SCHEMA")
                principal->defaultSchema = Name();
            else if (option == "LOGIN")
                principal->login = Name();
            else if (option == "NAME" && principal->what == "USER")
                principal->newName = Name();
            else if (option == "NAME")
                Refuse("Another name for a login or role");
            else
                Next();
        } else if (Is("OLD_PASSWORD") && IsSign("=", 1)) {
            Next();
            Next();
            principal->oldPassword = text();
        } else if (Is("FROM") || Is("FOR")) {
            Next();
            if (Take("LOGIN"))
                principal->login = Name();
            else if (!Take("WINDOWS"))
                Fail();
        } else if (principal->what == "LOGIN" && (Is("DISABLE") || Is("ENABLE"))) {
            principal->isDisabled = Is("DISABLE");
            Next();
        } else if (Is("WITHOUT")) {
            Refuse("A user without login");
        } else if (Take("AUTHORIZATION")) {
            Name();
        } else if (Is("ADD") || (Is("DROP") && Is("MEMBER", 1))) {
            std::string &member = Is("ADD") ? principal->addMember : principal->dropMember;
            Next();
            Expect("MEMBER");
            member = Name();
        } else {
            return principal;
        }
    }
}

} // namespace korvelsql
