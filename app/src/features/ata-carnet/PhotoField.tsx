import { ImagePlus, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { readImage } from '@/data/cloud-storage'
import { useTranslation } from '@/i18n'
import { Button, FileInput, IconButton, pictureFiles } from '@/shared/components'
import { HoldForm } from '@/shared/components/HoldForm'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { showToast } from '@/shared/services/showToast'
import './PhotoField.css'

interface PhotoFieldProps {
  /** The stored photo, or "". */
  reference: string
  onChange: (reference: string) => void
}

/** A photo by which customs know the thing again. */
export function PhotoField({ reference, onChange }: PhotoFieldProps) {
  const { t } = useTranslation()
  const explain = useFileFailure()
  const input = useRef<HTMLInputElement>(null)
  const [address, setAddress] = useState<string | null>(null)
  const [isBusy, setIsBusy] = useState(false)

  useEffect(() => {
    let url: string | null = null
    let isGone = false
    setAddress(null)
    if (reference) {
      void readImage(reference).then((image) => {
        if (!image || isGone) return
        url = URL.createObjectURL(image)
        setAddress(url)
      })
    }
    return () => {
      isGone = true
      if (url) URL.revokeObjectURL(url)
    }
  }, [reference])

  const take = async (file: File) => {
    setIsBusy(true)
    try {
      onChange(await imageStorageService.saveImage(await compressImageToWebp(file)))
    } catch {
      showToast({
        type: 'error',
        message: explain(
          t('carnet.photo.failed', 'The photo was not saved. Try another file, or free some space.'),
        ),
      })
    }
    setIsBusy(false)
  }
  return (
    <div className="carnet-photo whole">
      {address && <img src={address} alt={t('carnet.photo.alt', 'Photo of the item')} />}
      <Button data-edits icon={ImagePlus} busy={isBusy} onClick={() => input.current?.click()}>
        {reference ? t('carnet.photo.replace', 'Replace photo') : t('carnet.photo.add', 'Add photo')}
      </Button>
      {reference && (
        <IconButton
          data-edits
          icon={X}
          label={t('carnet.photo.remove', 'Remove photo')}
          onClick={() => onChange('')}
        />
      )}
      {isBusy && <HoldForm />}
      <FileInput
        ref={input}
        label={t('carnet.photo.file', 'Photo file')}
        accept={pictureFiles}
        onChoose={(file) => void take(file)}
      />
    </div>
  )
}
