namespace Orvo.Game;

/// <summary>Names and codes of countries. The program runs in the invariant culture, in which .NET knows none of them.</summary>
static class CountryNames
{
    static readonly (string Code, string ISO3, string Name)[] all =
    [
        ("AE", "ARE", "United Arab Emirates"), ("AR", "ARG", "Argentina"), ("AT", "AUT", "Austria"), ("AU", "AUS", "Australia"),
        ("BE", "BEL", "Belgium"), ("BR", "BRA", "Brazil"), ("CA", "CAN", "Canada"), ("CH", "CHE", "Switzerland"),
        ("CN", "CHN", "China"), ("CZ", "CZE", "Czechia"), ("DE", "DEU", "Germany"), ("DK", "DNK", "Denmark"),
        ("EG", "EGY", "Egypt"), ("ES", "ESP", "Spain"), ("FI", "FIN", "Finland"), ("FR", "FRA", "France"),
        ("GB", "GBR", "United Kingdom"), ("GR", "GRC", "Greece"), ("HK", "HKG", "Hong Kong"), ("ID", "IDN", "Indonesia"),
        ("IE", "IRL", "Ireland"), ("IL", "ISR", "Israel"), ("IN", "IND", "India"), ("IT", "ITA", "Italy"),
        ("JP", "JPN", "Japan"), ("KR", "KOR", "South Korea"), ("MX", "MEX", "Mexico"), ("MY", "MYS", "Malaysia"),
        ("NG", "NGA", "Nigeria"), ("NL", "NLD", "Netherlands"), ("NO", "NOR", "Norway"), ("NZ", "NZL", "New Zealand"),
        ("PH", "PHL", "Philippines"), ("PL", "POL", "Poland"), ("PT", "PRT", "Portugal"), ("RU", "RUS", "Russia"),
        ("SA", "SAU", "Saudi Arabia"), ("SE", "SWE", "Sweden"), ("SG", "SGP", "Singapore"), ("TH", "THA", "Thailand"),
        ("TR", "TUR", "Türkiye"), ("TW", "TWN", "Taiwan"), ("UA", "UKR", "Ukraine"), ("US", "USA", "United States"),
        ("VN", "VNM", "Vietnam"), ("ZA", "ZAF", "South Africa"),
    ];

    /// <summary>The codes and the name of a country. For a country that is not listed, all of them are its two letters.</summary>
    public static (string Code, string ISO3, string Name) Find(string code) =>
        all.FirstOrDefault(country => country.Code == code, (Code: code, ISO3: code, Name: code));
}
