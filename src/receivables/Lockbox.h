#pragma once

class QString;

void ImportLockbox(const QString &batch); // the payments of a bank's file into an empty payment batch
