/** A place in degrees, north and east positive. */
export interface Coordinates {
  lat: number
  lng: number
}

const degrees = '(-?\\d{1,3}(?:\\.\\d+)?)'
const pair = new RegExp(`(?<![\\d.])${degrees}\\s*(?:,|;|%2C|\\s)\\s*${degrees}(?![\\d.])`, 'i')

/** Finds the first pair in what people paste: "52.52, 13.405", or a link of a map. Null where there is none. */
export function parseCoordinates(text: string | null | undefined): Coordinates | null {
  const match = pair.exec(text ?? '')
  const lat = Number(match?.[1])
  const lng = Number(match?.[2])
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? { lat, lng } : null
}

/** A place as text, to about a metre. */
export const coordinatesText = ({ lat, lng }: Coordinates) => `${+lat.toFixed(5)}, ${+lng.toFixed(5)}`
