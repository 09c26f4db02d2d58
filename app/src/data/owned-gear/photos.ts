import type { OwnedGearItem } from '@/data/records/ownedGear'

/** A photo, with what brings it to the cloud while it waits. */
export type GearPhoto = Pick<OwnedGearItem, 'photo_url' | 'pendingBlobKey' | 'pendingClientToken'>

type PartPhoto = NonNullable<OwnedGearItem['components']>[number]['photos'][number]

export const photoOfPart = ({ url, pendingBlobKey, pendingClientToken }: PartPhoto): GearPhoto => ({
  photo_url: url,
  pendingBlobKey,
  pendingClientToken,
})

/** The photos of an item and of its parts. */
export const photosOf = (item: OwnedGearItem): GearPhoto[] => [
  ...(item.photo_url ? [item] : []),
  ...(item.components ?? []).flatMap(({ photos = [] }) => photos.map(photoOfPart)),
]

/** The item with another address for one of its photos, wherever that stands. */
export function withPhotoAddress(item: OwnedGearItem, old: string, photo: GearPhoto): OwnedGearItem {
  const { photo_url: address, ...waiting } = photo
  const hasOld = ({ photos = [] }: { photos?: PartPhoto[] }) => photos.some(({ url }) => url === old)
  return {
    ...item,
    ...(item.photo_url === old && photo),
    ...(item.components?.some(hasOld) && {
      components: item.components.map((part) =>
        hasOld(part)
          ? {
              ...part,
              photos: part.photos.map((known) =>
                known.url === old ? { ...known, ...waiting, url: address ?? old } : known,
              ),
            }
          : part,
      ),
    }),
  }
}
