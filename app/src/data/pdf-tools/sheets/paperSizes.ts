/*
 * Keeps paper sizes in points, and converts between points, millimetres and names. The tool option
 * offers the names in paperSizes, while nameOfSize also knows some that can't be chosen.
 */
import type { ToolOption } from '../pdfTool'

const inch = 72
const millimetre = inch / 25.4

/** Sizes in points, upright. */
export const paperSizes: Readonly<Record<string, readonly [number, number]>> = {
  A3: [297 * millimetre, 420 * millimetre],
  A4: [210 * millimetre, 297 * millimetre],
  A5: [148 * millimetre, 210 * millimetre],
  Letter: [8.5 * inch, 11 * inch],
  Legal: [8.5 * inch, 14 * inch],
  Tabloid: [11 * inch, 17 * inch],
}

const namedSizes: typeof paperSizes = {
  A0: [841 * millimetre, 1189 * millimetre],
  A1: [594 * millimetre, 841 * millimetre],
  A2: [420 * millimetre, 594 * millimetre],
  ...paperSizes,
  A6: [105 * millimetre, 148 * millimetre],
}

/**
 * Whole millimetres only: 595.28 points give 210. The way back doesn't round.
 */
export const toMillimetres = (points: number): number => Math.round(points / millimetre)
export const toPoints = (millimetres: number): number => millimetres * millimetre

/** "A4", also of a page that lies on its side; empty where it has no name. */
export function nameOfSize(width: number, height: number): string {
  // With the shorter side first, 842 by 595 is compared as 595 by 842 and found as A4.
  const [short, long] = width < height ? [width, height] : [height, width]
  const [found] =
    Object.entries(namedSizes).find(
      // Programs round in their own ways.
      ([, [a, b]]) => Math.abs(a - short) < 3 && Math.abs(b - long) < 3,
    ) ?? []
  return found ?? ''
}

export const paperOption = {
  kind: 'choice',
  value: 'A4',
  label: (t) => t('pdfTools.paper', 'Paper'),
  choices: Object.keys(paperSizes).map((size) => ({ value: size, label: () => size })),
} as const satisfies ToolOption

/**
 * An unknown name falls back to A4, in rounded points.
 */
export const paperOf = (size: string): readonly [number, number] => paperSizes[size] ?? [595.28, 841.89]
