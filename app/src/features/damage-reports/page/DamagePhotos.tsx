import { Camera, ImageOff, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { editDamageReport } from '@/core/damage-reports'
import { addDamagePhotos, forgetDamagePhoto } from '@/core/damage-reports/photos'
import { mostPhotos } from '@/data/damage-reports'
import type { DamageReportPhoto } from '@/data/records/damageReports'
import { useTranslation } from '@/i18n'
import { Button, Dialog, FileInput, InlineErrorMessage, pictureFiles } from '@/shared/components'
import { usePhotoProblem } from '@/shared/hooks/storage/usePhotoProblem'
import { usePictureAddress } from '@/shared/hooks/storage/usePictureAddress'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import type { DamageReportModel } from './useDamageReport'

/** What the insurer wants to see. Photos are kept at once, also without a network. */
export function DamagePhotos({ model }: { model: DamageReportModel }) {
  const { t } = useTranslation()
  const explain = usePhotoProblem()
  const { report, canEdit, ensure } = model
  const { id, photos = [] } = report
  const input = useRef<HTMLInputElement>(null)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const [open, setOpen] = useState<DamageReportPhoto | null>(null)
  const room = mostPhotos - photos.length
  const tooMany = t('damageReports.photo.enough', 'A report has up to ten photos.')

  const add = async (files: readonly File[]) => {
    setIsBusy(true)
    ensure()
    const problems = await addDamagePhotos(id, files.slice(0, room))
    setProblem(
      [
        ...problems.map(({ name, problem }) => explain(problem, name)),
        ...(files.length > room ? [tooMany] : []),
      ].join(' '),
    )
    setIsBusy(false)
  }
  const remove = (photo: DamageReportPhoto) => {
    const place = photos.indexOf(photo)
    setOpen(null)
    editDamageReport(id, (now) => ({ photos: now.photos?.filter((known) => known.id !== photo.id) }))
    const toast = showToast({
      message: t('damageReports.photo.removed', 'Photo removed'),
      action: {
        label: t('common.undo', 'Undo'),
        onClick: () =>
          editDamageReport(id, (now) => ({ photos: (now.photos ?? []).toSpliced(place, 0, photo) })),
      },
    })
    void whenToastLeaves(toast).then(() => forgetDamagePhoto(id, photo))
  }
  const alt = (photo: DamageReportPhoto) =>
    t('damageReports.photo.number', 'Photo {number}', { number: photos.indexOf(photo) + 1 })
  return (
    <section className="ui-card photos">
      <div className="line">
        <h2 className="grow">{t('damageReports.field.photos', 'Photos')}</h2>
        {photos.length > 0 && (
          <small className="muted">
            {t('checklists.count', '{done} of {total}', { done: photos.length, total: mostPhotos })}
          </small>
        )}
      </div>
      {photos.length > 0 && (
        <ul>
          {photos.map((photo) => (
            <li key={photo.id}>
              <button type="button" aria-label={alt(photo)} onClick={() => setOpen(photo)}>
                <Picture src={photo.path} alt="" />
              </button>
            </li>
          ))}
        </ul>
      )}
      {canEdit && (
        <Button
          icon={Camera}
          busy={isBusy}
          disabledReason={room > 0 ? undefined : tooMany}
          onClick={() => input.current?.click()}
        >
          {t('damageReports.photo.add', 'Add photos')}
        </Button>
      )}
      <InlineErrorMessage message={problem} />
      <FileInput
        ref={input}
        multiple
        label={t('damageReports.photo.add', 'Add photos')}
        accept={pictureFiles}
        onChoose={(_, files) => void add(files)}
      />
      {open && (
        <Dialog
          isOpen
          width={960}
          title={alt(open)}
          onClose={() => setOpen(null)}
          actions={
            <>
              {canEdit && (
                <Button data-careful icon={Trash2} onClick={() => remove(open)}>
                  {t('damageReports.photo.remove', 'Remove photo')}
                </Button>
              )}
              <Button onClick={() => setOpen(null)}>{t('ui.close', 'Close')}</Button>
            </>
          }
        >
          <div className="damage-photo">
            <Picture src={open.path} alt={alt(open)} />
          </div>
        </Dialog>
      )}
    </section>
  )
}

function Picture({ src, alt }: { src: string; alt: string }) {
  const { url } = usePictureAddress(src)
  return url ? (
    <img src={url} alt={alt} draggable={false} decoding="async" />
  ) : (
    <ImageOff aria-hidden="true" />
  )
}
