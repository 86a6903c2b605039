// Stands in for the calling services' library: it answers with a script, or with the reason of a failure.
#include <cstdio>
#include <cstring>

extern "C" {
unsigned char CallEmAllDownload(const char *file, const char *user, const char *password, const char *site,
                                const char *broadcast)
{
    std::FILE *answer = std::fopen(file, "w");
    if (std::strcmp(password, "s3cret") != 0)
        std::fprintf(answer, "%s may not log in at %s", user, site);
    else if (std::strcmp(site, "evil.example") == 0)
        std::fprintf(answer,
                     "UPDATE EXPORT_LIST_MEMBERSHIP SET call_result = 'x' WHERE export_id = 1; DELETE FROM Planner");
    else
        std::fprintf(answer,
                     "UPDATE EXPORT_LIST_MEMBERSHIP "
                     "SET call_result = 'Accepted', call_detail = 'It''s fine; GO'\nWHERE export_id = %s "
                     "AND employee_id = '00000004'\nGO\n",
                     broadcast);
    std::fclose(answer);
    return std::strcmp(password, "s3cret") == 0;
}

unsigned char CallEmAllUpload(const char *file, const char *, const char *, const char *, const char *description,
                              const char *list, const char *exportId, const char *)
{
    std::FILE *answer = std::fopen(file, "w"), *sent = std::fopen(list, "r");
    std::fprintf(answer, "UPDATE EXPORT_LIST SET broadcast_id = '%s %s' WHERE export_id = %s", description,
                 sent ? "sent" : "lost", exportId);
    if (sent)
        std::fclose(sent);
    std::fclose(answer);
    return 1;
}
}
