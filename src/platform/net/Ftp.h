#pragma once

#include "platform/Exception.h"

class EFtp : public Exception
{
    using Exception::Exception;
};
class EFtpMissing : public EFtp // the server answers, but has no such file for this user
{
    using EFtp::EFtp;
};

struct FtpServer {
    QString Host; // "updates.example.com", or with its port "updates.example.com:2121"
    QString UserName, Password;
};

// Fetches a file over FTP with TLS; windows repaint meanwhile. The server must prove itself by its certificate. Raises
// EFtp; a file that was there before stays then.
void FtpDownload(const FtpServer &server, const QString &path, const QString &toFile);
