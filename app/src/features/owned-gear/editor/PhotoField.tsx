import { Camera, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { forgetGearPhotos, keepGearPhoto, sendGearPhotos, setGearPhoto } from '@/core/owned-gear/photos'
import { getRecord } from '@/core/records'
import type { GearPhoto } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, FileInput, InlineErrorMessage, pictureFiles } from '@/shared/components'
import { HoldForm } from '@/shared/components/HoldForm'
import { StoredPicture } from '@/shared/components/StoredPicture'
import { usePhotoProblem } from '@/shared/hooks/storage/usePhotoProblem'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import type { GearFormPart } from './gearForm'

/** The photo of an item. It is kept at once; a replaced one goes when its toast has gone. */
export function PhotoField({ item, set }: GearFormPart) {
  const { t } = useTranslation()
  const explain = usePhotoProblem()
  const input = useRef<HTMLInputElement>(null)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const { id, photo_url } = item

  const put = (photo: GearPhoto) => {
    // A new item has no record yet: its photo is saved with it.
    if (!id) return set(photo)
    const before = setGearPhoto(id, photo)
    if (!before.photo_url) return void sendGearPhotos()
    const toast = showToast({
      message: photo.photo_url
        ? t('ownedGear.photo.replaced', 'Photo replaced')
        : t('ownedGear.photo.removed', 'Photo removed'),
      action: { label: t('common.undo', 'Undo'), onClick: () => void setGearPhoto(id, before) },
    })
    void whenToastLeaves(toast)
      .then(() => {
        const isTakenBack = getRecord(ownedGear, id)?.photo_url === before.photo_url
        return forgetGearPhotos([isTakenBack ? photo : before])
      })
      .then(sendGearPhotos)
  }
  const choose = async (file: File) => {
    setProblem('')
    setIsBusy(true)
    const kept = await keepGearPhoto(file)
    setIsBusy(false)
    if ('reference' in kept) return put({ photo_url: kept.reference })
    setProblem(explain(kept.problem, file.name))
  }
  return (
    <div className="photo">
      {photo_url && <StoredPicture src={photo_url} alt={t('ownedGear.photo.alt', 'Photo')} />}
      <div className="actions">
        <Button size="sm" icon={Camera} busy={isBusy} onClick={() => input.current?.click()}>
          {photo_url ? t('ownedGear.photo.replace', 'Replace photo') : t('ownedGear.photo.add', 'Add photo')}
        </Button>
        {photo_url && (
          <Button size="sm" variant="quiet" icon={Trash2} onClick={() => put({ photo_url: null })}>
            {t('ownedGear.photo.remove', 'Remove photo')}
          </Button>
        )}
      </div>
      <InlineErrorMessage message={problem} />
      {isBusy && <HoldForm />}
      <FileInput
        ref={input}
        label={t('ownedGear.photo.alt', 'Photo')}
        accept={pictureFiles}
        onChoose={(file) => void choose(file)}
      />
    </div>
  )
}
