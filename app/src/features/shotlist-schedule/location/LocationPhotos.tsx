import { ImagePlus, X } from 'lucide-react'
import { useState } from 'react'
import { savePicture } from '@/core/preproduction'
import type { LocationPhoto, ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { Avatar, IconButton } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'

interface LocationPhotosProps {
  location: ShootLocation
  onChange: (photos: LocationPhoto[]) => void
}

/** Photos of a place, with a word to each. A phone's camera opens at the first press. */
export function LocationPhotos({ location, onChange }: LocationPhotosProps) {
  const { t } = useTranslation()
  const photos = location.photos ?? []
  const [left, setLeft] = useState(0)
  const take = async (files: File[]) => {
    setLeft(files.length)
    const added: LocationPhoto[] = []
    const failed: string[] = []
    for (const file of files) {
      try {
        added.push({ id: generateId(), url: await savePicture(file) })
      } catch {
        failed.push(file.name)
      }
      setLeft((count) => count - 1)
    }
    if (added.length) onChange([...photos, ...added])
    if (failed.length)
      showToast({
        type: 'error',
        message: t('locations.photos.failed', 'Not saved: {names}. Try other files, or free some space.', {
          names: failed.join(', '),
        }),
      })
  }
  return (
    <ul className="location-photos">
      {photos.map((photo) => (
        <li key={photo.id}>
          <Avatar src={photo.url} alt={photo.caption || t('locations.photos.alt', 'Photo of the place')} />
          <input
            aria-label={t('locations.photos.caption', 'Caption')}
            placeholder={t('locations.photos.caption', 'Caption')}
            defaultValue={photo.caption ?? ''}
            onBlur={({ target }) => {
              if (target.value !== (photo.caption ?? ''))
                onChange(
                  photos.map((other) => (other === photo ? { ...photo, caption: target.value } : other)),
                )
            }}
          />
          <IconButton
            icon={X}
            size="sm"
            label={t('locations.photos.remove', 'Remove photo')}
            onClick={() => onChange(photos.filter((other) => other !== photo))}
          />
        </li>
      ))}
      <li className="add">
        <label>
          <ImagePlus />
          {left
            ? t('locations.photos.left', 'Saving, {count} to go', { count: left })
            : t('locations.photos.add', 'Add photos')}
          <input
            type="file"
            className="sr-only"
            multiple
            accept="image/*,.heic,.heif"
            disabled={left > 0}
            onChange={({ target }) => {
              void take([...(target.files ?? [])])
              target.value = ''
            }}
          />
        </label>
      </li>
    </ul>
  )
}
