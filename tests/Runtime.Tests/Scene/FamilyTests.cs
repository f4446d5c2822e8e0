/*
 * Checks how a SceneObject keeps its family: a long random run is compared with a plain list, and
 * a destroyed parent is tried through SetParent, the constructor and Clone.
 */
namespace Orvo.Runtime.Tests;

public class FamilyTests
{
    [Fact]
    public void Children_keep_their_order_however_they_come_go_and_change_places()
    {
        using var stage = new Stage();
        var chance = new Random(5);
        var parent = new SceneObject("parent");
        List<SceneObject> expected = [];
        for (int i = 0; i < 5000; i++)
        {
            // Deeds 0 to 3 add, 4 and 5 destroy, 6 moves. Blocks of 500 rounds alternate between
            // adding 4 times in 7, so that the family grows, and 2 times in 5, as often as
            // destroying.
            int deed = expected.Count == 0 ? 0 : chance.Next(i / 500 % 2 == 0 ? 0 : 2, 7);
            if (deed < 4)
            {
                expected.Add(new SceneObject("child", parent));
                continue;
            }
            var child = expected[chance.Next(expected.Count)];
            expected.Remove(child);
            int place = chance.Next(expected.Count + 1);
            if (deed < 6)
                child.DestroyNow();
            else
            {
                // The assignment yields place itself, not what the getter returns, hence the check
                // below.
                expected.Insert(child.SiblingIndex = place, child);
                Assert.Equal(place, child.SiblingIndex);
            }
            if (i % 7 == 0)
                Assert.Equal(expected, parent.Children);
        }
    }

    [Fact]
    public void A_destroyed_parent_counts_as_none()
    {
        using var stage = new Stage();
        var gone = new SceneObject("gone");
        gone.DestroyNow();
        var moved = new SceneObject("moved");
        moved.SetParent(gone);
        Assert.All([moved, new SceneObject("born", gone), moved.Clone(gone)], one =>
            Assert.True(one is { Parent: null, IsActiveInHierarchy: true } && stage.Roots.Contains(one)));
    }
}
