/*
 * Turns a picked image into a stored picture and hands its reference to the caller, keeping the
 * upload state and the error message beside it.
 */
import { type ChangeEvent, useState } from 'react'
import { savePicture } from '@/core/preproduction'
import { useTranslation } from '@/i18n'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'

type PhotoSource = Blob | FileList | ChangeEvent<HTMLInputElement> | null | undefined

const fileOf = (source: PhotoSource): Blob | undefined => {
  if (!source || source instanceof Blob) return source ?? undefined
  // An input event is told apart by its target; otherwise the source is a file list. Either way
  // the first file counts, and an empty choice gives undefined.
  return 'target' in source ? (source.target.files?.[0] ?? undefined) : source[0]
}

/** Takes a photo of any kind that phones make, small enough to travel. */
export function useCharacterPhoto(onChange: (reference: string) => void) {
  const { t } = useTranslation()
  const explain = useFileFailure()
  const [isUploading, setIsUploading] = useState(false)
  const [error, setError] = useState('')
  return {
    isUploading,
    error,
    async handleFileSelect(source: PhotoSource) {
      const file = fileOf(source)
      if (!file) return
      // An earlier failure must not stay on show during a new attempt.
      setError('')
      setIsUploading(true)
      try {
        onChange(await savePicture(file, { maxEdge: 768, maxBytes: 400_000 }))
      } catch {
        setError(explain(t('cast.photo.failed', 'Could not process that image. Try another file.')))
      }
      // Reached after success and failure alike, so the form is not held forever.
      setIsUploading(false)
    },
    clearPhoto() {
      setError('')
      onChange('')
    },
  }
}
