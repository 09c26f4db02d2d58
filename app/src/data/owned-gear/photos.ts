import type { OwnedGearItem } from '@/data/records/ownedGear'

/** A photo, with what brings it to the cloud while it waits. */
export type GearPhoto = Pick<OwnedGearItem, 'photo_url' | 'pendingBlobKey' | 'pendingClientToken'>

type PartPhoto = NonNullable<OwnedGearItem['components']>[number]['photos'][number]

export const photoOfPart = ({ url, pendingBlobKey, pendingClientToken }: PartPhoto): GearPhoto => ({
  photo_url: url,
  pendingBlobKey,
  pendingClientToken,
})

/** The photos of an item, of its parts and of the work on it. */
export const photosOf = (item: OwnedGearItem): GearPhoto[] => [
  ...(item.photo_url ? [item] : []),
  ...(item.components ?? []).flatMap(({ photos = [] }) => photos.map(photoOfPart)),
  ...(item.work_photos ?? []).map(photoOfPart),
]

/** The item with another address for one of its photos, wherever that stands. */
export function withPhotoAddress(item: OwnedGearItem, old: string, photo: GearPhoto): OwnedGearItem {
  const { photo_url: address, ...waiting } = photo
  const inNewPlace = <Photo extends PartPhoto>(photos: readonly Photo[]): Photo[] =>
    photos.map((known) => (known.url === old ? { ...known, ...waiting, url: address ?? old } : known))
  const hasOld = ({ photos = [] }: { photos?: PartPhoto[] }) => photos.some(({ url }) => url === old)
  return {
    ...item,
    ...(item.photo_url === old && photo),
    ...(item.work_photos?.some(({ url }) => url === old) && { work_photos: inNewPlace(item.work_photos) }),
    ...(item.components?.some(hasOld) && {
      components: item.components.map((part) =>
        hasOld(part)
          ? {
              ...part,
              photos: inNewPlace(part.photos),
            }
          : part,
      ),
    }),
  }
}
