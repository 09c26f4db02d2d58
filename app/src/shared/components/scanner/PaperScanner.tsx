/*
 * Collects sheets from camera shots or chosen files and hands them over as one PDF. Each picture
 * passes through `cutOut`, which cuts the paper out, filters it and adds it to the `sheets` ref;
 * `finish` waits for that work, joins the sheets and calls `onScan`. The Done button and closing
 * the scanner both end in `finish`, so either way out delivers what was taken. The sheets live in
 * a ref, and only their count is state, for the button.
 */
import { Check } from 'lucide-react'
import { useRef, useState } from 'react'
import { cutPaper, filterScan, type ScannerShot } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { DocumentScanner } from './DocumentScanner'

interface PaperScannerProps {
  title: string
  /** All sheets as one PDF, when somebody is done. Where it fails, they are still there to try again. */
  onScan: (scan: File) => Promise<void> | void
  onClose: () => void
}

/** Sheet after sheet before the camera. Closing keeps what was taken: `onScan` offers the way back. */
export function PaperScanner({ title, onScan, onClose }: PaperScannerProps) {
  const { t } = useTranslation()
  const sheets = useRef<Blob[]>([])
  /** The last sheet may still be cut out when somebody is done. */
  const taking = useRef<Promise<void>>(undefined)
  // A ref rather than state, so that a second press is stopped at once, before the next render.
  const isFinishing = useRef(false)
  const [count, setCount] = useState(0)
  const [isBusy, setIsBusy] = useState(false)

  // Shots are functions, not pictures, so a chosen file is converted only when its turn comes, and
  // the sheets keep the order of the files.
  const cutOut = async (shots: readonly (() => Promise<ScannerShot>)[]) => {
    setIsBusy(true)
    for (const shot of shots) {
      try {
        const sheet = await cutPaper(await shot())
        // A failed filter costs nothing but the filter: the cut sheet is kept as it is. Only a
        // failed shot or cut loses the sheet.
        sheets.current.push(await filterScan(sheet, 'auto').catch(() => sheet))
      } catch (error) {
        reportWarn({ message: 'A sheet could not be taken', error, source: 'PaperScanner' })
        showToast({
          type: 'error',
          message: t('documentScanner.unreadable', 'A picture can’t be read. Choose another one.'),
        })
      }
    }
    // Counted from the ref once the whole batch is through: three files of which one is unreadable
    // add two.
    setCount(sheets.current.length)
    setIsBusy(false)
  }
  const take = (shots: readonly (() => Promise<ScannerShot>)[]) => {
    taking.current = cutOut(shots)
  }
  const finish = async () => {
    if (isFinishing.current) return
    isFinishing.current = true
    // Resolves at once if nothing was taken. A shot that fails is caught in `cutOut`, so it does
    // not keep the other sheets from being joined.
    await taking.current
    if (!sheets.current.length) return onClose()
    setIsBusy(true)
    try {
      const { joinSheets } = await import('@/data/pdf-tools')
      await onScan(await joinSheets(sheets.current, title))
      onClose()
    } catch (error) {
      reportWarn({ message: 'Scanned sheets were not joined', error, source: 'PaperScanner' })
      showToast({
        type: 'error',
        message: t('documentScanner.notJoined', 'The scan could not be saved. Press “Done” again.'),
      })
      setIsBusy(false)
      // Opened again only after a failure; after success it stays shut, so the same sheets are not
      // handed over twice.
      isFinishing.current = false
    }
  }
  return (
    <DocumentScanner
      title={title}
      isBusy={isBusy}
      onShot={(shot) => take([async () => shot])}
      onFiles={(files) =>
        take(files.map((file) => async () => ({ photo: await convertToJpeg(file, 4000), corners: null })))
      }
      onClose={() => void finish()}
      end={
        <button type="button" className="side" onClick={() => void finish()}>
          <Check aria-hidden="true" />
          {count
            ? t('documentScanner.actions.done', 'Done ({count})', { count })
            : t('documentScanner.actions.finish', 'Done')}
        </button>
      }
    />
  )
}
