// Workers that pack backups need this too: it asks neither page nor server.

export const gearPictureBucket = 'gear-pictures'
export const contactPictureBucket = 'contact-pictures'

/**
 * Below the backend's address photos of own gear are <owner>/<item>/<photo>, scans of signed contracts the same with their
 * contract, and photos of contacts <owner>/<photo>.
 */
const place =
  /\/(?:(?:gear-pictures|contract-uploads)\/[^/"\\]+|contact-pictures)\/[^/"\\]+\/([\w-]+\.\w+)(?=$|["?])/

/** Where such a file lies on the device: it keeps its name in the cloud. Else null. */
export function localPicture(address: string): string | null {
  const name = place.exec(address)?.[1]
  return name ? `{OPFS}:images/${name}` : null
}
