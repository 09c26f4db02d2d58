/*
 * Takes an image file, checks that it can be shown, and opens the aligner on it. The chosen photo
 * stays in local state until it is aligned; only the aligned scan goes to `onChange`, and null
 * goes there when the scan is removed. Cancelling the aligner therefore leaves an earlier scan as
 * it was.
 */
import { ScanLine, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import type { SheetDiagram } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Button, InlineErrorMessage } from '@/shared/components'
import { FileInput } from '@/shared/components/FileInput'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { canShowImage } from '@/shared/utils/signatureImage'
import { ScanAligner } from './ScanAligner'

interface ScanPickerProps {
  diagram: SheetDiagram
  scan: string | null
  onChange: (scan: string | null) => void
}

/** Lays the scan of a paper sheet over the drawing, or takes it away. */
export function ScanPicker({ diagram, scan, onChange }: ScanPickerProps) {
  const { t } = useTranslation()
  const picker = useRef<HTMLInputElement>(null)
  // Also says whether the aligner is open: an empty text means closed.
  const [photo, setPhoto] = useState('')
  const [problem, setProblem] = useState('')
  const choose = async (file: File) => {
    setProblem('')
    // `accept` on the input only guides the file dialog, so the type is checked here too.
    if (!file.type.startsWith('image/')) {
      return setProblem(
        t('scratchSheet.scan.notImage', 'Please upload an image (JPEG or PNG). PDFs are not supported.'),
      )
    }
    // A failed read becomes an empty text and so ends in the same message as an image that the
    // browser cannot show.
    const read = await readBlobAsDataUrl(file).catch(() => '')
    if (read && (await canShowImage(read))) setPhoto(read)
    else setProblem(t('scratchSheet.scan.unreadable', 'Could not read that file. Please try another image.'))
  }
  return (
    <>
      <Button size="sm" icon={ScanLine} onClick={() => picker.current?.click()}>
        {t('scratchSheet.scan.choose', 'Add scanned sheet')}
      </Button>
      {scan && (
        <Button size="sm" icon={Trash2} onClick={() => onChange(null)}>
          {t('scratchSheet.scan.remove', 'Remove scan')}
        </Button>
      )}
      <FileInput
        ref={picker}
        label={t('scratchSheet.scan.choose', 'Add scanned sheet')}
        accept="image/*"
        onChoose={(file) => void choose(file)}
      />
      <InlineErrorMessage message={problem} />
      {photo && (
        <ScanAligner
          photo={photo}
          diagram={diagram}
          onAlign={(aligned) => {
            onChange(aligned)
            setPhoto('')
          }}
          onClose={() => setPhoto('')}
        />
      )}
    </>
  )
}
