import type { SensorMode } from '@/data/devices'
import { lineLabel } from './aspectRatio'
import { defaultColor, type FrameLine, type lineStyles } from './frameLine'
import { frameLineRect, pictureSizeOf } from './geometry'
import { lineWidthOn } from './strokes'

/** Dash and gap, in widths of the line. */
const dashes: Record<(typeof lineStyles)[number], readonly number[]> = {
  solid: [],
  dashed: [6, 4],
  dotted: [1, 2],
}

/** A line in pixels of the picture, as every export and the screen draw it. */
export interface Outline {
  id: string
  label: string
  color: string
  x: number
  y: number
  width: number
  height: number
  lineWidth: number
  dashes: number[]
  isShaded: boolean
}

const tidy = (pixels: number) => Math.round(pixels * 1e4) / 1e4

/** All lines that are switched on, as they are drawn. */
export function outlinesOf(mode: SensorMode, lines: readonly FrameLine[], squeeze = 1): Outline[] {
  const size = pictureSizeOf(mode)
  return lines
    .filter(({ enabled }) => enabled)
    .map((line) => {
      const { left, top, right, bottom } = frameLineRect(mode, line, lines, squeeze)
      const lineWidth = lineWidthOn(size, line.thickness)
      return {
        id: line.id,
        label: lineLabel(line),
        color: line.color || defaultColor,
        x: tidy(left * size.width),
        y: tidy(top * size.height),
        width: tidy((right - left) * size.width),
        height: tidy((bottom - top) * size.height),
        lineWidth,
        dashes: dashes[line.lineStyle ?? 'solid'].map((length) => length * lineWidth),
        isShaded: Boolean(line.shaded),
      }
    })
}
