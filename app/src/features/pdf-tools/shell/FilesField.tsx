/*
 * Lists additional files and lets them be removed or extended. It keeps no state: each change
 * passes a new array to onChange. Removal goes by position, so only the pressed row disappears,
 * and added files go to the end, except File objects that are already in the list.
 */
import { X } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { FileUploader, IconButton } from '@/shared/components'

interface FilesFieldProps {
  label: string
  files: readonly File[]
  onChange: (files: readonly File[]) => void
}

/** Further files that go with the one on the page. */
export function FilesField({ label, files, onChange }: FilesFieldProps) {
  const { t } = useTranslation()
  return (
    <div>
      {files.map((file, place) => (
        <div key={`${file.name} ${file.lastModified} ${file.size}`} className="line">
          <span className="grow clip">{file.name}</span>
          <IconButton
            icon={X}
            label={t('pdfTools.removeFile', 'Remove {name}', { name: file.name })}
            onClick={() => onChange(files.filter((_, index) => index !== place))}
          />
        </div>
      ))}
      <FileUploader
        multiple
        label={label}
        onFiles={(more) => onChange([...files, ...more.filter((file) => !files.includes(file))])}
      />
    </div>
  )
}
