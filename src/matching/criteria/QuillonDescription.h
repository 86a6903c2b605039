#pragma once

#include <QString>

// Lets the user name a new match. Its key; empty when the user has thought better of it. An order's match is made at
// once and named after the job.
QString MakeQuillon(const QString &orderId = {});
