import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { useAppState, usePlannerPreferences } from '@/core/state'
import {
  alternativeText,
  categoryDisplayName,
  detailsOf,
  isCanceled,
  providersText,
  refusalText,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { exportedFileName } from '@/shared/utils/formatExportFilename'
import type { Category, GearItem, Project } from '@/types'

/** What one unit costs a day, by what its suppliers ask for all of them; nothing while nobody has named a price. */
function agreedPrice(item: GearItem): number | undefined {
  const rates = (item.providerAssignments ?? []).flatMap(({ customRate }) => customRate ?? [])
  if (!rates.length || isCanceled(item)) return undefined
  return rates.reduce((sum, rate) => sum + Number(rate), 0) / (item.quantity || 1)
}

/** What every exported file needs to know beyond the project: who supplies gear, and how files are named. */
export function useExportSources() {
  const { t } = useTranslation()
  const preferences = usePlannerPreferences()
  const contacts = useAddressBook()
  const rentalHouses = useAppState((state) => state.userRentalHouses)
  const currentUserUid = useAuthContext().auth.user?.uid
  const providerNames = useMemo(
    () => ({ contacts, rentalHouses, currentUserUid }),
    [contacts, rentalHouses, currentUserUid],
  )

  return {
    preferences,
    providerNames,
    fileNameOf: (project: Pick<Project, 'name'>) =>
      exportedFileName(preferences.defaultFilenameFormat, project),
    /**
     * A copy for formats that know no records: all names as on screen, and what details tell in the notes. Rental houses get
     * this table, and none may read what another one asks: prices are in it only where they are wanted.
     */
    forTable: (project: Project, { withPrices = false } = {}): Project => {
      const inWords = (category: Category): Category => ({
        ...category,
        name: categoryDisplayName(t, category.name),
        items: category.items.map((item) => ({
          ...item,
          price: withPrices ? agreedPrice(item) : undefined,
          unitPrice: undefined,
          provider: item.provider || providersText(item, { ...providerNames, project, t }),
          // Nobody shall pack a canceled or refused item because a table has no column for that.
          notes: [
            isCanceled(item) && t('status.canceled', 'Canceled'),
            refusalText(item, { ...providerNames, project, t }),
            detailsOf(t, item),
            item.notes,
            alternativeText(item) &&
              t('items.alternative.line', 'Alternative: {text}', { text: alternativeText(item) }),
          ]
            .filter(Boolean)
            .join(', '),
        })),
      })
      return {
        ...project,
        categories: project.categories.map(inWords),
        temporaryGear: project.temporaryGear.map(inWords),
      }
    },
  }
}
