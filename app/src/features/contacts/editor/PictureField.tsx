import { ImageUp, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Face, FileInput, InlineErrorMessage, pictureFiles } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { reportError, reportWarn } from '@/shared/services/logger'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ImageCropper = lazyWithRetry(async () => ({
  default: (await import('@/shared/components/ImageCropper')).ImageCropper,
}))

const mostBytes = 5 * 1024 * 1024
const source = 'PictureField'

interface PictureFieldProps {
  name: string
  /** The colour behind the initials. */
  color: number
  photoUrl: string | null
  onChange: (photoUrl: string | null) => void
}

/** The picture of a contact: chosen, cut to a square and made small. */
export function PictureField({ name, color, photoUrl, onChange }: PictureFieldProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const [chosen, setChosen] = useState<Blob | null>(null)
  const [problem, setProblem] = useState('')

  const choose = async (file: File) => {
    setProblem('')
    if (file.size > mostBytes) {
      return setProblem(
        t('contacts.picture.tooLarge', 'The picture is larger than 5 MB. Choose a smaller one.'),
      )
    }
    try {
      // Phones may write HEIC, which the cropper can't show before it is converted.
      setChosen(await compressImageToWebp(file, { maxEdge: 1600 }))
    } catch (error) {
      reportWarn({ message: 'A picture could not be read', error, source })
      setProblem(
        t('contacts.picture.unreadable', '{name} can’t be read. Choose a JPG, PNG or HEIC.', {
          name: file.name,
        }),
      )
    }
  }
  const keep = async (picture: Blob) => {
    try {
      onChange(await imageStorageService.saveImage(picture))
    } catch (error) {
      reportError({ message: 'A picture could not be kept', error, source })
      throw error
    }
  }
  const label = t('contacts.picture.title', 'Picture')
  return (
    <div className="picture">
      <Face name={name} src={photoUrl} color={color} size="lg" />
      <div>
        <Button size="sm" icon={ImageUp} onClick={() => input.current?.click()}>
          {photoUrl
            ? t('contacts.picture.change', 'Change picture')
            : t('contacts.picture.add', 'Add picture')}
        </Button>
        {photoUrl && (
          <Button size="sm" variant="quiet" icon={Trash2} onClick={() => onChange(null)}>
            {t('contacts.picture.remove', 'Remove picture')}
          </Button>
        )}
        <InlineErrorMessage message={problem} />
        {chosen && (
          <DialogOnDemand onClose={() => setChosen(null)}>
            <ImageCropper image={chosen} isRound onCropped={keep} onClose={() => setChosen(null)} />
          </DialogOnDemand>
        )}
      </div>
      <FileInput ref={input} label={label} accept={pictureFiles} onChoose={(file) => void choose(file)} />
    </div>
  )
}
