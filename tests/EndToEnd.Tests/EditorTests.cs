using System.Numerics;
using System.Text;
using Orvo.App;
using Orvo.Game;
using Orvo.Game.OrvoE;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

/// <summary>Tests of the developers' tools that no walk can do: they need files to open and the other mouse buttons.</summary>
public sealed class EditorTests : IDisposable
{
    readonly GameHost host =
        new(new HostSettings { Screen = Screen.None, IsPretended = true, HasTools = true, Begin = FirstScene.Begin });

    readonly List<string> log = [];
    readonly Pilot pilot;

    public EditorTests()
    {
        host.Stage.Log.Listener = log.Add;
        pilot = new Pilot(host);
        pilot.SettleInTown();
    }

    public void Dispose()
    {
        host.Dispose();
        Assert.Empty(log);
    }

    void Follow(string steps)
    {
        string? fault = new Walk("steps", steps.Replace('\'', '"')).Follow(pilot);
        Assert.True(fault is null, fault);
    }

    static void WriteOld(ToolFolder folder, string name, string json)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(json);
        EncryptRoll.Encode(bytes, bytes.Length, FileHelper.EncryptionKey);
        FileHelper.WriteFile(folder.PathOf(name), bytes);
    }

    [Fact]
    public void Old_files_are_imported_and_bad_ones_get_a_word()
    {
        WriteOld(ToolFolder.OldMaps, "bay", """{"Size":"(50, 50)","Sections":[{"Index":"(0, 0)","ObstacleDID":3}]}""");
        WriteOld(ToolFolder.OldLevels, "towers", """{"Buildings":[{"DID":350,"Level":2,"Position":"(10, 20)"}]}""");
        FileHelper.WriteFile(ToolFolder.Islands.PathOf("cut"), [1, 2, 3]);
        FileHelper.WriteFile(ToolFolder.Scripts.PathOf(OrvoPath.BUNDLE_NAME_WARDIRECTION), [1, 2, 3]);
        FileHelper.WriteFile(Kernel.platform.GetRelativeDataPath() + "/foreign.rep", [1, 2, 3]);
        Follow("""
            more 's script'
            expect 'is damaged, or no script'
            key escape
            sleep 0.3
            click _btnClose
            sleep 1
            town
            more 'Islands'
            click 'Open old map files'
            write _name 'bay'
            expect 'Its level file'
            write _name 'towers'
            expect '1 of 100'
            expect 'unsaved'
            click _btnOpen
            click 'Discard'
            write _name 'cut'
            expect 'is damaged, or no island'
            key escape
            key escape
            sleep 0.3
            expect '1 of 100'
            click _btnSave
            write _name 'cut'
            click 'Cancel'
            write _name 'bay'
            click _btnClose
            sleep 1
            town
            click OpenToggle
            click 'cut.bytes'
            click 'Start'
            wait 'is damaged, or no island'
            key escape
            click OpenToggle
            click 'Replays'
            click 'foreign.rep'
            click 'Start'
            wait 'is damaged, or no replay'
            key escape
            click OpenToggle
            click 'Stages'
            click 'bay.bytes'
            click 'Start'
            fight
            result
            """);
        Assert.Equal([1, 2, 3], File.ReadAllBytes(ToolFolder.Islands.PathOf("cut")));
    }

    [Fact]
    public void A_full_console_shows_its_end_and_unfolds_stacks()
    {
        for (int i = 0; i < 2 * Logger.MostLines; i++)
            host.Stage.Log.Line(i < 990 ? $"line {i}" : "again");
        host.Stage.Log.Fault("The test", Assert.Throws<FormatException>(() => int.Parse("<b>")));
        log.Clear();
        Follow("""
            key tab
            sleep 0.3
            expect 'The test: FormatException'
            expect-not 'line 600'
            click 'Collapse'
            expect '[10] again'
            expect-not 'Int32.Parse'
            click 'Stack Trace'
            expect 'Int32.Parse'
            key escape
            sleep 0.3
            expect-not 'The test'
            """);
    }

    [Fact]
    public void The_view_is_moved_turned_and_zoomed_and_the_town_gets_its_camera_back()
    {
        var eye = Director.cam.ctrl;
        var townView = eye.forward;
        Follow("more 'Islands'");
        var view = Workshop.Page<EditorPage>("ui_workshopStage").View;
        Vector2 from = new(400, 300), to = new(480, 340);
        eye.GetRayPos(new Vector3(from.X, 720 - from.Y, 0), out var grabbed);

        pilot.Drag(from, to);
        Assert.True(Vector2.Distance(to, pilot.ToWindow(grabbed)) < 12);
        DragWith(button: 1, to, from);
        Assert.True(Vector2.Distance(from, pilot.ToWindow(grabbed)) < 12);
        float distance = view.Distance;
        pilot.Wheel(3);
        Assert.True(view.Distance < distance && Vector2.Distance(from, pilot.ToWindow(grabbed)) < 12);
        var (ground, forward) = (view.Ground, eye.forward);
        DragWith(button: 2, from, to);
        Assert.True(view.Ground == ground && Vector3.Dot(forward, eye.forward) < 0.98f);

        Follow("key escape\nsleep 1\ntown");
        Assert.True(Vector3.Dot(townView, eye.forward) > 0.999f && !Director.cam.camLock);

        void DragWith(int button, Vector2 start, Vector2 end)
        {
            pilot.Move(start);
            host.Take(new InputEvent(InputKind.PointerPressed, start) { Pointer = button });
            pilot.Move(start);
            pilot.Move(end);
            host.Take(new InputEvent(InputKind.PointerReleased, end) { Pointer = button });
            pilot.Move(end);
        }
    }
}
