namespace Orvo.Runtime.Tests;

public sealed class FilmTests : IDisposable
{
    const int Width = 50, Height = 20, Rate = 10;

    readonly Stage stage = new(new PretendedClock(0.1f));
    readonly List<string> said = [];
    readonly FilmPlayer player;
    readonly string file;

    public FilmTests()
    {
        stage.Log.Listener = said.Add;
        file = stage.Parts.Get<UserFolder>().PathOf("film.mp4");
        File.WriteAllBytes(file, MakeFilm());
        player = new SceneObject("screen").Add(new FilmPlayer { Address = file });
        player.Ended += _ => said.Add("ended");
        player.Failed += (_, what) => said.Add(what);
    }

    public void Dispose() => stage.Dispose();

    /// <summary>Makes a film of ten pictures, in which a bright column moves one pixel to the right each time.</summary>
    static byte[] MakeFilm()
    {
        var writer = new FilmWriter(Width, Height, Rate);
        for (int frame = 0; frame < 10; frame++)
            writer.Add(Picture(frame));
        return writer.Finish(new Sound(new short[SoundMixer.Rate], SoundMixer.Rate, 1));
    }

    static Pixels Picture(int frame)
    {
        var picture = new Pixels(Width, Height);
        for (int i = 0; i < Width * Height; i++)
            (picture.Bytes[i * 4], picture.Bytes[i * 4 + 1], picture.Bytes[i * 4 + 3]) =
                ((byte)(i % Width == frame + 12 ? 200 : i), 7, 255);
        return picture;
    }

    [Fact]
    public void Coarse_edges_stay_near_their_colour_and_flat_areas_keep_theirs()
    {
        byte[] reds = [9, 9, 90, 254, 3, 201, 201, 40];
        var picture = new Pixels(reds.Length, 1, [.. reds.SelectMany(red => new byte[] { red, 7, 7, 255 })]);
        var writer = new FilmWriter(reds.Length, 1, Rate, edgeStep: 48);
        writer.Add(picture);
        File.WriteAllBytes(file, writer.Finish());
        player.Prepare();
        var shown = ((PixelTexture)player.Texture!).Pixels;
        Assert.Equal<byte>([9, 9, 105, 249, 9, 201, 201, 40], shown.Bytes.Chunk(4).Select(one => one[0]));
    }

    [Fact]
    public void Each_picture_comes_at_its_time()
    {
        player.Output = player.Object.Add<SoundSource>();
        player.Prepare();
        Assert.True(player.IsPrepared);
        player.Play();
        for (int frame = 1; frame < 10; frame++)
        {
            if (frame == 5)
            {
                player.Pause();
                stage.RunFrames(20);
                Assert.False(player.Output.IsPlaying);
                player.Play();
            }
            stage.RunFrame();
            Assert.Equal(Picture(frame).Bytes, player.Texture!.ReadPixels().Bytes);
            Assert.Equal(frame / 10f, player.Time, 0.001f);
            Assert.True(player.Output.IsPlaying);
        }
        Assert.Empty(said);
        stage.RunFrames(3);
        Assert.Equal(["ended"], said);
        player.Stop();
        var texture = player.Texture!;
        Assert.Equal(Picture(0).Bytes, texture.ReadPixels().Bytes);
        player.Prepare();
        Assert.False(texture.Exists(), "Each film frees the texture of the one before.");
    }

    [Theory]
    [InlineData("missing", 0, "There is no film")]
    [InlineData("no film", 5, "There is no film")]
    [InlineData("cut off", -40, "is damaged")]
    public void A_film_that_cannot_be_played_says_so(string kind, int length, string expected)
    {
        if (kind == "missing")
            File.Delete(file);
        else
            File.WriteAllBytes(file, length < 0 ? MakeFilm()[..^-length] : MakeFilm()[..length]);
        player.Play();
        Assert.Empty(said);
        stage.RunFrames(20);
        Assert.Contains(expected, Assert.Single(said));
        Assert.False(player.IsPlaying);
    }

    [Theory]
    [InlineData("", 11)]
    [InlineData("click", 4)]
    [InlineData("missing", 1)]
    public void The_start_waits_for_the_film_or_a_click(string what, int frames)
    {
        var task = new SceneObject("main").StartTask(Film.PlayFullScreen(what == "missing" ? "none.mp4" : file))!;
        int count = 0;
        while (!task.IsDone && count < 100)
        {
            if (what == "click" && count == 3)
                stage.Parts.Get<Input>().Feed(new InputEvent(InputKind.PointerPressed));
            stage.RunFrame();
            count++;
        }
        Assert.InRange(count, frames - 1, frames);
        stage.RunFrame();
        Assert.DoesNotContain(stage.Roots, root => root.Name == "Film");
    }
}
