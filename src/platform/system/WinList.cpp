#include "platform/system/WinList.h"

#include <QGuiApplication>
#include <memory>
#include <xcb/xcb.h>

namespace
{
template <class T> using Reply = std::unique_ptr<T, decltype(&std::free)>;

// All questions are sent before the first answer is read: a display may be far away.
class Questions
{
public:
    explicit Questions(xcb_connection_t *connection) : FConnection(connection) {}

    xcb_atom_t Atom(const char *name) const
    {
        const Reply<xcb_intern_atom_reply_t> reply(
            xcb_intern_atom_reply(FConnection, xcb_intern_atom(FConnection, true, quint16(qstrlen(name)), name),
                                  nullptr),
            &std::free);
        return reply ? reply->atom : xcb_atom_t(XCB_ATOM_NONE);
    }
    xcb_get_property_cookie_t Ask(xcb_window_t window, xcb_atom_t property) const
    {
        constexpr quint32 longest = 16384; // in units of 4 bytes
        return xcb_get_property(FConnection, false, window, property, XCB_GET_PROPERTY_TYPE_ANY, 0, longest);
    }
    QByteArray Text(xcb_get_property_cookie_t question) const
    {
        const Reply<xcb_get_property_reply_t> reply(xcb_get_property_reply(FConnection, question, nullptr), &std::free);
        return reply ? QByteArray(static_cast<const char *>(xcb_get_property_value(reply.get())),
                                  xcb_get_property_value_length(reply.get()))
                     : QByteArray();
    }
    QList<quint32> Numbers(xcb_get_property_cookie_t question) const
    {
        const QByteArray text = Text(question);
        const auto *numbers = reinterpret_cast<const quint32 *>(text.constData());
        return {numbers, numbers + text.size() / qsizetype(sizeof(quint32))};
    }

private:
    xcb_connection_t *FConnection;
};

// None where the desktop isn't an X server, or the program has no windows.
xcb_connection_t *Desktop()
{
    const auto *application = qobject_cast<QGuiApplication *>(QCoreApplication::instance());
    const auto *x11 = application ? application->nativeInterface<QNativeInterface::QX11Application>() : nullptr;
    return x11 ? x11->connection() : nullptr;
}

xcb_window_t RootOf(xcb_connection_t *connection)
{
    return xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root;
}

} // namespace

TWinList::TWinList()
{
    xcb_connection_t *connection = Desktop();
    if (!connection)
        return;
    const Questions questions(connection);
    const xcb_atom_t clients = questions.Atom("_NET_CLIENT_LIST_STACKING"), caption = questions.Atom("_NET_WM_NAME"),
                     process = questions.Atom("_NET_WM_PID"), state = questions.Atom("_NET_WM_STATE"),
                     hidden = questions.Atom("_NET_WM_STATE_HIDDEN");
    const xcb_window_t root = RootOf(connection);

    struct Question {
        xcb_window_t Window;
        xcb_get_property_cookie_t Caption, Process, State;
        xcb_get_window_attributes_cookie_t Attributes;
        xcb_get_geometry_cookie_t Size;
        xcb_translate_coordinates_cookie_t Place;
    };
    QList<Question> asked;
    for (const xcb_window_t window : questions.Numbers(questions.Ask(root, clients)))
        asked.append({window, questions.Ask(window, caption), questions.Ask(window, process),
                      questions.Ask(window, state), xcb_get_window_attributes(connection, window),
                      xcb_get_geometry(connection, window), xcb_translate_coordinates(connection, window, root, 0, 0)});
    for (const Question &question : asked) {
        const Reply<xcb_get_window_attributes_reply_t> attributes(
            xcb_get_window_attributes_reply(connection, question.Attributes, nullptr), &std::free);
        const Reply<xcb_get_geometry_reply_t> size(xcb_get_geometry_reply(connection, question.Size, nullptr),
                                                   &std::free);
        const Reply<xcb_translate_coordinates_reply_t> place(
            xcb_translate_coordinates_reply(connection, question.Place, nullptr), &std::free);
        WindowLst.append(
            {.WinHandle = question.Window,
             .WinCaption = QString::fromUtf8(questions.Text(question.Caption)).left(254),
             .ProcessID = questions.Numbers(question.Process).value(0),
             .IsVisible = attributes && attributes->map_state == XCB_MAP_STATE_VIEWABLE,
             .IsIconic = questions.Numbers(question.State).contains(hidden),
             .WindowRect = size && place ? QRect(place->dst_x, place->dst_y, size->width, size->height) : QRect()});
    }
}

void BringWindowToFront(const TWindowObject &window)
{
    xcb_connection_t *connection = Desktop();
    if (!connection)
        return;
    constexpr quint32 byTheUser = 2;
    xcb_client_message_event_t message{};
    message.response_type = XCB_CLIENT_MESSAGE;
    message.format = 32;
    message.window = window.WinHandle;
    message.type = Questions(connection).Atom("_NET_ACTIVE_WINDOW");
    message.data.data32[0] = byTheUser;
    xcb_send_event(connection, false, RootOf(connection),
                   XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY | XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT,
                   reinterpret_cast<const char *>(&message));
    xcb_flush(connection);
}
