namespace Orvo.LocalWorld;

/// <summary>The score of a player or a computer captain in one round.</summary>
/// <param name="League">The lighthouse of the opponents.</param>
/// <param name="Battles">The number of battles that have counted.</param>
readonly record struct Score(long Uid, int League, int Points = 0, int Battles = 0);

sealed partial class Store
{
    /// <summary>The score of a player in a round; null until the first battle in it.</summary>
    public Score? ScoreOf(Round round, long uid) => Scores(round, "uid", uid) is [var found] ? found : null;

    public List<Score> ScoresOf(Round round, int league) => Scores(round, "league", league);

    public void SetScore(Round round, Score score) => Run(
        "INSERT OR REPLACE INTO scores VALUES ($1, $2, $3, $4, $5)",
        round.Id, score.Uid, score.League, score.Points, score.Battles);

    /// <summary>The players who have fought in a season. If there are too many, only those who played last.</summary>
    public List<long> Fighters(Season season, int most) => All(
        row => row.GetInt64(0),
        """
        SELECT uid FROM accounts WHERE uid IN (SELECT uid FROM scores WHERE round >= $1 AND round < $2)
        ORDER BY seen DESC LIMIT $3
        """,
        season.Round(1).Id, season.Next.Round(1).Id, most);

    /// <summary>
    /// Drops the scores of all seasons before this one, except for groups with a player whose place was not worked out yet.
    /// </summary>
    void DropScoresBefore(Season season) => Run(
        """
        DELETE FROM scores WHERE round < $1 AND (round, league) NOT IN (
            SELECT round, league FROM accounts CROSS JOIN scores USING (uid)
            WHERE round = CAST(state AS TEXT) ->> 'UnpaidRound')
        """,
        season.Round(1).Id);

    List<Score> Scores(Round round, string column, long value) => All(
        row => new Score(row.GetInt64(0), row.GetInt32(1), row.GetInt32(2), row.GetInt32(3)),
        $"SELECT uid, league, points, battles FROM scores WHERE round = $1 AND {column} = $2", round.Id, value);
}
