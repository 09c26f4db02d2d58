import { type InState, recordList } from '../recordKind'

/** The words that were read off a receipt, under the id of its expense: lists of expenses open without them. */
export interface ReceiptText {
  id: string
  text: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    receiptTexts: InState<typeof receiptTexts>
  }
}

export const receiptTexts = recordList<ReceiptText>('receiptTexts', {
  isLong: true,
  isSensitive: true,
  bookkeeping: ['text'], // two devices may read one receipt; nobody wants to compare
})
