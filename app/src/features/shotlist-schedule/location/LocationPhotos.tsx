/*
 * Shows the photos of a place, adds new ones from files, and edits or removes them. Files are
 * saved in the background, and each finished one is appended through onChange at once, so pictures
 * appear before the whole batch is done. Changes are passed as functions of the current list
 * rather than as finished lists, since captions or other photos may change while a save is under
 * way. A counter drives the progress text, and Cancel aborts the running batch.
 */
import { ImagePlus, X } from 'lucide-react'
import { use, useRef, useState } from 'react'
import { savePictures } from '@/core/preproduction'
import type { LocationPhoto } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { Button, IconButton, pictureFiles } from '@/shared/components'
import { PhotoTile } from '@/shared/components/GearPhotos'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'

/** Photos take a while to save: the list may be another one by then. */
export type ChangePhotos = (
  change: (photos: readonly LocationPhoto[]) => LocationPhoto[],
  gesture?: string,
) => void

interface LocationPhotosProps {
  photos: readonly LocationPhoto[] | undefined
  onChange: ChangePhotos
}

/** How many photos are shown at first: a recce may bring 200, and the fields of the place follow below. */
const fewPhotos = 6

/** Photos of a place, with a word to each. A phone's camera opens at the first press. */
export function LocationPhotos({ photos = [], onChange }: LocationPhotosProps) {
  const { t, tPlural } = useTranslation()
  const explain = useFileFailure()
  const isReadOnly = use(ReadOnly)
  const [left, setLeft] = useState(0)
  const [showsAll, setShowsAll] = useState(false)
  // Held in a ref because Cancel has to reach the controller of the running batch, while replacing
  // it needs no new render.
  const saving = useRef<AbortController>(null)
  // Saves one batch. Photos that were appended before a cancel or a failure stay in the list, as
  // nothing here takes them back.
  const take = async (files: File[]) => {
    const controller = new AbortController()
    saving.current = controller
    // One id for the whole batch, passed along with each appended photo to mark these changes as
    // belonging together.
    const gesture = generateId()
    setLeft(files.length)
    const failed = await savePictures(
      files,
      (url) => {
        // Appends to the list as it is at this moment. Using the photos from the render in which
        // the batch began would drop whatever was added, removed or captioned since then.
        onChange((all) => [...all, { id: generateId(), url }], gesture)
        setLeft((count) => count - 1)
      },
      { signal: controller.signal },
    )
    // The counter drops just for pictures that arrive. With three files and one failure it goes
    // from 3 to 1, and without this reset the progress text would stay and the file input would
    // not come back.
    setLeft(0)
    if (failed) {
      showToast({
        type: 'error',
        message: explain(
          tPlural('preproduction.frames.failed', failed, {
            one: 'A picture was not saved. Try another file, or free some space.',
            other: '{count} pictures were not saved. Try other files, or free some space.',
          }),
        ),
      })
    }
  }
  // Seven photos are all shown, since a button that hides a single one saves no room. With eight,
  // six are shown and the button offers all eight.
  const shown = showsAll || photos.length <= fewPhotos + 1 ? photos : photos.slice(0, fewPhotos)
  return (
    <ul className="location-photos">
      {shown.map((photo) => (
        <li key={photo.id}>
          <PhotoTile
            key={photo.url}
            src={photo.url}
            alt={photo.caption || t('locations.photos.alt', 'Photo of the place')}
          />
          <input
            key={photo.caption}
            aria-label={t('locations.photos.caption', 'Caption')}
            placeholder={t('locations.photos.caption', 'Caption')}
            readOnly={isReadOnly}
            defaultValue={photo.caption ?? ''}
            onBlur={({ target: { value: caption } }) => {
              // Leaving the field unchanged writes nothing, and a missing caption counts as an
              // empty one. The input keeps its own text until then; its key is the caption, so a
              // caption changed elsewhere mounts it anew with that text.
              if (caption !== (photo.caption ?? ''))
                onChange((all) => all.map((other) => (other.id === photo.id ? { ...other, caption } : other)))
            }}
          />
          <IconButton
            data-edits
            icon={X}
            size="sm"
            label={t('locations.photos.remove', 'Remove photo')}
            onClick={() =>
              stepWithUndo(t('locations.photos.removed', 'Photo removed'), () =>
                onChange((all) => all.filter(({ id }) => id !== photo.id)),
              )
            }
          />
        </li>
      ))}
      {shown.length < photos.length && (
        <li className="more">
          <Button variant="quiet" onClick={() => setShowsAll(true)}>
            {t('locations.photos.all', 'Show all {count}', { count: photos.length })}
          </Button>
        </li>
      )}
      <li data-edits className="add">
        {left ? (
          <p role="status">
            {t('locations.photos.left', 'Saving, {count} to go', { count: left })}
            <Button size="sm" onClick={() => saving.current?.abort()}>
              {t('ui.cancel', 'Cancel')}
            </Button>
          </p>
        ) : (
          <label>
            <ImagePlus />
            {t('locations.photos.add', 'Add photos')}
            <input
              type="file"
              className="sr-only"
              multiple
              accept={pictureFiles}
              onChange={({ target }) => {
                // Copies the files into an array before the input is cleared, because clearing it
                // empties the selection.
                void take([...(target.files ?? [])])
                // Without this, choosing the same file again would raise no change event, for
                // instance after a failed save.
                target.value = ''
              }}
            />
          </label>
        )}
      </li>
    </ul>
  )
}
