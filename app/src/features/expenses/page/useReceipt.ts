import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useState } from 'react'
import { isCrewCost } from '@/core/expenses'
import { readHandedInReceipt, readReceipt } from '@/data/receipts/services/receiptFiles'
import type { Expense } from '@/data/records/expenses'
import { reportWarn } from '@/shared/services/logger'
import { pdfLoader } from '@/shared/services/pdfLoader'

export type ShownReceipt =
  | { state: 'loading' }
  /** Neither here nor in the cloud: the device that has it sends it. */
  | { state: 'away' }
  | { state: 'picture'; file: Blob; url: string }
  /** With files in it, it is an e-invoice: the law wants that as it came. */
  | { state: 'pdf'; file: Blob; pdfDocument: PDFDocumentProxy; hasFiles: boolean }
  /** Such as an e-invoice, or a PDF with a password. */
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

/** The receipt of an expense as it can be shown, read anew when another one takes its place. */
export function useReceipt(expense: Expense): ShownReceipt {
  const { attachmentUrl, attachmentBytes, uid } = expense
  const isFromCrew = isCrewCost(expense)
  const [shown, setShown] = useState<ShownReceipt>({ state: 'loading' })
  useEffect(() => {
    let isGone = false
    const attached = { attachmentUrl, attachmentBytes }
    const reading = isFromCrew ? readHandedInReceipt(uid ?? '', attached) : readReceipt(attached)
    const opening = reading.then(open)
    opening.then(
      (receipt) => !isGone && setShown(receipt),
      (error: unknown) => {
        reportWarn({ message: 'A receipt can’t be read', error, source: 'useReceipt' })
        if (!isGone) setShown({ state: 'away' })
      },
    )
    return () => {
      isGone = true
      setShown({ state: 'loading' })
      void opening.then(close, () => {})
    }
  }, [attachmentUrl, attachmentBytes, uid, isFromCrew])
  return shown
}
