/*
 * Turns a node's drawing into a standalone SVG string, one path for each shape, with colours taken
 * from the paper palette.
 */
import { paintOf, type SymbolColor } from '@/data/lighting/symbols'
import type { NodeDrawing } from '@/data/preproduction/floorplan'
import { overhang } from './frame'
import { paperPalette } from './palette'

function colorOf(name: SymbolColor | undefined): string {
  // Takes the first three runs of digits, so rgba(10, 20, 30, 1) becomes rgb(10,20,30). They stay
  // strings, so a red of '0' still counts as a colour.
  const [red, green, blue] = name ? (paperPalette.color(name).match(/\d+/g) ?? []) : []
  return red ? `rgb(${red},${green},${blue})` : 'none'
}

/** A symbol as a drawing of its own, in the colours of paper. */
export function symbolSvg({ shapes, width, height, scale, paint }: NodeDrawing): string {
  const wide = width / scale + 2 * overhang
  const high = height / scale + 2 * overhang
  const paths = shapes.map(({ role, d, opacity = 1, strokeWidth, dash }) => {
    const { fill, stroke, strokeWidth: usual, isBeam } = paintOf(role, paint)
    return `<path d="${d}" fill="${colorOf(fill)}" stroke="${colorOf(stroke)}" stroke-width="${strokeWidth ?? usual ?? 1}" opacity="${isBeam ? opacity * paperPalette.beamAlpha : opacity}"${dash ? ` stroke-dasharray="${dash.join(' ')}"` : ''}/>`
  })
  // The view box starts at minus half the size, which puts the origin in the middle.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${high}" viewBox="${-wide / 2} ${-high / 2} ${wide} ${high}">${paths.join('')}</svg>`
}
