// Workers that pack backups need this too: it asks neither page nor server.

export const gearPictureBucket = 'gear-pictures'
export const contactPictureBucket = 'contact-pictures'

/** Below the backend's address photos of own gear are <owner>/<item>/<photo>, those of contacts <owner>/<photo>. */
const place = /\/(?:gear-pictures\/[^/"\\]+|contact-pictures)\/[^/"\\]+\/([\w-]+\.\w+)(?=$|["?])/

/** Where a photo of own gear or of a contact lies on the device: it keeps its name in the cloud. Else null. */
export function localPicture(address: string): string | null {
  const name = place.exec(address)?.[1]
  return name ? `{OPFS}:images/${name}` : null
}
