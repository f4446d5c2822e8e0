using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_BattleMain
{
    /// <summary>The points that this battle brings for the events that are running.</summary>
    public sealed partial class Base
    {
        public sealed class EventSldr : UIBase
        {
            [Wired("sldrEventPt")] Slider mSldrEventPt = null!;
            [Wired("txtEventPt")] Text mTxtEventPt = null!;
            UserEventSupervisor.CurEventInfo mCurEventInfo;
            int mPt, mGoalPt;

            public void Show(UserEventSupervisor.CurEventInfo curEventInfo)
            {
                (mCurEventInfo, mPt) = (curEventInfo, 0);
                mGoalPt = GetEventGoalPt();
                ShowPoints();
            }

            /// <summary>The points for destroying an event's targets, of which the last one is the headquarters.</summary>
            public int GetEventGoalPt() => mCurEventInfo.data.hqDestroyPoint
                + (mCurEventInfo.targetBuildingIds.Count - 1) * mCurEventInfo.data.eventBuildingDestroyPoint;

            public void RefreshEventPts(BuildingActor buildingActor)
            {
                if (!mCurEventInfo.targetBuildingIds.Contains(buildingActor.uid))
                    return;
                mPt += mCurEventInfo.PointsOf(buildingActor);
                ShowPoints();
                Object.Get<Animator>()?.SetTrigger("gain");
            }

            void ShowPoints()
            {
                mSldrEventPt.Value = mGoalPt > 0 ? (float)mPt / mGoalPt : 0;
                mTxtEventPt.Value = TextHelper.ProgressText(mPt, mGoalPt, " / ");
            }
        }

        /// <summary>The event's targets as a row of marks, which light up as the targets are destroyed.</summary>
        public sealed class EventIcons : UIBase
        {
            const int Marks = 5;

            UIColorGroup[] mClgEventPts = [];
            List<long> mBuildingIds = [];
            int mEventCount;

            public override void Initialize()
            {
                base.Initialize();
                mClgEventPts = [.. Enumerable.Range(0, Marks).Select(i => GetUIComponent<UIColorGroup>($"clgEventPt{i}")!)];
                Array.ForEach(mClgEventPts, static mark => mark.Object.SetActive(false));
            }

            public void Show(List<long> buildingIds)
            {
                Show();
                (mBuildingIds, mEventCount) = (buildingIds, 0);
                for (int i = 0; i < Marks; i++)
                    mClgEventPts[i].Object.SetActive(i < buildingIds.Count);
            }

            public void RefreshEventPts(long id)
            {
                if (mBuildingIds.Contains(id) && mEventCount < Marks)
                    mClgEventPts[mEventCount++].Apply(1);
            }

            public void Release()
            {
                foreach (var mark in mClgEventPts)
                {
                    mark.Apply(0);
                    mark.Object.SetActive(false);
                }
            }
        }

        [Wired("objEvent")] SceneObject mObjEvent = null!;
        ItemList<EventSldr> mEventSldrs = null!;

        public SceneObject GetEventTransform() => mEventSldrs.Count > 0 ? mEventSldrs[0].Object : mObjEvent;

        void InitEvent()
        {
            if (BattleHelper.IsEventBattle(mParam.battleType) && mPlayType == Type.Play
                && !Director.tutorial.isGeneralTutorialState)
            {
                foreach (var info in Director.userEvent.CurEventInfos)
                {
                    if (info.IsEventPeriod() && info.targetBuildingIds.Count > 0)
                        mEventSldrs.Next().Show(info);
                }
            }
            mObjEvent.SetActive(mEventSldrs.Count > 0);
        }

        void RefreshEventBattleUi(BuildingActor buildingActor)
        {
            foreach (var slider in mEventSldrs.Shown)
                slider.RefreshEventPts(buildingActor);
        }
    }
}
