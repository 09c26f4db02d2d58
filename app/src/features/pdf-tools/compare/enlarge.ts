import type { Place } from '@/data/pdf-tools/compare'

/** Width by height of what is shown enlarged. */
const shape = 4.5
const leastWidth = 0.3

/** The part of a page around a difference; `aspect` is the page's width by its height. */
export function enlarge(place: Place, aspect: number): Place {
  const width = Math.min(1, Math.max(leastWidth, place.width * 1.4, (place.height * 1.6 * shape) / aspect))
  const height = Math.min(1, (width * aspect) / shape)
  const within = (middle: number, length: number) => Math.min(1 - length, Math.max(0, middle - length / 2))
  return {
    x: within(place.x + place.width / 2, width),
    y: within(place.y + Math.min(place.height, height) / 2, height),
    width,
    height,
  }
}
