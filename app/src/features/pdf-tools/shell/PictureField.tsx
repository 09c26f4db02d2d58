/*
 * Offers an uploader for one picture and passes on either the PNG as it came or a newly encoded
 * JPEG. The picture itself belongs to the parent, which gets it through `onChange` and hands it
 * back as `picture`; the failure flag is the only state kept here.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { FileUploader, pictureFiles } from '@/shared/components'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { reportWarn } from '@/shared/services/logger'

interface PictureFieldProps {
  label: string
  picture: File | null
  onChange: (picture: File) => void
}

/** Takes any picture; PDFs hold only JPEG and PNG. */
export function PictureField({ label, picture, onChange }: PictureFieldProps) {
  const { t } = useTranslation()
  const [hasFailed, setHasFailed] = useState(false)
  const choose = async (file: File) => {
    setHasFailed(false)
    try {
      // Photos are drawn anew too: PDFs ignore how a phone was held.
      const fits = file.type === 'image/png'
      // JPEGs are encoded again like every type but PNG, and the file keeps its name. When the
      // conversion throws, `onChange` isn't reached, so the parent still has its earlier picture.
      onChange(fits ? file : new File([await convertToJpeg(file)], file.name, { type: 'image/jpeg' }))
    } catch (error) {
      reportWarn({ message: 'A picture for a PDF could not be read', error, source: 'PictureField' })
      setHasFailed(true)
    }
  }
  return (
    <FileUploader
      accept={pictureFiles}
      label={picture?.name ?? label}
      hint={
        hasFailed ? t('pdfTools.pictureFailed', 'This picture can’t be read. Choose another one.') : undefined
      }
      onFiles={([first]) => first && void choose(first)}
    />
  )
}
