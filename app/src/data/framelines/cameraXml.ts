import { escapeXml } from '@common/escapeXml'
import { pictureSizeOf } from './geometry'
import { outlinesOf } from './outlines'
import { centerArm, lineWidthOn } from './strokes'
import type { FrameLinesPicture } from './svg'

/** Whether a camera reads such a file. With the blank: ARRICAM and ARRIFLEX take film. */
export const readsCameraXml = (camera: string): boolean => camera.startsWith('ARRI ')

interface CameraWords {
  type: string
  sensor: string
}

/** What a camera calls itself in its own files, as far as that is known. */
const knownWords: Readonly<Record<string, CameraWords>> = {
  'ARRI ALEXA Classic': { type: 'Alexa EV', sensor: '3K' },
}

/** False for a camera in which nobody could try whether it takes the catalogue's words for itself. */
export const isKnownToCameraXml = (camera: string): boolean => Object.hasOwn(knownWords, camera)

interface CameraLine {
  /** Distances from the edges of the picture, 0 to 1: three for each line. */
  left?: number
  right?: number
  top?: number
  bottom?: number
  width: number
  color: string
}

const colors: Readonly<Record<string, string>> = { '#FFFFFF': 'white', '#000000': 'black' }

const lineMarkup = ({ width, color, ...distances }: CameraLine) => {
  const places = Object.entries(distances).map(
    ([edge, distance]) => `<${edge}>${Math.min(1, Math.max(0, distance)).toFixed(5)}</${edge}>`,
  )
  return `  <line>${places.join('')}<width>${width}</width><color>${color}</color></line>`
}

/** The lines for the camera's own viewfinder: a rectangle is four of them, the centre mark two. */
export function buildCameraXml({
  camera,
  sensorMode,
  frameLines,
  lensSqueeze = 1,
  centerMarker = false,
}: FrameLinesPicture & { camera: string }): string {
  if (!sensorMode) return ''
  const size = pictureSizeOf(sensorMode)
  const lines = outlinesOf(sensorMode, frameLines, lensSqueeze).flatMap(
    ({ x, y, width, height, lineWidth, color }): CameraLine[] => {
      const left = x / size.width
      const right = (x + width) / size.width
      const top = y / size.height
      const bottom = (y + height) / size.height
      const look = { width: lineWidth, color: colors[color.toUpperCase()] ?? 'user' }
      const across = { left, right: 1 - right }
      const down = { top, bottom: 1 - bottom }
      return [
        { ...across, top, ...look },
        { ...across, top: bottom, ...look },
        { left, ...down, ...look },
        { left: right, ...down, ...look },
      ]
    },
  )
  if (centerMarker) {
    const across = 0.5 - centerArm(size) / size.width
    const down = 0.5 - centerArm(size) / size.height
    const look = { width: lineWidthOn(size), color: 'white' }
    lines.push(
      { left: across, right: across, top: 0.5, ...look },
      { left: 0.5, top: down, bottom: down, ...look },
    )
  }
  const { type, sensor } = knownWords[camera] ?? {
    type: camera.replace(/^ARRI /, ''),
    sensor: sensorMode.name,
  }
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<framelines>',
    '  <camera>',
    `    <type>${escapeXml(type)}</type>`,
    `    <sensor>${escapeXml(sensor)}</sensor>`,
    `    <aspect>${(size.width / size.height).toFixed(2)}</aspect>`,
    `    <hres>${size.width}</hres>`,
    `    <vres>${size.height}</vres>`,
    '  </camera>',
    ...lines.map(lineMarkup),
    '</framelines>',
    '',
  ].join('\n')
}
