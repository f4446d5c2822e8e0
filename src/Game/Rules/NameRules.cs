namespace Orvo.Game;

/// <summary>
/// The names that players may give themselves and their guilds. Two names that look alike must be the same text, so there is a
/// list of what is allowed: finished letters in their one normal form, and a few signs. That leaves out combining marks,
/// invisible, filling and direction characters, decorated alphabets, and the brackets that mark the computer's names.
/// </summary>
public static class NameRules
{
    enum Script { None, Any, Latin, Greek, Cyrillic, Asian }

    /// <summary>Whether a name may be used. The banned words must be loaded.</summary>
    public static bool IsAllowed(string name, long shortest, long longest) =>
        name.Length >= shortest && name.Length <= longest && name == name.Trim() && !name.Contains("  ")
        && name != PK.null_str && !HasUnfitSigns(name) && !ProhibitedWordFilter.CheckingNickProhibitedWord(name, out _);

    /// <summary>Whether a name has a character that is not on the list, or mixes alphabets that look alike.</summary>
    public static bool HasUnfitSigns(string name)
    {
        var scripts = name.Select(ScriptOf).ToHashSet();
        return scripts.Contains(Script.None)
            || scripts.Count(script => script is Script.Latin or Script.Greek or Script.Cyrillic) > 1;
    }

    static Script ScriptOf(char sign) => sign switch
    {
        ' ' or '-' or '_' or '.' or ',' or >= '0' and <= '9' => Script.Any,
        _ when !char.IsLetter(sign) => Script.None,
        'Ĳ' or 'ĳ' or 'Ŀ' or 'ŀ' or 'ŉ' or 'ſ' => Script.None, // other spellings of plain letters
        <= 'z' or >= 'À' and <= 'ž' or 'Ơ' or 'ơ' or 'Ư' or 'ư' or >= 'Ș' and <= 'ț' or >= 'Ạ' and <= 'ỹ' => Script.Latin,
        >= 'Ά' and <= 'ώ' => Script.Greek,
        >= 'Ѐ' and <= 'џ' or 'Ґ' or 'ґ' => Script.Cyrillic,
        >= '가' and <= '힣' or >= 'ㄱ' and <= 'ㅣ' or >= 'ぁ' and <= 'ゖ' or >= 'ァ' and <= 'ー' or >= '一' and <= '鿿' => Script.Asian,
        _ => Script.None,
    };
}
