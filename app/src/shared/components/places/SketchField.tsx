/*
 * Takes one picture of a place, saves it and lets marks be drawn on it. Adding and replacing share
 * one FileInput: a chosen file goes straight to `take`, or waits in `chosen` for a confirmation if
 * the sketch has marks. `take` hands over a new sketch only after the picture is saved, and
 * removal hands over undefined.
 */
import { ImagePlus, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import type { LocationSketch } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { useArmedAction } from '@/shared/hooks/ui/useArmedAction'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { showToast } from '@/shared/services/showToast'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { Button } from '../Button'
import { ConfirmDialog } from '../ConfirmDialog'
import { FileInput, pictureFiles } from '../FileInput'
import { OnDemand } from '../OnDemand'
import { Skeleton } from '../Skeleton'
import { largestPicture } from './sketchLook'

/**
 * Imported dynamically, so the code for drawing is loaded when a sketch is first shown and not
 * together with this field.
 */
const LocationSketchCapture = lazyWithRetry(() => import('./LocationSketchCapture'), {
  componentName: 'LocationSketchCapture',
})

interface SketchFieldProps {
  sketch: LocationSketch | undefined
  /**
   * Gets a whole sketch in place of the old one, or undefined to remove it. A change of marks
   * therefore has to spread the present sketch, or its image would be lost.
   */
  onChange: (sketch: LocationSketch | undefined) => void
}

/** A map or photo with the way in; it is printed on call sheets. */
export function SketchField({ sketch, onChange }: SketchFieldProps) {
  const { t, tPlural } = useTranslation()
  const explain = useFileFailure()
  const input = useRef<HTMLInputElement>(null)
  const [isBusy, setIsBusy] = useState(false)
  // A failure in compressing, saving or handing over ends in the toast, so callers may drop the
  // promise with `void`. If the picture can't be saved, the old sketch stays, because `onChange`
  // waits for saveImage.
  const take = async (file: File) => {
    setIsBusy(true)
    try {
      // Limits the longer side to 1000 pixels, so 4000 by 3000 becomes 1000 by 750. Marks are
      // placed in pixels of this saved picture, not of the chosen file.
      const picture = await compressImageToWebp(file, { maxEdge: largestPicture })
      // Marks start empty, since the old positions mean nothing on another picture.
      onChange({ image: await imageStorageService.saveImage(picture), annotations: [] })
    } catch {
      showToast({
        type: 'error',
        message: explain(
          t('places.sketch.failed', 'The picture was not saved. Try another file, or free some space.'),
        ),
      })
    }
    // Reached after success and failure alike, because the catch doesn't throw again; otherwise
    // the button would stay busy.
    setIsBusy(false)
  }
  // Opens the file dialog of the FileInput below, which is rendered with and without a picture.
  const choose = () => input.current?.click()
  // The file that waits for an answer; null means no dialog is open.
  const [chosen, setChosen] = useState<File | null>(null)
  // Zero without a sketch, so a first picture is taken without a question.
  const marks = sketch?.annotations.length ?? 0
  const removal = useArmedAction(() => onChange(undefined))
  const label = t('places.sketch.file', 'Picture of the place')
  return (
    <div className="whole grid gap-2 justify-items-start">
      {sketch?.image ? (
        <>
          <OnDemand label={label} fallback={<Skeleton height={320} />}>
            <LocationSketchCapture
              sketch={sketch}
              onChange={(annotations) => onChange({ ...sketch, annotations })}
              onReplace={choose}
            />
          </OnDemand>
          <Button
            data-edits
            variant={removal.isArmed ? 'danger' : 'quiet'}
            icon={Trash2}
            onClick={removal.press}
            onBlur={removal.disarm}
          >
            {removal.isArmed ? t('ui.delete.sure', 'Delete?') : t('places.sketch.remove', 'Remove sketch')}
          </Button>
        </>
      ) : (
        <Button data-edits icon={ImagePlus} busy={isBusy} onClick={choose}>
          {t('places.sketch.add', 'Add a map or photo to draw on')}
        </Button>
      )}
      <FileInput
        ref={input}
        label={label}
        accept={pictureFiles}
        onChoose={(file) => (marks ? setChosen(file) : void take(file))}
      />
      {chosen && (
        <ConfirmDialog
          isOpen
          isDestructive
          title={t('places.sketch.replaceTitle', 'Replace picture and marks?')}
          message={tPlural('places.sketch.replaceText', marks, {
            one: 'The pin or line on it goes, too: it would point to another place.',
            other: 'The {count} pins and lines on it go, too: they would point to other places.',
          })}
          confirmText={t('places.sketch.replaceBoth', 'Replace')}
          onConfirm={() => {
            // Closes the dialog before the slow work starts. `chosen` in this closure still holds
            // the file after the state is cleared.
            setChosen(null)
            void take(chosen)
          }}
          onCancel={() => setChosen(null)}
        />
      )}
    </div>
  )
}
