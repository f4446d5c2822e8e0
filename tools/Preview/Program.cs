using Orvo.App;
using Orvo.Preview;

const string help = """
    Draws what the game is made of, without a window.

      page NAME out.png        a page, opened
      template NAME out.png    a thing of the scene; HQ_3 is its third level. An effect shows several moments,
                               or one with --time; several names with commas stand below one another
      stage NAME out.png       a whole scene: island, island-far, island-game, island-near, island-dusk
      island NAME out.png      a layout, as a battle shows it: GullRock, Crater_4, Marit, Town
      battle Crater_4 out.png  film strips of battles there: --deck Rocket/Riflemen,RainSkill is a row for each, --hq 5 the
                               attacker's town, --moments 5 pictures --every 0.5 seconds from when the last card arrives
      strength FILE            how strong a town must be for each island, measured in a few minutes of battles
      balance arms fights      what arms add to a deck and how close fights go; also "points" and "skills". --sample 24 battles
                               for each figure, on --stages 12. For both: --set FILE tries other values, such as the line
                               "Drone hp=800*1.25"; --only Drone,Scout or --only Crater_4 measures no others
      sheet FOLDER out.png     every template of a folder below content/
      catalogue out.png        all products, chests, items, arms and buildings, with names and prices in both languages
      messages out.png         what the game says when something goes wrong, and about accounts
      walk FILE FOLDER         follows a walk through the program; its pictures land in the folder

      --size 1920x1080         of the picture
      --language Korean        that pages speak
      --time 0.5               seconds that pass before the picture
      --dusk                   shows effects in the light of battles
      --above                  shows an island from above; --distance 80 from further away
      --town                   shows it by day, as a town; --theme 3 in another row of ThemeData
      --fog                    with the fog partly lifted, a battle with its own; a town with its free tiles
    """;

try
{
    var arguments = new Arguments(
        args, ["size", "language", "time", "theme", "distance", "deck", "hq", "moments", "every", "sample",
            "stages", "only", "set"],
        ["dusk", "above", "town", "fog", "help"]);
    if (arguments.Has("help"))
    {
        Console.WriteLine(help);
        return 0;
    }
    switch (arguments.Words)
    {
        case ["page", var name, var file]:
            return Pictures.Draw(arguments, file, () =>
            {
                Content.LoadTables();
                Content.OpenPage(name);
            });
        case ["template", var name, var file]:
            return Pictures.Draw(arguments, file, () =>
            {
                string[] names = name.Split(',');
                if (names.Any(name => Effects.IsEffect(Content.FindTemplate(name))))
                    return Effects.Show(names, arguments.Has("time") ? arguments.Number("time", 0) : null, arguments.Has("dusk"));
                Things.Show(names);
                return arguments.Number("time", 0.5);
            });
        case ["stage", var name, var file]:
            return Pictures.Draw(arguments, file, () => Stages.Show(name));
        case ["island", var name, var file]:
            return Pictures.Draw(arguments, file, () =>
            {
                Islands.Show(name, arguments);
                return arguments.Number("time", 3);
            });
        case ["battle", var name, var file]:
            return Battles.Draw(name, file, arguments);
        case ["strength", var file]:
            return Strengths.Measure(file, arguments);
        case ["balance", _, ..]:
            return Balance.Measure([.. arguments.Words.Skip(1)], arguments);
        case ["sheet", var folder, var file]:
            return Pictures.Draw(arguments, file, () =>
                Things.Show(Things.FindAll(folder).FindAll(name => !Effects.IsEffect(Content.FindTemplate(name)))));
        case ["catalogue", var file]:
            return Catalogue.Draw(file);
        case ["messages", var file]:
            Messages.Draw(arguments, file);
            return 0;
        case ["walk", var file, var folder]:
            if (Walk.Read(file).Run(folder, needsPictures: true) is not { } fault)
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
