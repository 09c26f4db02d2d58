import { readFile } from 'node:fs/promises'
import type { ReadSetting } from '../environment'

export interface Bank {
  /** The Bankleitzahl. */
  id: string
  name: string
  url: string
}

const isBank = (entry: unknown): entry is Bank => {
  const { id, name, url } = (entry ?? {}) as Partial<Bank>
  return !!id && !!name && typeof url === 'string' && URL.canParse(url)
}

/** Null where this installation reaches no banks: it needs a registered product and a list of addresses. */
export async function readBanks(setting: ReadSetting): Promise<{ productId: string; banks: Bank[] } | null> {
  const productId = setting('FINTS_PRODUCT_ID')
  const file = setting('FINTS_BANKS_FILE')
  if (!productId || !file) return null
  const entries: unknown = JSON.parse(await readFile(file, 'utf8'))
  return { productId, banks: Array.isArray(entries) ? entries.filter(isBank) : [] }
}
