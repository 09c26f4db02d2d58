import { escapeXml } from '@common/escapeXml'
import type { SensorMode } from '@/data/devices'
import type { FrameLine } from './frameLine'
import { pictureSizeOf } from './geometry'
import { type Outline, outlinesOf } from './outlines'
import { centerArm, lineWidthOn } from './strokes'

export interface FrameLinesPicture {
  sensorMode?: SensorMode
  frameLines: readonly FrameLine[]
  lensSqueeze?: number
  centerMarker?: boolean
}

function lineMarkup({ x, y, width, height, color, lineWidth, dashes, label }: Outline): string {
  const stroke = escapeXml(color)
  const dashed = dashes.length ? ` stroke-dasharray="${dashes.join(' ')}"` : ''
  return `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="none" stroke="${stroke}" stroke-width="${lineWidth}"${dashed}/>
<text x="${x + 5}" y="${y + 18}" fill="${stroke}" font-size="16" font-family="Helvetica, Arial, sans-serif">${escapeXml(label)}</text>`
}

/** The lines on grey, as large as the picture; empty without a sensor mode. */
export function buildFrameLinesSvg({
  sensorMode,
  frameLines,
  lensSqueeze = 1,
  centerMarker = false,
}: FrameLinesPicture): string {
  if (!sensorMode) return ''
  const size = pictureSizeOf(sensorMode)
  const { width, height } = size
  const outlines = outlinesOf(sensorMode, frameLines, lensSqueeze)
  const outside = outlines
    .filter(({ isShaded }) => isShaded)
    .map(
      (line) =>
        `<path fill="#000000" fill-opacity="0.5" fill-rule="evenodd" d="M0 0H${width}V${height}H0ZM${line.x} ${line.y}h${line.width}v${line.height}h${-line.width}Z"/>`,
    )
  const arm = centerArm(size)
  const center = `<path d="M${width / 2 - arm} ${height / 2}h${2 * arm}M${width / 2} ${height / 2 - arm}v${2 * arm}" stroke="#FFFFFF" stroke-width="${lineWidthOn(size)}"/>`
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">`,
    `<rect width="${width}" height="${height}" fill="#808080"/>`,
    ...outside,
    ...outlines.map(lineMarkup),
    ...(centerMarker ? [center] : []),
    '</svg>',
    '',
  ].join('\n')
}
