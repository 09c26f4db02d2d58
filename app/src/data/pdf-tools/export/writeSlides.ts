import { createArchive } from '@/shared/utils/io/createArchive'
import type { Size } from '../pdfium/openPdfium'
import { slideParts, slideXml } from './slideParts'

export interface SlidePicture {
  bytes: Uint8Array<ArrayBuffer>
  ending: 'jpg' | 'png'
  /** The page's size in points. */
  size: Size
}

const inch = 914_400
/** What presentation programs take for a side of a slide. */
const shortest = inch
const longest = 56 * inch

/** The size of all slides in the package's own measure: that of the most pages, ten inches wide. */
export function findSlideSize(pages: readonly Size[]): Size {
  const counts = new Map<string, { page: Size; count: number }>()
  for (const page of pages) {
    const shape = (page.width / page.height).toFixed(2)
    const entry = counts.get(shape) ?? { page, count: 0 }
    entry.count++
    counts.set(shape, entry)
  }
  const [most] = [...counts.values()].sort((a, b) => b.count - a.count)
  const shape = most ? most.page.width / most.page.height : 4 / 3
  const width = Math.min(10 * inch, longest * shape)
  return {
    width: Math.max(shortest, Math.trunc(width)),
    height: Math.max(shortest, Math.trunc(width / shape)),
  }
}

/** A page keeps its shape, as large as the slide lets it be, in the middle. */
export function placeOnSlide(page: Size, slide: Size): Size & { x: number; y: number } {
  const scale = Math.min(slide.width / page.width, slide.height / page.height)
  // A few thousandths of an inch are no border.
  const fill = (length: number, whole: number) =>
    Math.abs(whole - length) < inch / 50 ? whole : Math.trunc(length)
  const width = fill(page.width * scale, slide.width)
  const height = fill(page.height * scale, slide.height)
  return {
    width,
    height,
    x: Math.trunc((slide.width - width) / 2),
    y: Math.trunc((slide.height - height) / 2),
  }
}

/** A presentation with one picture on each slide. */
export function writeSlides(pictures: readonly SlidePicture[]): Blob {
  const archive = createArchive()
  const encoder = new TextEncoder()
  const slide = findSlideSize(pictures.map(({ size }) => size))
  for (const [name, xml] of slideParts(pictures.length, slide)) archive.add(name, encoder.encode(xml))
  for (const [index, { bytes, ending, size }] of pictures.entries()) {
    const number = index + 1
    const media = `page${number}.${ending}`
    const { xml, relations } = slideXml(number, media, placeOnSlide(size, slide))
    archive.add(`ppt/slides/slide${number}.xml`, encoder.encode(xml))
    archive.add(`ppt/slides/_rels/slide${number}.xml.rels`, encoder.encode(relations))
    archive.add(`ppt/media/${media}`, bytes, { isPacked: true })
  }
  return archive.finish()
}
