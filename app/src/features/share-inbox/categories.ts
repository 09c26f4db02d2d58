/*
 * Holds the rules for what a shared file can be and when enough is known to save it. categoriesFor
 * narrows the categories in use to those that fit the kind of file, firstChoice preselects where
 * the kind leaves little doubt, and isComplete checks that a choice has the target it needs. The
 * names, icons and the label of the save button are shared by the dialog and the inbox.
 */
import { Camera, Clapperboard, FileText, type LucideIcon, Receipt } from 'lucide-react'
import { classifySharedFile, type ShareCategory, type ShareTarget } from '@/data/share'
import type { Translate, useTranslation } from '@/i18n'
import type { WaitingFile } from './waitingFiles'

/**
 * The Record type demands an icon for each category, so a new one cannot be forgotten here.
 */
export const categoryIcons: Readonly<Record<ShareCategory, LucideIcon>> = {
  receipt: Receipt,
  bill: FileText,
  callSheet: Clapperboard,
  gearPhoto: Camera,
}

export function categoryName(t: Translate, category: ShareCategory): string {
  switch (category) {
    case 'receipt':
      return t('shareInbox.category.receipt', 'Receipt')
    case 'bill':
      return t('shareInbox.category.bill', 'Vendor bill')
    case 'callSheet':
      return t('shareInbox.category.callSheet', 'Call sheet')
    case 'gearPhoto':
      return t('shareInbox.category.gearPhoto', 'Gear photo')
  }
}

/** What a file can be, of all that this application has a place for. */
export function categoriesFor(
  { name, mimeType }: Pick<WaitingFile, 'name' | 'mimeType'>,
  standing: readonly ShareCategory[],
): ShareCategory[] {
  const kind = classifySharedFile(name, mimeType)
  // Keeps the order of standing. With all four in use, a photo can be a receipt, a bill or a gear
  // photo, and a PDF a receipt, a bill or a call sheet.
  return standing.filter((category) => {
    if (category === 'gearPhoto') return kind === 'image'
    // The import reads nothing else.
    return category !== 'callSheet' || kind === 'pdf'
  })
}

/**
 * The target is missing until a project or an item is picked. Receipts and bills need none.
 */
export interface Choice {
  category: ShareCategory
  target?: ShareTarget
}

/** An electronic invoice can hardly be anything else. */
export function firstChoice(file: WaitingFile, standing: readonly ShareCategory[]): Choice | undefined {
  // Where bills have no place at the moment, even an invoice starts without a choice.
  const isInvoice = classifySharedFile(file.name, file.mimeType) === 'invoice'
  return isInvoice && categoriesFor(file, standing).includes('bill') ? { category: 'bill' } : undefined
}

/**
 * An existing project needs a non-empty id, while a new one counts as complete even before it has
 * a name. A gear photo needs its item.
 */
export function isComplete({ category, target }: Choice): boolean {
  if (category === 'callSheet')
    return Boolean(target && 'kind' in target && (target.kind === 'new' || target.projectId))
  return category !== 'gearPhoto' || Boolean(target && 'itemId' in target && target.itemId)
}

/**
 * With nothing ready the label carries no number, so the button never reads "Save 0 files".
 */
export const saveLabel = (
  count: number,
  { t, tPlural }: Pick<ReturnType<typeof useTranslation>, 't' | 'tPlural'>,
): string =>
  count
    ? tPlural('shareInbox.save', count, { one: 'Save {count} file', other: 'Save {count} files' })
    : t('shareInbox.saveNone', 'Save files')
