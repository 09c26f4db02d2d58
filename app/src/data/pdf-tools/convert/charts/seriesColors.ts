import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'

const usualColors = ['#4472C4', '#ED7D31', '#A5A5A5', '#FFC000', '#5B9BD5', '#70AD47']

const partsOf = (color: string) =>
  [1, 3, 5].map((place) => Number.parseInt(color.slice(place, place + 2), 16))

/** Makes a colour darker or lighter: -1 gives black, 1 gives white. */
function shade(color: string, by: number): string {
  const mixed = partsOf(color).map((part) => Math.round(by < 0 ? part * (1 + by) : part + (255 - part) * by))
  return `#${mixed.map((part) => part.toString(16).padStart(2, '0')).join('')}`
}

export const isDark = (color: string): boolean => {
  const [red = 0, green = 0, blue = 0] = partsOf(color)
  return red * 0.3 + green * 0.6 + blue * 0.1 < 140
}

/** The colour of a series or slice by its place among `count`. */
export type SeriesColors = (place: number, count: number) => string

/**
 * A chart's style is a number. Each eighth one has the colours of the theme, the one before it is grey, and the others
 * are shades of a single colour.
 */
export function findSeriesColors(root: XmlElement, theme: ReadonlyMap<string, string>): SeriesColors {
  const said = childOf(root, 'style') ?? elementsNamed('style', root)[0]
  const kind = ((Number(said?.attributes.val ?? 2) % 100) + 7) % 8
  const accent = (place: number) => {
    const own = `#${theme.get(`accent${(place % 6) + 1}`) ?? ''}`
    const usual = usualColors[place % 6] ?? '#4472C4'
    // A white bar on white paper says nothing.
    return /^#[\da-f]{6}$/i.test(own) && Math.min(...partsOf(own)) < 225 ? own : usual
  }
  if (kind === 1) return accent
  const base = kind > 1 ? accent(kind - 2) : '#808080'
  return (place, count) => (count < 2 ? base : shade(base, (place / (count - 1)) * 1.1 - 0.45))
}
