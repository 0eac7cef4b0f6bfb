/*
 * Names text colours in an order that SetTextColor compares: outlines stop at DarkOrange.
 */
namespace Tyrmoria.Core;

public enum TextColors { None = -1, Green, Yellow, Red, Light, DarkOrange, DarkGreen }
