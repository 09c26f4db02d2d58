import { storageNames } from '@/shared/services/storageNames'

const start = '{OPFS}:'
const root = storageNames.folders.receipts

export const receiptReference = (expenseId: string, ending: string): string =>
  `${start}${root}/${expenseId}.${ending}`

/** The name of a file in the folder of receipts; null for everything else: records come from other devices too. */
export function receiptNameOf(path: string): string | null {
  const [folder, name = '', ...rest] = path.split('/')
  return folder === root && !rest.length && /^[\w-]+\.\w+$/.test(name) ? name : null
}

/** The private file that an expense names. */
export function receiptPathOf(reference: unknown): string | null {
  if (typeof reference !== 'string' || !reference.startsWith(start)) return null
  const path = reference.slice(start.length)
  return receiptNameOf(path) && path
}
