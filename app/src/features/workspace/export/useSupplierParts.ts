import { useMemo } from 'react'
import { useRentalHouses } from '@/core/rental-houses'
import type { PdfExportOptions } from '@/data/pdf'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'
import { divideBySupplier, noProvider, type Supplier } from './gearListPart'
import { contactOf } from './supplierContacts'
import { useExportSources } from './useExportSources'
import type { GearListFile } from './useGearListExport'

/** One list, one with a part for each provider, or a file for each. */
export type ListOrder = 'list' | 'grouped' | 'separate'

interface SupplierPartsOptions {
  suppliers: readonly Supplier[]
  hidden: ReadonlySet<string>
  order: ListOrder
  hasChanges: boolean
  withPrices: boolean
  /** Whether contacts are printed; null until the person decides. */
  wantsContacts: boolean | null
  /** What the list has of all categories, in words; "" for the whole. */
  categories: string
}

/** What is printed by provider: parts of the list, and whom to ring. */
export function useSupplierParts(
  project: Project,
  { suppliers, hidden, order, hasChanges, withPrices, wantsContacts, categories }: SupplierPartsOptions,
) {
  const { t } = useTranslation()
  const { providerNames } = useExportSources()
  const rentalHouses = useRentalHouses()
  const uid = providerNames.currentUserUid
  const shown = suppliers.filter(({ key }) => !hidden.has(key))
  const contactsOf = (list: readonly Supplier[]) =>
    list.flatMap((supplier) =>
      supplier.key === noProvider
        ? []
        : (contactOf(supplier, { ...providerNames, project, rentalHouses, t }) ?? []),
    )
  const known = contactsOf(shown)
  // A list for a single house names its contact unless told otherwise: questions go to whoever
  // prepares it.
  const hasContacts = wantsContacts ?? (order === 'separate' || shown.length === 1)
  const printedContacts = (list: readonly Supplier[]) => (hasContacts ? contactsOf(list) : [])
  const parts = useMemo(
    () =>
      order === 'list'
        ? []
        : divideBySupplier(project, suppliers, { hidden, uid, t, hasChanges, withPrices }),
    [order, project, suppliers, hidden, uid, t, hasChanges, withPrices],
  )
  const groups = parts.map(({ supplier, lists, diff }) => ({
    ...lists,
    name: supplier.name,
    contact: printedContacts([supplier])[0],
    diff,
  }))
  return {
    hasContacts,
    /** Whether any provider has a contact. */
    knowsContacts: known.length > 0,
    /** What the single file for all providers has besides the list. */
    content: order === 'grouped' ? { groups } : { contacts: hasContacts ? known : [] },
    /** A file for each provider, with nothing of the others. */
    filesWith: (options: PdfExportOptions, fileName: string): GearListFile[] =>
      parts.map(({ supplier, lists, diff }) => ({
        printed: { ...project, ...lists },
        options: {
          ...options,
          part: [supplier.name, categories].filter(Boolean).join(', '),
          diff,
          contacts: printedContacts([supplier]),
          filenameFormat: `${fileName}_${supplier.name}`,
        },
      })),
  }
}
