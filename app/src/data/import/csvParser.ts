import { clientProvider, mapStatusAlias } from '@/data/projects'
import { departmentHeadings } from '@/shared/utils/departmentHeadings'
import { generateId } from '@/shared/utils/generateId'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import { readQuantity } from '@/shared/utils/quantity'
import type { ProviderAssignment } from '@/types'

/** One line of the file: its cells by column key, "" where the line has none. */
export type CsvRow = Record<string, string>

export interface ImportedGearItem {
  name: string
  quantity: number
  details: string
  /** The supplier as the table names it. */
  supplier?: string
  /** The row's status; missing means needed. */
  status?: 'canceled'
  providerAssignments: ProviderAssignment[]
}

export interface GroupedImport {
  /** The items by category, in the order in which the categories first appear. */
  itemsByCategory: Map<string, ImportedGearItem[]>
  unassigned: ImportedGearItem[]
  /** Rows without a name. */
  skippedCount: number
}

export const maxTextLength = 2_000_000
export const maxRows = 5000

export const canonicalKeys = ['name', 'quantity', 'details', 'status', 'category']

const words = (text: string) => text.split(' ')
const aliasTable = (groups: Record<string, string>) =>
  new Map(
    Object.entries(groups).flatMap(([key, aliases]) => words(aliases).map((alias) => [alias, key] as const)),
  )

const headerAliases = aliasTable({
  name:
    'name item itemname title product description bezeichnung beschreibung artikel artikelname ' +
    'artikelbezeichnung geraet geraete equipment',
  quantity: 'quantity qty count amount number units pcs pieces menge anzahl stk stck stueck',
  details:
    'details notes comment comments note info remarks spec specs specification specifications ' +
    'bemerkung bemerkungen kommentar kommentare hinweis hinweise',
  status: 'status state condition ownership provider',
  category: `category cat group section kategorie gruppe ${departmentHeadings}`,
})

const stripped = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '')

export function mapHeaderAlias(header: string): string {
  const key = stripped(header)
  return headerAliases.get(key) ?? key
}

/** What a row says of who supplies it. */
export const supplierTextOf = ({ provider, status }: CsvRow): string => (provider || status || '').trim()

const canceledWords = /^(cancell?ed|storniert|abgesagt|gestrichen|entfällt|gecancelt)$/i
export const meansCanceled = (text: string): boolean => canceledWords.test(text.trim())

/** The first number in a text, as the gear list reads it: "3x" and "x3" are three, "1,500 pcs" may be 1500. */
const numberIn = (text: string): number | undefined => readQuantity(/-?\d[\d.,\s]*/.exec(text)?.[0] ?? '')

/** Whether a row says how many there are in whole units, or leaves that open. */
export const hasWholeQuantity = ({ quantity = '' }: CsvRow): boolean => {
  const number = numberIn(quantity)
  return !quantity.trim() || (Number.isInteger(number) && Number(number) > 0)
}

/** Half a unit is brought as a whole one; nothing is ever less than one. */
const parseQuantity = (text: string): number =>
  Math.min(mostOfRow, Math.max(1, Math.ceil(numberIn(text) ?? 1)))

const randomColor = () =>
  `#${Math.floor(Math.random() * 0xffffff)
    .toString(16)
    .padStart(6, '0')}`

export function rowToGearItem(row: CsvRow): ImportedGearItem | undefined {
  const name = row.name?.trim()
  if (!name) return undefined
  const quantity = parseQuantity(row.quantity || '1')
  const supplier = supplierTextOf(row)
  // Whoever is named and not known is no reason to think that the gear is one's own.
  const type = supplier ? mapStatusAlias(supplier) : 'owned_user'
  const [remark = '', ...details] = (row.details ?? '').split(',')
  const isCanceled = !!row.canceled || meansCanceled(remark)
  return {
    name,
    quantity,
    details: (meansCanceled(remark) ? details.join(',') : (row.details ?? '')).trim(),
    ...(isCanceled && { status: 'canceled' as const }),
    providerAssignments: type
      ? [
          {
            id: generateId(),
            type,
            quantity,
            color: randomColor(),
            ...(type === clientProvider.type && clientProvider),
          },
        ]
      : [],
  }
}

export function groupImportedRows(
  rows: readonly CsvRow[] | null | undefined,
  toItem: (row: CsvRow) => ImportedGearItem | undefined = rowToGearItem,
): GroupedImport {
  const result: GroupedImport = { itemsByCategory: new Map(), unassigned: [], skippedCount: 0 }
  for (const row of rows ?? []) {
    const item = toItem(row)
    const category = row.category?.trim()
    if (!item) result.skippedCount += 1
    else if (!category) result.unassigned.push(item)
    else {
      const items = result.itemsByCategory.get(category)
      if (items) items.push(item)
      else result.itemsByCategory.set(category, [item])
    }
  }
  return result
}
