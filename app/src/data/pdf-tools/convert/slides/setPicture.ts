import type { Content as Node } from 'pdfmake/interfaces'
import { childOf, type XmlElement } from '@/shared/utils/parseXml'
import { preparePicture } from '../flow/preparePictures'
import type { Frame, Source } from './source'

/** A gap of the same size tells where something is missing. */
export const setGap = ({ x, y, width, height }: Frame): Node => ({
  canvas: [{ type: 'rect', x: 0, y: 0, w: width, h: height, lineColor: '#B3B3B3', dash: { length: 4 } }],
  absolutePosition: { x, y },
})

/** The picture of a `blipFill`, cropped as the slide shows it, as wide and as high as its frame. */
export async function setPicture(fill: XmlElement, frame: Frame, source: Source): Promise<Node[]> {
  const blip = childOf(fill, 'blip')
  const id = blip?.attributes['r:embed'] ?? blip?.attributes['r:link']
  const relation = source.files.relations(source.sheet.part).get(id ?? '')
  if (frame.width < 1 || frame.height < 1 || !relation) return []
  // One on another server is never fetched: who sent the file would learn of it.
  const bytes = relation.isExternal ? undefined : source.files.bytes(relation.target)
  const crop = childOf(fill, 'srcRect')?.attributes ?? {}
  const [left, top, right, bottom] = ['l', 't', 'r', 'b'].map(
    (side) => Number(crop[side] ?? 0) / 100_000,
  ) as [number, number, number, number]
  const shown = { width: Math.max(0.01, 1 - left - right), height: Math.max(0.01, 1 - top - bottom) }
  const width = frame.width / shown.width
  const height = frame.height / shown.height
  const picture = bytes && (await preparePicture({ picture: bytes, width, height }, width))
  if (!picture) {
    source.counter.add('picture')
    return [setGap(frame)]
  }
  const absolutePosition = { x: frame.x, y: frame.y }
  if (!left && !top && !right && !bottom)
    return [{ image: picture.dataUrl, width: frame.width, height: frame.height, absolutePosition }]
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${frame.width}" height="${frame.height}" viewBox="0 0 ${frame.width} ${frame.height}"><image x="${-left * width}" y="${-top * height}" width="${width}" height="${height}" preserveAspectRatio="none" href="${picture.dataUrl}"/></svg>`
  return [{ svg, width: frame.width, height: frame.height, absolutePosition }]
}
