#pragma once

#include "platform/Exception.h"

class EFtp : public Exception
{
    using Exception::Exception;
};

struct FtpServer {
    QString Host;
    QString UserName, Password;
};

// Fetches a file over FTP with TLS; windows repaint meanwhile. The server must prove itself by its certificate. Raises
// EFtp; a file that was there before stays then.
void FtpDownload(const FtpServer &server, const QString &path, const QString &toFile);
