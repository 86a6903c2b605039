#pragma once
#include <QObject>
#include <QString>
#include <functional>
#include <tuple>
#include <type_traits>
#include <utility>

// No exception travels through Qt's event loop. Whatever Qt calls (a slot, an event function, a timer) runs its work
// through one of these. A failure ends the work there: it is logged and shown once, unless it is silent.
//
//     On(bSave, &QPushButton::clicked, [this] { bSaveClick(); });              a signal of a control
//     void TGrid::mousePressEvent(QMouseEvent *e) { Guarded([&] { ... }); }    an event function
//     Fire(OnClick, row);                                                      an event of ours, from guarded code

// Runs the work; false when it failed.
bool Guarded(const std::function<void()> &work);

// Reports the exception that is being handled: the second half of Guarded, for a catch (...) of one's own.
void ReportCurrentException();
void LogCurrentException(); // where a message box would come again and again

// Where failures are written besides being shown. The database layer points it to its log.
extern std::function<void(const QString &text)> ErrorLog;

// False once the component's form has been freed: its events are dropped.
bool TakesEvents(const QObject *component);

// Calls an event of ours when it is assigned. A failure reaches the caller.
template <class... Parameters, class... Arguments>
void Fire(const std::function<void(Parameters...)> &event, Arguments &&...arguments)
{
    if (!event)
        return;
    const auto handler = event; // it may assign the event anew
    handler(std::forward<Arguments>(arguments)...);
}

// Calls a function with as many of the arguments as it takes.
template <std::size_t Count, class F, class Arguments> void CallWithFitting(F &function, Arguments &arguments)
{
    [&]<std::size_t... I>(std::index_sequence<I...>)
    {
        if constexpr (std::is_invocable_v<F &, std::tuple_element_t<I, Arguments>...>)
            function(std::get<I>(arguments)...);
        else if constexpr (sizeof...(I) > 0)
            CallWithFitting<sizeof...(I) - 1>(function, arguments);
        else
            static_assert(sizeof...(I) > 0, "The handler takes other arguments than the signal gives.");
    }
    (std::make_index_sequence<Count>());
}

// Wraps a function as a guarded slot.
template <class F> auto Handler(F function)
{
    return [function = std::move(function)](auto... arguments) mutable {
        Guarded([&] {
            auto all = std::tie(arguments...);
            CallWithFitting<sizeof...(arguments)>(function, all);
        });
    };
}

// Connects a control's signal to a handler, for as long as the control lives and its form is not freed.
template <class Sender, class Signal, class F> QMetaObject::Connection On(Sender *sender, Signal signal, F function)
{
    return QObject::connect(sender, signal, sender,
                            [sender, handler = Handler(std::move(function))](auto... arguments) mutable {
                                if (TakesEvents(sender))
                                    handler(arguments...);
                            });
}

// A piece of work on the stack that may still use its form. A form that is closed while one of its handlers runs lives
// until the handler has ended.
class HandlerScope
{
public:
    HandlerScope();
    ~HandlerScope();
    HandlerScope(const HandlerScope &) = delete;
    HandlerScope &operator=(const HandlerScope &) = delete;
    static quint64 Innermost(); // 0 outside of all
};
