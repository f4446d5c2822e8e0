using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Runs the whole build, step by step.</summary>
public static class ContentBuild
{
    /// <returns>The number of files that had to be made.</returns>
    public static int Run(Places places, Faults faults)
    {
        using var alone = Solo.Enter(places.Made);
        using var stage = new Stage();
        using var context = new GameContext();
        var tables = TableRecipe.Read(places, faults);
        var texts = new TextSet(places, tables, faults);
        var settings = new SettingSet(places, tables, faults);

        var shipment = new Shipment(places);
        var build = new Build(places, faults);
        var jobs = Recipes.All(places, tables, texts, settings, faults);
        build.Run([.. jobs, shipment.VersionJob(faults)]);
        Recipes.FindStray(places, jobs, faults);
        shipment.Send(build.Packages);
        ProgramIcon.Make(places);

        PictureRecipe.FindTwins(places, faults);
        SoundRecipe.FindUnlisted(places, tables, faults);
        var rules = new RowCheck(tables, texts, new Contents(places), faults);
        rules.Run();
        settings.Check(rules);
        new SeriesCheck(tables, PictureRecipe.Icons(places).ToHashSet(), faults).Run();
        new TextCheck(places, texts, faults).Run();
        new PageNameCheck(places, faults).Run();
        new TemplateCheck(places, build, jobs, faults).Run();
        build.Close();
        return build.Ran;
    }
}
