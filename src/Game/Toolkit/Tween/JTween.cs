/*
 * Computes one animated property from a moment and writes it to an object. Init binds the object
 * and must come first; PlayAtTime then bends the moment through the curve, blends the two end
 * values and writes the result according to the tween type. JTweenRuntime drives both: it
 * initialises its tweens, then passes each one the cycle's moment, rescaled to that tween's
 * window. The tween keeps no clock, so any moment can be shown in any order.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

public enum TweenType { PositionTween, RotateTween, ScaleTween, ColorTween, AlphaTween, BezierCurve }

/// <summary>Moves one property of an object from one value to another, within a window of its runtime's time.</summary>
public sealed class JTween
{
    [Setting] TweenType _tweenType;
    [Setting] bool _isSelf;
    [Setting] Curve _curve = Curve.Smooth;
    /// <summary>
    /// The window in shares of the runtime's cycle. With 0.2 and 0.6, the cycle's moment 0.3
    /// reaches PlayAtTime as (0.3 - 0.2) / 0.4 = 0.25.
    /// </summary>
    [Setting] float _minAnimationTime;
    [Setting] float _maxAnimationTime = 1;
    /// <summary>
    /// Chooses local or world space for positions and rotations; scale is written as local either
    /// way.
    /// </summary>
    [Setting] bool _isLocal = true;
    [Setting] Vector3 _fromVector = Vector3.One, _toVector = Vector3.One;
    [Setting] Colour _fromColor = Colour.White, _toColor = Colour.White;
    [Setting] float _fromFloat;
    [Setting] float _toFloat = 1;
    [Setting] JTweenBezierCurve? _bezierCurve;
    SceneObject? _tweenObject;
    Graphic? maskableGraphic;
    Renderer? render;
    SpriteRenderer? spriteRender;
    ParticleSystem? particleSystem;

    public bool isSelf => _isSelf;
    public bool isPlaying { get; private set; }
    public float minAnimationTime => _minAnimationTime;
    public float maxAnimationTime => _maxAnimationTime;
    public Vector3 fromVector { get => _fromVector; set => _fromVector = value; }
    public Vector3 toVector { get => _toVector; set => _toVector = value; }
    public Colour fromColor { get => _fromColor; set => _fromColor = value; }
    public Colour toColor { get => _toColor; set => _toColor = value; }
    public float fromValue { get => _fromFloat; set => _fromFloat = value; }
    public float toValue { get => _toFloat; set => _toFloat = value; }

    public void Init(SceneObject? transObj)
    {
        _tweenObject = transObj;
        // Only colour and alpha tweens write to these components, so the other types skip the
        // search.
        if (transObj is null || _tweenType is not (TweenType.ColorTween or TweenType.AlphaTween))
            return;
        maskableGraphic = transObj.Get<Graphic>();
        render = transObj.Get<Renderer>();
        spriteRender = transObj.Get<SpriteRenderer>();
        particleSystem = transObj.Get<ParticleSystem>();
    }

    public void Play() => isPlaying = true;

    public void SetValue(Vector3 from, Vector3 to) => (_fromVector, _toVector) = (from, to);

    public void SetValue(Colour from, Colour to) => (_fromColor, _toColor) = (from, to);

    public void SetValue(float from, float to) => (_fromFloat, _toFloat) = (from, to);

    /// <summary>Shows the property at a moment of the tween's own window, from 0 to 1. A curve may exceed both ends.</summary>
    public void PlayAtTime(float curveValue)
    {
        if (!_tweenObject.Exists())
            return;
        float v = _curve.At(curveValue);
        // Not clamped, so a curve value of 1.2 between 0 and 10 gives 12 and the motion
        // overshoots.
        var vector = _fromVector + (_toVector - _fromVector) * v;
        switch (_tweenType)
        {
            case TweenType.PositionTween:
                Place(_tweenObject, vector);
                break;
            case TweenType.RotateTween when _isLocal:
                _tweenObject.LocalEulerAngles = vector;
                break;
            case TweenType.RotateTween:
                _tweenObject.EulerAngles = vector;
                break;
            case TweenType.ScaleTween:
                _tweenObject.LocalScale = vector;
                break;
            case TweenType.ColorTween:
                var (a, b) = (_fromColor, _toColor);
                Paint(new Colour(a.R + (b.R - a.R) * v, a.G + (b.G - a.G) * v, a.B + (b.B - a.B) * v, a.A + (b.A - a.A) * v));
                break;
            case TweenType.AlphaTween:
                // Clamped, unlike the other types, so an overshooting curve cannot push alpha
                // outside 0 to 1.
                Fade(float.Clamp(_fromFloat + v * (_toFloat - _fromFloat), 0, 1));
                break;
            // Without a path the case does not match and the object stays where it is.
            case TweenType.BezierCurve when _bezierCurve.Exists():
                Place(_tweenObject, _bezierCurve.GetPointInCurve(v));
                break;
        }
    }

    void Place(SceneObject thing, Vector3 position)
    {
        if (_isLocal)
            thing.LocalPosition = position;
        else
            thing.Position = position;
    }

    /// <summary>
    /// Graphic and particles are coloured independently, but a sprite renderer takes precedence
    /// over the material of a plain renderer.
    /// </summary>
    void Paint(Colour colour)
    {
        maskableGraphic?.Colour = colour;
        particleSystem?.StartColour = colour;
        if (spriteRender is not null)
            spriteRender.Colour = colour;
        else
            render?.Material.Colour = colour;
    }

    /// <summary>
    /// Reads each current colour back and replaces only its alpha, so a hue set elsewhere survives.
    /// A material is faded through its tint property, not through the colour that Paint sets.
    /// </summary>
    void Fade(float alpha)
    {
        maskableGraphic?.Colour = maskableGraphic.Colour.WithAlpha(alpha);
        particleSystem?.StartColour = particleSystem.StartColour.WithAlpha(alpha);
        if (spriteRender is not null)
            spriteRender.Colour = spriteRender.Colour.WithAlpha(alpha);
        else if (render?.Material is { } material)
            material.SetColour(Material.TintColourProperty, material.GetColour(Material.TintColourProperty).WithAlpha(alpha));
    }
}
