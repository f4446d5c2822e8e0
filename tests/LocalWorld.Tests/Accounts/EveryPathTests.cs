using System.Text;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests what holds for all paths, whatever is sent to them.</summary>
public sealed class EveryPathTests : IDisposable
{
    readonly TestWorld world = new("town=Dagny", "gems=500", "item=202:3", "material=50009:40", "stages=3");

    public void Dispose() => world.Dispose();

    static IEnumerable<Endpoint> SignedIn => Endpoint.All.Where(endpoint =>
        endpoint.AnswerType != typeof(Packet.Account.AnsRegist) && !endpoint.RequestType.Name.StartsWith("ReqLogin"));

    /// <summary>Posts a form, and reads the answer as the client does. A file counts as a success.</summary>
    RESULT_CODE Post(Endpoint endpoint, FormFields form)
    {
        if (form.Texts.Any(text => text.Value == "\0") && form.File(PK.RP_FILE) is null)
        {
            var fault = Assert.Throws<HttpRequestException>(() => world.Me.Post(endpoint.Path, form));
            Assert.Equal(System.Net.HttpStatusCode.BadRequest, fault.StatusCode); // the web server takes no such text
            return RESULT_CODE.ERROR;
        }
        string body = Encoding.UTF8.GetString(world.Me.Post(endpoint.Path, form));
        if (endpoint.AnswerType is null)
            return body.StartsWith("error ") ? Enum.Parse<RESULT_CODE>(body[6..]) : RESULT_CODE.SUCCESS;
        var answer = endpoint.NewAnswer(0);
        answer.Read(JSONNode.Parse(body));
        world.Me.Cookie = answer.cookie ?? world.Me.Cookie;
        return answer.result;
    }

    [Fact]
    public void Every_path_gives_an_answer_that_the_client_can_read()
    {
        Assert.All(Endpoint.All.OrderBy(endpoint => endpoint.Path == "acc/unreg.orvo"), endpoint => Assert.DoesNotContain(
            Post(endpoint, world.Me.FormOf(endpoint.ReadRequest(new FormFields()))),
            new[] { RESULT_CODE.UNKNOWN, RESULT_CODE.TIME_INVALID, RESULT_CODE.WRONG_COOKIE }));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Every_path_has_a_desk_or_is_listed_as_closed() => Assert.Equal(
        ClosedDesk.Paths.Order(),
        Endpoint.All.Except(Route.FindAll().Keys).Select(endpoint => Path.ChangeExtension(endpoint.Path, null)).Order());

    [Theory]
    [InlineData("")]
    [InlineData("1001")]
    [InlineData("1001..0")]
    [InlineData("1001.00000000000000000000000000000000.0")]
    [InlineData("1' OR 1=1.x.0")]
    public void Nothing_is_done_without_the_cookie(string cookie)
    {
        world.Me.Cookie = cookie;
        Assert.All(SignedIn, endpoint =>
            Assert.Equal(RESULT_CODE.WRONG_COOKIE, Post(endpoint, world.Me.FormOf(endpoint.ReadRequest(new FormFields())))));
    }

    [Fact]
    public void Forged_fields_break_nothing_and_what_is_refused_leaves_no_trace()
    {
        string[] values =
        [
            "0", "1", "2", "3", "5", "-1", "12", "100", "202", "1002", "1301", "50009", "2147483647", "-2147483648", "4294967295",
            "9223372036854775807", "True", "LAB", "", "null", "1e9", "'; DROP TABLE accounts; --", "\0",
        ];
        var chance = new RandomSource(12);
        int refused = 0, granted = 0;
        string books = world.Books;
        foreach (var endpoint in SignedIn.Where(endpoint => endpoint.Path != "acc/unreg.orvo"))
        {
            var fields = endpoint.RequestType.GetFields().Where(field => !field.IsStatic && field.Name != "TIME").ToList();
            for (int round = 0; round < (fields.Count > 0 ? 25 : 1); round++)
            {
                var form = world.Me.FormOf(endpoint.ReadRequest(new FormFields()));
                int elements = chance.Range(0, 3);
                foreach (var field in fields.Where(field => field.Name != "COOKIE" && chance.Range(0, 4) > 0))
                {
                    for (int i = 0; i < (field.FieldType.IsArray ? elements : 1); i++)
                        form.Add(field.Name, values[chance.Range(0, round < 20 ? 14 : values.Length)]);
                }
                bool isGranted = Post(endpoint, form) == RESULT_CODE.SUCCESS;
                Assert.True(isGranted || books == world.Books, endpoint.Path);
                (books, granted, refused) = isGranted ? (world.Books, granted + 1, refused) : (books, granted, refused + 1);
            }
        }
        Assert.Empty(world.Log);
        Assert.True(granted > 50 && refused > 1000, $"{granted} granted, {refused} refused");
        Assert.All(world.Account.Stock, amount => Assert.InRange(amount, 0, 100_000));
        world.Me.LogIn();
    }
}
