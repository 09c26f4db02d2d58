/*
 * Turns a diagram and the marks of a sheet version into one SVG for pdfmake. The plan, the scan
 * and the corner marks keep the sheet's own units in a group that is shifted and doubled. The
 * numbered marks stand outside that group, so that their size is not doubled, and
 * placeMarkerForPdf works out their places. Both read the margins in `sheets`, so the group and
 * the marks move together.
 */
import type { ContentSvg } from 'pdfmake/interfaces'
import { markerLayers, type PlanShape, type SheetDiagram, sheetPlan, sheetSizes } from '@/data/owned-gear'
import type { ScratchMarker, ScratchSheetVersion } from '@/data/records/ownedGear'
import { escapeHtml } from '@/shared/utils/escapeHtml'
import { SLATE_900, STATUS_RED, WHITE } from '@/shared/utils/pdfColors'
import { isNumber } from '@/shared/utils/plain'

/** Printed sheets are drawn at twice the size; that of a monitor has a margin besides. */
const sheets = {
  lens: { width: 400, height: 200, left: 0, top: 0 },
  monitor: { width: 400, height: 236, left: 8, top: 4 },
} as const

/** Where a mark stands on the printed sheet; nothing for one that has no place. */
export function placeMarkerForPdf({ x, y }: Pick<ScratchMarker, 'x' | 'y'>, diagram: SheetDiagram) {
  if (!isNumber(x) || !isNumber(y)) return null
  const { left, top } = sheets[diagram]
  // The same step as the group's translate and scale(2): on a monitor, 16, 12 becomes 2 * 16 + 8 =
  // 40 and 2 * 12 + 4 = 28.
  return { x: 2 * x + left, y: 2 * y + top }
}

/**
 * Names come in camel case and SVG wants hyphens: strokeWidth becomes stroke-width.
 */
const attribute = ([name, value]: [string, string | number]) =>
  `${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}="${value}"`

/**
 * A shape is either filled or outlined: a fill, or being text, takes the outline away, and a fill
 * other than red prints dark.
 */
function shapeSvg({ tag, at, text = '', fill }: PlanShape): string {
  const color = fill === 'red' ? STATUS_RED : fill || tag === 'text' ? SLATE_900 : 'none'
  const line = tag === 'text' || fill ? 'none' : SLATE_900
  const attributes = Object.entries(at).map(attribute).join(' ')
  return `<${tag} ${attributes} fill="${color}" stroke="${line}" font-family="Ubuntu">${escapeHtml(text)}</${tag}>`
}

interface SheetDrawing {
  diagram: SheetDiagram
  mount: string
  version: ScratchSheetVersion | undefined
  /** The width in points. */
  width: number
}

/** The corners of the drawing, by which a scan of the paper is aligned later. */
const cornerMarks = ({ width, height }: { width: number; height: number }) =>
  `<path d="M0 5V0H5M${width - 5} 0H${width}V5M${width} ${height - 5}V${height}H${width - 5}M5 ${height}H0V${height - 5}" fill="none" stroke="${SLATE_900}" stroke-width="0.6"/>`

/** The drawing with its numbered marks. */
export function drawSheet({ diagram, mount, version, width }: SheetDrawing): ContentSvg {
  const { left, top, ...size } = sheets[diagram]
  const marks = (version?.markers ?? []).map((marker, index) => {
    const at = placeMarkerForPdf(marker, diagram)
    // An empty string holds the place of a mark that cannot be drawn, so the numbers still agree
    // with the rows of damageTable: without a place for the second of three, the drawing shows 1
    // and 3.
    if (!at) return ''
    const color = marker.layer === markerLayers.baseline ? SLATE_900 : STATUS_RED
    return `<circle cx="${at.x}" cy="${at.y}" r="7" fill="${color}"/><text x="${at.x}" y="${at.y + 3}" text-anchor="middle" font-family="Ubuntu" font-weight="bold" font-size="8" fill="${WHITE}">${index + 1}</text>`
  })
  // The scan is sized in the sheet's own units, because the group around it doubles them.
  const scan = version?.mergedScanDataUrl?.startsWith('data:image/')
    ? `<image xlink:href="${escapeHtml(version.mergedScanDataUrl)}" width="${sheetSizes[diagram].width}" height="${sheetSizes[diagram].height}" preserveAspectRatio="none"/>`
    : ''
  const plan = sheetPlan(diagram, mount).map(shapeSvg).join('')
  // What comes later covers what came before: the scan lies over the plan, and the marks over
  // both.
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${size.width}" height="${size.height}" viewBox="0 0 ${size.width} ${size.height}"><g transform="translate(${left} ${top}) scale(2)">${cornerMarks(sheetSizes[diagram])}${plan}${scan}</g>${marks.join('')}</svg>`,
    width,
  }
}
