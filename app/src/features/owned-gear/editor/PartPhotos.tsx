import { Camera, ImageOff, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { forgetGearPhotos, keepGearPhoto } from '@/core/owned-gear/photos'
import { photoOfPart } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { FileInput, IconButton, InlineErrorMessage, pictureFiles } from '@/shared/components'
import { usePhotoProblem } from '@/shared/hooks/storage/usePhotoProblem'
import { usePictureAddress } from '@/shared/hooks/storage/usePictureAddress'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'

type Part = NonNullable<OwnedGearItem['components']>[number]
type Photo = Part['photos'][number]

const mostPhotos = 5

interface PartPhotosProps {
  part: Part
  onChange: (edit: (photos: readonly Photo[]) => Photo[]) => void
}

/** How a part looks: up to five small photos. */
export function PartPhotos({ part: { name, photos = [] }, onChange }: PartPhotosProps) {
  const { t } = useTranslation()
  const explain = usePhotoProblem()
  const input = useRef<HTMLInputElement>(null)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const add = async (file: File) => {
    setProblem('')
    setIsBusy(true)
    const kept = await keepGearPhoto(file)
    setIsBusy(false)
    if ('problem' in kept) return setProblem(explain(kept.problem, file.name))
    const photo = { id: generateId(), url: kept.reference, caption: null, uploaded_at: nowIso() }
    onChange((known) => [...known, photo].slice(0, mostPhotos))
  }
  const remove = (photo: Photo) => {
    onChange((known) => known.filter(({ id }) => id !== photo.id))
    const toast = showToast({
      message: t('ownedGear.photo.removed', 'Photo removed'),
      action: { label: t('common.undo', 'Undo'), onClick: () => onChange((known) => [...known, photo]) },
    })
    void whenToastLeaves(toast).then(() => forgetGearPhotos([photoOfPart(photo)]))
  }
  return (
    <>
      <IconButton
        icon={Camera}
        busy={isBusy}
        label={t('ownedGear.photo.ofPart', 'Add a photo of {name}', { name })}
        disabledReason={
          photos.length < mostPhotos
            ? undefined
            : t('ownedGear.photo.enough', 'A component has up to five photos.')
        }
        onClick={() => input.current?.click()}
      />
      {(photos.length > 0 || problem) && (
        <div className="part-photos">
          {photos.map((photo) => (
            <span key={photo.id}>
              <Tile key={photo.url} src={photo.url} />
              <button
                type="button"
                aria-label={t('ownedGear.photo.delete', 'Delete photo')}
                disabled={isBusy}
                onClick={() => remove(photo)}
              >
                <X />
              </button>
            </span>
          ))}
          <InlineErrorMessage message={problem} />
        </div>
      )}
      <FileInput
        ref={input}
        label={t('ownedGear.photo.part', 'Component photo')}
        accept={pictureFiles}
        onChoose={(file) => void add(file)}
      />
    </>
  )
}

function Tile({ src }: { src: string }) {
  const { t } = useTranslation()
  const { url } = usePictureAddress(src)
  return url ? (
    <img src={url} alt={t('ownedGear.photo.part', 'Component photo')} draggable={false} decoding="async" />
  ) : (
    <ImageOff />
  )
}
