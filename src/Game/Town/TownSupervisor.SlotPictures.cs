using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A small picture of each saved layout, kept on this device. A picture that cannot be read or written is simply absent.
/// </summary>
public sealed partial class TownSupervisor
{
    string PictureFolder => OrvoPath.GetMapSavePath() + mPlayer.uid;

    string PictureFile(int slot) => $"{PictureFolder}/{slot}{OrvoPath.TEMP_SLOT}";

    /// <summary>Saves a picture of the current town for a slot.</summary>
    public void SaveMapCapture(int selectSlot) => SaveMapCaptureBytes(TakeMapPicture(), selectSlot);

    byte[] TakeMapPicture()
    {
        ShowSectionMarks(false);
        mBuildingCtrls.ForEach(static ctrl => ctrl.actor.modelColorFn?.SetAddMaterialColor(Colour.Clear)); // one may be blinking
        mMap.SettleScenery();
        byte[] picture = Png.Write(Render3DHelper.CreateMapSaveRenderTexture(BuiltGround()).ReadPixels(), opaque: true);
        ShowSectionMarks(mMap.isEditMode);
        return picture;
    }

    /// <summary>The box around all placed buildings; null if there are none.</summary>
    Box? BuiltGround()
    {
        var corners = mBuildingCtrls.Except(mBuildingInventory).SelectMany(ctrl => ctrl.actor.groundPoints)
            .Select(point => mMap.BuildPoint_To_Position(point, GridSpace.World)).ToList();
        return corners.Count == 0
            ? null : Box.Between(corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max) + Vector3.UnitY * 2);
    }

    /// <summary>Saves the picture of a slot; without bytes, deletes it.</summary>
    public void SaveMapCaptureBytes(byte[]? bytes, int selectSlot) => WithPicture(selectSlot, file =>
    {
        if (bytes is null)
            FileHelper.DeleteFile(file);
        else
            FileHelper.WriteFile(file, bytes);
        return bytes;
    });

    public byte[]? LoadMapCaptureBytes(int index) => WithPicture(index + 1, FileHelper.ReadFile);

    /// <summary>Loads a slot's picture as a new texture, which the caller disposes of.</summary>
    public PixelTexture? LoadMapCaptureImage(int index) =>
        WithPicture(index + 1, file => FileHelper.ReadFile(file) is { } bytes ? new PixelTexture(Png.Read(bytes)) : null);

    T? WithPicture<T>(int slot, Func<string, T?> use) where T : class
    {
        try
        {
            return use(PictureFile(slot));
        }
        catch (Exception fault)
            when (fault is IOException or UnauthorizedAccessException or InvalidDataException or FormatException)
        {
            Stage.Current.Log.Line($"The picture of slot {slot}: {fault.Message}");
            return null;
        }
    }

    /// <summary>Whether this device has ever had pictures of this account's layouts.</summary>
    public bool LoadMapDirectoryCheck() => FileHelper.DirectoryExists(PictureFolder);

    /// <summary>
    /// Updates the live slot and its picture. The first time on a device, it also lays out each other slot to take its picture.
    /// </summary>
    public void LocalSaveCaptureEmptyCheck()
    {
        PurchaseBuildingData_Cancel();
        Director.selection = null;
        RefreshMyTownSaveSlotInfo();
        int live = mPlayer.saveCurrMapSlot;
        if (!LoadMapDirectoryCheck())
        {
            foreach (int slot in Enumerable.Range(1, mSlots.Length)
                .Where(slot => slot != live && !GetMapSlotEmptyCheck(slot - 1)))
            {
                LoadSlotMapEditInfo(slot - 1);
                LoadMap();
                SaveMapCapture(slot);
            }
            LoadSlotMapEditInfo(live - 1);
            RestoreCurrMapEditInfo();
        }
        SaveMapCapture(live);
    }
}
