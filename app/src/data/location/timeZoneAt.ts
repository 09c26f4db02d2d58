import type { Coordinates } from './coordinates'

/** The zone in which a place keeps its clocks ("Europe/Berlin"), found without a network. */
export async function timeZoneAt({ lat, lng }: Coordinates): Promise<string> {
  const { default: lookUp } = await import('@photostructure/tz-lookup')
  return lookUp(lat, lng)
}
