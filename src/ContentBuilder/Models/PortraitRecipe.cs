using System.Globalization;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Makes pictures of models, which the icon table names like drawings. Cards show them at no cost to a frame.</summary>
static class PortraitRecipe
{
    public const string List = "portraits.txt";

    /// <summary>The factors that scale a portrait down to 88, 176 and 352 pixels.</summary>
    static readonly int[] shrinkings = [8, 4, 2];

    static readonly string[] modelFolders =
        ["builtin/models", "packages/buildings", "packages/units", "packages/specialobjects/chests"];

    /// <summary>The names of the portraits as sprites.</summary>
    public static IEnumerable<string> Names(Places places) => Lines(places).Select(words => NameOf(words[0]));

    public static IEnumerable<Job> Jobs(Places places)
    {
        if (!File.Exists(ListFile(places)))
            yield break;
        Dictionary<string, string> models = [];
        foreach (string file in modelFolders.SelectMany(folder => places.Files("content/" + folder, "*.xml")))
            models[Path.GetFileNameWithoutExtension(file)] = file;
        string[] painter =
        [
            .. places.Files("src/ContentBuilder/Models", "*.cs"), .. places.Files("src/Runtime/Rendering/Shapes", "*.cs"),
            Path.Combine(AppContext.BaseDirectory, Styles.File),
        ];
        yield return new Job("ui", "portraits", [ListFile(places), .. models.Values, .. painter], output =>
        {
            var packer = new SheetPacker();
            int page = 0;
            foreach (var (name, pictures) in Lines(places).AsParallel().AsOrdered().Select(words => Paint(words, models)))
                Array.ForEach(pictures, picture => packer.Add(name, picture, picture.Width / 64f, page: page++));
            foreach (var (name, bytes) in packer.Pack("portraits"))
                output.Write(name, bytes);
        });
    }

    static string ListFile(Places places) => Path.Combine(places.Content, "packages", "ui", List);

    static string NameOf(string model) => "model-" + model;

    static string[][] Lines(Places places) => !File.Exists(ListFile(places)) ? [] :
    [
        .. File.ReadLines(ListFile(places)).Where(line => line.Length > 0 && line[0] != '#')
            .Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries)),
    ];

    static (string Name, Pixels[] Pictures) Paint(string[] words, Dictionary<string, string> models)
    {
        if (words is not [var name, var level, var heading, var tilt] || ModelRecipe.Read(models, name) is not { } template)
            throw new InvalidDataException($"\"{string.Join(' ', words)}\" is not a model with its level, heading and tilt");
        var model = new ModelReader(used => ModelRecipe.Read(models, used)).Read(template, (int)Number(level));
        return (NameOf(name), Array.ConvertAll(shrinkings, new Portrait(model, Number(heading), Number(tilt)).Shrunk));

        static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);
    }
}
