/*
 * Keeps the signed papers of a note: lists them, opens them, and takes new ones from the scanner
 * or from a file. Both ways in meet in take, which stores the file and shows what went wrong.
 * Removing is done in two steps, so that it can be undone as long as the toast stands. The list
 * itself comes from the caller and is not held here.
 */
import { FileText, ScanLine, Upload, X } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import {
  addNoteScan,
  forgetNoteScan,
  putNoteScan,
  removeNoteScan,
  type ScanProblem,
} from '@/core/rental/scans'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import type { NoteRef } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, FileInput, IconButton, InlineErrorMessage } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { sayMissingFile } from '@/shared/components/documents/sayMissingFile'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { readPrivateFile } from '@/shared/services/privateFiles'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

/** The scanner loads once somebody scans: nobody else needs it. */
const PaperScanner = lazyWithRetry(async () => ({
  default: (await import('@/shared/components/scanner')).PaperScanner,
}))

interface NoteScansProps {
  rentalId: string
  noteRef: NoteRef
  /**
   * Undefined for a note that never had a scan; it is then treated as an empty list.
   */
  scans: readonly ProjectDocument[] | undefined
  /**
   * Hides the buttons that remove a scan. Adding stays possible, because paper is often signed
   * after the note was closed.
   */
  isClosed: boolean
  /** Makes the paper to sign. */
  children?: ReactNode
}

/** What was signed on paper: it stands behind the note. A closed one takes more, and gives none away. */
export function NoteScans({ rentalId, noteRef, scans = [], isClosed, children }: NoteScansProps) {
  const { t } = useTranslation()
  const explain = useFileFailure()
  // The file input is opened by the visible button, which needs a handle on it to pass on the
  // click.
  const input = useRef<HTMLInputElement>(null)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<ScanProblem | null>(null)
  // The scanner is mounted only while this is true, and that is also when its code is fetched for
  // the first time.
  const [isScanning, setIsScanning] = useState(false)
  const add = t('handover.signedPaper.add', 'Add signed paper')
  const title = t('handover.signedPaper.name', 'Signed paper')
  const take = async (file: File) => {
    // While a file is stored, neither button takes another one.
    setIsBusy(true)
    // The result is the kind of problem, or null if all went well. Null also clears the message of
    // an earlier try.
    setProblem(await addNoteScan(rentalId, noteRef, file))
    setIsBusy(false)
  }
  const open = async ({ file_path = '', file_name, refusal }: ProjectDocument) => {
    // Stored paths carry a prefix that the reader does not want: "{OPFS}:scans/a.pdf" becomes
    // "scans/a.pdf". A failed read counts like a missing file, so both end in the same message.
    const file = await readPrivateFile(file_path.replace('{OPFS}:', '')).catch(() => null)
    if (file) await saveFile(file, file_name)
    else sayMissingFile(file_name, refusal)
  }
  const remove = (scan: ProjectDocument) => {
    // The entry leaves the note at once, and the scan object is kept in this closure for the undo.
    removeNoteScan(rentalId, noteRef, scan.id)
    const toast = showToast({
      message: t('handover.signedPaper.removed', 'Scan removed'),
      action: {
        label: t('common.undo', 'Undo'),
        // Puts the same scan back, with its old id, into the note it came from.
        onClick: () => void putNoteScan(rentalId, noteRef, scan),
      },
    })
    // Forgetting waits until the toast has left, because until then Undo may still bring the scan
    // back.
    void whenToastLeaves(toast).then(() => forgetNoteScan(rentalId, scan))
  }
  // One text for each kind of problem, looked up by the value in state. The limit of 25 MB is only
  // named here and not checked, so the text has to be changed along with the check.
  const problems = {
    unreadable: t('handover.signedPaper.unreadable', 'This is no photo and no PDF.'),
    tooLarge: t('handover.signedPaper.tooLarge', 'This file is larger than 25 MB.'),
    notKept: explain(
      t(
        'handover.signedPaper.notKept',
        'The scan was not kept. Free some space on this device and try again.',
      ),
    ),
  }
  return (
    <section className="note-scans">
      {scans.length > 0 && (
        <ul>
          {scans.map((scan) => (
            <li key={scan.id} className="line">
              <Button
                variant="quiet"
                size="sm"
                icon={FileText}
                className="grow"
                onClick={() => void open(scan)}
              >
                {scan.file_name}
              </Button>
              {!isClosed && (
                <IconButton
                  icon={X}
                  label={t('handover.signedPaper.remove', 'Remove {name}', { name: scan.file_name })}
                  onClick={() => remove(scan)}
                />
              )}
            </li>
          ))}
        </ul>
      )}
      <div className="line">
        {children}
        <Button size="sm" icon={ScanLine} disabled={isBusy} onClick={() => setIsScanning(true)}>
          {t('handover.signedPaper.scan', 'Scan paper')}
        </Button>
        <Button size="sm" icon={Upload} busy={isBusy} onClick={() => input.current?.click()}>
          {t('handover.signedPaper.file', 'Choose file')}
        </Button>
      </div>
      {isScanning && (
        <DialogOnDemand onClose={() => setIsScanning(false)}>
          <PaperScanner
            title={title}
            onScan={(scan) => void take(scan)}
            onClose={() => setIsScanning(false)}
          />
        </DialogOnDemand>
      )}
      <InlineErrorMessage message={problem && problems[problem]} />
      <FileInput
        ref={input}
        label={add}
        accept="image/*,.heic,.heif,application/pdf"
        onChoose={(file) => void take(file)}
      />
    </section>
  )
}
