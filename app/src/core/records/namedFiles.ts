import { localPicture } from '@/data/cloud-storage/pictureNames'

/** Finds names of files on the device, as records have them. The oldest ones lack the folder of pictures. */
const reference = /\{OPFS\}:([^"\\]+)/g
/** Photos of gear and contacts, and scans of contracts, have an address of the cloud, and on the device their name there. */
const address = /"(https?:[^"\\]*\/(?:gear-pictures|contact-pictures|contract-uploads)\/[^"\\]+)"/g

/** Records never change, so each is searched once. */
const known = new WeakMap<object, readonly string[]>()

const picturesIn = (text: string) => [...text.matchAll(address)].map(([, url = '']) => url)

function findFiles(text: string): string[] {
  const inCloud = picturesIn(text).map((url) => localPicture(url) ?? '')
  return [...`${text}${inCloud.map((local) => `"${local}"`).join('')}`.matchAll(reference)].map(
    ([, path = '']) => (path.includes('/') ? path : `images/${path}`),
  )
}

/** The private files that a record names, by their paths. */
export function filesNamedIn(record: object): readonly string[] {
  const found = known.get(record) ?? findFiles(JSON.stringify(record))
  known.set(record, found)
  return found
}

/** The addresses of its photos in the cloud. */
export const picturesNamedIn = (record: object): readonly string[] => picturesIn(JSON.stringify(record))
