using System.Runtime.InteropServices;
using System.Runtime.InteropServices.Marshalling;

namespace Orvo.Runtime;

/// <summary>
/// A connection to the programs of the user's Linux desktop, for one thread. A call waits for its answer; signals wait until they
/// are taken.
/// </summary>
sealed unsafe partial class DBus : IDisposable
{
    const int Session = 0, Signal = 4;
    readonly nint connection;

    DBus(nint connection) => this.connection = connection;

    /// <summary>How long a call waits for its answer.</summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(5);

    /// <summary>Connects to the desktop; null if there is none.</summary>
    public static DBus? Connect()
    {
        try
        {
            nint connection = dbus_bus_get_private(Session, 0);
            if (connection == 0)
                return null;
            dbus_connection_set_exit_on_disconnect(connection, 0);
            return new DBus(connection);
        }
        catch (DllNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Calls a method and returns its answer; null if there is none in time.</summary>
    /// <param name="target">The program's name, the object and the interface.</param>
    /// <param name="method">The method's name.</param>
    /// <param name="arguments">Strings, numbers, truth values and pairs of strings.</param>
    public Message? Call(
        (string Program, string Object, string Interface) target, string method, params ReadOnlySpan<object> arguments)
    {
        nint call = MakeCall(target, method, arguments);
        nint answer = dbus_connection_send_with_reply_and_block(connection, call, (int)Patience.TotalMilliseconds, 0);
        dbus_message_unref(call);
        return answer == 0 ? null : new Message(answer);
    }

    /// <summary>Calls a method without waiting for its answer.</summary>
    public void Tell(
        (string Program, string Object, string Interface) target, string method, params ReadOnlySpan<object> arguments)
    {
        nint call = MakeCall(target, method, arguments);
        dbus_connection_send(connection, call, null);
        dbus_message_unref(call);
    }

    /// <summary>Asks for the signals of an interface.</summary>
    public void Hear(string signals) => dbus_bus_add_match(connection, $"type='signal',interface='{signals}'", 0);

    /// <summary>Takes the next signal that has come; null if there is none.</summary>
    public Message? TakeSignal()
    {
        dbus_connection_read_write(connection, 0);
        while (dbus_connection_pop_message(connection) is not 0 and var next)
        {
            if (dbus_message_get_type(next) == Signal)
                return new Message(next);
            dbus_message_unref(next);
        }
        return null;
    }

    public void Dispose()
    {
        dbus_connection_close(connection);
        dbus_connection_unref(connection);
    }

    static nint MakeCall(
        (string Program, string Object, string Interface) target, string method, ReadOnlySpan<object> arguments)
    {
        nint call = dbus_message_new_method_call(target.Program, target.Object, target.Interface, method);
        Iterator at;
        dbus_message_iter_init_append(call, &at);
        foreach (object argument in arguments)
            Append(&at, argument);
        return call;
    }

    static void Append(Iterator* to, object argument)
    {
        switch (argument)
        {
            case string text:
                byte* bytes = Utf8StringMarshaller.ConvertToUnmanaged(text);
                dbus_message_iter_append_basic(to, 's', &bytes);
                Utf8StringMarshaller.Free(bytes);
                break;
            case bool or int or uint:
                uint number = argument switch { bool isSo => isSo ? 1u : 0, int signed => (uint)signed, _ => (uint)argument };
                dbus_message_iter_append_basic(to, argument switch { bool => 'b', int => 'i', _ => 'u' }, &number);
                break;
            case ulong large:
                dbus_message_iter_append_basic(to, 't', &large);
                break;
            case (string, string)[] pairs:
                Iterator list, pair;
                dbus_message_iter_open_container(to, 'a', "(ss)", &list);
                foreach (var (name, value) in pairs)
                {
                    dbus_message_iter_open_container(&list, 'r', null, &pair);
                    Append(&pair, name);
                    Append(&pair, value);
                    dbus_message_iter_close_container(&list, &pair);
                }
                dbus_message_iter_close_container(to, &list);
                break;
        }
    }

    /// <summary>An answer or a signal.</summary>
    public sealed class Message(nint message) : IDisposable
    {
        public string Member => Marshal.PtrToStringUTF8(dbus_message_get_member(message)) ?? "";

        /// <summary>The connection that sent it, by a name that no other one ever gets.</summary>
        public string Sender => Marshal.PtrToStringUTF8(dbus_message_get_sender(message)) ?? "";

        /// <summary>The object that sent it.</summary>
        public string Path => Marshal.PtrToStringUTF8(dbus_message_get_path(message)) ?? "";

        /// <summary>Its numbers and truth values, without those within lists.</summary>
        public IReadOnlyList<uint> Numbers
        {
            get
            {
                var all = new List<uint>();
                Iterator at;
                if (dbus_message_iter_init(message, &at) == 0)
                    return all;
                do
                {
                    uint number;
                    if (dbus_message_iter_get_arg_type(&at) is not ('b' or 'i' or 'u'))
                        continue;
                    dbus_message_iter_get_basic(&at, &number);
                    all.Add(number);
                }
                while (dbus_message_iter_next(&at) != 0);
                return all;
            }
        }

        /// <summary>Its texts in their order, also those within lists.</summary>
        public IReadOnlyList<string> Texts
        {
            get
            {
                var all = new List<string>();
                Iterator at;
                if (dbus_message_iter_init(message, &at) != 0)
                    AddTexts(&at, all);
                return all;
            }
        }

        public void Dispose() => dbus_message_unref(message);

        static void AddTexts(Iterator* at, List<string> all)
        {
            do
            {
                switch (dbus_message_iter_get_arg_type(at))
                {
                    case 's' or 'o':
                        nint text;
                        dbus_message_iter_get_basic(at, &text);
                        all.Add(Marshal.PtrToStringUTF8(text) ?? "");
                        break;
                    case 'a' or 'r' or 'v':
                        Iterator inner;
                        dbus_message_iter_recurse(at, &inner);
                        AddTexts(&inner, all);
                        break;
                }
            }
            while (dbus_message_iter_next(at) != 0);
        }
    }

    /// <summary>A place in a message. The library uses less room than this.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 128)]
    struct Iterator;

    const string Library = "libdbus-1.so.3";

    [LibraryImport(Library)]
    private static partial nint dbus_bus_get_private(int bus, nint error);

    [LibraryImport(Library)]
    private static partial void dbus_bus_add_match(
        nint connection, [MarshalUsing(typeof(Utf8StringMarshaller))] string rule, nint error);

    [LibraryImport(Library)]
    private static partial void dbus_connection_set_exit_on_disconnect(nint connection, uint exits);

    [LibraryImport(Library)]
    private static partial nint dbus_connection_send_with_reply_and_block(nint connection, nint message, int wait, nint error);

    [LibraryImport(Library)]
    private static partial uint dbus_connection_send(nint connection, nint message, uint* serial);

    [LibraryImport(Library)]
    private static partial uint dbus_connection_read_write(nint connection, int wait);

    [LibraryImport(Library)]
    private static partial nint dbus_connection_pop_message(nint connection);

    [LibraryImport(Library)]
    private static partial void dbus_connection_close(nint connection);

    [LibraryImport(Library)]
    private static partial void dbus_connection_unref(nint connection);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dbus_message_new_method_call(string program, string path, string type, string method);

    [LibraryImport(Library)]
    private static partial void dbus_message_unref(nint message);

    [LibraryImport(Library)]
    private static partial int dbus_message_get_type(nint message);

    [LibraryImport(Library)]
    private static partial nint dbus_message_get_member(nint message);

    [LibraryImport(Library)]
    private static partial nint dbus_message_get_sender(nint message);

    [LibraryImport(Library)]
    private static partial nint dbus_message_get_path(nint message);

    [LibraryImport(Library)]
    private static partial uint dbus_message_iter_init(nint message, Iterator* at);

    [LibraryImport(Library)]
    private static partial void dbus_message_iter_init_append(nint message, Iterator* at);

    [LibraryImport(Library)]
    private static partial uint dbus_message_iter_append_basic(Iterator* at, int type, void* value);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial uint dbus_message_iter_open_container(Iterator* at, int type, string? contents, Iterator* inner);

    [LibraryImport(Library)]
    private static partial uint dbus_message_iter_close_container(Iterator* at, Iterator* inner);

    [LibraryImport(Library)]
    private static partial int dbus_message_iter_get_arg_type(Iterator* at);

    [LibraryImport(Library)]
    private static partial void dbus_message_iter_get_basic(Iterator* at, void* value);

    [LibraryImport(Library)]
    private static partial void dbus_message_iter_recurse(Iterator* at, Iterator* inner);

    [LibraryImport(Library)]
    private static partial uint dbus_message_iter_next(Iterator* at);
}
