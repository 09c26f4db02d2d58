import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useState } from 'react'
import { isCrewCost } from '@/core/expenses'
import { isWhole, readHandedInReceipt, readReceipt } from '@/data/receipts/services/receiptFiles'
import type { Expense } from '@/data/records/expenses'
import { reportWarn } from '@/shared/services/logger'
import { pdfLoader } from '@/shared/services/pdfLoader'

export type ShownReceipt =
  | { state: 'loading' }
  /** Neither here nor in the cloud: the device that has it sends it. */
  | { state: 'away' }
  | { state: 'picture'; file: Blob; url: string }
  /** A PDF with files in it is an e-invoice: the law wants that as it came. */
  | { state: 'pdf'; file: Blob; pdfDocument: PDFDocumentProxy; hasFiles: boolean }
  /** A file that can't be shown, such as an e-invoice or a PDF with a password. */
  | { state: 'file'; file: Blob }

async function open(file: Blob | null): Promise<ShownReceipt> {
  if (!file) return { state: 'away' }
  if (file.type.startsWith('image/')) return { state: 'picture', file, url: URL.createObjectURL(file) }
  if (file.type !== 'application/pdf') return { state: 'file', file }
  try {
    const [data, pdfjs] = await Promise.all([file.arrayBuffer(), pdfLoader()])
    const pdfDocument = await pdfjs.getDocument({ data }).promise
    const files: unknown = await pdfDocument.getAttachments().catch(() => null)
    return { state: 'pdf', file, pdfDocument, hasFiles: Boolean(files) }
  } catch (error) {
    reportWarn({ message: 'A receipt can’t be shown', error, source: 'useReceipt' })
    return { state: 'file', file }
  }
}

function close(shown: ShownReceipt): void {
  if (shown.state === 'picture') URL.revokeObjectURL(shown.url)
  if (shown.state === 'pdf') void shown.pdfDocument.destroy()
}

/** Seconds after which a receipt is looked for anew: another device may still be sending it. */
const pauses = [4, 12, 40, 120]

/** The receipt of an expense as it can be shown, read anew when another one takes its place. */
export function useReceipt(expense: Expense): ShownReceipt {
  const { attachmentUrl, attachmentBytes, uid } = expense
  const isFromCrew = isCrewCost(expense)
  const [shown, setShown] = useState<ShownReceipt>({ state: 'loading' })
  useEffect(() => {
    let isGone = false
    let timer: ReturnType<typeof setTimeout> | undefined
    let last: ShownReceipt | undefined
    const attached = { attachmentUrl, attachmentBytes }
    const read = () => (isFromCrew ? readHandedInReceipt(uid ?? '', attached) : readReceipt(attached))
    const look = async (tries = 0) => {
      const receipt = await read()
        .then(open)
        .catch((error: unknown): ShownReceipt => {
          reportWarn({ message: 'A receipt can’t be read', error, source: 'useReceipt' })
          return { state: 'away' }
        })
      const isCurrent = 'file' in receipt && isWhole(receipt.file, attached)
      if (isGone || (tries && !isCurrent)) close(receipt)
      else {
        setShown(receipt)
        if (last) close(last)
        last = receipt
      }
      const pause = pauses[tries]
      if (!isGone && !isCurrent && pause) timer = setTimeout(look, pause * 1000, tries + 1)
    }
    void look()
    return () => {
      isGone = true
      clearTimeout(timer)
      setShown({ state: 'loading' })
      if (last) close(last)
    }
  }, [attachmentUrl, attachmentBytes, uid, isFromCrew])
  return shown
}
