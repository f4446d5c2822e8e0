using Orvo.App;
using Orvo.Preview;

const string help = """
    Draws what the game is made of, without a window.

      page NAME out.png        a page, opened
      template NAME out.png    a thing of the scene
      sheet FOLDER out.png     every template of a folder below content/
      walk FILE FOLDER         follows a walk through the program; its pictures land in the folder

      --size 1920x1080         of the picture
      --language Korean        that pages speak
      --time 0.5               seconds that pass before the picture
      --level 2                of templates
    """;

try
{
    var arguments = new Arguments(args, ["size", "language", "time", "level"], ["help"]);
    if (arguments.Has("help"))
    {
        Console.WriteLine(help);
        return 0;
    }
    int level = (int)arguments.Number("level", 1);
    switch (arguments.Words)
    {
        case ["page", var name, var file]:
            Pictures.Draw(arguments, file, _ => Pages.Open(name));
            return 0;
        case ["template", var name, var file]:
            Pictures.Draw(arguments, file, _ => Things.Show([Things.Find(name, level)]));
            return 0;
        case ["sheet", var folder, var file]:
            Pictures.Draw(arguments, file, _ => Things.Show(Things.FindAll(folder, level)));
            return 0;
        case ["walk", var file, var folder]:
            if (Walk.Read(file).Run(folder, FirstScene.Begin) is not { } fault)
                return 0;
            Console.Error.WriteLine(fault);
            return 1;
        default:
            throw new UsageException($"\"{string.Join(' ', args)}\" is nothing that can be drawn. Try --help.");
    }
}
catch (UsageException fault)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}
