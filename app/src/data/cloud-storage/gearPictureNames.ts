// Workers that pack backups need this too: it asks neither page nor server.

export const gearPictureBucket = 'gear-pictures'

/** Below the backend's address a photo of own gear is <owner>/<item>/<photo>. */
const place = /\/gear-pictures\/[^/"\\]+\/[^/"\\]+\/([\w-]+\.\w+)(?=$|["?])/

/** Where a photo of own gear lies on the device: it keeps its name in the cloud. Null for any other address. */
export function localGearPicture(address: string): string | null {
  const name = place.exec(address)?.[1]
  return name ? `{OPFS}:images/${name}` : null
}
