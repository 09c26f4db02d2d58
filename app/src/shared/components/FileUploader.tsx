import { CloudUpload, Plus } from 'lucide-react'
import { type DragEvent, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { classNames } from '@/shared/utils/classNames'
import { acceptsFile } from '@/shared/utils/io/acceptsFile'
import { Button } from './Button'
import { FileInput } from './FileInput'
import { InlineErrorMessage } from './InlineErrorMessage'
import './FileUploader.css'

interface FileUploaderProps {
  /** Types of files, written as for a file input: ".pdf,image/*". */
  accept?: string
  multiple?: boolean
  /** Called with the files of these types, and with no others. */
  onFiles: (files: File[]) => void
  /** What belongs here, such as "Drop PDFs here". */
  label?: string
  /** A fact below the label, such as the largest size. */
  hint?: string
  disabled?: boolean
}

/** Takes files by dropping them or from the system's picker. */
export function FileUploader({
  accept = '',
  multiple = false,
  onFiles,
  label,
  hint,
  disabled = false,
}: FileUploaderProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const [isOver, setIsOver] = useState(false)
  const [refused, setRefused] = useState<string[]>([])

  const chooseLabel = multiple
    ? t('ui.upload.chooseFiles', 'Choose files')
    : t('ui.upload.chooseFile', 'Choose file')

  const refusal = (names: readonly string[]) =>
    t('ui.upload.refused', '{names} can’t be used here. Choose another file.', { names: names.join(', ') })
  const take = (list: Iterable<File>) => {
    const files = [...list].slice(0, multiple ? undefined : 1)
    const accepted = files.filter((file) => acceptsFile(file, accept))
    const others = files.filter((file) => !accepted.includes(file)).map((file) => file.name)
    // Once files were taken this place is often gone, and a message in it too: a toast stays.
    if (accepted.length && others.length)
      showToast({ type: 'warning', message: refusal(others), duration: 8000 })
    setRefused(accepted.length ? [] : others)
    if (accepted.length) onFiles(accepted)
  }
  const handleDrag = (event: DragEvent) => {
    event.preventDefault()
    setIsOver(!disabled)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: dropping is an extra; the button does the same
    <div
      data-edits
      className={classNames('ui-drop', isOver && 'is-over', disabled && 'is-disabled')}
      onDragEnter={handleDrag}
      onDragOver={handleDrag}
      onDragLeave={(event) => {
        if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setIsOver(false)
      }}
      onDrop={(event) => {
        event.preventDefault()
        setIsOver(false)
        if (!disabled) take(event.dataTransfer.files)
      }}
    >
      <CloudUpload />
      <b>
        {label ??
          (multiple ? t('ui.upload.files', 'Drop files here') : t('ui.upload.file', 'Drop a file here'))}
      </b>
      {hint && <span className="muted">{hint}</span>}
      <Button icon={Plus} disabled={disabled} onClick={() => input.current?.click()}>
        {chooseLabel}
      </Button>
      <FileInput
        ref={input}
        label={chooseLabel}
        accept={accept}
        multiple={multiple}
        onChoose={(_first, all) => take(all)}
      />
      <InlineErrorMessage message={refused.length > 0 && refusal(refused)} />
    </div>
  )
}
