import type { Ref } from 'react'

/** What phones and cameras write; HEIC is converted when it is taken in. */
export const pictureFiles = 'image/*,.heic,.heif'

interface FileInputProps {
  ref: Ref<HTMLInputElement>
  label: string
  accept: string
  multiple?: boolean
  onChoose: (file: File, all: File[]) => void
}

/** Unseen: whichever button or menu entry calls `click()` on it opens the choice of files. */
export const FileInput = ({ ref, label, onChoose, ...rest }: FileInputProps) => (
  <input
    {...rest}
    ref={ref}
    type="file"
    hidden
    aria-label={label}
    onChange={({ target }) => {
      const files = [...(target.files ?? [])]
      target.value = '' // An emptied field lets people choose the same file again.
      if (files[0]) onChoose(files[0], files)
    }}
  />
)
