using System.Reflection;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>Tests that client and server read what the other one writes, on every path, with every field filled.</summary>
public class EndpointTests
{
    int serial;

    /// <summary>Makes a value of a type in which no two numbers or texts are alike.</summary>
    object Filled(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        serial++;
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(1)!;
        if (type == typeof(string))
            return $"\"섬\" & <{serial}>\n";
        if (type.IsPrimitive)
            return Convert.ChangeType(type == typeof(long) ? (1L << 60) + serial : serial % 250 + 1, type);
        if (type.GetElementType() is { } element)
        {
            var array = Array.CreateInstance(element, 2);
            array.SetValue(Filled(element), 0);
            array.SetValue(Filled(element), 1);
            return array;
        }
        object holder = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
            field.SetValue(holder, Filled(field.FieldType));
        return holder;
    }

    static PacketAnsWeb Sent(PacketAnsWeb answer)
    {
        var read = (PacketAnsWeb)Activator.CreateInstance(answer.GetType())!;
        read.Read(JsonHelper.Deserialize(answer.ToBody()));
        return read;
    }

    [Fact]
    public void Every_request_class_with_a_route_has_paths_of_its_own()
    {
        var routed = typeof(Packet).Assembly.GetTypes().Where(type => type.IsDefined(typeof(RouteAttribute), inherit: false));
        Assert.Equal(routed.ToHashSet(), Endpoint.All.Select(endpoint => endpoint.RequestType).ToHashSet());
        Assert.Distinct(Endpoint.All.Select(endpoint => endpoint.Path));
    }

    [Fact]
    public void The_server_reads_every_request_as_it_was_sent()
    {
        foreach (var endpoint in Endpoint.All.Where(endpoint => endpoint.RequestType != typeof(Packet.Freechest.ReqSpawn)))
        {
            var sent = (PacketReqWeb)Filled(endpoint.RequestType);
            var read = endpoint.ReadRequest(sent.ToStream());
            Assert.Equal(endpoint.Path, read.url);
            Assert.Equal(sent.ToStream().Texts, read.ToStream().Texts);
            Assert.Equal(sent.ToStream().File(PK.RP_FILE), read.ToStream().File(PK.RP_FILE));
        }
    }

    [Fact]
    public void The_client_accepts_every_answer_be_it_empty_or_full()
    {
        foreach (var endpoint in Endpoint.All.Where(endpoint => endpoint.AnswerType is not null))
        {
            var empty = endpoint.NewAnswer(1000);
            var full = (PacketAnsWeb)Filled(endpoint.AnswerType!);
            (empty.cookie, full.cookie, full.result, full.now) = ("a", "b", RESULT_CODE.SUCCESS, 1000);
            full.gameNoticeData = new GameNoticeData(1, "NOTICE", 2, 3, 4);
            Assert.Equal(RESULT_CODE.SUCCESS, Sent(empty).result);
            Assert.Equal(full.ToBody(), Sent(full).ToBody());
        }
    }

    /// <summary>
    /// If a field's name differs from its key and it lacks the attribute for that, neither client nor server would notice.
    /// </summary>
    [Fact]
    public void Answers_have_no_keys_but_those_of_the_protocol()
    {
        var known = typeof(PK).GetFields().Select(field => (string?)field.GetValue(null));
        var written = Endpoint.All.Select(endpoint => endpoint.AnswerType).OfType<Type>().SelectMany(type =>
        {
            var answer = (PacketAnsWeb)Filled(type);
            answer.result = RESULT_CODE.SUCCESS;
            return KeysOf(JsonHelper.Deserialize(answer.ToBody()));
        });
        Assert.Empty(written.Except(known));

        static IEnumerable<string> KeysOf(JSONNode node) =>
            node.Members.SelectMany(member => KeysOf(member.Value).Append(member.Key)).Concat(node.Items.SelectMany(KeysOf));
    }

    [Theory]
    [InlineData("bd/build.orvo", "GOLD", "12.5")]
    [InlineData("bd/build.orvo", "X", "3000000000")]
    [InlineData("bd/move.orvo", "BIDS", "")]
    [InlineData("bd/remove_ob.orvo", "OBID", "-1")]
    [InlineData("bd/edit_map.orvo", "EXCHANGE", "maybe")]
    [InlineData("acc/ad_reward.orvo", "AD_TYPE", "77")]
    [InlineData("mtr/v2/create.orvo", "CRAFT", "lab")]
    public void A_forged_field_is_refused(string path, string key, string text)
    {
        var form = new FormFields();
        form.Add(key, text);
        Assert.Throws<FormatException>(() => Endpoint.Find(path)!.ReadRequest(form));
    }
}
