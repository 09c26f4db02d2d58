/** A place in degrees, north and east positive. */
export interface Coordinates {
  lat: number
  lng: number
}

const pairOf = (degrees: string, between: string) =>
  new RegExp(`(?<![\\d.])(-?${degrees})\\s*(?:${between})\\s*(-?${degrees})(?![\\d.])`, 'i')

/** "52.52, 13.405", and in German "52,52; 13,405". Whole numbers are no point among words: "Flat 2, 14 Baker Street". */
const pairs = [
  pairOf(String.raw`\d{1,3}\.\d+`, String.raw`,|;|%2C|\s`),
  pairOf(String.raw`\d{1,3},\d{2,}`, String.raw`[,;]\s|;|\s`),
  /^\s*(-?\d{1,3}(?:\.\d+)?)\s*[,;\s]\s*(-?\d{1,3}(?:\.\d+)?)\s*$/,
]

/** 53°33'04.0"N, as maps and compasses write it; "O" is the German east. */
const angle =
  /(\d{1,3}(?:[.,]\d+)?)\s*°\s*(?:(\d{1,2})\s*['′’]\s*)?(?:(\d{1,2}(?:[.,]\d+)?)\s*["″”]\s*)?([NSEOW])/gi

const numberOf = (text = '0') => Number(text.replace(',', '.'))

function readAngles(text: string): number[] {
  return [...text.matchAll(angle)].map(([, whole, minutes, seconds, side = '']) => {
    const value = numberOf(whole) + numberOf(minutes) / 60 + numberOf(seconds) / 3600
    return /[sw]/i.test(side) ? -value : value
  })
}

/** Finds the first pair in what people paste: "52.52, 13.405", or a link of a map. Null where there is none. */
export function parseCoordinates(text: string | null | undefined): Coordinates | null {
  const angles = readAngles(text ?? '')
  const found = pairs.map((pair) => pair.exec(text ?? '')).find(Boolean)
  const [lat = Number.NaN, lng = Number.NaN] =
    angles.length > 1 ? angles : (found?.slice(1, 3).map(numberOf) ?? [])
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? { lat, lng } : null
}

/** A place as text, to about a metre. */
export const coordinatesText = ({ lat, lng }: Coordinates) => `${+lat.toFixed(5)}, ${+lng.toFixed(5)}`
